#pragma once

#include <utility>
#include <vector>

#include "engine/reactive/observable.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class CardSelectionSource;

// On which side of the dragged card the slot lies that it hovers over.
enum class ShuffleDirection { None, Left, Right };

struct ShuffleRequest {
  int slot_index = 0;
  ShuffleDirection direction_hint = ShuffleDirection::None;
};

// Two slots that change their cards.
struct IndexPair {
  int from = 0, to = 0;

  bool operator==(const IndexPair&) const = default;
};

// Keeps the rules by which cards are put into the slots of a board.
class ICardSelectionService {
 public:
  // From left to right, the card index of what lies there.
  using Slots = std::vector<int>;
  static constexpr int slot_count = 3, free_slot = -1;

  virtual ~ICardSelectionService() = default;

  // The card of the hand that is being dragged, if any.
  virtual Ref<CardSelectionSource> DragObject() const = 0;
  virtual void SetDragObject(Ref<CardSelectionSource> source) = 0;
  // Now, then each time that it is set.
  virtual Observable<Ref<CardSelectionSource>> DraggedObjectObservable() const = 0;

  // Now, then at each change.
  virtual Observable<Slots> DeployedCards() const = 0;
  virtual void Reset(Slots already_deployed_cards, int warlord_card_index) = 0;
  // What has to be exchanged, one after the other, to free a slot.
  virtual std::vector<IndexPair> GetPairsToShuffle(const ShuffleRequest& request) = 0;
  // Whether the slot was free.
  virtual bool AssignCardToSlot(int slot_index, int card_index) = 0;
  // Whether there was a card to push aside, though there may have been no room for it.
  virtual bool Shuffle(const ShuffleRequest& request) = 0;
};

}  // namespace OrvikGames::Tamsic
