#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// What the views of the deck dialogs can do besides drawing their model.
class IDeckScreen {
 public:
  virtual ~IDeckScreen() = default;

  // Yields the tab that the player has changed to; a new model alone says nothing.
  virtual Observable<int> CurrentlySelectedDeckIndex() const = 0;
  // The dialog is closed: gives back all that came from pools.
  virtual void Finished() = 0;
};

class IDeckSummaryScreen : public IDeckScreen {};

class IEditDeckScreen : public IDeckScreen {
 public:
  virtual void ResetScroller() = 0;
  // To the last bodyguard of the deck.
  virtual void ScrollToAddedBodyguard() = 0;
};

}  // namespace OrvikGames::Tamsic
