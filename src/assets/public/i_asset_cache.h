#pragma once

#include <optional>
#include <string>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// The version of a file, exactly as the server tells it, quotes included.
using EntityTag = std::optional<std::string>;

// One file of the server's manifest.
struct AssetEntry {
  EntityTag etag;
  // The game does not start without it.
  bool required = false;
  int size = 0;

  static void Describe(Fields<AssetEntry>& fields) {
    fields("Etag", &AssetEntry::etag)("Required", &AssetEntry::required)("size", &AssetEntry::size);
  }
};

using AssetEntries = OrderedMap<std::string, AssetEntry>;

// Both are empty for a file that no cache holds.
struct CachedFileInfo {
  // A path, or an address.
  std::string file_path;
  std::string etag;

  bool operator==(const CachedFileInfo&) const = default;
};

// A folder of live assets. Their names are paths within it, with "/" between folders, and are compared exactly.
class IAssetCache {
 public:
  virtual ~IAssetCache() = default;

  // Finds out what it holds.
  virtual void Initialise() = 0;

  // Whether it takes downloads.
  virtual bool IsModifiable() const = 0;
  // Whether its files stand for every version.
  virtual bool IsOverride() const = 0;

  // Without a tag, any version will do.
  virtual bool FileExists(const std::string& filename, const EntityTag& etag) const = 0;
  virtual std::string GetFilepath(const std::string& filename) const = 0;
  // For a file that exists.
  virtual CachedFileInfo GetFileInfo(const std::string& filename) const = 0;

  // The rest throws std::logic_error unless it is modifiable.

  // Where a download of the file is to be stored; see WebRequest::file. An older version stays until it is registered.
  virtual std::string GetDownloadHandler(const std::string& filename) = 0;
  // Takes the download in. Without one, nothing changes: false if it knows the name, otherwise it throws.
  virtual bool RegisterFileDownloaded(const std::string& filename, const EntityTag& etag) = 0;
  // Deletes the files that are not listed in their version. Returns whether there were any.
  virtual bool ClearOldFiles(const AssetEntries& file_list) = 0;
};

}  // namespace OrvikGames::Tamsic
