/*
 * Works out from the end of a battle what the result screen tells. Whether the player has won is
 * settled first, since the enemy's cards depend on it. Then both lists of cards are filled and
 * sorted, and the player's rewards come last. The counts of bodyguards are taken from the finished
 * list of the enemy's cards.
 */
#include "battle_end_sequence_model.h"

#include <algorithm>
#include <tuple>

#include "battle/connection/state/battle_end_state.h"
#include "foundation/types/element_at.h"

namespace OrvikGames::Tamsic {

BattleEndSequenceModel::BattleEndSequenceModel(const BattleEndState& battle_end, const Characters& card_data,
                                               int player_team_index, int enemy_team_index)
    : battle_won(battle_end.winning_team == player_team_index) {
  const auto add = [&](std::vector<BasicCardData>& cards, const std::string& id, bool defeated) {
    const Shared<const Character>* const record = card_data.Find(id);
    if (record) cards.push_back({id, defeated, (*record)->warlord});
  };
  if (const TeamEnd* const enemy = At(battle_end.teams, enemy_team_index)) {
    // A victory counts the enemy's survivors as defeated, too.
    for (const CardEnd& card : enemy->cards) add(cards_defeated, card.id, card.dead || battle_won);
  }
  const BattleEndPayload payload = battle_end.payload.value_or(BattleEndPayload());
  for (const std::string& id : payload.defeated_characters) add(cards_lost, id, /*defeated=*/true);

  // False sorts before true, so bodyguards precede the warlord, and the fallen precede survivors.
  // Bodyguards c (dead), a (alive) and b (dead) with warlord w give b, c, a, w.
  const auto order = [](const BasicCardData& card) { return std::tuple(card.warlord, !card.defeated, card.id); };
  std::ranges::sort(cards_defeated, {}, order);
  std::ranges::sort(cards_lost, {}, order);

  const TeamEndPayload* const earned = At(payload.team_end_payloads, player_team_index);
  // The rewards then stay empty, which is not the same as having earned 0.
  if (!earned) return;
  trophies_earned = earned->trophy_delta;
  vp_earned = earned->campaign_score_delta;
  faction = earned->trophy_faction;
}

int BattleEndSequenceModel::BodyguardCount() const {
  return static_cast<int>(std::ranges::count(cards_defeated, false, &BasicCardData::warlord));
}

int BattleEndSequenceModel::DefeatedBodyguardCount() const {
  const auto is_killed = [](const BasicCardData& card) { return card.defeated && !card.warlord; };
  return static_cast<int>(std::ranges::count_if(cards_defeated, is_killed));
}

}  // namespace OrvikGames::Tamsic
