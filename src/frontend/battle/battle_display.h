#pragma once

#include <optional>
#include <string>

#include "engine/routines/routines.h"
#include "frontend/battle/board/battle_team_view_model.h"
#include "frontend/battle/models/battle_model_builder.h"

#include "battle_music.h"
#include "battle_pictures.h"

namespace OrvikGames::Tamsic {

class BattleEffectVisualiser;
class BattleEvents;
class BattleTutorial;
class TurnIndicatorViewModel;

// Both teams on the table, with all that happens between one state of the battle and the next.
class BattleDisplay final : public Component, public ICardViewModelLocator {
 public:
  static void Describe(Fields<BattleDisplay>& fields);

  const BattleModel& Model() const { return model_; }
  BattleModelBuilder& Builder() { return builder_; }

  // Shows it at once.
  void SetModel(BattleModel model);
  // As the player has left it: what happened until then is not told again.
  Routine ReturnTo(BattleModel model);
  // Plays what differs from the present model.
  Routine TransitionToModel(BattleModel new_model);
  // What is to be seen of a prompt for the opponent, or that there is none any more.
  Routine AnnouncePrompt(Shared<const BattleState> state);
  // The player's hand takes the place of his attacks.
  void SetPickingCards(bool is_picking);
  void ShowBattleControls(bool show) const;
  void SetHideTrophies(bool hide) const;
  // With what the surroundings sound like.
  void StartMusic(Faction enemy_faction, const std::string& environment_audio_event);
  // Nothing happens any more.
  void End(bool has_won);

  CardViewModel* LocateCard(std::string_view uid) const override;
  // A card on the table, or a warlord's portrait, was pressed.
  Observable<Shared<const CardModel>> CardClicked() const;

 private:
  using TeamModels = BattleTeamViewModel::TeamModels;

  void OnEnable() override;
  void OnDisable() override { pictures_.Unload(); }

  // Null where there is no board.
  BattleTeamViewModel* GetTeamViewModel(int team_index) const;
  TeamModels ModelsOf(const BattleModel& model);

  void FollowWithMusic(const BattleState& state);
  Routine ShowHand(Shared<const BattleState> state, int team_index);
  Routine ShowMove(Shared<const BattleState> state);
  Routine ShowBoost(Shared<const BattleState> state);
  Routine ShowTeams(Shared<const BattleState> state, TeamModels teams, bool waits_for_boost);
  void ShowStrikes(const BattleState& state, const TeamModels& teams);
  Routine ShowBattleActions(TeamModels teams);
  Routine MoveBoards(TeamModels teams, bool waits_for_boost);

  Ref<BattleTeamViewModel> player_team_view_model_, enemy_team_view_model_;
  Ref<BattleEffectVisualiser> battle_effect_visualiser_;
  Ref<BattleEvents> events_;
  Ref<BattleTutorial> tutorial_;
  Ref<TurnIndicatorViewModel> turn_indicator_;

  BattleModel model_;
  BattleModelBuilder builder_;
  BattleMusic music_{this};
  BattlePictures pictures_{this};
  bool is_picking_cards_ = false;
  std::optional<int> current_player_turn_;  // what the indicator shows
  Shared<const InputRequired> announced_prompt_;
};

}  // namespace OrvikGames::Tamsic
