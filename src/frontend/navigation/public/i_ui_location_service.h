#pragma once

#include <string>

namespace OrvikGames::Tamsic {

class IFrontendController;

// Where the player is, also for services that outlive the menu.
class IUILocationService {
 public:
  virtual ~IUILocationService() = default;

  // Called by the menu when it begins, and with null when it ends.
  virtual void Init(IFrontendController* frontend_controller) = 0;
  // Empty outside of the menu.
  virtual std::string GetCurrentUILocation() const = 0;
};

}  // namespace OrvikGames::Tamsic
