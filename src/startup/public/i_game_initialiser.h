#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// How far the start has come.
struct GameInitialisationState {
  // The key of a text.
  std::string step_string_id;

  static GameInitialisationState Progress(std::string step_string_id) { return {std::move(step_string_id)}; }
};

// Brings an empty client to where the main menu can open: settings, login, and the data of the game.
class IGameInitialiser {
 public:
  virtual ~IGameInitialiser() = default;

  // Nothing is replayed.
  virtual Observable<GameInitialisationState> InitialisationContext() const = 0;

  // Begins with the call, and yields when the player, the configuration and the cards are there. The rest arrives in
  // the background, each as soon as it can be had. With `block_all` it is waited for too, and its failures are the
  // caller's. Subscribing again after a failure tries again, without a second login.
  virtual Observable<Unit> InitialiseGame(bool block_all) = 0;
};

}  // namespace OrvikGames::Tamsic
