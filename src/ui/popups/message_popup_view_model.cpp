/*
 * Writes a title and a message into a popup, and builds the parameters of a dialog that does so
 * when its content is configured.
 */
#include "ui/popups/message_popup_view_model.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void MessagePopupViewModel::Describe(Fields<MessagePopupViewModel>& fields) {
  fields("titleText", &MessagePopupViewModel::title_text_)("messageText", &MessagePopupViewModel::message_text_);
}

void MessagePopupViewModel::SetMessage(const std::string& title, const std::string& message) const {
  title_text_->SetKeyOrText(title);
  message_text_->SetKeyOrText(message);
}

ShowDialogParameters MessageDialog(const std::string& title, const std::string& message, const char* content) {
  // Captures copies of both strings, since it runs after MessageDialog has returned. The search
  // includes hidden objects, and content without this component is left as it is.
  const auto write = [=](SceneObject& root) {
    const auto* const popup = root.FindBelow<MessagePopupViewModel>(Hidden::Include);
    if (popup) popup->SetMessage(title, message);
  };
  return {.content_scene_name = content, .configure = write, .blur_background = true, .fade_background = true};
}

}  // namespace OrvikGames::Tamsic
