#pragma once

#include <map>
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
class Storage;
struct Folders;

// Fetches the manifest, and then at once the files that it requires, one by one. Any other is fetched when somebody
// asks for it. Of all these downloads, four run at a time.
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

    bool operator==(const DownloadAsset&) const = default;
  };

  // Updates
  Routine Update();
  // Yields once all files are there that the newest manifest requires.
  Observable<Unit> FollowManifests(const AssetEntries& first);
  Routine DownloadUpdatedFiles(std::vector<DownloadAsset> required);
  // Lets whoever waits go on, if all is there that the last manifest required.
  bool GoOnWithLastManifest();
  // For as long as that is so, a failure is nobody's concern.
  AnyOperator RetryWhileItGoesOn(Duration longest);

  // The manifest
  Observable<AssetEntries> DoAssetListRequest();
  AssetEntries ReadManifest(std::string_view json) const;
  // Returns the files that it requires and no cache holds, the smallest first.
  std::vector<DownloadAsset> ProcessManifest(const AssetEntries& manifest);
  void ClearOldFiles();
  void LoadLastManifest();
  void KeepManifest();

  // Downloads
  // Yields when the file is there.
  Observable<Unit> QueueDownload(const std::string& filename);
  Routine ProcessQueue();
  void EndDownload(const std::string& filename, const std::exception_ptr& failure);
  void AskAgainLater(const std::string& filename);
  Observable<Unit> DownloadUpdatedFile(const DownloadAsset& asset);
  void Accept(const DownloadAsset& asset, const HttpResponse& response);

  // The server
  Observable<std::string> GetUpdatesUrl(const std::string& suffix);
  Observable<Shared<const HttpResponse>> DoRequest(const std::string& filename, WebRequest request = {});

  CachedFileInfo GetFileInfo(const std::string& filename);
  bool IsCached(const std::string& filename, const EntityTag& etag) const;
  // The file as the manifest lists it, unless a cache holds that version.
  std::optional<DownloadAsset> FindMissing(const std::string& filename) const;

  Need<IGameConfig> game_config_{this};
  Need<IJSONService> json_service_{this};
  Need<IErrorService> errors_{this};
  Need<IGameLogger> logger_{this};
  Need<IHttpClient> http_{this};
  Need<Storage> storage_{this};
  Need<const Folders> folders_{this};
  IConfigService* config_service_ = nullptr;

  const ImageSuffixes suffixes_;
  std::vector<Shared<IAssetCache>> asset_caches_;
  IAssetCache* writable_cache_ = nullptr;

  // The newest that is known, and the last of which all required files have arrived.
  AssetEntries manifest_;
  std::optional<AssetEntries> last_manifest_;

  RoutineHandle update_;
  // Yields as soon as the game can go on, which may be before the end of the update.
  Shared<LastValueSubject<Unit>> ready_;

  CoroQueue<std::string> download_requests_;
  // These wait in the queue, or are being downloaded.
  std::map<std::string, Shared<LastValueSubject<Unit>>> queued_downloads_;

  // The base name of a file that has arrived, or can be asked for again; empty when any file may have changed.
  Subject<std::string> path_changed_;

  SubscriptionSlot patience_, next_check_;
  Subscriptions retries_, saves_;
  RoutineRunner routines_;
};

}  // namespace OrvikGames::Tamsic
