#include "card_selection_source.h"

#include <algorithm>

#include "engine/loop/clock.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/battle/deployment/i_card_selection_service.h"
#include "frontend/battle/visuals/easing.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = PointerEvent::Kind;

constexpr int above_all_cards = 10;
// Below the middle of the hand, in its own space.
constexpr Vec3 where_cards_come_from = {0, -1.2f, 0};
constexpr float lift_seconds = 0.15f;
// Of the height of a card: its middle is so far above the finger, which would hide it.
constexpr float height_above_finger = 0.3f;
// The hand is a fan: in degrees, for each unit to the side.
constexpr float tilt = -3;

}  // namespace

void CardSelectionSource::Describe(Fields<CardSelectionSource>& fields) {
  using Self = CardSelectionSource;
  fields("springBackToInitPosDuration", &Self::spring_back_to_init_pos_duration_)("slot", &Self::slot_);
  fields("sizeOnBoard", &Self::size_on_board_);
}

void CardSelectionSource::Declare(ComponentRules& rules) {
  rules.Needs<Canvas>();
}

void CardSelectionSource::Show(int card_index, const Shared<const CardModel>& model) {
  if (Object().IsActive() && card_index_ == card_index && Card()->Model() == model) return;
  card_index_ = card_index;
  if (!Object().IsActive()) {
    Object().SetActive(true);
    MoveTo(where_cards_come_from);
    BeginToGlide();
  }
  CardViewModel& card = slot_->EnsureCard();
  card.EnablePreviewClick(false);
  card.SetModel(model);
  card.Routines().Start(card.TransitionToModel(model, /*process_ready=*/false));
}

void CardSelectionSource::Hide() {
  Release();
  touch_ = Touch::None;
  lift_ = 0;
  if (CardViewModel* const card = Card()) card->ClearEffects();
  Object().SetActive(false);
}

void CardSelectionSource::SetTargetPosition(Vec3 position) {
  if (target_position_ == position) return;
  target_position_ = position;
  BeginToGlide();
}

void CardSelectionSource::BeginToGlide() {
  position_when_card_released_ = Object().LocalPosition();
  current_spring_back_to_init_pos_time_ = 0;
}

void CardSelectionSource::OnUpdate() {
  const auto seconds = static_cast<float>(clock_->FrameSeconds());
  Lift(seconds);
  if (!IsBeingDragged() && Object().LocalPosition() != target_position_) Glide(seconds);
}

void CardSelectionSource::Lift(float seconds) {
  const float step = seconds / lift_seconds;
  lift_ = std::clamp(IsBeingDragged() ? lift_ + step : lift_ - step, 0.f, 1.f);
  const float size = Lerp(1.f, size_on_board_ / Object().ToWorld().x.Length(), lift_);
  slot_->Object().Set(&Placement::scale, Vec3(size, size, 1));
  slot_->Object().SetLocalPosition({0, Object().GetRect().size.y * size * height_above_finger * lift_, 0});
}

void CardSelectionSource::Glide(float seconds) {
  current_spring_back_to_init_pos_time_ += seconds;
  const float share = current_spring_back_to_init_pos_time_ / spring_back_to_init_pos_duration_;
  if (share < 1) {
    return MoveTo(Lerp(position_when_card_released_, target_position_, EaseOutCubic(share)));
  }
  MoveTo(target_position_);
  Object().GetComponent<Canvas>()->SetSortingOrder(std::nullopt);
}

void CardSelectionSource::MoveTo(Vec3 position) {
  Object().SetLocalPosition(position);
  Object().Set(&Placement::rotation, {0, 0, IsBeingDragged() ? 0 : tilt * position.x});
}

bool CardSelectionSource::Handles(Kind kind) const {
  return kind == Kind::Down || kind == Kind::Up || kind == Kind::Click || kind == Kind::Drag;
}

void CardSelectionSource::OnPointer(const PointerEvent& event) {
  switch (event.kind) {
    case Kind::Down:
      return Press();
    case Kind::Up:
      return Release();
    case Kind::Click:
      return clicked_.OnNext(card_index_);
    default:
      return Drag(event);
  }
}

void CardSelectionSource::Press() {
  logger_->Info("CardSelectionSource::OnPointerDown - Called");
  touch_ = Touch::Pressed;
  Card()->OnPointerDown();
}

void CardSelectionSource::Drag(const PointerEvent& event) {
  // The finger may still move when the hand that it has touched is gone, and another one shown.
  if (touch_ != Touch::Pressed && touch_ != Touch::Dragged) return;
  if (touch_ == Touch::Pressed) {
    logger_->Info("CardSelectionSource::OnDrag - Called the first time since touch.");
    touch_ = Touch::Dragged;
    Card()->OnPointerUp();  // it need not look pressed any longer
    // What lies beneath the card must hear of the pointer.
    Object().GetComponent<Graphic>()->SetTakesPointer(false);
    Object().GetComponent<Canvas>()->SetSortingOrder(above_all_cards);
    audio_service_->TriggerEvent("battle_hand_drag");
  }
  // Cards make way to the side that it does not come from, so it must not be there yet.
  card_selection_service_->SetDragObject(this);
  if (const auto point = event.PositionIn(*Object().Parent())) MoveTo(Vec3(*point));
}

void CardSelectionSource::Release() {
  if (touch_ != Touch::Pressed && touch_ != Touch::Dragged) return;
  const bool was_dragged = IsBeingDragged();
  touch_ = was_dragged ? Touch::LetGo : Touch::None;
  if (!was_dragged) return Card()->OnPointerUp();
  Object().GetComponent<Graphic>()->SetTakesPointer(true);
  BeginToGlide();
  card_selection_service_->SetDragObject(nullptr);
}

}  // namespace OrvikGames::Tamsic
