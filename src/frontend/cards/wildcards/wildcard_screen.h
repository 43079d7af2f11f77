#pragma once

#include <utility>

#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

// A dialog that fills the screen. Its view follows the models also while another one covers it.
template <class Model>
ShowDialogParameters ScreenOf(const char* content_scene_name, const Observable<Shared<Model>>& models) {
  ShowDialogParameters parameters = DialogOf(content_scene_name, models);
  parameters.configure = std::exchange(parameters.focus, nullptr);
  parameters.finished = std::exchange(parameters.hidden, nullptr);
  parameters.show_background_image = true;
  parameters.blur_background = false;
  return parameters;
}

}  // namespace OrvikGames::Tamsic
