/*
 * Builds the model of the rank-up dialog from an event of the backend and the card database. What
 * the player was given is copied from the event, whereas most of what the new rank opens is worked
 * out by comparing it with the unlock ranks in the database. Ordinary and honour ranks have a
 * constructor each, and both use TextsOf to pick the texts they need.
 */
#include "frontend/rewards/rank_up_model.h"

#include <initializer_list>

#include "api/records/card_data.h"
#include "api/records/player_events.h"

namespace OrvikGames::Tamsic {
namespace {

OrderedMap<std::string, std::string> TextsOf(const CardData& cards, std::initializer_list<const char*> keys) {
  OrderedMap<std::string, std::string> texts;
  for (const char* const key : keys) {
    // A key that the database lacks is left out instead of being stored empty, so that its absence
    // can be noticed and another text used.
    if (const std::string* const text = cards.localisation.Find(key)) texts[key] = *text;
  }
  return texts;
}

}  // namespace

RankUpModel::RankUpModel(const RankUpEvent& event, const CardData& cards, bool clans_enabled, bool seasons_enabled,
                         bool tamsic_enabled)
    : rank(event.rank),
      deck_points(event.reward.deck_points),
      deck_slots(event.reward.deck_slots),
      unlocked_characters(event.reward.unlocked_characters),
      currency_awarded(event.reward.currency_awarded),
      unlocked_customisation(event.reward.unlocked_customisation),
      wildcard_chance_increased(event.reward.wildcard_chance),
      wildcard_caps_increased(event.reward.wildcard_caps),
      localisations(TextsOf(cards, {"RANK_UP_HONOUR_TITLE", "RANK_UP_HONOUR_TEXT"})) {
  const CardDataConstants& consts = cards.consts;
  // Compared for equality, because the dialog tells only what this very rank opens: with an unlock
  // rank of 5, rank 5 announces the shop and rank 6 no longer does.
  shop_unlocked = rank == consts.shop_unlock_rank;
  game_speed_modifier_unlocked = rank == consts.game_speed_modifier_unlock_rank;
  campaigns_unlocked = rank == consts.campaigns_unlock_rank;
  // A feature that is switched off is not announced, even at its rank.
  seasons_unlocked = seasons_enabled && rank == consts.seasons_unlock_rank;
  tamsic_unlocked = tamsic_enabled && rank == consts.tamsic_unlock_rank;
  clans_unlocked = clans_enabled && rank == consts.clan_settings.unlock_rank;
  // An unlock rank of zero or less announces nothing, even if the event's rank is the same number.
  honour_ranks_unlocked = consts.honour_ranks_unlock_rank > 0 && rank == consts.honour_ranks_unlock_rank;
}

// Fields not set here keep their defaults, so an honour rank announces no deck points, characters
// or unlocked features.
RankUpModel::RankUpModel(const HonourRankUpEvent& event, const CardData& cards)
    : rank(event.honour_rank),
      is_honour_rank(true),
      currency_awarded(event.rewards.awarded_currency),
      localisations(TextsOf(cards, {"HONOUR_RANK_UP_TITLE"})) {
  for (const auto& [id, type] : event.rewards.awarded_customisations) unlocked_customisation.push_back({id, type});
}

}  // namespace OrvikGames::Tamsic
