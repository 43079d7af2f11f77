/*
 * Shows the name of the server's cluster on screen when the configuration or the build asks for
 * debugging. The choice is made once, at the start.
 */
#include "debug_aids.h"

#include "api/records/backend_settings.h"
#include "engine/device/device.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

void DebugWatermark::Describe(Fields<DebugWatermark>& fields) {
  fields("text", &DebugWatermark::text_);
}

void DebugWatermark::OnStart() {
  const bool is_shown = game_config_->Current().debug_enabled || device_->Facts().is_debug_build;
  text_->Object().SetActive(is_shown);
  // Without a visible text nothing is subscribed; a later change of debug_enabled has no effect
  // here.
  if (!is_shown) return;
  (repository_->ServerInfo() | Map(&ServerInfo::cluster) | Distinct())
      .Subscribe([this](const std::string& cluster) { text_->SetText(cluster); })
      .AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
