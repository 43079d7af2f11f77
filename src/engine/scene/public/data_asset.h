#pragma once

#include <memory>
#include <string_view>

#include "engine/content/asset.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

// Fills a record from a file. Throws ContentError.
void ReadDataFile(const AssetFile& file, const std::type_info& type, const RecordType& fields, void* record);

// A record that is kept as a file: settings, a mapping, a clip. The file is one element, named like the class, and sets
// the fields as a scene file sets those of a component; they can be other assets, but not objects.
//
//   struct AudioEvent : DataAsset<AudioEvent> {
//     std::vector<AudioEventAction> actions;
//     static void Describe(Fields<AudioEvent>& fields) { fields("actions", &AudioEvent::actions); }
//   };
//
// If the class has a `Complete()`, that is called last, to work out what follows from the fields or to throw.
template <class T>
class DataAsset : public Asset {
 public:
  static constexpr std::string_view endings[] = {".xml"};

  static Shared<T> Load(const AssetFile& file) {
    const auto asset = std::make_shared<T>();
    ReadDataFile(file, typeid(T), RecordTypeOf<T>(), asset.get());
    if constexpr (requires { asset->Complete(); }) asset->Complete();
    return asset;
  }
};

}  // namespace OrvikGames::Tamsic
