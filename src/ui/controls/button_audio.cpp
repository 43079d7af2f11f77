/*
 * Plays one sound when a button is pressed and another when it is clicked. The press is read from
 * pointer events and the click from the button's own stream, and both end in Trigger, which picks
 * a default where no event name is set.
 */
#include "button_audio.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/audio/i_audio_service.h"

namespace OrvikGames::Tamsic {

void ButtonAudio::Describe(Fields<ButtonAudio>& fields) {
  fields("clickAudioEvent", &ButtonAudio::click_audio_event_)("pressAudioEvent", &ButtonAudio::press_audio_event_);
}

bool ButtonAudio::Handles(PointerEvent::Kind kind) const {
  // Up makes no sound but is needed to reset `is_pressing_`; without it only the first press would
  // be heard.
  return kind == PointerEvent::Kind::Down || kind == PointerEvent::Kind::Up;
}

void ButtonAudio::OnPointer(const PointerEvent& event) {
  const bool is_down = event.kind == PointerEvent::Kind::Down;
  // The exchange stands first so that the state is stored even when the method returns here. Down,
  // Down, Up, Down sounds at the first and the last Down.
  if (std::exchange(is_pressing_, is_down) || !is_down || event.is_dragging) return;
  const Button* const button = FindButton();
  if (button && button->IsUsable()) Trigger(press_audio_event_, "ui_button_press");
}

void ButtonAudio::OnStart() {
  Button* const button = FindButton();
  if (!button) return;
  button->Clicked().Subscribe([this] { Trigger(click_audio_event_, "ui_button_click"); }).AddTo(Lifetime());
}

Button* ButtonAudio::FindButton() const {
  Button* const button = Object().GetComponent<Button>();
  if (!button) Log::Warning("ButtonAudio component on object with no Button!", this);
  return button;
}

void ButtonAudio::Trigger(const std::string& audio_event, std::string_view otherwise) const {
  // An empty name falls back to the default, and without an audio service nothing happens.
  if (audio_service_) audio_service_->TriggerEvent(audio_event.empty() ? otherwise : audio_event);
}

}  // namespace OrvikGames::Tamsic
