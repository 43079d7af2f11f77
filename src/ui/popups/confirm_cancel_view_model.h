/*
 * Declares the view of a ConfirmCancelModel, with its links to texts, buttons and image.
 */
#pragma once

#include <vector>

#include "engine/geometry/colour.h"
#include "foundation/views/view_model.h"
#include "ui/popups/confirmation_models.h"

namespace OrvikGames::Tamsic {

class Button;
class Image;
class LocalisedText;
class RequestButton;

// The cancel button closes the dialog by itself.
class ConfirmCancelViewModel final : public ViewModelOf<ConfirmCancelModel> {
 public:
  static void Describe(Fields<ConfirmCancelViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowTexts() const;
  void Confirm();

  // Each list is matched by index with the model's list of the same name, so the order of the
  // links matters.
  std::vector<Ref<LocalisedText>> localised_texts_, unlocalised_texts_, localised_params_;
  Ref<RequestButton> confirm_button_;
  Ref<Button> cancel_button_;
  Ref<Image> confirm_button_image_;
  // OnModelChanged picks one of these for the image of the confirm button.
  Colour yellow_button_, red_button_;
};

}  // namespace OrvikGames::Tamsic
