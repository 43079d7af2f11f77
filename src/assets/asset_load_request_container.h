#pragma once

#include <deque>
#include <functional>
#include <string>
#include <unordered_map>
#include <unordered_set>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class Asset;
class IGameLogger;
class Texture;
struct CachedFileInfo;

// What a load has made; nothing, if it has failed.
struct LoadedAsset {
  Shared<const Asset> asset;
  // Destroyed when the asset is given up, whoever may still hold it.
  Shared<Texture> texture;
};

// Who wants which assets of one kind, and the queue of their loads. An asset's id is here the name of its file.
class AssetLoadRequestContainer final {
 public:
  struct Kind {
    // Says where the file of an id is: once, or again for each new version.
    std::function<Observable<CachedFileInfo>(const std::string& asset_id)> resolve_asset_path_action;
    // Yields once, in a later frame.
    std::function<Observable<LoadedAsset>(const std::string& path, const std::string& asset_id,
                                          const Shared<const Asset>& default_value)>
        load_action;
    int max_load_operations = 1;
    // Otherwise a file is loaded each time that it is announced.
    bool loads_each_version_once = false;
  };
  using Show = std::function<void(const Shared<const Asset>& asset)>;

  AssetLoadRequestContainer(Kind kind, IGameLogger& logger);
  AssetLoadRequestContainer(const AssetLoadRequestContainer&) = delete;
  AssetLoadRequestContainer& operator=(const AssetLoadRequestContainer&) = delete;

  // Keeps the asset loaded for as long as the result lives, which may be longer than the container. Shows what there
  // is, if anything, and then each asset that is loaded.
  Subscription LoadAsset(const std::string& asset_id, const Shared<const Asset>& default_value, Show show);

 private:
  struct AssetRequest;

  Shared<AssetRequest> Open(const std::string& asset_id, const Shared<const Asset>& default_value);
  void ResolveAssetPath(AssetRequest& request);
  void QueueLoad(AssetRequest& request, const CachedFileInfo& file);
  void ProcessQueue();
  void Load(const Shared<AssetRequest>& request);
  void UnloadAsset(AssetRequest& request);

  const Kind kind_;
  IGameLogger& logger_;

  std::unordered_map<std::string, Shared<AssetRequest>> asset_requests_;
  // Ids and not requests, since a list that is scrolled to and fro asks anew for what is still waiting.
  std::deque<std::string> load_requests_;
  std::unordered_set<std::string> cached_load_requests_;
  int running_loads_ = 0;
  Subscriptions loads_;
};

// The same as a stream, which is silent once the container has gone. Whoever leaves hears the default once more.
template <class T>
Observable<Shared<const T>> StreamOfAsset(std::weak_ptr<AssetLoadRequestContainer> container,
                                          const std::string& asset_id, const Shared<const T>& default_value) {
  return Create<Shared<const T>>([=](const Observer<Shared<const T>>& observer) {
    const Shared<AssetLoadRequestContainer> requests = container.lock();
    if (!requests) return Subscription();
    const auto show = [observer](const Shared<const Asset>& asset) {
      observer.OnNext(std::static_pointer_cast<const T>(asset));
    };
    return Subscription([=, holding = requests->LoadAsset(asset_id, default_value, show)]() mutable {
      holding.Dispose();
      observer.Yield(default_value);
    });
  });
}

}  // namespace OrvikGames::Tamsic
