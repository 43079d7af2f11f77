#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "assets/i_asset_cache.h"
#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class IHttpClient;
class IJSONService;
class Storage;

inline constexpr char manifest_file_name[] = "Manifest.json";

// Names come from a server. This one stays within a cache, spares its manifest, and is the only way to spell its file.
bool IsSafeAssetName(std::string_view name);

struct FileManifestEntry {
  EntityTag etag;
  // As they were when it was registered.
  std::int64_t size = 0;
  Instant date_modified;

  static void Describe(Fields<FileManifestEntry>& fields);
};

// What a cache holds.
struct FileManifest {
  OrderedMap<std::string, FileManifestEntry> file_entries;

  static void Describe(Fields<FileManifest>& fields);
};

// What the caches have in common: they answer from a manifest, and unless they say otherwise take no downloads.
class AssetCache : public IAssetCache {
 public:
  explicit AssetCache(std::string cache_path) : cache_path_(std::move(cache_path)) {}

  bool IsModifiable() const override { return false; }
  bool IsOverride() const override { return false; }
  bool FileExists(const std::string& filename, const EntityTag& etag) const final;
  std::string GetFilepath(const std::string& filename) const final { return cache_path_ + '/' + filename; }
  CachedFileInfo GetFileInfo(const std::string& filename) const final;

  std::string GetDownloadHandler(const std::string& filename) override;
  bool RegisterFileDownloaded(const std::string& filename, const EntityTag& etag) override;
  bool ClearOldFiles(const AssetEntries& file_list) override;

 protected:
  const std::string cache_path_;
  FileManifest manifest_;
};

// The downloads. A file counts only while it is as it was when it arrived.
class FileAssetCache final : public AssetCache, public HasNeeds {
 public:
  using AssetCache::AssetCache;

  void Initialise() override;
  bool IsModifiable() const override { return true; }
  std::string GetDownloadHandler(const std::string& filename) override;
  bool RegisterFileDownloaded(const std::string& filename, const EntityTag& etag) override;
  bool ClearOldFiles(const AssetEntries& file_list) override;

 private:
  void LoadManifest();
  void ValidateCache();
  // Then deletes the file that has been replaced, if there is one.
  void SaveManifest(const std::string& replaced = {});
  // Deletes and forgets the others. Returns whether there were any.
  bool KeepOnly(const std::function<bool(const std::string& name, const FileManifestEntry& entry)>& stays);

  Need<IJSONService> json_service_{this};
  Need<IGameLogger> logger_{this};
  Need<Storage> storage_{this};
  Subscriptions saves_;
};

// The files that come with the program. In a folder that has an address in place of a path, they are known only a few
// frames after the start.
class WebRequestAssetCache final : public AssetCache, public HasNeeds {
 public:
  using AssetCache::AssetCache;

  void Initialise() override;

 private:
  Need<IJSONService> json_service_{this};
  Need<IGameLogger> logger_{this};
  Need<IHttpClient> http_{this};
  Subscription request_;
};

// A plain folder, such as that of an artist, whose files stand for every version.
class LocalAssetCache final : public AssetCache, public HasNeeds {
 public:
  using AssetCache::AssetCache;

  void Initialise() override;
  bool IsOverride() const override { return true; }

 private:
  Need<IGameLogger> logger_{this};
};

}  // namespace OrvikGames::Tamsic
