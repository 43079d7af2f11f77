#pragma once

#include <map>
#include <set>
#include <string>
#include <utility>

#include "frontend/battle/models/battle_model.h"
#include "frontend/battle/models/team_model.h"

namespace OrvikGames::Tamsic {

// Makes the models that boards and panels show. A card in which nothing has changed keeps its model from state to
// state, so whoever shows that already has nothing to do.
class BattleModelBuilder final {
 public:
  // What no state tells.
  struct Terms {
    int player_team_index = 0, enemy_team_index = 1;
    GameMode game_mode = GameMode::Campaign;
    bool warlord_frames_enabled = false;
  };

  void SetTerms(const Terms& terms) { terms_ = terms; }
  const Terms& GetTerms() const { return terms_; }
  void SetCardData(Shared<const CardData> cards);
  const CardData& Cards() const { return *cards_; }

  // Null if the model has no such team. `shown` is the boost that the screen has shown last.
  Shared<const TeamModel> TeamFromModel(const BattleModel& model, int team_index,
                                        const Shared<const EndOfTurnBoost>& shown);
  // Null if the team has no such card.
  Shared<const CardModel> CardFromModel(const BattleModel& model, int team_index, int card_index);

 private:
  // What a card's model takes from around the card.
  struct Setting {
    bool has_initiative = false, will_reward_skulls = false, is_previewing_attack = false;
    AttackType attack_type = AttackType::Invalid;
    AttackMultipliers multipliers;

    bool operator==(const Setting&) const = default;
  };
  struct Made {
    CharacterState state;
    Shared<const Character> record;
    Setting setting;
    Shared<const CardModel> model;
  };

  const Shared<const Character>& RecordFor(const BattleState& state, const CharacterState& card);

  Terms terms_;
  Shared<const CardData> cards_ = std::make_shared<CardData>();
  // By team and card index.
  std::map<std::pair<int, int>, Made> made_;
  std::set<std::string> told_missing_;
};

}  // namespace OrvikGames::Tamsic
