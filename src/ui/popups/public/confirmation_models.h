#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/reactive/observable.h"
#include "foundation/texts/i_localisation_helper.h"

// What the dialogs show that ask the player to confirm something. The caller opens one of them, and hands it its model:
//
//   dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::are_you_sure_screen, .focus = ShowsModel(model)});

namespace OrvikGames::Tamsic {

// Called with each press. The dialog closes with Ok once the stream yields, and stays if it does not.
using ConfirmClicked = std::function<Observable<Unit>()>;

// For "ConfirmationScreen". A text that is no key is shown as it stands.
struct ConfirmationScreenModel {
  std::string title, description, button_text;
  // Without it the button does nothing.
  ConfirmClicked on_confirm_clicked;
};

struct LocalisedTextData {
  std::string string_id;
  LocalisedValues values = {};
  std::optional<std::string> fallback_string = {};
  // Whether the fallback is a key too.
  bool use_fallback_string = false;
};

// For "AreYouSureScreen", whose texts are the title, the question and what comes of it.
struct ConfirmCancelModel {
  // Each list goes to the texts in their order, as far as both reach.
  std::vector<LocalisedTextData> localised_texts = {};
  std::vector<std::string> unlocalised_texts = {};
  std::vector<LocalisedValues> localised_params = {};

  bool show_confirm_button = false, show_cancel_button = false;
  // For what cannot be undone.
  bool show_confirm_button_as_red = false;
  // Without it the dialog closes at once.
  ConfirmClicked on_confirm_clicked = {};
};

}  // namespace OrvikGames::Tamsic
