/*
 * Replaces the view in which a player picks an account, so that tests can read the offered profile
 * ids; a pick itself does nothing.
 */
#pragma once

#include <string>
#include <vector>

#include "api/records/accounts.h"
#include "frontend/accounts/i_account_linking_view_service.h"

namespace OrvikGames::Tamsic {

// Notes which accounts the player could choose from.
struct FakeChoice final : IAccountLinkingViewService {
  // Appends, so ids of earlier calls stay until a test clears the list.
  void PresentChoice(const std::vector<AccountConfig>& accounts) override {
    for (const AccountConfig& account : accounts) offered.push_back(account.profile_id);
  }
  void ChooseAccount(const AccountConfig&) override {}

  std::vector<std::string> offered;
};

}  // namespace OrvikGames::Tamsic
