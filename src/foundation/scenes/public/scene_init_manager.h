#pragma once

#include <vector>

#include "engine/routines/routine.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class AudioListener;
class Camera;
class Canvas;

// For components that take part in a change of the main scene. The loader waits for their routines.

class IPreActivationBehaviour {
 public:
  virtual ~IPreActivationBehaviour() = default;
  // The scene is loaded, but neither seen nor heard yet.
  virtual Routine PreActivation() = 0;
};

class IActivationBehaviour {
 public:
  virtual ~IActivationBehaviour() = default;
  // The old scene is gone, and this one is about to be switched on.
  virtual void Activation() = 0;
};

class ICleanupBehaviour {
 public:
  virtual ~ICleanupBehaviour() = default;
  // The scene is about to make way for another one.
  virtual Routine Cleanup() = 0;
};

// On a root object of a main scene: lets the scene loader bring the scene up in stages.
//
// Hooks run one after the other, first those of the file, then those that were added. One that fails keeps the later
// ones from running.
class SceneInitManager final : public Component {
 public:
  static void Describe(Fields<SceneInitManager>& fields);

  void AddPreActivationBehaviour(Ref<IPreActivationBehaviour> hook) { pre_activation_behaviours_.push_back(hook); }
  void AddActivationBehaviour(Ref<IActivationBehaviour> hook) { activation_behaviours_.push_back(hook); }
  void AddCleanupBehaviour(Ref<ICleanupBehaviour> hook) { cleanup_behaviours_.push_back(hook); }

  // Switches off its cameras, its listener, and those of its canvases that a camera sees.
  void PrepareSceneForPreActivation() { Switch(false); }
  Routine RunPreActivation();
  // Calls the hooks, then switches the scene on: also after a failure, which would otherwise leave the screen black.
  void RunActivation();
  Routine RunCleanup();

 private:
  void Switch(bool on);

  std::vector<Ref<IPreActivationBehaviour>> pre_activation_behaviours_;
  std::vector<Ref<IActivationBehaviour>> activation_behaviours_;
  std::vector<Ref<ICleanupBehaviour>> cleanup_behaviours_;
  std::vector<Ref<Canvas>> canvases_;
  std::vector<Ref<Camera>> cameras_;
  Ref<AudioListener> audio_listener_;
};

}  // namespace OrvikGames::Tamsic
