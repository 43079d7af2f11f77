/*
 * Takes scenes from file to running objects and back, with one Entry for each load. Begin() adds
 * the entry; StepLoads() builds a share of the objects in each later frame through Build(), which
 * at last brings the scene up and tells those who wait. Unloading only marks entries as Leaving,
 * and RunUnloads() does the work at the end of the frame. A parent stands before its children in
 * entries_, so walking it backwards ends children first.
 */
#include "engine/scene/scenes.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "engine/content/assets.h"
#include "engine/loop/main_loop.h"
#include "engine/reactive/sources.h"
#include "engine/reactive/subject.h"
#include "engine/scene/stage.h"
#include "engine/scene/template.h"

#include "tree_builder.h"

namespace OrvikGames::Tamsic {
namespace {

// About a millisecond of work, unless assets have to be loaded. A count, not a time, so that every run is the same.
constexpr int objects_per_frame = 500;

std::string FileOf(std::string_view scene) {
  return std::string("scenes/").append(scene);
}

}  // namespace

struct Scenes::Entry {
  // The order counts: StepLoads() passes over whatever lies beyond Loading.
  enum class State { Preparing, Loading, Loaded, Leaving };

  std::unique_ptr<Scene> scene;
  SceneOptions options;
  std::uint64_t first_frame = 0;
  State state = State::Loading;
  std::unique_ptr<TreeBuilder> builder;
  bool is_built = false;
  LastValueSubject<Ref<Scene>> loaded;
  LastValueSubject<Unit> unloaded;
  Subscription bundle_dropped;
};

Scenes::Scenes(MainLoop& loop, Stage& stage, Assets& assets, const ComponentTypes& types)
    : loop_(loop), stage_(stage), assets_(assets), types_(types) {
  assets.SetLoader(asset_kind_of<Template>,
                   [&stage, &types](const AssetFile& file) { return TreeBuilder::LoadTemplate(stage, types, file); });
  subscriptions_.Add(loop.On(FramePhase::Queue, [this] { StepLoads(); }));
  subscriptions_.Add(loop.On(FramePhase::Release, [this] { RunUnloads(); }));
}

Scenes::~Scenes() {
  Close();
}

void Scenes::Open(Bindings root) {
  Close();
  lasting_.reset(new Scene(stage_, "Lasting"));
  lasting_->BringUp(nullptr, std::move(root));
}

void Scenes::Close() {
  for (const auto& entry : entries_) {
    entry->state = Entry::State::Leaving;
    entry->loaded.Dispose();
    entry->unloaded.Dispose();
  }
  RunUnloads(lasting_.get());
  lasting_.reset();
}

Scene& Scenes::Lasting() const {
  if (!lasting_) throw std::logic_error("There is no root container.");
  return *lasting_;
}

bool Scenes::Exists(std::string_view name) const {
  return IsPackaged(name) || assets_.FindBundleWith(FileOf(name), Template::endings);
}

bool Scenes::IsPackaged(std::string_view name) const {
  return assets_.FindFile(FileOf(name), Template::endings).has_value();
}

Scene* Scenes::Find(std::string_view name) const {
  for (const auto& entry : entries_) {
    if (entry->state == Entry::State::Loaded && entry->scene->Name() == name) return entry->scene.get();
  }
  return nullptr;
}

Scenes::Entry& Scenes::Begin(std::string_view name, SceneOptions options) {
  if (!options.parent) options.parent = Lasting();
  if (!options.bundle && !IsPackaged(name)) options.bundle = assets_.FindBundleWith(FileOf(name), Template::endings);
  // The vector holds pointers, so this reference outlasts later growth.
  Entry& entry = *entries_.emplace_back(std::make_unique<Entry>());
  entry.scene.reset(new Scene(stage_, name));
  entry.options = std::move(options);
  entry.first_frame = loop_.Clock().FrameCount();
  if (const auto& bundle = entry.options.bundle) {
    entry.bundle_dropped = bundle->OnDropped([this, &entry] { MarkForUnload(entry); });
  }
  const auto is_leaving_parent = [&](const auto& other) {
    return other->scene.get() == entry.options.parent.Get() && other->state == Entry::State::Leaving;
  };
  // An absent parent was replaced by the lasting scene above, so it can be missing here only if
  // that one has ended. Such a load is marked at once and fails when the unloads run.
  if (!entry.options.parent || std::ranges::any_of(entries_, is_leaving_parent)) MarkForUnload(entry);
  return entry;
}

Observable<Ref<Scene>> Scenes::Load(std::string_view name, SceneOptions options) {
  Entry& entry = Begin(name, std::move(options));
  if (!entry.options.bundle) TakeOverPrepared(entry);
  return entry.loaded;
}

Subscription Scenes::Prepare(std::string_view name) {
  Entry& prepared = Begin(name, {});
  prepared.state = Entry::State::Preparing;
  // Holds the scene rather than the entry: once Load() has taken it over, the scene belongs to an
  // entry that is not Preparing, and ending the subscription does nothing to it.
  return Subscription([this, scene = Ref<Scene>(*prepared.scene)] {
    for (const auto& entry : entries_) {
      if (entry && entry->state == Entry::State::Preparing && entry->scene.get() == scene.Get()) MarkForUnload(*entry);
    }
  });
}

void Scenes::TakeOverPrepared(Entry& entry) {
  const auto prepared = std::ranges::find_if(entries_, [&](const auto& other) {
    return other->state == Entry::State::Preparing && other->scene->Name() == entry.scene->Name();
  });
  if (prepared == entries_.end()) return;
  // The new entry gives its blank scene in exchange. The builder must follow, as it fills the top
  // of the scene it was made for. The mark comes after the swap, so that it falls on the blank
  // scene.
  std::swap(entry.scene, (*prepared)->scene);
  entry.builder = std::move((*prepared)->builder);
  entry.is_built = (*prepared)->is_built;
  MarkForUnload(**prepared);
}

Scene& Scenes::LoadAtOnce(std::string_view name, SceneOptions options) {
  Entry& entry = Begin(name, std::move(options));
  if (entry.state == Entry::State::Leaving)
    throw std::logic_error(Format("The parent of '{0}' is being unloaded.", name));
  Build(entry, std::numeric_limits<int>::max());
  return *entry.scene;
}

void Scenes::Build(Entry& entry, int objects) {
  Scene& scene = *entry.scene;
  try {
    if (!entry.builder) {
      Assets& assets = entry.options.bundle ? *entry.options.bundle : assets_;
      const auto file = assets.FindFile(FileOf(scene.Name()), Template::endings);
      if (!file) throw ContentError(assets.Unknown("scene", scene.Name(), Template::endings, "scenes"));
      entry.builder = std::make_unique<TreeBuilder>(types_, *file, scene.Top());
    }
    // A scene prepared to the end stays here unchanged from frame to frame. Once taken over, it
    // skips the building, and the next call brings it up.
    entry.is_built = entry.is_built || entry.builder->Build(objects);
    if (!entry.is_built || entry.state == Entry::State::Preparing) return;
    entry.builder.reset();
    // It counts as loaded for its own components, which may load others within it or unload it again.
    if (entry.state == Entry::State::Loading) entry.state = Entry::State::Loaded;
    scene.BringUp(entry.options.parent.Get(), {});
  } catch (...) {
    MarkForUnload(entry);
    throw;
  }
  entry.loaded.Yield(scene);
}

void Scenes::StepLoads() {
  // By index, as bringing up a scene may begin other loads and so grow the list. Those are skipped
  // until the next frame by their first_frame.
  for (std::size_t i = 0; i < entries_.size(); ++i) {
    Entry& entry = *entries_[i];
    if (entry.state > Entry::State::Loading || entry.first_frame >= loop_.Clock().FrameCount()) continue;
    try {
      // A scene of 1200 objects takes three frames: 500, 500 and the last 200, after which the
      // same call brings it up.
      Build(entry, objects_per_frame);
    } catch (const std::exception& error) {
      Log::ErrorFormat("The scene '{0}' could not be loaded.\n{1}", entry.scene->Name(), error.what());
      entry.loaded.OnError(std::current_exception());
    }
  }
}

Observable<Unit> Scenes::Unload(std::string_view name) {
  const auto is_named = [&](const auto& entry) { return entry->scene->Name() == name; };
  // A scene that is loading or loaded is preferred over one of the same name that is prepared or
  // already leaving. For a leaving one the caller shares its wait.
  auto entry = std::ranges::find_if(entries_, [&](const auto& e) {  //
    return is_named(e) && (e->state == Entry::State::Loading || e->state == Entry::State::Loaded);
  });
  if (entry == entries_.end()) entry = std::ranges::find_if(entries_, is_named);
  if (entry == entries_.end()) return Return(Unit());
  MarkForUnload(**entry);
  return (*entry)->unloaded;
}

void Scenes::MarkForUnload(Entry& entry) {
  entry.state = Entry::State::Leaving;
  for (const auto& other : entries_) {
    if (other->options.parent.Get() == entry.scene.get()) MarkForUnload(*other);
  }
}

void Scenes::RunUnloads(Scene* lasting) {
  std::vector<Scene*> leaving;
  for (auto entry = entries_.rbegin(); entry != entries_.rend(); ++entry) {
    if ((*entry)->state == Entry::State::Leaving) leaving.push_back((*entry)->scene.get());
  }
  if (lasting) leaving.push_back(lasting);
  if (leaving.empty()) return;
  // The objects of all leaving scenes end before any of their services do, so a component may use
  // services of its parent scenes while it ends. What was buried is freed before the scenes
  // themselves.
  for (Scene* const scene : leaving) scene->EndObjects();
  for (Scene* const scene : leaving) scene->EndServices();
  stage_.FreeBuried();

  // Their callbacks may have begun to load others; within a scene that is gone, these go too.
  std::vector<std::unique_ptr<Entry>> ended;
  for (auto& entry : entries_) {
    // Putting each in front turns the order round: a parent A and its child B end as B, A, so the
    // inner container goes before the outer.
    if (entry->scene->IsGone() || !entry->options.parent) ended.insert(ended.begin(), std::move(entry));
  }
  // The moved entries left null pointers, which must be gone before the callbacks below, as these
  // may call Find() or Load().
  std::erase(entries_, nullptr);
  for (const auto& entry : ended) {
    const std::runtime_error too_early(
        Format("The scene '{0}' was unloaded before it was ready.", entry->scene->Name()));
    entry->scene.reset();
    entry->loaded.OnError(std::make_exception_ptr(too_early));  // unheard if it had been ready
    entry->unloaded.Yield({});
  }
}

}  // namespace OrvikGames::Tamsic
