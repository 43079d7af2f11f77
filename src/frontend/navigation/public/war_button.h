#pragma once

#include <string>

#include "engine/geometry/colour.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Button;
class Image;
class LocalisedText;

// None cannot be pressed, and is not seen.
enum class WarButtonType { Orange, Red, None, Yellow };

// What a way to battle asks the player to do next.
struct WarButtonModel {
  WarButtonType type = WarButtonType::None;
  std::string text;  // a key
  int num_cta = 0;   // how much waits behind it

  bool operator==(const WarButtonModel&) const = default;
};

// Draws it: content/menu/warButton.xml.
class WarButtonViewModel final : public ViewModelOf<WarButtonModel> {
 public:
  static void Describe(Fields<WarButtonViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<Button> button_;
  Ref<Image> background_;
  Colour orange_, yellow_, red_;
  Ref<LocalisedText> button_text_, call_to_action_text_;
  Ref<SceneObject> call_to_action_, glow_;
};

}  // namespace OrvikGames::Tamsic
