/*
 * Keeps the local assets in step with a list from a server, and tells callers where a file lies.
 * Update fetches the list, ProcessManifest works out what is missing, and ready_ reports once the
 * required files are there, or sooner if the last complete manifest will do. Other files are
 * queued when someone asks for their path. The ProcessQueue routines share one queue and one map
 * of unfinished downloads, and path_changed_ makes open GetCachedFileInfo streams look again.
 * Initialise must run first, since it picks the writable cache and starts those routines.
 */
#include "asset_download_service.h"

#include <algorithm>

#include "api/clusters_config.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/storage/storage.h"
#include "engine/text/errors.h"
#include "engine/text/percent.h"
#include "foundation/files/i_json_service.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/request_exception.h"
#include "foundation/requests/request_operators.h"
#include "game/settings/i_game_config.h"

#include "asset_caches.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int max_downloads = 4;  // at once, which leaves some of a slow network to others
constexpr Duration check_interval = 15min, offline_pause = 10s;
constexpr Duration patience = 5s;  // of a start that could do without what is new
constexpr Duration first_pause = 1s, longest_pause = 30s;

// Beside the cache, where no asset can be named so.
constexpr char last_manifest_file_name[] = "LiveAssets.json";

// The optional tells a list that is absent from one that is empty. ReadManifest refuses the first
// and accepts the second.
struct AssetList {
  std::optional<AssetEntries> file_entries;

  static void Describe(Fields<AssetList>& fields) { fields("FileEntries", &AssetList::file_entries); }
};

// A lack of room takes precedence over the response code. The flags for no answer and no room go
// along with the text because EndDownload decides by them whether to ask again later.
AssetRequestError Explain(const HttpError& error, const std::string& etag) {
  const int code = error.response.response_code;
  const bool has_no_room = error.failure == HttpFailure::NoRoom;
  const char* const guess = has_no_room   ? "No room on this device"
                            : code == 412 ? "Possible asset etag mismatch"
                            : code == 404 ? "Possible asset missing"
                                          : "Unknown network error";
  return {error.failure == HttpFailure::NoAnswer, has_no_room,
          Format(R"(AssetDownloadService: {0}: ResponseCode="{1}" Url="{2}" Etag="{3}")", guess, code, error.address,
                 etag)};
}

}  // namespace

// The order of the caches is the order in which GetFileInfo searches them, and the first
// modifiable one takes the downloads. The raw pointer to it holds as long as asset_caches_ is left
// alone. The last manifest is loaded before the workers start, so files can be looked up before
// the server has answered.
void AssetDownloadService::Initialise(std::vector<Shared<IAssetCache>> asset_caches, IConfigService& config_service) {
  asset_caches_ = std::move(asset_caches);
  config_service_ = &config_service;
  const auto writable = std::ranges::find_if(asset_caches_, &IAssetCache::IsModifiable);
  if (writable == asset_caches_.end()) throw std::logic_error("AssetDownloadService: No cache takes downloads.");
  writable_cache_ = writable->get();
  LoadLastManifest();
  for (int i = 0; i < max_downloads; ++i) routines_.Start(ProcessQueue());
}

// Nothing starts until someone subscribes. Whoever subscribes while an update runs shares its
// ready_; a new subject and a new update come only after the last has ended. The subject has to be
// there before the timer and the routine, since both report to it.
Observable<Unit> AssetDownloadService::CheckForRequiredUpdates() {
  logger_->Info("AssetDownloadService: Checking for required updates...");
  return Defer([this]() -> Observable<Unit> {
    if (update_.HasEnded()) {
      ready_ = std::make_shared<LastValueSubject<Unit>>();
      patience_.SubscribeTo(Timer(patience), [this] { GoOnWithLastManifest(); });
      update_ = routines_.Start(Update());
    }
    return *ready_;
  });
}

// Yields the present state at once, then again whenever this asset or, with an empty name, any
// asset may have changed. Changes are named by base name, so that one for any variant of the file
// counts. Each look goes through GetFileInfo and may therefore queue a download.
Observable<CachedFileInfo> AssetDownloadService::GetCachedFileInfo(const std::string& filename) {
  const auto concerns_it = [base = suffixes_.BaseName(filename)](const std::string& changed) {
    return changed.empty() || changed == base;
  };
  return path_changed_ | Filter(concerns_it) | StartWith(std::string()) |
         Map([this, filename](const std::string&) { return GetFileInfo(filename); });
}

void AssetDownloadService::Dispose() {
  routines_.Close();
  patience_.Dispose();
  next_check_.Dispose();
  retries_.Dispose();
}

// Queues whatever candidate is missing, then answers with what is here now, in any version, so an
// older file serves until the new one arrives. The order of the caches comes before that of the
// candidates: a later candidate in the first cache wins over an earlier one in the second.
CachedFileInfo AssetDownloadService::GetFileInfo(const std::string& filename) {
  if (filename.empty()) return {};
  const std::vector<std::string> candidates = suffixes_.Candidates(filename);
  for (const std::string& candidate : candidates) QueueDownload(candidate);
  for (const Shared<IAssetCache>& cache : asset_caches_) {
    for (const std::string& candidate : candidates) {
      if (cache->FileExists(candidate, {})) return cache->GetFileInfo(candidate);
    }
  }
  return {};
}

bool AssetDownloadService::IsCached(const std::string& filename, const EntityTag& etag) const {
  return std::ranges::any_of(asset_caches_, [&](const auto& cache) { return cache->FileExists(filename, etag); });
}

// Nothing is returned in two cases: the manifest does not know the name, or some cache has the
// version it asks for. Callers that must tell these apart have to check further, as QueueDownload
// does.
auto AssetDownloadService::FindMissing(const std::string& filename) const -> std::optional<DownloadAsset> {
  const AssetEntry* const entry = manifest_.Find(filename);
  if (!entry || IsCached(filename, entry->etag)) return std::nullopt;
  return DownloadAsset{filename, entry->etag, entry->size};
}

// --- Updates

Routine AssetDownloadService::Update() {
  const Observable<AssetEntries> request = DoAssetListRequest() | RetryWhileItGoesOn(longest_pause);
  try {
    const AssetEntries manifest = co_await request;
    co_await FollowManifests(manifest);
  } catch (...) {
    ready_->OnError(std::current_exception());
    co_return;
  }
  logger_->Info("AssetDownloadService: Downloaded required asset(s)");
  // This waits until the required files are there, since the last manifest must be one the game
  // can start with.
  KeepManifest();
  // The next check is set only after a success. After a failure, a new one needs a new subscriber
  // to CheckForRequiredUpdates.
  next_check_.SubscribeTo(Timer(check_interval) | FlatMap([this](Unit) { return CheckForRequiredUpdates(); }));
  ready_->Yield({});
}

Observable<Unit> AssetDownloadService::FollowManifests(const AssetEntries& first) {
  const auto download = [this](const AssetEntries& manifest) {
    // ProcessManifest runs while the capture is made, so manifest_ is up to date before the
    // routine asks for its first file.
    return StreamOf(routines_, [this, required = ProcessManifest(manifest)] { return DownloadUpdatedFiles(required); });
  };
  // The server may have replaced or withdrawn the file that has failed, so each further attempt asks for its list anew.
  const auto next = std::make_shared<Observable<AssetEntries>>(Return(first));
  // The first attempt takes the list already at hand and leaves a request in its place, which the
  // second attempt takes, and so on. The pointer is shared so that copies of this lambda see the
  // same state.
  const auto attempt = [=, this] { return std::exchange(*next, DoAssetListRequest()) | FlatMap(download); };
  const auto fail = [this](const std::exception_ptr& error) {
    logger_->Exception(error);
    const auto failure = ErrorAs<AssetRequestError>(error);
    if (failure && failure->has_no_room) throw RequestException(failure->what(), "device_full", error);
    throw std::runtime_error("required_data_failed - Asset download service unable to download required assets");
  };
  // Catch comes after the retries and so sees only the errors they give up on. It turns them into
  // the ones meant for the error service.
  return Defer(attempt) | RetryWhileItGoesOn(check_interval) | Catch(fail) |
         UseErrorService(*errors_, AfterError::Retry);
}

// One file at a time, in the order given, which is smallest first. The first failure ends the
// routine, and those after it are not queued here.
Routine AssetDownloadService::DownloadUpdatedFiles(std::vector<DownloadAsset> required) {
  for (const DownloadAsset& asset : required) co_await QueueDownload(asset.filename);
}

// Any version of a required file will do here, so an outdated one does not hold up the start.
// Returns false and reports nothing if there is no last manifest or if one such file is absent.
bool AssetDownloadService::GoOnWithLastManifest() {
  if (!last_manifest_) return false;
  for (const auto& [name, entry] : *last_manifest_) {
    if (entry.required && !IsCached(name, {})) return false;
  }
  ready_->Yield({});
  return true;
}

// Without a usable last manifest the error goes on to the caller at once. Otherwise the pauses
// double up to the longest: with 30 s they are 1, 2, 4, 8, 16, 30 and then 30 again.
AnyOperator AssetDownloadService::RetryWhileItGoesOn(Duration longest) {
  return RetryAfter([=, this, pause = first_pause](const std::exception_ptr& error) mutable -> AnyObservable {
    if (!GoOnWithLastManifest()) std::rethrow_exception(error);
    logger_->Exception(error);
    return Timer(std::exchange(pause, std::min(pause * 2, longest)));
  });
}

// --- The manifest

Observable<AssetEntries> AssetDownloadService::DoAssetListRequest() {
  return DoRequest(manifest_file_name) |
         Map([this](const Shared<const HttpResponse>& response) { return ReadManifest(response->body); });
}

// One bad name costs only its own entry, while damage to the list as a whole throws, and the
// caches stay as they are.
AssetEntries AssetDownloadService::ReadManifest(std::string_view json) const try {
  const AssetList list = json_service_->Deserialise<AssetList>(json);
  // Taken for an empty list, it would wipe the cache.
  if (!list.file_entries) throw std::runtime_error("It has no 'FileEntries'.");
  AssetEntries entries;
  for (const auto& [name, entry] : *list.file_entries) {
    if (IsSafeAssetName(name)) {
      entries[name] = entry;
    } else {
      logger_->ErrorFormat("AssetDownloadService: Skipping '{0}', which no asset can be named.", name);
    }
  }
  return entries;
} catch (const std::exception& error) {
  throw std::runtime_error(Format("AssetDownloadService: The manifest is damaged: {0}", error.what()));
}

// manifest_ has to be set first, because ClearOldFiles and FindMissing both read it. Old files go
// before the downloads begin, which makes room for them.
auto AssetDownloadService::ProcessManifest(const AssetEntries& manifest) -> std::vector<DownloadAsset> {
  logger_->Info("AssetDownloadService: Manifest downloaded...");
  manifest_ = suffixes_.Choose(manifest);
  ClearOldFiles();

  std::vector<DownloadAsset> required;
  int for_later = 0;
  for (const auto& [name, entry] : manifest_) {
    const std::optional<DownloadAsset> missing = FindMissing(name);
    if (missing && entry.required) required.push_back(*missing);
    // These are merely counted. They are downloaded once GetFileInfo is asked for them.
    for_later += missing && !entry.required;
  }
  std::ranges::stable_sort(required, {}, &DownloadAsset::size);
  logger_->InfoFormat("AssetDownloadService: Caching {0} downloadable asset(s) for later...", for_later);
  logger_->InfoFormat("AssetDownloadService: Downloading {0} required asset(s)...", required.size());
  // The empty name makes each open stream look again, which also queues the new versions of what
  // it shows.
  path_changed_.OnNext({});
  return required;
}

// Builds the list of what the writable cache must keep. A file that is packaged in the right
// version is left out, as a download of it would be a duplicate. Override caches do not count,
// since they claim to have any version.
void AssetDownloadService::ClearOldFiles() {
  AssetEntries wanted;
  for (const auto& [name, entry] : manifest_) {
    const auto has_it_packaged = [&](const Shared<IAssetCache>& cache) {
      return !cache->IsModifiable() && !cache->IsOverride() && cache->FileExists(name, entry.etag);
    };
    if (std::ranges::none_of(asset_caches_, has_it_packaged)) wanted[name] = entry;
  }
  // What the game can start with stays until all is there that takes its place.
  for (const auto& [name, entry] : last_manifest_.value_or(AssetEntries())) {
    // FindMissing also returns nothing for a name the manifest lacks, hence the first condition.
    // Say the cache has a required file with tag A and the manifest now asks for B: until B is
    // there, the file is not replaced, and the next lines put A on the list so that it stays.
    const bool is_replaced = manifest_.Contains(name) && !FindMissing(name);
    if (!entry.required || is_replaced || !writable_cache_->FileExists(name, {})) continue;
    wanted[name].etag = writable_cache_->GetFileInfo(name).etag;
  }
  if (writable_cache_->ClearOldFiles(wanted)) path_changed_.OnNext({});
}

// No file is normal on a first launch. A damaged one is logged and then treated the same. Setting
// manifest_ too lets downloads be queued before the server has answered.
void AssetDownloadService::LoadLastManifest() try {
  const std::optional<std::string> json = ReadFile(folders_->data / last_manifest_file_name);
  if (!json) return;
  last_manifest_ = ReadManifest(*json);
  manifest_ = *last_manifest_;
} catch (...) {
  logger_->Exception(std::current_exception());
}

// last_manifest_ changes before the clearing, so files kept only for the sake of the former
// manifest can now go.
void AssetDownloadService::KeepManifest() {
  if (last_manifest_ == manifest_) return;
  last_manifest_ = manifest_;
  ClearOldFiles();
  storage_->Save(folders_->data / last_manifest_file_name, json_service_->Serialise(AssetList{manifest_}))
      .Subscribe([] {}, [this](const std::exception_ptr& error) { logger_->Exception(error); })
      .AddTo(saves_);
}

// --- Downloads

Observable<Unit> AssetDownloadService::QueueDownload(const std::string& filename) {
  // With nothing to fetch, the result ends at once, even for an unknown name, which earns a
  // warning if no cache has it either.
  if (!FindMissing(filename)) {
    if (!IsCached(filename, {})) {
      logger_->WarningFormat("AssetDownloadService: File '{0}' not found in downloadable assets!", filename);
    }
    return Return(Unit());
  }
  // Requests for the same file share one subject. It stays in the map until EndDownload, so a file
  // that is waiting or arriving is not queued twice.
  Shared<LastValueSubject<Unit>>& end = queued_downloads_[filename];
  if (!end) {
    end = std::make_shared<LastValueSubject<Unit>>();
    download_requests_.Push(filename);
  }
  return *end;
}

Routine AssetDownloadService::ProcessQueue() {
  for (;;) {
    while (download_requests_.KeepWaiting()) co_await download_requests_;
    const std::string filename = download_requests_.Pop();
    std::exception_ptr failure;
    // While a file waits or arrives, a newer manifest may name another version, which is then due at once.
    std::optional<DownloadAsset> tried, missing = FindMissing(filename);
    // If version A is tried and the manifest then asks for B, the loop runs again and drops the
    // failure of A. If A fails and is still what is wanted, both values are equal and the loop
    // ends with the failure.
    while (missing && missing != tried) {
      tried = missing;
      failure = nullptr;
      try {
        co_await DownloadUpdatedFile(*tried);
      } catch (...) {
        // Kept instead of passed on, since an exception that left this routine would end one of
        // the workers.
        failure = std::current_exception();
      }
      missing = FindMissing(filename);
    }
    EndDownload(filename, failure);
  }
}

// The entry leaves the map before anyone is told, so an observer that asks again in response gets
// a new download and not the finished subject. The name must be in the map, which holds because
// QueueDownload adds it along with each push.
void AssetDownloadService::EndDownload(const std::string& filename, const std::exception_ptr& failure) {
  const Shared<LastValueSubject<Unit>> end = queued_downloads_.extract(filename).mapped();
  if (!failure) return end->Yield({});
  if (!end->HasObservers()) logger_->Exception(failure);
  const auto problem = ErrorAs<AssetRequestError>(failure);
  if (problem && (problem->is_offline || problem->has_no_room)) AskAgainLater(filename);
  end->OnError(failure);
}

// Whoever still shows it then asks for it.
void AssetDownloadService::AskAgainLater(const std::string& filename) {
  Timer(offline_pause)
      .Subscribe([this, name = suffixes_.BaseName(filename)] { path_changed_.OnNext(name); })
      .AddTo(retries_);
}

Observable<Unit> AssetDownloadService::DownloadUpdatedFile(const DownloadAsset& asset) {
  logger_->InfoFormat("AssetDownloadService: Downloading '{0}' asset...", asset.filename);
  // A server that packs a file on the way marks its tag as another one.
  WebRequest request = {.headers = {{"Accept-Encoding", "identity"}},
                        .file = writable_cache_->GetDownloadHandler(asset.filename)};
  // Asks the server for exactly this version. If it has another by now, it answers 412, which
  // Explain reports as a mismatch.
  if (!asset.etag.value_or("").empty()) request.headers.Set("If-Match", *asset.etag);
  return DoRequest(asset.filename, std::move(request)) |
         Do([this, asset](const Shared<const HttpResponse>& response) { Accept(asset, *response); }) | ToUnit();
}

// The file is already on the disc under its temporary path, but counts only once it is registered
// here. If a tag was expected, a missing or different one throws first, so the present file stays
// in use.
void AssetDownloadService::Accept(const DownloadAsset& asset, const HttpResponse& response) {
  const std::string& name = asset.filename;
  const std::string* const header = response.response_code == 200 ? response.headers.Find("ETag") : nullptr;
  const EntityTag received = header ? EntityTag(*header) : std::nullopt;
  if (!asset.etag.value_or("").empty() && received != asset.etag) {
    throw std::runtime_error(
        received ? Format("AssetDownloadService: Unexpected '{0}' etag! Expected '{1}' but got '{2}'!", name,
                          asset.etag, received)
                 : Format("AssetDownloadService: No '{0}' etag received for some reason! Marking download as failed...",
                          name));
  }
  if (!writable_cache_->RegisterFileDownloaded(name, received)) {
    logger_->WarningFormat("AssetDownloadService: Asset '{0}' already downloaded!", name);
  }
  logger_->InfoFormat("AssetDownloadService: Asset '{0}' downloaded", name);
  path_changed_.OnNext(suffixes_.BaseName(name));
}

// --- The server

Observable<std::string> AssetDownloadService::GetUpdatesUrl(const std::string& suffix) {
  // A configuration without the target cluster yields no address, and First ends the stream after
  // one that has it.
  const auto choose = [this, suffix](const ClustersConfig& config, Emit<std::string> emit) {
    if (const auto* const cluster = config.Find(game_config_->Current().target_cluster))
      emit(cluster->updates_url + suffix);
  };
  return HandleEach<std::string>(ClustersConfig::FromConfigService(*config_service_), choose) | First();
}

Observable<Shared<const HttpResponse>> AssetDownloadService::DoRequest(const std::string& filename,
                                                                       WebRequest request) {
  // The tag is copied into explain before the request is moved into send, after which this pointer
  // must not be used.
  const std::string* const tag = request.headers.Find("If-Match");
  const auto explain = [etag = tag ? *tag : ""](const std::exception_ptr& error) {
    if (const auto failure = ErrorAs<HttpError>(error)) throw Explain(*failure, etag);
    std::rethrow_exception(error);
  };
  const auto send = [this, request = std::move(request)](const std::string& url) mutable {
    request.address = url;
    return http_->Send(request);
  };
  // These three characters have a meaning of their own in an address: "a#b.png" would otherwise be
  // cut off after "a". Slashes are left as they are, so folders in the name remain folders.
  return GetUpdatesUrl("/LiveAssets/" + PercentEncode(filename, "%?#")) | FlatMap(send) | Catch(explain);
}

}  // namespace OrvikGames::Tamsic
