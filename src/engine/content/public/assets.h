#pragma once

#include <cstddef>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/content/asset.h"
#include "engine/lifetime/listeners.h"

namespace OrvikGames::Tamsic {

// The files that come with the program, or those of one bundle, as assets by name and type. Belongs to the main thread.
class Assets final {
 public:
  explicit Assets(std::filesystem::path folder) : folder_(std::move(folder)) {}
  Assets(const Assets&) = delete;
  Assets& operator=(const Assets&) = delete;

  // Throws ContentError if there is no such asset, or if its file has mistakes. What a bundle lacks is taken from the
  // program's own files, and what these lack from the other open bundles.
  template <class T>
  Shared<const T> Get(std::string_view name) {
    return std::static_pointer_cast<const T>(Get(asset_kind_of<T>, name));
  }
  Shared<const Asset> Get(const AssetKind& kind, std::string_view name);
  // Nothing if it is not among these very files.
  template <class T>
  Shared<const T> Find(std::string_view name) {
    return std::static_pointer_cast<const T>(Find(asset_kind_of<T>, name));
  }
  Shared<const Asset> Find(const AssetKind& kind, std::string_view name);

  // The file behind a name, for what is read anew each time.
  std::optional<AssetFile> FindFile(std::string_view name, std::span<const std::string_view> endings);
  // Says that no file has the name, and which one comes nearest. Names are told without the folder `within`.
  std::string Unknown(std::string_view what, std::string_view name, std::span<const std::string_view> endings,
                      std::string_view within = {}) const;

  // For types that cannot be loaded from their file alone.
  void SetLoader(const AssetKind& kind, std::function<Shared<Asset>(const AssetFile&)> load);

  // The folder of this name in "AssetBundles"; nothing if there is none. It stays open until it is dropped.
  Shared<Assets> OpenBundle(std::string_view name);
  // The first open one that has the file; nothing if none has.
  Shared<Assets> FindBundleWith(std::string_view name, std::span<const std::string_view> endings) const;
  // The bundle goes with all that came from it: its pictures read as absent, and its scenes are unloaded.
  void DropBundle(std::string_view name);
  Subscription OnDropped(std::function<void()> listener) { return dropped_listeners_.Add(std::move(listener)); }

  // Forgets what nobody else holds.
  void DropUnused();
  // Forgets everything, and drops all bundles.
  void Clear();

  // The program's own files, also when asked of a bundle.
  Assets& Packaged() { return packaged_ ? *packaged_ : *this; }

 private:
  struct Entry {
    const std::type_info* type;
    Shared<Asset> asset;  // none while it is being loaded
  };
  struct NameHash : std::hash<std::string_view> {
    using is_transparent = void;
  };

  Shared<Asset> Load(const AssetKind& kind, const AssetFile& file);
  void AddNames(std::vector<std::string>& names, std::span<const std::string_view> endings,
                std::string_view within) const;

  const std::filesystem::path folder_;
  Assets* packaged_ = nullptr;
  std::unordered_multimap<std::string, Entry, NameHash, std::equal_to<>> loaded_;
  std::map<const AssetKind*, std::function<Shared<Asset>(const AssetFile&)>> loaders_;
  std::map<std::string, Shared<Assets>, std::less<>> bundles_;
  Listeners<> dropped_listeners_;
};

}  // namespace OrvikGames::Tamsic
