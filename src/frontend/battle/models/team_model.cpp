/*
 * Copies what the data and the state of one team tell into plain models, with a default where the
 * state has no value. The constructor of TeamModel leads: it counts the deck, then turns the batch
 * of multiplier changes, the strikes and the tokens into models if the state has them. What is
 * absent stays null or empty there, which tells a view that the battle has no such thing.
 */
#include "frontend/battle/models/team_model.h"

#include <algorithm>

namespace OrvikGames::Tamsic {
namespace {

AttackMultiplierModificationModel ModelOf(const AttackMultiplierModification& modification, const CardData& cards) {
  AttackMultiplierModificationModel model = {modification.delta.value_or(AttackMultipliersDelta()),
                                             modification.intended_delta.value_or(AttackMultipliersDelta())};
  if (const auto& source = modification.source) {
    model.source = {source->card_id, source->team_index};
    // A source without a trait id leaves the optional empty, so its presence alone tells whether a
    // trait was behind the change.
    if (!source->trait_id.empty()) model.source->trait.emplace(source->trait_id, cards);
  }
  return model;
}

TeamTokensModel TokensOf(const TeamState& state, const CardData& cards) {
  // An id without a record gives an empty one, so the numbers still show. The caller must have
  // checked max_tokens, which is read here without a test.
  const TraitData trait = cards.traits.ValueOr(state.token_trait_id, {});
  return {trait.title, trait.description, state.current_tokens.value_or(0), *state.max_tokens,
          state.current_token_probability.value_or(0)};
}

int CountDeck(const TeamState& state) {
  int count = 0;
  for (int index = 0; const CharacterState& card : state.player_deck) {
    // Active cards are given by their index in the deck, so the index has to advance for cards
    // that are not counted, too. With wounds of 10, 0, 8 and 5 and the cards 0 and 3 on the board,
    // the count is 1: card 1 is defeated, and card 2 is left.
    const bool is_on_board = std::ranges::count(state.active_cards, index++) > 0;
    count += !is_on_board && card.wounds && card.wounds->value > 0;
  }
  return count;
}

}  // namespace

AttackMultiplierModificationsModel::AttackMultiplierModificationsModel(const AttackMultiplierModifications& batch,
                                                                       const CardData& cards)
    : id(batch.id) {
  for (const AttackMultiplierModification& modification : batch.modifications) {
    modifications.push_back(ModelOf(modification, cards));
  }
}

TeamModel::TeamModel(const TeamData& data, const TeamState& state, const CardData& cards)
    : player_id(data.player_id),
      name(data.name),
      trophy_count(data.trophy_count),
      faction(data.faction),
      customisations(data.customisations),
      custom_title(data.custom_title),
      num_cards_in_deck(CountDeck(state)),
      attack_multipliers(state.attack_multipliers.value_or(AttackMultipliers())),
      attack_bar_status_effects(state.attack_bar_status_effects) {
  if (const auto& batch = state.attack_multiplier_modifications) {
    attack_multiplier_modifications = std::make_shared<AttackMultiplierModificationsModel>(*batch, cards);
  }
  // The limit decides whether there are strikes; with a limit of 3 and no count yet, it is 0 of 3.
  if (state.strike_limit) strikes = {state.strikes.value_or(0), *state.strike_limit};
  if (state.max_tokens) tokens = TokensOf(state, cards);
}

}  // namespace OrvikGames::Tamsic
