#pragma once

#include "engine/scene/scene.h"

namespace OrvikGames::Tamsic {

// Adds what only the scene of a battle has: cards, pools, and the services that its views share.
class BattleInstaller final : public Component, public IInstaller {
 public:
  void InstallBindings(Bindings& bindings) override;
};

}  // namespace OrvikGames::Tamsic
