/*
 * Keeps track of which card lies in which slot, and works out how cards move aside for another. A
 * change is made on a copy and then published whole, so subscribers do not see a half-finished
 * move. FindPairs chooses the swaps, and Shuffle carries them out.
 */
#include "card_selection_service.h"

#include <algorithm>
#include <utility>

#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

void CardSelectionService::Reset(Slots already_deployed_cards, int warlord_card_index) {
  // Set before the slots are published, as a subscriber may call Shuffle at once, which needs the
  // new warlord.
  warlord_card_index_ = warlord_card_index;
  // A board that is not yet known has its slots all the same.
  already_deployed_cards.resize(std::max<std::size_t>(already_deployed_cards.size(), slot_count), free_slot);
  deployed_cards_.OnNext(std::move(already_deployed_cards));
}

std::vector<IndexPair> CardSelectionService::GetPairsToShuffle(const ShuffleRequest& request) {
  std::vector<IndexPair> pairs = FindPairs(request);
  const int card = deployed_cards_.Value()[request.slot_index];
  // The test for a free slot is needed because the warlord index is itself free_slot until Reset.
  if (pairs.empty() && (card == free_slot || card != warlord_card_index_)) logger_->Error("Expect 1 or more results");
  return pairs;
}

std::vector<IndexPair> CardSelectionService::FindPairs(const ShuffleRequest& request) const {
  constexpr int middle = 1;
  const Slots slots = deployed_cards_.Value();
  const int slot = request.slot_index;
  if (slots[slot] == free_slot || slots[slot] == warlord_card_index_) return {};
  if (slot == middle) {
    const int first = request.direction_hint == ShuffleDirection::Right ? 2 : 0, second = 2 - first;
    if (slots[first] == free_slot) return {{slot, first}};
    if (slots[second] == free_slot) return {{slot, second}};
    return {};
  }
  const int opposite = 2 - slot;
  if (slots[middle] == free_slot) return {{slot, middle}};
  // The order matters: for slot 0, the slots 5, 7, free become 5, free, 7 and then free, 5, 7.
  if (slots[middle] != warlord_card_index_) return {{middle, opposite}, {slot, middle}};
  // The warlord in the middle stays, and the card jumps over it: 5, warlord, free becomes free,
  // warlord, 5.
  if (slots[opposite] == free_slot) return {{slot, opposite}};
  return {};
}

bool CardSelectionService::AssignCardToSlot(int slot_index, int card_index) {
  Slots slots = deployed_cards_.Value();
  if (slots[slot_index] != free_slot) {
    logger_->WarningFormat("Unable to assign card to slot {0} as it isn't empty (contains card #{1}).", slot_index,
                           slots[slot_index]);
    return false;
  }
  slots[slot_index] = card_index;
  deployed_cards_.OnNext(std::move(slots));
  return true;
}

bool CardSelectionService::Shuffle(const ShuffleRequest& request) {
  Slots slots = deployed_cards_.Value();
  const std::vector<IndexPair> pairs = GetPairsToShuffle(request);
  if (slots[request.slot_index] == free_slot) {
    logger_->Warning("Tried to shuffle empty slot, ignoring");
    return false;
  }
  for (const IndexPair& pair : pairs) std::swap(slots[pair.from], slots[pair.to]);
  deployed_cards_.OnNext(std::move(slots));
  return true;
}

}  // namespace OrvikGames::Tamsic
