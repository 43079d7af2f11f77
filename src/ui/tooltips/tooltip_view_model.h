#pragma once

#include "engine/controls/button.h"
#include "foundation/texts/localised_text.h"
#include "foundation/views/view_model.h"
#include "ui/dialogs/i_back_button_service.h"
#include "ui/tooltips/tooltip_controller.h"

#include "tooltip_service.h"

namespace OrvikGames::Tamsic {

class Input;

// Shows the present tooltip of the game. Each main scene has one, above all else.
class TooltipViewModel final : public ViewModelOf<TooltipModel>, public IBackButtonHandler {
 public:
  static void Describe(Fields<TooltipViewModel>& fields);

  HandleBackButtonResult HandleBackButtonPressed() override;

 private:
  void OnStart() override;
  void OnUpdate() override;
  void OnDestroy() override;
  void OnModelChanged() override;
  void OnModelMissing() override;

  void Close();

  Need<IBackButtonService> back_button_service_{this};
  Need<const Input> input_{this};
  Ref<LocalisedText> text_;
  Ref<TooltipController> tooltip_;
  Ref<Button> continue_button_, clear_button_;
  Ref<SceneObject> input_blocker_;
  // None while there is no tooltip.
  Shared<TooltipModel> shown_;
  bool is_new_ = false;
};

}  // namespace OrvikGames::Tamsic
