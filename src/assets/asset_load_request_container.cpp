/*
 * Shares one load of an asset among those who ask for its id, and gives it up after the last has
 * left. LoadAsset opens or joins a request; after the frame its file is looked up, and a file that
 * is announced puts the id in a queue, from which at most max_load_operations loads run at a time.
 * What a load makes goes to the request's subject, and so to whoever is subscribed.
 */
#include "asset_load_request_container.h"

#include "assets/i_asset_cache.h"
#include "engine/draw/texture.h"
#include "engine/reactive/reactive.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {
namespace {

void Unload(const LoadedAsset& loaded) {
  if (loaded.texture) loaded.texture->Destroy();
}

}  // namespace

// One asset that is in use.
struct AssetLoadRequestContainer::AssetRequest {
  std::string asset_id;
  Shared<const Asset> default_value;
  int ref_count = 0;

  // The newest that was announced. The path is empty unless it waits to be loaded.
  CachedFileInfo file;
  int loads_begun = 0;
  LoadedAsset loaded;

  BehaviourSubject<Shared<const Asset>> subject;
  Subscriptions disposables;
};

AssetLoadRequestContainer::AssetLoadRequestContainer(Kind kind, IGameLogger& logger)
    : kind_(std::move(kind)), logger_(logger) {}

Subscription AssetLoadRequestContainer::LoadAsset(const std::string& asset_id, const Shared<const Asset>& default_value,
                                                  Show show) {
  const Shared<AssetRequest> request = Open(asset_id, default_value);
  ++request->ref_count;
  // The map holds the request, so once the container has gone lock() finds nothing and `this` is
  // not used.
  return Subscription(
      [this, weak = std::weak_ptr(request), showing = request->subject.Subscribe(std::move(show))]() mutable {
        showing.Dispose();
        // Not before the next frame: a view that is drawn anew lets go of all that it shows, and asks for it again.
        if (const Shared<AssetRequest> left = weak.lock()) {
          // The temporary from lock() keeps the request alive until UnloadAsset returns, although
          // that erases the map's reference to it.
          AfterThisFrame().Subscribe([this, weak] { UnloadAsset(*weak.lock()); }).AddTo(left->disposables);
        }
      });
}

auto AssetLoadRequestContainer::Open(const std::string& asset_id, const Shared<const Asset>& default_value)
    -> Shared<AssetRequest> {
  Shared<AssetRequest>& request = asset_requests_[asset_id];
  if (request) return request;
  request = std::make_shared<AssetRequest>(asset_id, default_value);
  if (default_value) request->subject.OnNext(default_value);
  AfterThisFrame().Subscribe([this, &opened = *request] { ResolveAssetPath(opened); }).AddTo(request->disposables);
  return request;
}

void AssetLoadRequestContainer::ResolveAssetPath(AssetRequest& request) {
  if (request.asset_id.empty()) return logger_.Error("Unable to resolve asset path. Invalid parameters.");
  kind_.resolve_asset_path_action(request.asset_id)
      .Subscribe([this, &request](const CachedFileInfo& file) { QueueLoad(request, file); })
      .AddTo(request.disposables);
}

void AssetLoadRequestContainer::QueueLoad(AssetRequest& request, const CachedFileInfo& file) {
  if (file.file_path.empty()) return;
  // Load takes only the path out of `file`, so the etag still names the version that was last
  // queued.
  if (kind_.loads_each_version_once && !file.etag.empty() && file.etag == request.file.etag) return;
  request.file = file;
  // An id that already waits is not added again: if versions 1 and 2 are announced meanwhile, a
  // single load reads 2.
  if (cached_load_requests_.insert(request.asset_id).second) load_requests_.push_back(request.asset_id);
  ProcessQueue();
}

void AssetLoadRequestContainer::ProcessQueue() {
  while (running_loads_ < kind_.max_load_operations && !load_requests_.empty()) {
    const auto request = asset_requests_.find(load_requests_.front());
    // Erased before the load begins, so that a version announced while it runs can queue the id
    // again.
    cached_load_requests_.erase(load_requests_.front());
    load_requests_.pop_front();
    // The id may have been released since, or released and asked for anew with no file announced
    // yet.
    if (request != asset_requests_.end() && !request->second->file.file_path.empty()) Load(request->second);
  }
}

void AssetLoadRequestContainer::Load(const Shared<AssetRequest>& request) {
  const auto asset_loaded = [weak = std::weak_ptr(request),
                             number = ++request->loads_begun](const LoadedAsset& loaded) {
    if (!loaded.asset) return;
    const Shared<AssetRequest> wanted = weak.lock();
    // A load that began later is of a newer file, whichever ends first.
    if (!wanted || wanted->loads_begun != number) return Unload(loaded);
    const LoadedAsset replaced = std::exchange(wanted->loaded, loaded);
    // Announced before the old texture is destroyed, so that subscribers have been given the new
    // one by then.
    wanted->subject.OnNext(loaded.asset);
    Unload(replaced);
  };
  const auto go_on = [this] {
    --running_loads_;
    ProcessQueue();
  };
  // The container and not the request keeps the subscription, so a load whose request has gone
  // still ends, gives back its place and has its texture destroyed.
  ++running_loads_;
  (kind_.load_action(std::exchange(request->file.file_path, {}), request->asset_id, request->default_value) |
   Catch([this](const std::exception_ptr& error) { logger_.Exception(error); }))
      .Subscribe(asset_loaded, nullptr, go_on)
      .AddTo(loads_);
}

void AssetLoadRequestContainer::UnloadAsset(AssetRequest& request) {
  // If the asset was asked for again in the meantime, the count went from 1 to 2 and is now 1, so
  // it stays.
  if (--request.ref_count > 0) return;
  Unload(request.loaded);
  request.disposables.Dispose();
  asset_requests_.erase(request.asset_id);
}

}  // namespace OrvikGames::Tamsic
