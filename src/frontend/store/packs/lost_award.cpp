/*
 * Works out what a pack held by comparing the profiles from before and after it was opened. First
 * it makes sure that opening one pack explains the changes it checks; then it collects what has
 * grown in the wallet, the cards and the wildcards.
 */
#include "lost_award.h"

#include <algorithm>

#include "api/records/player_profile.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char packs_opened[] = "chestsOpened";

// Whatever else gives something is counted, or says so itself.
bool IsThePackAllThatHappened(const PlayerProfile& before, const PlayerProfile& after) {
  // The packs opened must have grown by exactly one, say from 7 to 8, and other counts not at all.
  // A tracker that is new counts from 0.
  const auto fits = [&](const auto& tracker) {
    const auto& [id, count] = tracker;
    return count == before.value_trackers.ValueOr(id, 0) + (id == packs_opened ? 1 : 0);
  };
  const auto is_known = [&](const Shared<const Event>& event) {
    return std::ranges::any_of(before.events, [&](const auto& other) { return other->id == event->id; });
  };
  // Without the first check, a profile that lacks this tracker would pass, though nothing shows
  // that a pack was opened.
  return after.value_trackers.Contains(packs_opened) && std::ranges::all_of(after.value_trackers, fits) &&
         std::ranges::all_of(after.events, is_known) && after.items_bought == before.items_bought;
}

}  // namespace

std::optional<AwardItemsEvent> AwardBetween(const PlayerProfile& before, const PlayerProfile& after) {
  if (!IsThePackAllThatHappened(before, after)) return {};
  AwardItemsEvent award;
  for (const auto& [id, amount] : after.wallet) {
    // What has become less is no award and is left out.
    if (const int more = amount - before.GetCurrency(id); more > 0) award.awarded_currency[id] = more;
  }
  for (const auto& [id, card] : after.cards) {
    const Shared<const Character>* const former = before.cards.Find(id);
    // A card that went from 5 to 8 gives 3 with 5 before; one the player did not have starts from
    // 0.
    const int previous = former ? (*former)->quantity : 0, more = card->quantity - previous;
    if (more > 0) award.awarded_items.push_back({.id = id, .quantity = more, .previous_quantity = previous});
  }
  for (const auto& [id, wildcard] : after.wildcards) {
    const int more = wildcard.current_amount - before.wildcards.ValueOr(id, {}).current_amount;
    if (more > 0) award.awarded_wildcards.push_back({id, more, wildcard.current_amount, wildcard.max_amount});
  }
  // No gain counts as no answer, so that the caller does not reveal an empty award.
  const bool is_empty =
      award.awarded_currency.empty() && award.awarded_items.empty() && award.awarded_wildcards.empty();
  return is_empty ? std::nullopt : std::optional(std::move(award));
}

}  // namespace OrvikGames::Tamsic
