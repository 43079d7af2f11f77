#pragma once

#include <set>
#include <string>
#include <vector>

#include "assets/i_asset_download_service.h"
#include "engine/container/need.h"
#include "engine/net/http.h"
#include "engine/reactive/subject.h"
#include "engine/routines/routine_runner.h"
#include "foundation/helpers/coro_queue.h"

#include "image_suffixes.h"

namespace OrvikGames::Tamsic {

class IErrorService;
class IGameConfig;
class IGameLogger;
class IJSONService;

// Fetches the manifest, and then at once the files that it requires. Any other is fetched when somebody asks for it.
// Of each sort, one download runs at a time.
class AssetDownloadService final : public IAssetDownloadService, public IDisposable, public HasNeeds {
 public:
  void Initialise(std::vector<Shared<IAssetCache>> asset_caches, IConfigService& config_service) override;
  Observable<Unit> CheckForRequiredUpdates() override;
  Observable<CachedFileInfo> GetCachedFileInfo(const std::string& filename) override;
  void Dispose() override;

 private:
  struct DownloadAsset {
    std::string filename;
    EntityTag etag;
    int size = 0;
  };

  // The manifest
  Observable<AssetEntries> DoAssetListRequest();
  AssetEntries ReadManifest(const HttpResponse& response) const;
  // Returns the files that it requires and no cache holds, the smallest first.
  std::vector<DownloadAsset> ProcessManifest(const AssetEntries& manifest);
  void ClearOldFiles(const AssetEntries& chosen);
  void ScheduleCheck();

  // Downloads
  Routine DownloadRequiredFiles(AssetEntries manifest);
  // Yields once all files are there that the newest manifest requires.
  Observable<Unit> FollowManifests(const AssetEntries& first);
  Routine DownloadUpdatedFiles(std::vector<DownloadAsset> required);
  void QueueDownload(const std::string& filename);
  Routine ProcessQueue();
  void AskAgainLater(const std::string& filename);
  Observable<Unit> DownloadUpdatedFile(const DownloadAsset& asset);
  void Accept(const DownloadAsset& asset, const HttpResponse& response);

  // The server
  Observable<std::string> GetUpdatesUrl(const std::string& suffix);
  Observable<Shared<const HttpResponse>> DoRequest(const std::string& filename, const EntityTag& etag = {},
                                                   const std::string& target = {});

  CachedFileInfo GetFileInfo(const std::string& filename);

  Need<IGameConfig> game_config_{this};
  Need<IJSONService> json_service_{this};
  Need<IErrorService> errors_{this};
  Need<IGameLogger> logger_{this};
  Need<IHttpClient> http_{this};
  IConfigService* config_service_ = nullptr;

  const ImageSuffixes suffixes_;
  std::vector<Shared<IAssetCache>> asset_caches_;
  IAssetCache* writable_cache_ = nullptr;

  // Yields once the required files are there.
  Shared<LastValueSubject<Unit>> downloading_observable_;
  RoutineHandle required_downloads_;

  // What the last manifest lists beside those, and no cache holds.
  AssetEntries cached_downloadable_files_;
  CoroQueue<std::string> download_requests_;
  // These wait in the queue, or are being downloaded.
  std::set<std::string> queued_downloads_;

  // The base name of a file that has arrived, or can be asked for again; empty when any file may have changed.
  Subject<std::string> path_changed_;

  SubscriptionSlot next_check_, running_check_;
  Subscriptions retries_;
  RoutineRunner routines_;
};

}  // namespace OrvikGames::Tamsic
