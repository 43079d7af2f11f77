#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDevice;
class IGameConfig;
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

}  // namespace OrvikGames::Tamsic
