/*
 * Ties a tree of objects to a container of services. The top object stays dormant until the
 * installers in the tree have added their bindings and the container is built; then it wakes. At
 * the end EndObjects() must come before EndServices(), since components may still use their
 * services while they end.
 */
#include "engine/scene/scene.h"

#include <stdexcept>

#include "engine/scene/stage.h"

namespace OrvikGames::Tamsic {

class Scene::Ending final : public IDisposable {
 public:
  explicit Ending(Scene& scene) : scene_(scene) {}
  void Dispose() override { scene_.EndObjects(); }

 private:
  Scene& scene_;
};

Scene::Scene(Stage& stage, std::string_view name) : stage_(stage), top_(new SceneObject(&stage)) {
  top_->name_ = name;
  top_->scene_ = this;
  top_->is_dormant_ = true;
}

Scene::~Scene() = default;

Container& Scene::GetContainer() const {
  if (!container_) throw std::logic_error(Format("The scene '{0}' has no container yet.", Name()));
  return *container_;
}

void Scene::BringUp(Scene* parent, Bindings bindings) {
  stage_.tops_.push_back(top_.get());
  Bindings all;
  all.Single([this](Container& container) {
       container_ = &container;
       return this;
     })
      .Eager();
  // Should a later binding fail, the objects that were made until then must end while their services are still there.
  all.Single([this] { return std::make_shared<Ending>(*this); }).Eager();
  all.Add(std::move(bindings));
  for (IInstaller* const installer : top_->FindAllBelow<IInstaller>(Hidden::Include)) installer->InstallBindings(all);
  try {
    owned_container_ = parent ? std::make_unique<Container>(parent->GetContainer(), std::move(all))
                              : std::make_unique<Container>(std::move(all));
  } catch (...) {
    // The eager binding has already pointed container_ at the container that now dies with the
    // exception.
    container_ = nullptr;
    throw;
  }
  top_->BringUp();
}

// May run again through Ending after RunUnloads() has called it, and then finds nothing to do: the
// lists are empty and MarkGone() returns at once. The top is not buried, since top_ owns it.
void Scene::EndObjects() {
  top_->DisableComponents();
  top_->EndComponents();
  for (SceneObject* const root : std::exchange(top_->children_, {})) {
    root->parent_ = nullptr;
    root->MarkTreeGone();
  }
  for (auto& component : std::exchange(top_->components_, {})) stage_.Bury(std::move(component));
  top_->MarkGone();
  MarkGone();
  std::erase(stage_.tops_, top_.get());
}

void Scene::EndServices() {
  if (owned_container_) owned_container_->Dispose();
}

}  // namespace OrvikGames::Tamsic
