#pragma once

#include <string>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class LocalisedText;

// Tells the player something, in the content "MessagePopup".
class MessagePopupViewModel final : public Component {
 public:
  static void Describe(Fields<MessagePopupViewModel>& fields);

  // A text that is no key is shown as it stands.
  void SetMessage(const std::string& title, const std::string& message) const;

 private:
  Ref<LocalisedText> title_text_, message_text_;
};

}  // namespace OrvikGames::Tamsic
