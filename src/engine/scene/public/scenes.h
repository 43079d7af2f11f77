#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reactive/observable.h"
#include "engine/scene/scene.h"

namespace OrvikGames::Tamsic {

class Assets;
class MainLoop;

struct SceneOptions {
  // Whose container answers for what the new one lacks; by default the root container does. A scene is unloaded with
  // its parent.
  Ref<Scene> parent = {};
  // The bundle that holds the scene; by default it is one of the program's own, or else of any open bundle.
  Shared<Assets> bundle = {};
};

// Loads the files of content/scenes/ beside each other, and unloads them.
//
// Loading and unloading begin with the call, whether or not anybody waits: `co_await scenes.Load("Entry")`. A load that
// fails is logged, leaves nothing behind, and ends the wait with its error.
class Scenes final {
 public:
  Scenes(MainLoop& loop, Stage& stage, Assets& assets, const ComponentTypes& types);
  Scenes(const Scenes&) = delete;
  Scenes& operator=(const Scenes&) = delete;
  ~Scenes();

  // Builds the scene over several frames, and never ends in the one in which it began.
  Observable<Ref<Scene>> Load(std::string_view name, SceneOptions options = SceneOptions());
  // Builds one of the program's own scenes ahead of its Load(), over several frames as that would. Until then
  // nothing in it is initialised or runs; if the result ends first, it is dropped.
  Subscription Prepare(std::string_view name);
  // Loads within the call; throws what goes wrong.
  Scene& LoadAtOnce(std::string_view name, SceneOptions options = {});
  // Happens at the end of the frame, so that anything in the scene may ask for it. A scene that is still being built is
  // given up, and its load fails.
  Observable<Unit> Unload(std::string_view name);

  // Whether there is a file for it.
  bool Exists(std::string_view name) const;
  // Null unless it is loaded, and not about to be unloaded.
  Scene* Find(std::string_view name) const;
  // Holds the objects that outlive all other scenes. Its container is the root container.
  Scene& Lasting() const;

  // Builds the root container. Nothing can be loaded without it.
  void Open(Bindings root);
  // Every object goes, and the root container. Whoever still waits for a scene hears nothing more. Not from a callback.
  void Close();

 private:
  struct Entry;

  // Whether it is one of the program's own.
  bool IsPackaged(std::string_view name) const;
  Entry& Begin(std::string_view name, SceneOptions options);
  // Has the entry go on from the objects that were built ahead for it, if any.
  void TakeOverPrepared(Entry& entry);
  // Builds so many objects, and brings the scene up if these were the last. Throws what goes wrong.
  void Build(Entry& entry, int objects);
  void StepLoads();
  // With the lasting scene, if that is to go too.
  void RunUnloads(Scene* lasting = nullptr);
  void MarkForUnload(Entry& entry);

  MainLoop& loop_;
  Stage& stage_;
  Assets& assets_;
  const ComponentTypes& types_;
  std::unique_ptr<Scene> lasting_;
  // Each after its parent.
  std::vector<std::unique_ptr<Entry>> entries_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
