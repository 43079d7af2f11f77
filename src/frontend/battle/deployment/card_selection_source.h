#pragma once

#include "engine/input/pointer.h"
#include "engine/reactive/subject.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/board/card_slot.h"

namespace OrvikGames::Tamsic {

class Clock;
class IAudioService;
class ICardSelectionService;
class IGameLogger;

// A place in the hand, with a card that follows the finger. It needs a graphic to be pressed, and a canvas of its own,
// which lifts the card above all others while it moves.
class CardSelectionSource final : public Component, public IPointerHandler {
 public:
  static void Describe(Fields<CardSelectionSource>& fields);
  static void Declare(ComponentRules& rules);

  void Show(int card_index, const Shared<const CardModel>& model);
  void Hide();
  int CardIndex() const { return card_index_; }
  // The card index, when it is tapped.
  Observable<int> Clicked() const { return clicked_; }
  CardViewModel* Card() const { return slot_->Card(); }

  // Glides to where it is to rest, unless it is being dragged: then it does so afterwards.
  void SetTargetPosition(Vec3 position);

  bool IsBeingDragged() const { return touch_ == Touch::Dragged; }
  // Whether it was dragged until now, and so can lie where the finger has left it.
  bool CanBeDropped() const { return touch_ == Touch::LetGo; }

 private:
  enum class Touch { None, Pressed, Dragged, LetGo };

  void OnUpdate() override;
  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

  void Press();
  void Drag(const PointerEvent& event);
  void Release();
  void Lift(float seconds);
  void Glide(float seconds);
  void BeginToGlide();
  void MoveTo(Vec3 position);

  Need<const Clock> clock_{this};
  Need<IAudioService> audio_service_{this};
  Need<ICardSelectionService> card_selection_service_{this};
  Need<IGameLogger> logger_{this};
  float spring_back_to_init_pos_duration_ = 0.4f;
  Ref<CardSlot> slot_;
  // The scale of the cards there, which the one that is held has too.
  float size_on_board_ = 0.0036f;

  int card_index_ = 0;
  Subject<int> clicked_;
  Touch touch_ = Touch::None;
  // From 0, in the hand, to 1.
  float lift_ = 0;
  // All in the space of the hand.
  Vec3 target_position_, position_when_card_released_;
  float current_spring_back_to_init_pos_time_ = 0;
};

}  // namespace OrvikGames::Tamsic
