/*
 * Holds two values that others watch: what lies in each slot, and which card is being dragged.
 * Both are kept in behaviour subjects, so a new subscriber gets the current value at once and need
 * not wait for the next change.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "frontend/battle/deployment/i_card_selection_service.h"

#include "card_selection_source.h"

namespace OrvikGames::Tamsic {

class IGameLogger;

class CardSelectionService final : public ICardSelectionService, public HasNeeds {
 public:
  Ref<CardSelectionSource> DragObject() const override { return drag_object_.Value(); }
  void SetDragObject(Ref<CardSelectionSource> source) override { drag_object_.OnNext(source); }
  Observable<Ref<CardSelectionSource>> DraggedObjectObservable() const override { return drag_object_; }

  Observable<Slots> DeployedCards() const override { return deployed_cards_; }
  void Reset(Slots already_deployed_cards, int warlord_card_index) override;
  std::vector<IndexPair> GetPairsToShuffle(const ShuffleRequest& request) override;
  bool AssignCardToSlot(int slot_index, int card_index) override;
  bool Shuffle(const ShuffleRequest& request) override;

 private:
  std::vector<IndexPair> FindPairs(const ShuffleRequest& request) const;

  Need<IGameLogger> logger_{this};
  BehaviourSubject<Ref<CardSelectionSource>> drag_object_{Ref<CardSelectionSource>()};
  BehaviourSubject<Slots> deployed_cards_{Slots(slot_count, free_slot)};
  // Until Reset names a warlord, free_slot stands for none. FindPairs gives no pairs for the slot
  // that holds it.
  int warlord_card_index_ = free_slot;
};

}  // namespace OrvikGames::Tamsic
