#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Assets;
class IDialogService;

// Makes the button beside it open the support centre. Where the game has none, the button cannot be used.
class HelpButtonHandler final : public Component {
 private:
  void OnStart() override;

  Need<Assets> assets_{this};
  Need<IDialogService> dialog_service_{this};
};

}  // namespace OrvikGames::Tamsic
