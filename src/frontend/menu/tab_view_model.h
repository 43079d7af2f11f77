#pragma once

#include <optional>
#include <string>

#include "engine/lifetime/delegate.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedText;
class StateAnimation;

struct TabModel {
  bool active = false;
  // The next look comes without an animation.
  bool instant = false;
  std::string title;
  // Empty for none.
  std::string badge_text;
  bool interactable = false;
  Delegate<> on_tab_clicked;
};

// A button of the menu's tab bar.
class TabViewModel final : public ViewModelOf<TabModel> {
 public:
  static void Describe(Fields<TabViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> label_text_, badge_text_;
  Ref<Button> button_;
  Ref<SceneObject> badge_;
  Ref<StateAnimation> animation_;
  // In place of the model's.
  std::string badge_text_override_;
  std::optional<bool> is_active_;
};

}  // namespace OrvikGames::Tamsic
