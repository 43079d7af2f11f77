#pragma once

#include "engine/scene/scene.h"

namespace OrvikGames::Tamsic {

class Installation;

// The one list of all that the game is made of.
void InstallEverything(Installation& game);

// The composition root, in the scene "Entry". Every service lives in the container of that scene, and the containers of
// all later scenes lie within it.
class EntryInstaller final : public Component, public IInstaller {
 public:
  void InstallBindings(Bindings& bindings) override;

 private:
  void OnStart() override;
};

}  // namespace OrvikGames::Tamsic
