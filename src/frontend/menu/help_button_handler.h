#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IDialogService;

// Makes the button beside it open the support centre.
class HelpButtonHandler final : public Component {
 private:
  void OnStart() override;

  Need<IDialogService> dialog_service_{this};
};

}  // namespace OrvikGames::Tamsic
