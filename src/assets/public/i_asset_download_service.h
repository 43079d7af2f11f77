#pragma once

#include <stdexcept>
#include <string>
#include <vector>

#include "assets/i_asset_cache.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IConfigService;

// The server of the live assets has not delivered a file.
struct AssetRequestError : std::runtime_error {
  AssetRequestError(bool is_offline, bool has_no_room, const std::string& message)
      : std::runtime_error(message), is_offline(is_offline), has_no_room(has_no_room) {}

  bool is_offline;
  bool has_no_room;  // on this device
};

// Keeps the device's copy of the live assets as the server's manifest lists them. Screens do not ask here, but
// IBaseAssetLoaderService.
class IAssetDownloadService {
 public:
  virtual ~IAssetDownloadService() = default;

  // Files are looked for in this order. One of the caches must be modifiable.
  virtual void Initialise(std::vector<Shared<IAssetCache>> asset_caches, IConfigService& config_service) = 0;

  // Yields when all that the game cannot start without is in a cache; fails if there is no manifest to be had. If all
  // that the last one required is there, it never fails, and yields after five seconds at most: the rest follows
  // unnoticed. From then on, it checks by itself every quarter of an hour.
  virtual Observable<Unit> CheckForRequiredUpdates() = 0;

  // Where the file is: at once, and again whenever that may have changed. One that is missing is downloaded.
  virtual Observable<CachedFileInfo> GetCachedFileInfo(const std::string& filename) = 0;
};

}  // namespace OrvikGames::Tamsic
