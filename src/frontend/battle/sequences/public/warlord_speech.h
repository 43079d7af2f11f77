#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/routines/routine.h"
#include "frontend/battle/models/battle_model.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDialogService;
class IFtueService;
class TextTables;

// Lets the enemy's warlord speak, if the player meets him for the first time and he has something to say.
class WarlordSpeech final {
 public:
  // Before the battle, or after it.
  WarlordSpeech(HasNeeds* owner, bool is_intro)
      : is_intro_(is_intro), repository_(owner), dialogs_(owner), ftue_(owner), texts_(owner) {}

  // Ends when the player has gone on. Either way, the tutorial hears of it.
  Routine Show(Shared<const BattleState> state, int enemy_team_index, bool skip);

 private:
  // Null if he has nothing to say to this player.
  Shared<const Character> FindNewWarlord(const BattleState& state, int enemy_team_index) const;
  // Of the tutorial; empty if there is none to complete.
  std::string FindStage() const;

  const bool is_intro_;
  Need<GameStateRepository> repository_;
  Need<IDialogService> dialogs_;
  Need<IFtueService> ftue_;
  Need<TextTables> texts_;
};

}  // namespace OrvikGames::Tamsic
