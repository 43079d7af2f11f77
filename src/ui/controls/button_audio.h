#pragma once

#include <string>

#include "engine/input/pointer.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class IAudioService;

// Gives the button beside it its sounds. All buttons of the house have one.
class ButtonAudio final : public Component, public IPointerHandler {
 public:
  static void Describe(Fields<ButtonAudio>& fields);

  bool Handles(PointerEvent::Kind kind) const override;
  void OnPointer(const PointerEvent& event) override;

 private:
  void OnStart() override;
  // None is logged.
  Button* FindButton() const;
  void Trigger(const std::string& audio_event, std::string_view otherwise) const;

  // The first scene has buttons before there is any sound.
  OptionalNeed<IAudioService> audio_service_{this};
  // Without a name, the sound of all buttons.
  std::string click_audio_event_, press_audio_event_;
  bool is_pressing_ = false;
};

}  // namespace OrvikGames::Tamsic
