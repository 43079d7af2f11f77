#pragma once

#include <optional>
#include <vector>

#include "engine/reactive/subject.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/deployment/i_card_selection_service.h"
#include "frontend/battle/models/card_model.h"

namespace OrvikGames::Tamsic {

class BattleTeamViewModel;
class CardSelectionSource;
class CardSelectionTarget;
class IAudioService;

// Lets the player drag cards from the hand into the slots of the board.
class CardSelectionViewModel final : public Component {
 public:
  using Slots = ICardSelectionService::Slots;

  static void Describe(Fields<CardSelectionViewModel>& fields);

  // `hand` has the card indices of `hand_items`.
  void Activate(int num_cards_to_pick, Slots active_cards, const std::vector<int>& hand,
                const std::vector<Shared<const CardModel>>& hand_items, int warlord);
  void Deactivate();

  // The cards on the slots: now, then at each change. Completes when the pick has ended, be it done or given up; after
  // that, whoever asks hears the last value and the end.
  Observable<Slots> CardsPicked() const;
  // The card index of a card of the hand that was tapped.
  Observable<int> CardClicked() const { return card_clicked_; }

 private:
  struct AvailableCard {
    int index;
    Shared<const CardModel> model;
  };

  void OnEnable() override { Deactivate(); }
  void OnDisable() override { Deactivate(); }

  void HandleCardsChanged(const Slots& slots);
  void TakeFromHand(int card_index);
  bool CanPick(const Slots& slots) const;

  void Update();
  void UpdateSources();
  void UpdateTargets();

  Need<IAudioService> audio_service_{this};
  Need<ICardSelectionService> card_selection_service_{this};
  // Whose slots are filled.
  Ref<BattleTeamViewModel> board_;
  std::vector<Ref<CardSelectionTarget>> targets_;
  std::vector<Ref<CardSelectionSource>> sources_;
  // From one card to the next, as long as the first and the last one are no farther apart than the hand is wide.
  Vec3 distance_between_child_items_ = {0.5f, -0.1f, 0};
  float hand_width_ = 2.3f;

  int num_cards_to_pick_ = 0;
  // The first of the sources show them, in this order.
  std::vector<AvailableCard> available_cards_;
  std::optional<BehaviourSubject<Slots>> cards_picked_;
  Subject<int> card_clicked_;
  Subscriptions pick_;
};

}  // namespace OrvikGames::Tamsic
