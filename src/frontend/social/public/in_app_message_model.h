/*
 * Holds the texts, the picture address and the two button callbacks of one message dialog.
 */
#pragma once

#include <string>

#include "api/records/in_app_messages.h"
#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {

// What the dialog "InAppMessage" shows.
struct InAppMessageModel {
  InAppMessageModel() = default;
  // Explicit, so that a message does not turn into a model unnoticed.
  explicit InAppMessageModel(const InAppMessage& message);

  std::string title, body, image_url, button_text, subtitle_text;
  Delegate<> on_ok_button_clicked, on_close_button_clicked;
};

}  // namespace OrvikGames::Tamsic
