#pragma once

#include <optional>
#include <string>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "frontend/menu/i_battle_screen_service.h"

namespace OrvikGames::Tamsic {

struct SeasonSummaryModel;
struct TrainingSummaryModel;
struct WarButtonModel;

// The page of casual battles.
struct BasicSummaryModel {
  Shared<WarButtonModel> war_button;
  std::string title, description;  // keys
};

// Where the pages are to be turned to: without a mode, to the one that the screen begins with.
struct BattleModeScroll {
  std::optional<BattleMode> mode;
  bool instant = false;
};

// The screen of battles: a page for each mode, and one button that leads into the one in view.
struct BattleScreenModel {
  // What the button says on this page; null if the page is hidden.
  Shared<WarButtonModel> WarButtonOf(BattleMode mode) const;
  // Whether it is not known yet which modes can be played.
  bool IsLoading() const;

  // What has stayed the same is the same object. Null for a page that is hidden.
  Shared<BasicSummaryModel> casual_summary;
  Shared<SeasonSummaryModel> ranked_summary, tamsic_summary;
  Shared<TrainingSummaryModel> training_summary;
  BattleMode default_battle_mode = BattleMode::Casual;
  // Skulls count for the battle pass, or else for a pack of their own. One that is full stays until it is opened.
  bool battlepass_enabled = false, has_kill_pack = true;
  Observable<BattleModeScroll> snap_scroll;
  Delegate<BattleMode> on_war_clicked;
  Delegate<> on_news_clicked;
};

}  // namespace OrvikGames::Tamsic
