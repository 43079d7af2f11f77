/*
 * Copies a message into the dialog's model; without content the fields keep their defaults, and
 * without a button so does button_text.
 */
#include "frontend/social/in_app_message_model.h"

namespace OrvikGames::Tamsic {

InAppMessageModel::InAppMessageModel(const InAppMessage& message) {
  if (!message.content) return;
  const InAppMessageContent& content = *message.content;
  title = content.headline;
  body = content.body;
  image_url = content.image;
  if (content.button) button_text = content.button->text;
  subtitle_text = content.subtitle;
}

}  // namespace OrvikGames::Tamsic
