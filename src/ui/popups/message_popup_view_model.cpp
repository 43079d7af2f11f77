#include "ui/popups/message_popup_view_model.h"

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

void MessagePopupViewModel::Describe(Fields<MessagePopupViewModel>& fields) {
  fields("titleText", &MessagePopupViewModel::title_text_)("messageText", &MessagePopupViewModel::message_text_);
}

void MessagePopupViewModel::SetMessage(const std::string& title, const std::string& message) const {
  title_text_->SetKeyOrText(title);
  message_text_->SetKeyOrText(message);
}

}  // namespace OrvikGames::Tamsic
