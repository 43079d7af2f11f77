#pragma once

#include <string>
#include <vector>

#include "engine/scene/scene.h"
#include "foundation/scenes/scene_loading_options.h"

namespace OrvikGames::Tamsic {

struct AudioOptions {
  Shared<const Template> mixer_audio_service_template;

  static void Describe(Fields<AudioOptions>& fields);
};

// The composition root, in the scene "Entry". Every service lives in the container of that scene, and the containers of
// all later scenes lie within it.
class EntryInstaller final : public Component, public IInstaller {
 public:
  static void Describe(Fields<EntryInstaller>& fields);

  // The one list of all services, in bindings.cpp.
  void InstallBindings(Bindings& bindings) override;

 private:
  // Introduces the services that need each other before the game runs.
  void OnStart() override;
  void OnPause(bool paused) override;

  void ApplyConfigOverrides();
  void StartLiveAssets();
  void ConfigureInboxes();
  void FollowDebugFlag();

  template <class Service>
  Service& Get(const BindingId& id = {}) const {
    return *Object().GetContainer().Resolve<Service>(id);
  }

  AudioOptions audio_options_;
  // JSON documents that a developer lays over the configuration.
  std::vector<std::string> config_overrides_;
  SceneLoadingOptions scene_loading_options_;
};

}  // namespace OrvikGames::Tamsic
