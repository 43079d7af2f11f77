#pragma once

#include <optional>
#include <string>

#include "api/records/profile_summary.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

struct NamePlateModel;
struct NotificationInboxModel;
struct PlayerProfileClanModel;

enum class ProfileTab { Profile, Inbox };

// What anybody may see of a player, and on the player's own profile his inbox.
struct PlayerProfileScreenModel {
  enum class LoadState { Loading, Loaded, Failed };

  LoadState load_state = LoadState::Loading;
  bool is_player = false;
  Observable<Shared<NamePlateModel>> name_plate;
  int rank = 0;  // counted from 0
  bool honour_rank = false;
  std::string honour_rank_title;  // a key, or the text itself
  ProfileBasicStats basic_stats;
  // Those that count in the present ranked season; none outside of one, or if he does not take part.
  std::optional<int> trophies;
  Observable<Shared<PlayerProfileClanModel>> clan;

  ProfileTab current_tab = ProfileTab::Profile;
  bool has_inbox = false, new_customisations = false;
  int notification_count = 0;
  Observable<Shared<NotificationInboxModel>> inbox;

  Delegate<> on_trophy_total_clicked, on_edit_profile_clicked;
  Delegate<ProfileTab> on_tab_clicked;
};

}  // namespace OrvikGames::Tamsic
