#pragma once

#include "engine/routines/routine.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/models/battle_model.h"
#include "frontend/battle/sequences/warlord_speech.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IProfileService;
class ISceneLoader;
class VersusSequenceViewModel;

// Presents both players, and a warlord whom the player has not met before.
class BattleStartViewModel final : public Component {
 public:
  static void Describe(Fields<BattleStartViewModel>& fields);

  // However that goes, it ends with the loading screen hidden.
  Routine ShowStates(Shared<const BattleState> battle_state, int enemy_team_index, bool skip_warlord_intro,
                     bool hide_trophies);

 private:
  bool KnowsPlayerAndCards() const;
  Routine ShowVersusSequence(Shared<const BattleState> battle_state);

  Need<const Clock> clock_{this};
  Need<IProfileService> profiles_{this};
  Need<GameStateRepository> repository_{this};
  Need<ISceneLoader> scene_loader_{this};
  WarlordSpeech warlord_speech_{this, /*is_intro=*/true};
  Ref<VersusSequenceViewModel> versus_sequence_view_model_;
};

}  // namespace OrvikGames::Tamsic
