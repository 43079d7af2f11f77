#pragma once

#include <string>

#include "engine/records/enum_names.h"
#include "engine/scene/component_type.h"
#include "ui/dialogs/i_dialog_service.h"

#include "back_button_handler.h"

namespace OrvikGames::Tamsic {

enum class HideDialogType { HideAllFloatingDialogs, HideAllDialogs, HideSingleDialog };

void Describe(EnumNames<HideDialogType>& names);

// Makes the button beside it close dialogs: by default the one that it lies in. The back key presses it too.
class HideDialog final : public BackButtonHandler {
 public:
  static void Describe(Fields<HideDialog>& fields);

 private:
  void OnStart() override;
  void OnEnable() override;
  void Hide();

  Need<IDialogService> dialog_service_{this};

  HideDialogType type_ = HideDialogType::HideSingleDialog;
  DialogResult result_ = DialogResult::Abort;
  bool ignore_back_button_ = false;
};

// Makes the button beside it open a dialog, while there is none; or also within another one, if it says so.
class ShowDialog final : public Component {
 public:
  static void Describe(Fields<ShowDialog>& fields);

 private:
  void OnStart() override;

  Need<IDialogService> dialog_service_{this};
  std::string dialog_content_scene_name_;
  bool above_others_ = false;
};

}  // namespace OrvikGames::Tamsic
