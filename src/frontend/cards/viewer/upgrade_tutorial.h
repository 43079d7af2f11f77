#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class IConfigService;
class IDialogService;
class IFtueService;

// The last lessons of the tutorial, which belong to the player's first upgrade. Each is given only when it is due.
class UpgradeTutorial final : public HasNeeds {
 public:
  // After the upgrade.
  void ExplainTraits();
  // When he leaves the screen.
  void ExplainGoals();

 private:
  // One that is switched off counts as skipped.
  void Explain(bool is_enabled, const char* content_scene_name, const char* stage, const char* confirmed_stage);

  Need<IConfigService> config_service_{this};
  Need<IDialogService> dialog_service_{this};
  Need<IFtueService> ftue_service_{this};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
