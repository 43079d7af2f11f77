#pragma once

#include <vector>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IConfigService;

// A folder of live assets.
class IAssetCache {
 public:
  virtual ~IAssetCache() = default;

  // Finds out what it holds.
  virtual void Initialise() = 0;
};

// Keeps the live assets up to date.
class IAssetDownloadService {
 public:
  virtual ~IAssetDownloadService() = default;

  // The first cache is the one that can be written.
  virtual void Initialise(std::vector<Shared<IAssetCache>> asset_caches, IConfigService& config) = 0;
  // Yields when all that the game cannot start without is in the cache.
  virtual Observable<Unit> CheckForRequiredUpdates() = 0;
};

}  // namespace OrvikGames::Tamsic
