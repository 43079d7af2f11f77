#pragma once

#include <optional>
#include <vector>

#include "engine/draw/screen.h"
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
  void OnLateUpdate() override;

  void HandleCardsChanged(const Slots& slots);
  void TakeFromHand(int card_index);
  bool CanPick(const Slots& slots) const;

  // Puts the hand at the lower edge of the window, as large as there is room for it.
  void FitHand();
  void Update();
  void UpdateSources();
  void UpdateTargets();

  Need<IAudioService> audio_service_{this};
  Need<ICardSelectionService> card_selection_service_{this};
  Need<const Screen> screen_{this};
  // Whose slots are filled.
  Ref<BattleTeamViewModel> board_;
  std::vector<Ref<CardSelectionTarget>> targets_;
  std::vector<Ref<CardSelectionSource>> sources_;
  // Holds the sources, on an object that lies flat on the table. Its unit is the height of a card.
  Ref<SceneObject> cards_;
  // From one card to the next, as long as there is room for that.
  Vec3 distance_between_child_items_ = {0.5f, -0.1f, 0};
  // From the lower edge of the window, in units of the design size.
  float hand_height_ = 310;

  Screen fitted_screen_;
  // From the middle of the first card to that of the last one, at most.
  float hand_width_ = 0;
  int num_cards_to_pick_ = 0;
  // The first of the sources show them, in this order.
  std::vector<AvailableCard> available_cards_;
  std::optional<BehaviourSubject<Slots>> cards_picked_;
  Subject<int> card_clicked_;
  Subscriptions pick_;
};

}  // namespace OrvikGames::Tamsic
