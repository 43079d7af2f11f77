#pragma once

#include <optional>

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/battle_model.h"
#include "frontend/battle/sequences/warlord_speech.h"

namespace OrvikGames::Tamsic {

class BattleEndSequenceViewModel;
class GameStateRepository;
class IDialogService;
class IGameStateService;
class ILiveEventService;
class IRoutineRunner;
class ISceneLoader;
struct ClientScoring;

// Tells the player how the battle has ended, and gets the main menu ready as soon as he goes on.
class BattleEndViewModel final : public Component {
 public:
  struct Terms {
    // Whether defeated cards count as kills.
    bool show_skulls = false;
    int player_team_index = 0, enemy_team_index = 1;
    bool skip_warlord_outro = false, hide_trophies = false;
  };

  static void Describe(Fields<BattleEndViewModel>& fields);

  // Ends when the player has gone on, and the menu is on its way.
  Routine ShowVisualisation(Shared<const BattleEndState> battle_end, BattleModel battle_model, Terms terms);

 private:
  void ShowResult(const BattleEndState& battle_end, const BattleState& state, const Terms& terms);
  std::optional<ClientScoring> FindScoring() const;

  Need<GameStateRepository> repository_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGameStateService> game_state_{this};
  Need<ILiveEventService> live_events_{this};
  Need<IRoutineRunner> routine_runner_{this};
  Need<ISceneLoader> scene_loader_{this};
  WarlordSpeech warlord_speech_{this, /*is_intro=*/false};
  Ref<BattleEndSequenceViewModel> battle_end_sequence_view_model_;

  bool dismiss_view_ = false;
};

}  // namespace OrvikGames::Tamsic
