#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/time/time.h"
#include "frontend/clans/i_clans_service.h"

namespace OrvikGames::Tamsic {

struct ClanChatModel;
struct ClanSettingsModel;

enum class ClansScreenState { ComingSoon, Loading, Locked, NotInClan, InClan };

struct ClanSearchModel {
  enum class LoadState { EmptyResults, NoResults, Loading, Loaded };

  LoadState load_state = LoadState::Loading;
  std::vector<Shared<ClanWidgetModel>> clans;
  bool shows_recommended = false, clears_search = false;
  Delegate<const std::string&> on_search;
  Delegate<> on_refresh, on_end_reached;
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
  Delegate<const std::string&> on_send_message;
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
