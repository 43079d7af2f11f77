#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/clans.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct NamePlateModel;
struct NotificationInboxModel;

enum class ClanScreenTab { Profile, Inbox };

struct ClanPageModel {
  enum class LoadState { Loading, Loaded, Gone };

  // What the player can do there.
  bool CanRequest() const;
  bool CanJoin() const;
  bool IsBanned() const { return IsEligible() && banned != nullptr; }
  // The key of what an outsider reads who can do neither; empty for everybody else.
  std::string Obstacle() const;
  bool CanChange() const { return power && *power >= permissions.min_update_info_power; }
  bool CanSeeBans() const { return power && *power >= permissions.min_ban_power; }
  bool HasInbox() const { return power && *power >= permissions.min_requests_power && inbox_enabled; }

  LoadState load_state = LoadState::Loading;
  ClanScreenTab current_tab = ClanScreenTab::Profile;
  Clan clan;
  std::string language;  // the key of its name
  ClanDedication dedication;
  bool dedications_enabled = false;
  std::vector<Shared<NamePlateModel>> members;
  std::optional<int> total_trophy_count;

  int player_rank = 0;  // counted from 0, like that of the clan
  ClanPermissions permissions;
  std::optional<ClanPower> power;  // none for those who do not belong to it
  Shared<NamePlateModel> banned;   // if the player is
  bool inbox_enabled = false, join_request_sent = false, has_pending_invite = false;
  int notification_count = 0;
  Observable<Shared<NotificationInboxModel>> inbox;

  Delegate<> on_settings_clicked, on_leave_clicked, on_request_clicked, on_join_clicked, on_bans_clicked;
  Delegate<> on_dedication_clicked;
  Delegate<ClanScreenTab> on_tab_clicked;

 private:
  bool HasRoom() const { return clan.num_members < clan.max_members; }
  bool HasRank() const { return player_rank >= clan.display_info.min_rank; }
  bool IsEligible() const { return !power && HasRank() && HasRoom(); }
};

}  // namespace OrvikGames::Tamsic
