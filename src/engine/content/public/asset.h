#pragma once

#include <concepts>
#include <filesystem>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class Assets;

// Mistakes in authored files, one in a line: "scenes/Shop.xml:12: Unknown component 'Imag'. Did you mean 'Image'?"
class ContentError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A picture, a sound, a clip, a table or a template: loaded once, shared as constant data, and compared by identity.
// Code can make them too. One that comes from files says how:
//
//   static constexpr std::string_view endings[] = {".svg", ".png"};
//   static Shared<Sprite> Load(const AssetFile& file);
class Asset {
 public:
  virtual ~Asset() = default;

  // Its path within the content, without the ending: "art/emblem".
  std::string name;

 private:
  friend Assets;

  // Its bundle is dropped, whoever may still hold it.
  virtual void OnDropped() {}
};

struct AssetFile {
  // Where the assets are found that this one names.
  Assets& assets;
  std::filesystem::path path;
  // As messages call it: "art/emblem.svg".
  std::string name;

  std::string Read() const;
};

// How assets of one type are found and loaded.
struct AssetKind {
  const std::type_info* type;
  std::span<const std::string_view> endings;
  // None where the type needs more than its file; see Assets::SetLoader().
  Shared<Asset> (*load)(const AssetFile& file);
};

template <std::derived_from<Asset> T>
inline constexpr AssetKind asset_kind_of = {&typeid(T), T::endings, [] {
                                              decltype(AssetKind::load) load = nullptr;
                                              if constexpr (requires { &T::Load; }) {
                                                load = [](const AssetFile& f) -> Shared<Asset> { return T::Load(f); };
                                              }
                                              return load;
                                            }()};

}  // namespace OrvikGames::Tamsic
