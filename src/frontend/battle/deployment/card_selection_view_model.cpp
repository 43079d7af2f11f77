/*
 * Runs the hand of cards from which the player fills the slots of the board. Activate builds the
 * hand, gives each target its slot and subscribes to the service; later changes of the deployed
 * cards arrive in HandleCardsChanged, which shrinks the hand, passes the slots on and then redraws
 * or ends the pick. Sources and available cards are matched by index, so whatever removes a card
 * has to keep both lists in step. The subscriptions of a pick are held in pick_, which Deactivate
 * clears.
 */
#include "frontend/battle/deployment/card_selection_view_model.h"

#include <algorithm>

#include "engine/reactive/operators.h"
#include "engine/reactive/sources.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "foundation/audio/i_audio_service.h"
#include "frontend/battle/board/battle_team_view_model.h"

#include "card_selection_source.h"
#include "card_selection_target.h"

namespace OrvikGames::Tamsic {
namespace {

// Of the hand, in heights of a card: what its cards take up, and how far the inner ones lie above the outer ones.
constexpr float height = 1.14f, card_width = 0.78f, curvature = 0.012f;

}  // namespace

void CardSelectionViewModel::Describe(Fields<CardSelectionViewModel>& fields) {
  using Self = CardSelectionViewModel;
  fields("board", &Self::board_)("targets", &Self::targets_)("sources", &Self::sources_);
  fields("cards", &Self::cards_)("distanceBetweenChildItems", &Self::distance_between_child_items_);
  fields("handHeight", &Self::hand_height_);
}

void CardSelectionViewModel::Activate(int num_cards_to_pick, Slots active_cards, const std::vector<int>& hand,
                                      const std::vector<Shared<const CardModel>>& hand_items, int warlord) {
  // Ends an earlier pick first, so that its listeners hear the end before the subject is replaced
  // below.
  Deactivate();
  num_cards_to_pick_ = num_cards_to_pick;
  for (std::size_t i = 0; i < std::min(hand.size(), hand_items.size()); ++i) {
    // What is not known cannot be shown, and what is on the board already cannot be put there.
    const bool is_on_board = std::ranges::find(active_cards, hand[i]) != active_cards.end();
    // With a hand of 4, 5, 6 and the slots 5, -1, -1, the cards 4 and 6 stay available.
    if (hand_items[i] && !is_on_board) available_cards_.push_back({hand[i], hand_items[i]});
  }
  FitHand();
  for (int i = 0; i < std::ssize(targets_); ++i) targets_[i]->SetSlot(i, board_->GetSlot(i));
  for (const Ref<CardSelectionSource>& source : sources_) {
    source->Clicked().Subscribe([this](int card_index) { card_clicked_.OnNext(card_index); }).AddTo(pick_);
  }
  // Takes a copy, since active_cards is moved into Reset further down. Skip(1) then drops the
  // value that DeployedCards gives at once, which dates from before Reset.
  cards_picked_.emplace(active_cards);
  (card_selection_service_->DeployedCards() | Skip(1))
      .Subscribe([this](const Slots& slots) { HandleCardsChanged(slots); })
      .AddTo(pick_);
  (card_selection_service_->DraggedObjectObservable() | Distinct()).Subscribe([this] { Update(); }).AddTo(pick_);
  card_selection_service_->Reset(std::move(active_cards), warlord);
  if (num_cards_to_pick_ > 0) audio_service_->TriggerEvent("battle_hand_show");
}

// The count and the cards are emptied before Update, which therefore hides all sources and closes
// the drop zones. Completion comes last, so a listener that reacts to it finds the pick already
// ended.
void CardSelectionViewModel::Deactivate() {
  pick_.Clear();
  num_cards_to_pick_ = 0;
  available_cards_.clear();
  Update();
  if (cards_picked_) cards_picked_->OnCompleted();
}

// Before the first Activate there is no subject, and the result ends without a value. A count of 0
// means that the pick is over or had nothing to choose.
Observable<CardSelectionViewModel::Slots> CardSelectionViewModel::CardsPicked() const {
  if (!cards_picked_) return Empty<Slots>();
  if (num_cards_to_pick_ == 0) return Return(cards_picked_->Value());
  return *cards_picked_;
}

// Listeners get the new slots before Deactivate completes the subject, so the last card put down
// is still reported.
void CardSelectionViewModel::HandleCardsChanged(const Slots& slots) {
  for (const int card : slots) TakeFromHand(card);
  cards_picked_->OnNext(slots);
  CanPick(slots) ? Update() : Deactivate();
  audio_service_->TriggerEvent("battle_card_swap");
}

// Free slots and cards that left the hand earlier are not found and cost nothing. Thus a mere
// exchange between two slots does not use up a pick.
void CardSelectionViewModel::TakeFromHand(int card_index) {
  const auto card = std::ranges::find(available_cards_, card_index, &AvailableCard::index);
  if (card == available_cards_.end()) return;
  const std::ptrdiff_t place = card - available_cards_.begin();
  available_cards_.erase(card);
  --num_cards_to_pick_;
  // The hand may hold more cards than there are sources; such a card had none to hide.
  if (place >= std::ssize(sources_)) return;
  // The others keep the cards that they show, and each lies on the one before it.
  sources_[place]->Hide();
  sources_[place]->Object().SetSiblingIndex(sources_.size());
  // Taking place 1 from sources A, B, C, D gives A, C, D, B, so that C now stands at the index its
  // card has moved to.
  std::rotate(sources_.begin() + place, sources_.begin() + place + 1, sources_.end());
}

bool CardSelectionViewModel::CanPick(const Slots& slots) const {
  const bool has_room = std::ranges::find(slots, ICardSelectionService::free_slot) != slots.end();
  return num_cards_to_pick_ > 0 && !available_cards_.empty() && has_room;
}

// When the camera has found its place in the window.
void CardSelectionViewModel::OnLateUpdate() {
  // Compares with a copy of the screen last fitted, so the work is done only after a change.
  if (fitted_screen_ == *screen_) return;
  FitHand();
  Update();
}

// Works in the local space of the parent of cards_. If top and bottom lie 2.28 apart there, size
// is 2.28 / 1.14 = 2. With 5 from the corner to the middle, hand_width_ becomes 5 * 2 / 2 - 0.78 =
// 4.22, the last term leaving half a card at either end.
void CardSelectionViewModel::FitHand() {
  fitted_screen_ = *screen_;
  const Ref<Canvas> canvas = Object().FindAbove<Canvas>();
  const Rect safe = screen_->SafeArea();
  const auto on_table = [&](float x, float y) { return canvas->ScreenToLocal(*cards_->Parent(), {x, y}); };
  const float middle = safe.Centre().x;
  const auto bottom = on_table(middle, safe.min.y), corner = on_table(safe.min.x, safe.min.y),
             top = on_table(middle, safe.min.y + hand_height_ * canvas->ScaleFactor());
  // A point that cannot be projected leaves the earlier size and place as they are.
  if (!bottom || !corner || !top) return;
  const float size = (top->y - bottom->y) / height;
  cards_->Set(&Placement::scale, Vec3(size, size, size));
  cards_->SetLocalPosition(Vec3(Lerp(*bottom, *top, 0.5f)));
  hand_width_ = (bottom->x - corner->x) * 2 / size - card_width;
}

void CardSelectionViewModel::Update() {
  UpdateSources();
  UpdateTargets();
}

void CardSelectionViewModel::UpdateSources() {
  std::vector<Ref<CardSelectionSource>> lying;
  for (std::size_t i = 0; i < sources_.size(); ++i) {
    if (i >= available_cards_.size()) {
      sources_[i]->Hide();
      continue;
    }
    sources_[i]->Show(available_cards_[i].index, available_cards_[i].model);
    // The others close up behind a card that is held, and make way when it comes back.
    if (!sources_[i]->IsBeingDragged()) lying.push_back(sources_[i]);
  }
  const float gaps = static_cast<float>(lying.size()) - 1;
  const float width = distance_between_child_items_.Length() * gaps;
  // Keeps the usual distance until the row gets too wide, then shrinks it evenly: a row 3 wide in
  // a hand_width_ of 1.5 gets half the step.
  const Vec3 step = distance_between_child_items_ * (width > hand_width_ ? hand_width_ / width : 1);
  const float end = step.x * gaps / 2;
  for (std::size_t i = 0; i < lying.size(); ++i) {
    const Vec3 place = step * (static_cast<float>(i) - gaps / 2);
    // The row is centred on 0 and raised along a parabola. Five cards with a step.x of 0.5 have
    // end = 1: the outer ones rise by 0, the next by 0.009 and the middle one by 0.012.
    lying[i]->SetTargetPosition(place + Vec3(0, (end * end - place.x * place.x) * curvature, 0));
  }
}

void CardSelectionViewModel::UpdateTargets() {
  const Ref<CardSelectionSource> dragged = card_selection_service_->DragObject();
  const bool drags_warlord = dragged && dragged->Card()->Model()->is_warlord;
  const auto is_warlord = [](const AvailableCard& card) { return card.model->is_warlord; };
  // When a warlord is held, or nothing but warlords is left, only the middle target keeps its
  // mesh. An empty hand counts as the latter, since all_of is true for no elements.
  const bool shows_all = !drags_warlord && !std::ranges::all_of(available_cards_, is_warlord);
  constexpr std::size_t middle = 1;
  for (std::size_t i = 0; i < targets_.size(); ++i) {
    targets_[i]->EnableDropZone(num_cards_to_pick_ > 0, /*hide_mesh=*/!shows_all && i != middle);
  }
}

}  // namespace OrvikGames::Tamsic
