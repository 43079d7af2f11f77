#pragma once

#include <string>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class GameStateRepository;
class IClipboard;
class IDialogService;
class LocalisedText;

// The player's id, by which the support finds him, and buttons that copy it.
class PlayerIdViewModel final : public Component {
 public:
  static void Describe(Fields<PlayerIdViewModel>& fields);

 private:
  void OnStart() override;
  void CopyAndConfirm();

  Need<GameStateRepository> repository_{this};
  Need<IClipboard> clipboard_{this};
  Need<IDialogService> dialog_service_{this};
  Ref<LocalisedText> player_id_text_;
  Ref<Button> copy_player_id_button_;  // says that it has
  Ref<Button> player_id_button_;       // does not
  std::string player_id_;
};

}  // namespace OrvikGames::Tamsic
