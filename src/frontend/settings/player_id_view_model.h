#pragma once

#include <string>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Button;
class CopyButton;
class GameStateRepository;
class IClipboard;
class LocalisedText;

// The player's id, by which the support finds him, and buttons that copy it.
class PlayerIdViewModel final : public Component {
 public:
  static void Describe(Fields<PlayerIdViewModel>& fields);

 private:
  void OnStart() override;

  Need<GameStateRepository> repository_{this};
  Need<IClipboard> clipboard_{this};
  Ref<LocalisedText> player_id_text_;
  Ref<CopyButton> copy_player_id_button_;
  Ref<Button> player_id_button_;  // copies it without a word
  std::string player_id_;
};

}  // namespace OrvikGames::Tamsic
