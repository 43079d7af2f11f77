#pragma once

#include <string>

#include "engine/draw/obj_importer.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class AssetReader;
class Mesh;

namespace ObjImporter {

// The same for a live asset, read and parsed by the workers.
Observable<Shared<const Mesh>> ImportFile(const AssetReader& reader, const std::string& file_path,
                                          const std::string& id, bool flip_x);

}  // namespace ObjImporter

}  // namespace OrvikGames::Tamsic
