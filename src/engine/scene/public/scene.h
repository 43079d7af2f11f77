#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/container/bindings.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

// A component that adds bindings to the container of its scene. It is asked before anything in the scene is
// initialised, itself included, so it has only its fields to go by.
class IInstaller {
 public:
  virtual ~IInstaller() = default;
  virtual void InstallBindings(Bindings& bindings) = 0;
};

// A tree of objects that came from one file and goes as one, with a container of its own, in which it is bound.
class Scene final : public Referable {
 public:
  ~Scene() override;

  const std::string& Name() const { return top_->Name(); }
  std::string LogName() const override { return Name(); }

  // The parent of its root objects.
  SceneObject& Top() const { return *top_; }
  const std::vector<SceneObject*>& Roots() const { return top_->Children(); }
  Container& GetContainer() const;

 private:
  friend class Component;
  friend class Scenes;
  class Ending;

  Scene(Stage& stage, std::string_view name);
  // Bindings and what is made with them, `Initialise` of all components, then awake and enable.
  void BringUp(Scene* parent, Bindings bindings);
  // Objects and services use each other, so both end before either is freed: this, for every scene that goes; then the
  // stage frees what is buried; then the destructor frees the services. No callback of either may be under way.
  void EndObjects();
  void EndServices();

  Stage& stage_;
  const std::unique_ptr<SceneObject> top_;
  std::unique_ptr<Container> owned_container_;
  // Known while the container is still being built, and until it is gone: its services make and destroy objects.
  Container* container_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
