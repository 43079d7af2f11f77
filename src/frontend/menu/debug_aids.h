#pragma once

#include "engine/devgui/dev_gui.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class CrashReporter;
class GameStateRepository;
class IDevice;
class IGameConfig;
class Input;
class Text;

// Says which cluster the client talks to, for developers and in debug builds.
class DebugWatermark final : public Component {
 public:
  static void Describe(Fields<DebugWatermark>& fields);

 private:
  void OnStart() override;

  Need<GameStateRepository> repository_{this};
  Need<IGameConfig> game_config_{this};
  Need<const IDevice> device_{this};

  Ref<Text> text_;
};

// What developers can bring about in the menu.
class DebugPanel final : public Component, public IDevPanel {
 private:
  void OnGui(DevGui& gui) override;

  Need<GameStateRepository> repository_{this};
  Need<CrashReporter> crash_reporter_{this};
};

// Opens and closes the panel beside it with F12, for developers.
class DebugPanelKey final : public Component {
 public:
  static void Declare(ComponentRules& rules) { rules.Needs<DebugPanel>(); }

 private:
  void OnStart() override;
  void OnUpdate() override;

  Need<IGameConfig> game_config_{this};
  Need<const Input> input_{this};
};

}  // namespace OrvikGames::Tamsic
