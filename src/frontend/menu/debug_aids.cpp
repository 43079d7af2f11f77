#include "debug_aids.h"

#include "api/records/backend_settings.h"
#include "engine/device/crash_reporter.h"
#include "engine/device/device.h"
#include "engine/input/input.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"

#include "synthetic_events_cheats.h"

namespace OrvikGames::Tamsic {

void DebugWatermark::Describe(Fields<DebugWatermark>& fields) {
  fields("text", &DebugWatermark::text_);
}

void DebugWatermark::OnStart() {
  const bool is_shown = game_config_->Current().debug_enabled || device_->Facts().is_debug_build;
  text_->Object().SetActive(is_shown);
  if (!is_shown) return;
  (repository_->ServerInfo() | Map(&ServerInfo::cluster) | Distinct())
      .Subscribe([this](const std::string& cluster) { text_->SetText(cluster); })
      .AddTo(Lifetime());
}

void DebugPanel::OnGui(DevGui& gui) {
  SyntheticEventsCheats::CheatGUI(*repository_, gui);
  gui.Label("");
  if (gui.Button("Crash Game")) crash_reporter_->CrashApp("Crashing app from cheat dialog");
}

void DebugPanelKey::OnStart() {
  SetEnabled(game_config_->Current().debug_enabled);
}

void DebugPanelKey::OnUpdate() {
  if (!input_->WentDown(Key::F12)) return;
  DebugPanel& panel = *Object().GetComponent<DebugPanel>();
  panel.SetEnabled(!panel.IsEnabled());
}

}  // namespace OrvikGames::Tamsic
