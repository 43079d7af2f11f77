#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct NamePlateModel;

struct ClanChangeRoleModel {
  // Below the officer's own role, but for the one that the member has. An owner can also hand over the clan.
  std::vector<ClanPower> ValidPowers() const;

  std::optional<ClanPower> promoter_power, promotee_power;
  std::string promotee_name;
  // Yields when the member has the role.
  std::function<Observable<Unit>(ClanPower power)> on_change_role_confirmed;
};

struct ClanBanMemberModel {
  std::string display_name;
  // With the key of the question and the duration in seconds. Yields when the member is banned.
  std::function<Observable<Unit>(const std::string& question, int duration)> on_ban_confirmed;
};

struct ClanBanListModel {
  enum class LoadState { Loading, NoResults, Loaded };

  LoadState load_state = LoadState::Loading;
  std::vector<Shared<NamePlateModel>> bans;  // the newest first
  std::string query;
  Delegate<const std::string&> on_search;
  Delegate<> on_refresh;  // none before the first answer
};

}  // namespace OrvikGames::Tamsic
