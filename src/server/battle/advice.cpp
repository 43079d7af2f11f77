/*
 * Chooses a move for a team from the state of the battle and the open prompt. Advise() reads the
 * payload that belongs to the type of the prompt and weighs either the attacks on offer or the
 * cards in hand. It keeps nothing and changes nothing.
 */
#include <algorithm>

#include "server/battle/battle.h"

namespace OrvikGames::Tamsic {
namespace {

int Strength(const TeamState& team, AttackType type) {
  int sum = 0;
  for (const int index : team.active_cards) {
    if (index >= 0) sum += ForAttack(team.player_deck[index], type)->value;
  }
  return sum;
}

// The one that deals the most, less what comes back.
AttackType BestAttack(const TeamState& own, const TeamState& enemy, const PickMoveInputPayload& choice) {
  // With a multiplier of 1.5, 10 of its own against 8 the result is 7. The enemy counts without a
  // multiplier, as it strikes back without one. The first of equals wins.
  return std::ranges::max(choice.available_attacks, {}, [&](AttackType type) {
    return ForAttack(*own.attack_multipliers, type) * Strength(own, type) - Strength(enemy, type);
  });
}

// The dearest first, and the warlord only when there is nobody else.
std::vector<int> BestDeployment(const TeamState& own, const Characters& cards, PickCardsInputPayload choice) {
  std::ranges::stable_sort(choice.cards_available, std::greater(), [&](int index) {
    const Character& card = **cards.Find(own.player_deck[index].id);
    return card.warlord ? 0 : card.points;
  });
  choice.cards_available.resize(choice.num_cards_to_pick);
  // Each card takes the first free slot, so there must be at least as many -1 as cards to pick.
  for (const int index : choice.cards_available) *std::ranges::find(choice.active_cards, -1) = index;
  return choice.active_cards;
}

}  // namespace

BattleMove Advise(const BattleState& state, const InputRequired& prompt) {
  BattleMove move = {.team = prompt.team_index};
  const TeamState& own = state.teams[move.team];
  if (prompt.type == InputRequired::pick_move) {
    move.attack = BestAttack(own, state.teams[1 - move.team], FromJson<PickMoveInputPayload>(prompt.payload));
  } else {
    move.kind = BattleMove::Kind::Deploy;
    move.cards = BestDeployment(own, *state.character_data, FromJson<PickCardsInputPayload>(prompt.payload));
  }
  return move;
}

}  // namespace OrvikGames::Tamsic
