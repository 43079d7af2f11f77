#include "asset_download_service.h"

#include <algorithm>

#include "api/clusters_config.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/text/errors.h"
#include "engine/text/percent.h"
#include "foundation/files/i_json_service.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/request_operators.h"
#include "game/settings/i_game_config.h"

#include "asset_caches.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration check_interval = 15min, offline_pause = 10s;

struct AssetList {
  std::optional<AssetEntries> file_entries;

  static void Describe(Fields<AssetList>& fields) { fields("FileEntries", &AssetList::file_entries); }
};

AssetRequestError Explain(const HttpError& error, const EntityTag& etag) {
  const int code = error.response.response_code;
  const char* const guess = code == 412   ? "Possible asset etag mismatch"
                            : code == 404 ? "Possible asset missing"
                                          : "Unknown network error";
  return {error.failure == HttpFailure::NoAnswer,
          Format(R"(AssetDownloadService: {0}: ResponseCode="{1}" Url="{2}" Etag="{3}")", guess, code, error.address,
                 etag)};
}

}  // namespace

void AssetDownloadService::Initialise(std::vector<Shared<IAssetCache>> asset_caches, IConfigService& config_service) {
  asset_caches_ = std::move(asset_caches);
  config_service_ = &config_service;
  const auto writable = std::ranges::find_if(asset_caches_, &IAssetCache::IsModifiable);
  if (writable == asset_caches_.end()) throw std::logic_error("AssetDownloadService: No cache takes downloads.");
  writable_cache_ = writable->get();
  routines_.Start(ProcessQueue());
}

Observable<Unit> AssetDownloadService::CheckForRequiredUpdates() {
  logger_->Info("AssetDownloadService: Checking for required updates...");
  return DoAssetListRequest() | FlatMap([this](const AssetEntries& manifest) -> Observable<Unit> {
           if (required_downloads_.HasEnded()) {
             downloading_observable_ = std::make_shared<LastValueSubject<Unit>>();
             required_downloads_ = routines_.Start(DownloadRequiredFiles(manifest));
           }
           ScheduleCheck();
           return *downloading_observable_;
         });
}

Observable<CachedFileInfo> AssetDownloadService::GetCachedFileInfo(const std::string& filename) {
  const auto concerns_it = [base = suffixes_.BaseName(filename)](const std::string& changed) {
    return changed.empty() || changed == base;
  };
  return path_changed_ | Filter(concerns_it) | StartWith(std::string()) |
         Map([this, filename](const std::string&) { return GetFileInfo(filename); });
}

void AssetDownloadService::Dispose() {
  routines_.Close();
  next_check_.Dispose();
  running_check_.Dispose();
  retries_.Dispose();
}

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

// --- The manifest

Observable<AssetEntries> AssetDownloadService::DoAssetListRequest() {
  return DoRequest(manifest_file_name) |
         Map([this](const Shared<const HttpResponse>& response) { return ReadManifest(*response); });
}

AssetEntries AssetDownloadService::ReadManifest(const HttpResponse& response) const try {
  const AssetList list = json_service_->Deserialise<AssetList>(response.body);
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

std::vector<AssetDownloadService::DownloadAsset> AssetDownloadService::ProcessManifest(const AssetEntries& manifest) {
  logger_->Info("AssetDownloadService: Manifest downloaded...");
  const AssetEntries chosen = suffixes_.Choose(manifest);
  cached_downloadable_files_ = {};
  ClearOldFiles(chosen);

  std::vector<DownloadAsset> required;
  for (const auto& [name, entry] : chosen) {
    if (std::ranges::any_of(asset_caches_, [&](const auto& cache) { return cache->FileExists(name, entry.etag); })) {
      continue;
    }
    if (entry.required) {
      required.push_back({name, entry.etag, entry.size});
    } else {
      cached_downloadable_files_[name] = entry;
    }
  }
  std::ranges::stable_sort(required, {}, &DownloadAsset::size);
  logger_->InfoFormat("AssetDownloadService: Caching {0} downloadable asset(s) for later...",
                      cached_downloadable_files_.size());
  logger_->InfoFormat("AssetDownloadService: Downloading {0} required asset(s)...", required.size());
  path_changed_.OnNext({});
  return required;
}

void AssetDownloadService::ClearOldFiles(const AssetEntries& chosen) {
  AssetEntries wanted;
  for (const auto& [name, entry] : chosen) {
    const auto has_it_packaged = [&](const Shared<IAssetCache>& cache) {
      return !cache->IsModifiable() && !cache->IsOverride() && cache->FileExists(name, entry.etag);
    };
    if (std::ranges::none_of(asset_caches_, has_it_packaged)) wanted[name] = entry;
  }
  if (writable_cache_->ClearOldFiles(wanted)) path_changed_.OnNext({});
}

void AssetDownloadService::ScheduleCheck() {
  const auto try_later = [this](const std::exception_ptr& error) {
    logger_->Exception(error);
    ScheduleCheck();
  };
  const auto check = [this, try_later] {
    running_check_.SubscribeTo(
        CheckForRequiredUpdates(), [] {}, try_later);
  };
  next_check_.SubscribeTo(Timer(check_interval), check);
}

// --- Downloads

Routine AssetDownloadService::DownloadRequiredFiles(AssetEntries manifest) {
  co_await FollowManifests(manifest);
  logger_->Info("AssetDownloadService: Downloaded required asset(s)");
  downloading_observable_->Yield({});
}

Observable<Unit> AssetDownloadService::FollowManifests(const AssetEntries& first) {
  const auto download = [this](const AssetEntries& manifest) {
    return StreamOf(routines_, [this, required = ProcessManifest(manifest)] { return DownloadUpdatedFiles(required); });
  };
  // The server may have replaced or withdrawn the file that has failed, so each further attempt asks for its list anew.
  const auto next = std::make_shared<Observable<AssetEntries>>(Return(first));
  const auto attempt = [=, this] { return std::exchange(*next, DoAssetListRequest()) | FlatMap(download); };
  const auto fail = [this](const std::exception_ptr& error) {
    logger_->Exception(error);
    throw std::runtime_error("required_data_failed - Asset download service unable to download required assets");
  };
  return Defer(attempt) | Catch(fail) | UseErrorService(*errors_, AfterError::Retry);
}

Routine AssetDownloadService::DownloadUpdatedFiles(std::vector<DownloadAsset> required) {
  for (const DownloadAsset& asset : required) co_await DownloadUpdatedFile(asset);
}

void AssetDownloadService::QueueDownload(const std::string& filename) {
  if (!cached_downloadable_files_.Contains(filename)) {
    logger_->WarningFormat("AssetDownloadService: File '{0}' not found in downloadable assets!", filename);
  } else if (queued_downloads_.insert(filename).second) {
    download_requests_.Push(filename);
  }
}

Routine AssetDownloadService::ProcessQueue() {
  for (;;) {
    if (download_requests_.KeepWaiting()) co_await download_requests_;
    const std::string filename = download_requests_.Pop();
    // A newer manifest may have come while it waited.
    if (const AssetEntry* const entry = cached_downloadable_files_.Find(filename)) {
      const DownloadAsset asset = {filename, entry->etag};
      try {
        co_await DownloadUpdatedFile(asset);
        cached_downloadable_files_.Erase(filename);
      } catch (...) {
        logger_->Exception(std::current_exception());
        const auto failure = ErrorAs<AssetRequestError>(std::current_exception());
        if (failure && failure->is_offline) AskAgainLater(filename);
      }
    }
    queued_downloads_.erase(filename);
  }
}

// Whoever still shows it then asks for it.
void AssetDownloadService::AskAgainLater(const std::string& filename) {
  Timer(offline_pause)
      .Subscribe([this, name = suffixes_.BaseName(filename)] { path_changed_.OnNext(name); })
      .AddTo(retries_);
}

Observable<Unit> AssetDownloadService::DownloadUpdatedFile(const DownloadAsset& asset) {
  logger_->InfoFormat("AssetDownloadService: Downloading '{0}' asset...", asset.filename);
  return DoRequest(asset.filename, asset.etag, writable_cache_->GetDownloadHandler(asset.filename)) |
         Do([this, asset](const Shared<const HttpResponse>& response) { Accept(asset, *response); }) | ToUnit();
}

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
  const auto choose = [this, suffix](const ClustersConfig& config, Emit<std::string> emit) {
    if (const auto* const cluster = config.Find(game_config_->Current().target_cluster))
      emit(cluster->updates_url + suffix);
  };
  return HandleEach<std::string>(ClustersConfig::FromConfigService(*config_service_), choose) | First();
}

Observable<Shared<const HttpResponse>> AssetDownloadService::DoRequest(const std::string& filename,
                                                                       const EntityTag& etag,
                                                                       const std::string& target) {
  const auto send = [=, this](const std::string& url) {
    WebRequest request = {.address = url, .file = target};
    if (etag && !etag->empty()) request.headers.Set("If-Match", *etag);
    return http_->Send(std::move(request));
  };
  const auto explain = [etag](const std::exception_ptr& error) {
    if (const auto failure = ErrorAs<HttpError>(error)) throw Explain(*failure, etag);
    std::rethrow_exception(error);
  };
  return GetUpdatesUrl("/LiveAssets/" + PercentEncode(filename, "%?#")) | FlatMap(send) | Catch(explain);
}

}  // namespace OrvikGames::Tamsic
