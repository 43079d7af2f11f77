#pragma once

#include <vector>

namespace OrvikGames::Tamsic {

struct AccountConfig;

// Lets the player choose between accounts that all belong to him.
class IAccountLinkingViewService {
 public:
  virtual ~IAccountLinkingViewService() = default;

  virtual void PresentChoice(const std::vector<AccountConfig>& accounts) = 0;
  // The game restarts as this one.
  virtual void ChooseAccount(const AccountConfig& account) = 0;
};

}  // namespace OrvikGames::Tamsic
