/*
 * Makes the model of the versus sequence from a battle state and the customisation settings. The
 * state and the team indices are fixed at the call; each new configuration then builds a fresh
 * model, in which both teams are dressed by the same steps.
 */
#include "profile_service.h"

#include "battle/connection/i_battle_service.h"
#include "battle/connection/state/battle_state.h"
#include "foundation/config/i_config_service.h"
#include "foundation/types/element_at.h"
#include "frontend/battle/sequences/versus_sequence_model.h"
#include "frontend/social/card_sleeve_configuration.h"
#include "frontend/social/name_plate_model.h"

namespace OrvikGames::Tamsic {
namespace {

// An empty team stands in if there is no battle context or no team at that index, so the caller
// need not check.
TeamData TeamOf(const BattleState& state, int team_index) {
  const TeamData* const data = state.battle_context ? At(state.battle_context->team_data, team_index) : nullptr;
  return data ? *data : TeamData();
}

}  // namespace

Observable<Shared<VersusSequenceModel>> ProfileService::CreateVersusSequenceModel(
    Shared<const BattleState> battle_state) {
  // Moving the state in keeps it alive for as long as the stream may build models from it.
  const auto make = [state = std::move(battle_state), player = battles_->PlayerTeamIndex(),
                     enemy = battles_->EnemyTeamIndex()](const CardSleeveConfiguration& configuration) {
    const auto model = std::make_shared<VersusSequenceModel>(*state, player, enemy);
    const auto dress = [&](int team_index, Shared<NamePlateModel>& name_plate, DeckInfo& deck) {
      const TeamData team = TeamOf(*state, team_index);
      name_plate = std::make_shared<NamePlateModel>(team.name, team.customisations, team.custom_title);
      // A team without customisations has no sleeve to read, so its deck keeps the card back it
      // came with.
      if (configuration.card_sleeves_enabled && team.customisations) {
        deck.card_back_asset_id = team.customisations->card_sleeve;
      }
    };
    dress(player, model->player_name_plate_model, model->player_deck);
    dress(enemy, model->enemy_name_plate_model, model->enemy_deck);
    return model;
  };
  return config_->GetConfig<CardSleeveConfiguration>("/customisation") | Map(make);
}

}  // namespace OrvikGames::Tamsic
