#pragma once

#include "engine/records/enum_names.h"

namespace OrvikGames::Tamsic {

enum class HandleBackButtonResult {
  Ignore,          // the key does nothing
  ShowQuitOption,  // the player is asked whether to leave the game
  Handled,
};

void Describe(EnumNames<HandleBackButtonResult>& names);

// Something on the screen that the back key leads out of.
class IBackButtonHandler {
 public:
  virtual ~IBackButtonHandler() = default;
  virtual HandleBackButtonResult HandleBackButtonPressed() = 0;
  // Whether it lies above all others, also above those that come after it.
  virtual bool CoversAll() const { return false; }
};

// The back key belongs to the handler that came last, unless one of them covers it.
class IBackButtonService {
 public:
  virtual ~IBackButtonService() = default;

  // Returns whether it is new. One that is there already keeps its place.
  virtual bool AddBackButtonHandler(IBackButtonHandler& handler) = 0;
  // Returns whether it was there.
  virtual bool RemoveBackButtonHandler(IBackButtonHandler& handler) = 0;
  virtual void HandleBackPressed() = 0;
};

}  // namespace OrvikGames::Tamsic
