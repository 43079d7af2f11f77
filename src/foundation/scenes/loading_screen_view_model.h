/*
 * Declares the view of the loading screen, whose references to texts, button and cancel object are
 * bound by the names given in Describe.
 */
#pragma once

#include "foundation/scenes/i_scene_loader.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Button;
class LocalisedText;

class LoadingScreenViewModel final : public ViewModelOf<LoadingScreenModel> {
 public:
  static void Describe(Fields<LoadingScreenViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> loading_text_, hint_text_;
  Ref<SceneObject> cancel_object_;
  Ref<Button> cancel_button_;
};

}  // namespace OrvikGames::Tamsic
