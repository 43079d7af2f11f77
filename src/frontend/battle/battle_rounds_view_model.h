#pragma once

#include <deque>
#include <functional>
#include <optional>
#include <stop_token>
#include <vector>

#include "engine/routines/routines.h"
#include "foundation/scenes/scene_init_manager.h"
#include "frontend/battle/hud/battle_buttons_view_model.h"
#include "frontend/battle/models/card_model.h"

#include "battle_configuration.h"
#include "battle_inputs.h"

namespace OrvikGames::Tamsic {

class AttackPrompt;
class BattleDisplay;
class BattleEndViewModel;
class BattleEnvironment;
class BattleEvents;
class BattleStartViewModel;
class CharacterModel;
class Clock;
class DeploymentPrompt;
class GameStateRepository;
class IBattleService;
class ICardViewerService;
class IConfigService;
class IDialog;
class IDialogService;
class IGameLogger;
class ISceneLoader;
class LocalisedText;

// Plays a battle as the server tells it: one state after the other, each to its end. When all has been shown, it asks
// the player for what the server wants to know. A newer state comes first, and then the question again.
//
// It begins when it is shown, which must be while the battle is being joined, lest it misses something.
class BattleRoundsViewModel final : public Component, public IActivationBehaviour, public ICleanupBehaviour {
 public:
  static void Describe(Fields<BattleRoundsViewModel>& fields);

  // Whether anything of the battle is on the screen: now, then when it is.
  const BehaviourSubject<bool>& HasStarted() const { return has_started_; }
  // Whether it has come to the end of the battle, which is shown without the server: now, then when it has.
  const BehaviourSubject<bool>& HasEnded() const { return has_ended_; }
  // The end of the battle has been shown.
  Observable<Unit> BattleVisualisationFinished() const { return battle_visualisation_finished_; }

  void Activation() override;
  Routine Cleanup() override;

  // --- For the prompts

  // What is going on, in a few words; nothing for no key.
  void SetNote(std::string_view key) const;
  void Answer(const BattleInput& input) { inputs_.Answer(input); }
  // What to do if the answer does not arrive.
  std::function<void()> AskAgainOnFailure(Shared<const BattleInput> input);
  // For a player who could not go on otherwise.
  void OfferSurrender() const;

 private:
  void OnEnable() override;
  void OnDisable() override;

  void FollowSurroundings();
  void FollowServer();
  void FollowPresses();
  // What is under way makes room for something newer.
  void Interrupt();

  Routine Run();
  void OnFailed(const std::exception_ptr& error) const;
  // Leaves out those that the player has seen before he came back.
  Shared<const BattleState> TakeState();
  Routine Play(Shared<const BattleState> state);
  Routine Ask(Shared<const BattleInput> input);
  Routine StartBattle(Shared<const BattleState> state, bool skip_intro_screen);
  Routine EndBattle(BattleEndState battle_end);

  // Null, and logged, if there is no such card.
  Shared<CharacterModel> FindCharacter(const CardModel& card) const;
  void ShowCardPreview(const CardModel& card);
  void ShowSurrenderDialog();
  void Surrender();

  Need<IGameLogger> logger_{this};
  Need<IConfigService> config_{this};
  Need<ISceneLoader> scene_loader_{this};
  Need<IBattleService> battles_{this};
  Need<GameStateRepository> repository_{this};
  Need<IDialogService> dialogs_{this};
  Need<ICardViewerService> card_viewer_{this};
  Need<Clock> clock_{this};

  Ref<BattleDisplay> display_;
  Ref<BattleEnvironment> environment_;
  Ref<BattleEvents> events_;
  Ref<AttackPrompt> attack_prompt_;
  Ref<DeploymentPrompt> deployment_prompt_;
  Ref<BattleStartViewModel> battle_start_view_model_;
  Ref<BattleEndViewModel> battle_end_view_model_;
  Ref<BattleButtonsViewModel> buttons_;
  Ref<SceneObject> panels_, game_speed_modifier_, note_, error_screen_;
  Ref<LocalisedText> note_text_, error_instance_id_;
  std::vector<Ref<SceneObject>> background_objects_;

  BattleInputs inputs_;
  BattleConfiguration configuration_;
  FTUEConfiguration ftue_;
  SpeedModifierConfiguration speed_modifier_;
  std::deque<Shared<const BattleState>> pending_states_;
  std::deque<std::function<Routine()>> pending_interactions_;
  std::stop_source interrupt_;
  Shared<const BattleInput> last_asked_;
  Shared<IDialog> surrender_dialog_;  // the last one
  bool is_pvp_ = false, hide_trophies_ = false;

  // The state from which a player who has come back goes on; -1 if he has not. The newest of those that were left out
  // waits here, in case no other comes.
  int delta_skip_index_ = -1;
  Shared<const BattleState> skipped_;
  Duration skipped_at_{0};

  Property<bool> has_started_, has_ended_;
  Subject<Unit> battle_visualisation_finished_;
};

}  // namespace OrvikGames::Tamsic
