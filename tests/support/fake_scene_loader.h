/*
 * Lets code that changes scenes run without any: each step of loading, activating or unloading
 * returns an empty routine, and nothing is recorded about the scenes asked for.
 */
#pragma once

#include "engine/reactive/reactive.h"
#include "engine/routines/routine.h"
#include "foundation/scenes/i_scene_loader.h"

namespace OrvikGames::Tamsic {

// Loads nothing.
struct FakeSceneLoader : ISceneLoader {
  void Configure(const SceneLoadingOptions&, IConfigService&) override {}
  Routine StartLoadingScene(std::string, bool, CancelAction, std::string, std::string) override { return {}; }
  Routine ActivateScene(std::string, bool, CancelAction) override { return {}; }
  Routine CancelLoadingScene(std::string) override { return {}; }
  Routine PrepareLoadingScene() override { return {}; }
  Routine UnloadCurrentScene() override { return {}; }
  void ShowLoadingScreen(std::string_view, CancelAction) override {}
  void HideLoadingScreen(std::string_view) override {}
  // Showing or hiding the loading screen does not touch this value. A test that needs the screen
  // up, or gone again, pushes that into is_shown.
  Observable<bool> LoadingScreenShown() const override { return is_shown; }
  Observable<Shared<LoadingScreenModel>> CreateLoadingScreenModel() override { return {}; }

  BehaviourSubject<bool> is_shown{false};
};

}  // namespace OrvikGames::Tamsic
