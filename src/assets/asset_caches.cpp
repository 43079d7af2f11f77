/*
 * Answers which asset files a folder holds, and in which version, from a manifest in memory rather
 * than from the disc. The kinds of cache differ in how Initialise fills that manifest: from a
 * saved file checked against the disc, from one that comes with the program, or from a listing of
 * the folder. Until then lookups find nothing. For a download, the caller gets a path from
 * GetDownloadHandler, writes the file there and calls RegisterFileDownloaded, which swaps it in
 * and saves the manifest in the background.
 */
#include "asset_caches.h"

#include <filesystem>

#include "engine/net/http.h"
#include "engine/storage/files.h"
#include "engine/storage/storage.h"
#include "engine/text/letter_case.h"
#include "foundation/files/i_json_service.h"
#include "foundation/logging/i_game_logger.h"

#include "asset_reader.h"

namespace OrvikGames::Tamsic {
namespace {

[[noreturn]] void ThrowNotImplemented() {
  throw std::logic_error("This is not implemented for a cache that can only be read.");
}

// Where a file stays until the manifest knows the one that has taken its place.
std::string PathOfReplaced(const std::string& path) {
  return path + ".old";
}

}  // namespace

// A name passes if FileWithin gives it back unchanged and its first part is not the manifest's
// name in any case. So "manifest.JSON" is refused, and "Manifest.json/a.png" too, as it would need
// a folder where the manifest lies.
bool IsSafeAssetName(std::string_view name) try {
  return FileWithin({}, name).native() == name && !EqualsInAnyCase(name.substr(0, name.find('/')), manifest_file_name);
} catch (const std::invalid_argument&) {
  return false;
}

void FileManifestEntry::Describe(Fields<FileManifestEntry>& fields) {
  fields("Etag", &FileManifestEntry::etag)("Size", &FileManifestEntry::size);
  fields("DateModified", &FileManifestEntry::date_modified);
}

void FileManifest::Describe(Fields<FileManifest>& fields) {
  fields("FileEntries", &FileManifest::file_entries);
}

// Looks in the manifest, not on the disc. Without a tag any version will do, and an override cache
// ignores the tag altogether.
bool AssetCache::FileExists(const std::string& filename, const EntityTag& etag) const {
  const FileManifestEntry* const entry = manifest_.file_entries.Find(filename);
  return entry && (IsOverride() || !etag || entry->etag == etag);
}

// A name that is not in the manifest still gets a path, with an empty tag, so ask FileExists
// first.
CachedFileInfo AssetCache::GetFileInfo(const std::string& filename) const {
  return {GetFilepath(filename), manifest_.file_entries.ValueOr(filename, {}).etag.value_or("")};
}

std::string AssetCache::GetDownloadHandler(const std::string&) {
  ThrowNotImplemented();
}

bool AssetCache::RegisterFileDownloaded(const std::string&, const EntityTag&) {
  ThrowNotImplemented();
}

bool AssetCache::ClearOldFiles(const AssetEntries&) {
  ThrowNotImplemented();
}

// --- The downloads

void FileAssetCache::Initialise() {
  LoadManifest();
  ValidateCache();
}

// The download goes beside the present file, which stays usable until RegisterFileDownloaded
// replaces it.
std::string FileAssetCache::GetDownloadHandler(const std::string& filename) {
  if (!IsSafeAssetName(filename)) throw std::invalid_argument(Format("No asset can be named '{0}'.", filename));
  return GetFilepath(filename) + ".new";
}

// The former file is set aside, not deleted, until the new manifest is written. If the program
// ends in between, the manifest on the disc still describes the former file, and ValidateCache can
// put it back. A second registration without a new download returns false and changes nothing.
bool FileAssetCache::RegisterFileDownloaded(const std::string& filename, const EntityTag& etag) {
  const std::string download = GetDownloadHandler(filename), path = GetFilepath(filename);
  const std::optional<FileInfo> file = FindFile(download);
  if (!file && FileExists(filename, {})) return false;
  if (!file) throw std::runtime_error(Format("The download '{0}' is not in the cache.", filename));
  if (FindFile(path)) std::filesystem::rename(path, PathOfReplaced(path));
  std::filesystem::rename(download, path);
  manifest_.file_entries[filename] = {etag, file->length, file->last_write};
  SaveManifest(PathOfReplaced(path));
  return true;
}

// A file stays only if the list has its name with the very tag it was registered with. Another
// version of it goes too.
bool FileAssetCache::ClearOldFiles(const AssetEntries& file_list) {
  const bool has_deleted = KeepOnly([&](const std::string& name, const FileManifestEntry& entry) {
    const AssetEntry* const listed = file_list.Find(name);
    return listed && listed->etag == entry.etag;
  });
  if (has_deleted) SaveManifest();
  return has_deleted;
}

// The manifest is emptied first, so after a failure the cache starts with no entries instead of
// stopping the program.
void FileAssetCache::LoadManifest() try {
  manifest_ = {};
  MakeFolder(cache_path_);
  storage_->Flush();  // after a restart, the last one may still be on its way
  manifest_ = json_service_->Deserialise<FileManifest>(ReadAssetFile(GetFilepath(manifest_file_name)));
} catch (const std::exception& error) {
  logger_->ErrorFormat("Failed to load asset cache manifest. Error: {0}", error.what());
}

void FileAssetCache::ValidateCache() {
  const auto is_as_recorded = [](const std::string& path, const FileManifestEntry& entry) {
    const std::optional<FileInfo> file = FindFile(path);
    return file && file->length == entry.size && file->last_write == entry.date_modified;
  };
  KeepOnly([&](const std::string& name, const FileManifestEntry& entry) {
    try {
      const std::string path = GetFilepath(name), replaced = PathOfReplaced(path);
      if (!IsSafeAssetName(name)) return false;
      if (is_as_recorded(path, entry)) return true;
      // Say the manifest records 10 bytes, the file has 12 and the one set aside has 10 with the
      // recorded time: the swap was made but its manifest was not saved, so the older file is
      // moved back. If neither matches, the entry goes.
      if (!is_as_recorded(replaced, entry)) return false;
      std::filesystem::rename(replaced, path);
      return true;
    } catch (const std::exception&) {
      return false;
    }
  });
}

// Not on the main thread, since waiting for the disc after each download would make a list of cards stutter.
void FileAssetCache::SaveManifest(const std::string& replaced) {
  // The text is made here and captured by value, so later changes to manifest_ cannot reach a save
  // that is still waiting. The old file is removed after the write, and an exception from the
  // write leaves it in place.
  const auto save = [=, path = GetFilepath(manifest_file_name), text = json_service_->Serialise(manifest_)] {
    WriteFile(path, text);
    std::filesystem::remove(replaced);
  };
  storage_->Run(save)
      .Subscribe([] {}, [this](const std::exception_ptr& error) { logger_->Exception(error); })
      .AddTo(saves_);
}

// The manifest is empty when this begins and fills up as entries pass, so the predicate must judge
// by its arguments and not look into manifest_. An entry with an unsafe name is forgotten, but no
// file is deleted for it, since its path might lead elsewhere. Saving is left to the caller.
bool FileAssetCache::KeepOnly(const std::function<bool(const std::string&, const FileManifestEntry&)>& stays) {
  const FileManifest before = std::exchange(manifest_, {});
  for (const auto& [name, entry] : before.file_entries) {
    if (stays(name, entry)) {
      manifest_.file_entries[name] = entry;
    } else if (IsSafeAssetName(name)) {
      std::error_code ignored;  // a file that is forgotten does no harm
      std::filesystem::remove(GetFilepath(name), ignored);
    }
  }
  return manifest_.file_entries.size() < before.file_entries.size();
}

// --- What comes with the program

void WebRequestAssetCache::Initialise() {
  // Takes a function instead of the text, so that an error in reading is caught here as well as
  // one in parsing. Either leaves the manifest empty.
  const auto load = [this](const auto& read) {
    try {
      manifest_ = json_service_->Deserialise<FileManifest>(read());
    } catch (const std::exception& error) {
      logger_->InfoFormat("Failed to load package cache manifest. Error: {0}", error.what());
    }
  };
  manifest_ = {};
  const std::string location = GetFilepath(manifest_file_name);
  if (!IsAddress(location)) return load([&] { return ReadAssetFile(location); });

  // Holds its own copy of load, since the answer may come after Initialise has returned.
  const auto arrive = [load](const Shared<const HttpResponse>& response) { load([&] { return response->body; }); };
  request_ = http_->Send({.address = location}).Subscribe(arrive, [](const std::exception_ptr&) {});
}

// --- A plain folder

void LocalAssetCache::Initialise() {
  MakeFolder(cache_path_);
  manifest_ = {};
  logger_->Info("Creating local asset cache manifest");
  for (const std::filesystem::path& path : ListFiles(cache_path_)) {
    const FileInfo file = FindFile(path).value_or(FileInfo());
    // The size of the literal includes its closing null, so 11 characters are skipped: 10 of the
    // date and 1 separator. The next 8, such as 14:05:09, serve as the tag, which thus changes
    // when the file is saved at another time of day.
    const std::string time_of_day = file.last_write.ToLocalText().substr(std::size("2026-03-01"), 8);
    // Names are relative to the folder and use forward slashes on every platform, as in
    // "cards/a.png".
    manifest_.file_entries[path.lexically_relative(cache_path_).generic_string()] = {time_of_day, file.length,
                                                                                     file.last_write};
  }
}

}  // namespace OrvikGames::Tamsic
