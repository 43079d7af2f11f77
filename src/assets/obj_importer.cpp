/*
 * Loads a mesh from a live OBJ file. The reader is given a function that decodes and parses the
 * bytes, and the result is then made into a named mesh.
 */
#include "obj_importer.h"

#include "engine/draw/mesh.h"
#include "engine/text/errors.h"

#include "asset_reader.h"

namespace OrvikGames::Tamsic {

Observable<Shared<const Mesh>> ObjImporter::ImportFile(const AssetReader& reader, const std::string& file_path,
                                                       const std::string& id, bool flip_x) {
  const auto parse = [flip_x](std::string_view bytes) { return ParseFile(DecodeText(bytes), flip_x); };
  const auto make = [id](const Shared<MeshData>& data) -> Shared<const Mesh> {
    // The mesh takes over the parsed arrays instead of copying them, so the data is used up
    // afterwards.
    const auto mesh = std::make_shared<Mesh>(std::move(data->vertices), std::move(data->uv), std::move(data->normals),
                                             std::move(data->triangles));
    mesh->name = id;
    return mesh;
  };
  const auto explain = [](const std::exception_ptr& error) {
    // Only the message for an unreadable file is replaced; other errors, such as those from
    // parsing, pass on unchanged.
    if (ErrorAs<UnreadableFile>(error)) throw UnreadableFile("File failed to open");
    std::rethrow_exception(error);
  };
  return reader.Read(file_path, parse) | Map(make) | Catch(explain);
}

}  // namespace OrvikGames::Tamsic
