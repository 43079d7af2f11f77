/*
 * Finds files by name and ending, loads each once per type and keeps the result until it is
 * dropped. A bundle is another Assets with `packaged_` set: Get() looks in its own files, then
 * goes to the packaged ones, which search the open bundles last. Loading can come back here for
 * the assets that a file names, so the table has to stand being changed in the middle of a load.
 */
#include "engine/content/assets.h"

#include <algorithm>

#include "engine/log/log.h"
#include "engine/records/name_matching.h"
#include "engine/storage/files.h"

namespace OrvikGames::Tamsic {
namespace {

// Names also come from tables of the server: one that leads out of the folder names nothing.
std::optional<std::filesystem::path> Within(const std::filesystem::path& folder, std::string_view name) {
  try {
    return FileWithin(folder, name);
  } catch (const std::invalid_argument&) {
    return std::nullopt;
  }
}

}  // namespace

std::string AssetFile::Read() const {
  auto bytes = ReadFile(path);
  if (!bytes) throw ContentError(name + ": The file is gone.");
  return std::move(*bytes);
}

Shared<const Asset> Assets::Get(const AssetKind& kind, std::string_view name) {
  // The last step uses Find() on the bundle, not Get(), which would lead back here and go round
  // without end.
  if (auto asset = Find(kind, name)) return asset;
  if (packaged_) return packaged_->Get(kind, name);
  if (const Shared<Assets> bundle = FindBundleWith(name, kind.endings)) return bundle->Find(kind, name);
  throw ContentError(Unknown("asset", name, kind.endings));
}

Shared<const Asset> Assets::Find(const AssetKind& kind, std::string_view name) {
  // One name can stand for several types, such as a picture and a table, so the type is compared
  // for each entry.
  for (auto [known, end] = loaded_.equal_range(name); known != end; ++known) {
    if (*known->second.type != *kind.type) continue;
    if (!known->second.asset) throw ContentError(Format("'{0}' is made from itself.", name));
    return known->second.asset;
  }
  const auto file = FindFile(name, kind.endings);
  if (!file) return nullptr;
  // The empty entry goes in before loading: if A needs B and B needs A, the second request for A
  // meets it and throws instead of recursing for ever.
  Entry& entry = loaded_.emplace(name, Entry{kind.type, nullptr})->second;
  try {
    entry.asset = Load(kind, *file);
  } catch (...) {
    // Nested loads may have rehashed the table, which invalidates iterators but not references,
    // and the name may have entries of other types. So the entry is found by its address. With it
    // gone, a later request tries the file again.
    std::erase_if(loaded_, [&](const auto& known) { return &known.second == &entry; });
    throw;
  }
  entry.asset->name = name;
  return entry.asset;
}

Shared<Asset> Assets::Load(const AssetKind& kind, const AssetFile& file) {
  try {
    // Loaders are found by the address of the kind, in the packaged assets even for a file of a
    // bundle. A missing one makes at() throw, which is reported below under the file's name.
    return kind.load ? kind.load(file) : Packaged().loaders_.at(&kind)(file);
  } catch (const ContentError&) {
    // Passes unchanged, so that a mistake in a nested file is not put down to the file that named
    // it.
    throw;
  } catch (const std::exception& error) {
    throw ContentError(Format("{0}: {1}", file.name, error.what()));
  }
}

std::optional<AssetFile> Assets::FindFile(std::string_view name, std::span<const std::string_view> endings) {
  // The order of the endings decides: with ".svg" before ".png", "art/emblem" is the SVG if both
  // exist.
  for (const std::string_view ending : endings) {
    std::string file = std::string(name).append(ending);
    const auto path = Within(folder_, file);
    std::error_code unreadable;
    if (path && is_regular_file(*path, unreadable)) return AssetFile{*this, *path, std::move(file)};
  }
  return std::nullopt;
}

std::string Assets::Unknown(std::string_view what, std::string_view name, std::span<const std::string_view> endings,
                            std::string_view within) const {
  std::vector<std::string> names;
  AddNames(names, endings, within);
  for (const auto& [bundle_name, bundle] : bundles_) bundle->AddNames(names, endings, within);
  return UnknownName(what, name, std::vector<std::string_view>(names.begin(), names.end()));
}

void Assets::AddNames(std::vector<std::string>& names, std::span<const std::string_view> endings,
                      std::string_view within) const {
  const std::filesystem::path folder = folder_ / within;
  for (const auto& file : ListFiles(folder)) {
    if (std::ranges::find(endings, file.extension().native()) == endings.end()) continue;
    // Within "art", the file "art/emblem.svg" is listed as "emblem".
    names.push_back(file.lexically_relative(folder).replace_extension());
  }
}

void Assets::SetLoader(const AssetKind& kind, std::function<Shared<Asset>(const AssetFile&)> load) {
  loaders_[&kind] = std::move(load);
}

Shared<Assets> Assets::OpenBundle(std::string_view name) {
  if (const auto open = bundles_.find(name); open != bundles_.end()) return open->second;
  const auto folder = Within(folder_ / "AssetBundles", name);
  std::error_code unreadable;
  if (!folder || !is_directory(*folder, unreadable)) return nullptr;
  const auto bundle = std::make_shared<Assets>(*folder);
  // A plain pointer: the packaged assets must outlive the bundle, whoever else holds it.
  bundle->packaged_ = this;
  return bundles_[std::string(name)] = bundle;
}

Shared<Assets> Assets::FindBundleWith(std::string_view name, std::span<const std::string_view> endings) const {
  // The map is sorted, so the first is the first by name, not the one opened earliest.
  for (const auto& [bundle_name, bundle] : bundles_) {
    if (bundle->FindFile(name, endings)) return bundle;
  }
  return nullptr;
}

void Assets::DropBundle(std::string_view name) {
  const auto open = bundles_.find(name);
  if (open == bundles_.end()) return;
  // Taken out first, so that listeners no longer find the bundle under its name, while this
  // pointer keeps it alive to the end. The name may be the key of this very entry, as when Clear()
  // calls, and must not be read after this line.
  const Shared<Assets> bundle = std::move(bundles_.extract(open).mapped());
  bundle->dropped_listeners_.Each([](const auto& listener) { Log::Guard(listener); });
  for (const auto& [asset_name, entry] : bundle->loaded_) entry.asset->OnDropped();
  bundle->Clear();
}

// A count of 1 is the table's own hold. An entry still loading has a count of 0 and stays. Bundles
// go first, so that packaged assets held only by theirs can go in the same call.
void Assets::DropUnused() {
  for (const auto& [name, bundle] : bundles_) bundle->DropUnused();
  // An asset that goes may have been the last to hold another one.
  while (std::erase_if(loaded_, [](const auto& known) { return known.second.asset.use_count() == 1; }) > 0) {
  }
}

void Assets::Clear() {
  while (!bundles_.empty()) DropBundle(bundles_.begin()->first);
  loaded_.clear();
}

}  // namespace OrvikGames::Tamsic
