/*
 * Records everything the game installs in one Installation, hands it to the scene's bindings, and
 * starts it from the container in OnStart.
 */
#include "entry_installer.h"

#include "engine/scene/installation.h"

namespace OrvikGames::Tamsic {

void EntryInstaller::InstallBindings(Bindings& bindings) {
  ComponentTypes known_already;
  Installation game(known_already);
  InstallEverything(game);
  bindings.Add(std::move(game));
}

void EntryInstaller::OnStart() {
  Installation::Start(Object().GetContainer());
}

}  // namespace OrvikGames::Tamsic
