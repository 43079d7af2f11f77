#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IConfigService;
class IDialogService;
class IErrorService;
class IGameLogger;

// Makes the button beside it open the support centre, and hides it where no help is offered.
class HelpButtonHandler final : public Component {
 private:
  void OnStart() override;
  void OfferHelp();

  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_service_{this};
  Need<IDialogService> dialog_service_{this};
  Need<IErrorService> errors_{this};
  Need<IGameLogger> logger_{this};
};

}  // namespace OrvikGames::Tamsic
