#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"
#include "frontend/contracts/i_clans_service.h"

namespace OrvikGames::Tamsic {

struct ClanChatModel;
struct ClanSettingsModel;

enum class ClansScreenState { ComingSoon, Loading, Locked, NotInClan, InClan };

struct ClanSearchModel {
  // Nothing was asked for in the first; in the second, nothing was found.
  enum class LoadState { EmptyResults, NoResults, Loading, Loaded, Failed };

  LoadState load_state = LoadState::Loading;
  std::vector<Shared<ClanWidgetModel>> clans;
  bool is_recommendation = false;  // not what the player has looked for
  bool clears_search = false;      // a new search that begins without a name
  Delegate<const std::string&> on_search;
  Delegate<> on_refresh;
  Delegate<> on_end_reached;  // asks for more, if there may be any
  Delegate<> on_retry;        // after a failure
};

struct ClanHomeModel {
  bool CanEditNotice() const { return power && min_notice_power && *power >= *min_notice_power; }

  Shared<ClanWidgetModel> widget;
  int notification_count = 0;
  std::optional<std::string> sticky_message;  // none until it is known
  std::string dedication_asset_id;
  bool dedications_enabled = false;
  std::optional<ClanPower> min_notice_power, power;
  int message_length = 0;
  Observable<Shared<ClanChatModel>> chat;
  bool can_write = false;
  Delegate<const std::string&> on_send_message;
  Delegate<> on_message_clicked;  // writes one in a dialog
  Delegate<> on_sticky_message_clicked, on_clan_dedication_clicked;

  bool friendly_pvp_enabled = false, has_friendly_pvp_deck = false, has_friendly_pvp_modifiers = false;
  bool is_requesting = false;
  Delegate<> on_edit_deck_clicked, on_request_battle_clicked, on_modifier_info_clicked;
};

struct ClansScreenModel {
  ClansScreenState state = ClansScreenState::Loading;
  ClansScreenTab tab = ClansScreenTab::Search;
  int unlock_rank = 0;  // as it is shown
  Observable<Shared<ClanSettingsModel>> create;
  Observable<Shared<ClanSearchModel>> search;
  Observable<Shared<ClanHomeModel>> home;
  Delegate<ClansScreenTab> on_tab_clicked;
};

struct ClanStickyMessageModel {
  std::string sticky_message;
  int sticky_message_length = 0;
  // Yields when the clan reads it.
  std::function<Observable<Unit>(const std::string& text)> on_set_message;
};

}  // namespace OrvikGames::Tamsic
