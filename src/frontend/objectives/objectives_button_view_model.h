/*
 * Declares the view of the objectives button, which passes clicks to its model and redraws the
 * badge when either the model or the button's interactability changes.
 */
#pragma once

#include "foundation/views/view_model.h"

#include "objectives_models.h"

namespace OrvikGames::Tamsic {

class ConfigurableButton;

// The button on the battle page: content/objectives/button.xml.
class ObjectivesButtonViewModel final : public ViewModelOf<ObjectivesButtonModel> {
 public:
  static void Describe(Fields<ObjectivesButtonViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<ConfigurableButton> objectives_button_;
  Ref<SceneObject> objectives_notification_;
};

}  // namespace OrvikGames::Tamsic
