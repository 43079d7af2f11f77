#pragma once

#include <string>

#include "engine/scene/component_type.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

class LocalisedText;

// Tells the player something.
class MessagePopupViewModel final : public Component {
 public:
  static void Describe(Fields<MessagePopupViewModel>& fields);

  // A text that is no key is shown as it stands.
  void SetMessage(const std::string& title, const std::string& message) const;

 private:
  Ref<LocalisedText> title_text_, message_text_;
};

// A dialog that says this. The content needs the component above.
ShowDialogParameters MessageDialog(const std::string& title, const std::string& message,
                                   const char* content = ContentSceneNames::message_popup);

}  // namespace OrvikGames::Tamsic
