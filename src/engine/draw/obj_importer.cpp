/*
 * Turns the text of an OBJ file into flat lists with one entry for each corner of a face. The text
 * is walked twice with the same line reader: once to count, so that the lists can be reserved, and
 * once to fill them. Faces are kept as numbers until the end, and only then looked up, so a face
 * may stand above the positions it refers to. Triangles already point at face corners rather than
 * at positions, so they pass into the result unchanged.
 */
#include "engine/draw/obj_importer.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "engine/text/format.h"
#include "engine/text/split.h"

namespace OrvikGames::Tamsic {
namespace {

using Tokens = std::vector<std::string_view>;

// Of a face, the word and 49 corners fit. With more, the last token keeps its blanks, and
// NumberAt() refuses it instead of dropping corners.
constexpr std::size_t most_tokens = 50;

// The last of `most` parts holds the rest. Two blanks count as one.
void SplitInto(Tokens& parts, std::string_view text, char separator, std::size_t most) {
  parts.clear();
  // One place is kept free for the rest, which is pushed even when it is empty. So there is at
  // least one part, and tokens[0] can be read without a check. "7//9" gives "7", "" and "9".
  for (std::size_t end; parts.size() + 1 < most && (end = text.find(separator)) != text.npos;) {
    parts.push_back(text.substr(0, end));
    text.remove_prefix(end + (text.substr(end).starts_with("  ") ? 2 : 1));
  }
  parts.push_back(text);
}

// Calls back with the tokens of each line that has a word and a blank at its very beginning.
template <class Handle>
void ForEachStatement(std::string_view text, Handle handle) {
  // The tokens are views into the text, and the list is used again for the next line, so a handler
  // must not keep them.
  Tokens tokens;
  for (auto begin = text.begin(); begin != text.end();) {
    const auto end = std::find_if(begin, text.end(), [](char c) { return c == '\n' || c == '\r'; });
    const std::string_view line(begin, end);
    begin = end == text.end() ? end : end + 1;
    // Looked at before trimming, so an indented line is passed over. "\r\n" yields an empty line
    // in between, which is passed over here too.
    if (line.starts_with("v ") || line.starts_with("vt ") || line.starts_with("vn ") || line.starts_with("f ")) {
      SplitInto(tokens, Trim(line), ' ', most_tokens);
      handle(tokens);
    }
  }
}

template <class Number>
Number NumberAt(const Tokens& tokens, std::size_t index) {
  const std::string_view token = index < tokens.size() ? tokens[index] : "";
  Number number = 0;
  // from_chars() does not take a leading plus, so it is stepped over.
  const auto [end, error] = std::from_chars(token.data() + token.starts_with('+'), token.data() + token.size(), number);
  // The token must be used up, so "1.5x" is refused, and so is a missing one. from_chars() also
  // reads "inf" and "nan", which the last check keeps out.
  if (error != std::errc() || end != token.data() + token.size() || !std::isfinite(static_cast<float>(number))) {
    throw std::invalid_argument(Format("The mesh has '{0}' in place of a number.", token.substr(0, 40)));
  }
  return number;
}

// The lists of the file.
struct MeshStruct {
  // They count from 1; the last two are absent below that.
  struct FaceVertex {
    int position, uv, normal;
  };

  std::vector<Vec3> vertices, normals;
  std::vector<Vec2> uv;
  std::vector<FaceVertex> face_data;
  std::vector<int> triangles;
};

// With room for all that the file has.
MeshStruct CreateMeshStruct(std::string_view entire_text) {
  std::size_t vertices = 0, uv = 0, normals = 0, face_vertices = 0, triangles = 0;
  ForEachStatement(entire_text, [&](const Tokens& tokens) {
    vertices += tokens[0] == "v";
    uv += tokens[0] == "vt";
    normals += tokens[0] == "vn";
    if (tokens[0] != "f") return;
    face_vertices += tokens.size() - 1;
    // A face of n corners has n + 1 tokens and makes n - 2 triangles: 5 tokens give 2. The maximum
    // comes first, as an unsigned difference below 0 would wrap to a huge number.
    triangles += std::max<std::size_t>(tokens.size(), 3) - 3;
  });
  MeshStruct mesh;
  mesh.vertices.reserve(vertices);
  mesh.uv.reserve(uv);
  mesh.normals.reserve(normals);
  mesh.face_data.reserve(face_vertices);
  mesh.triangles.reserve(3 * triangles);
  return mesh;
}

void PopulateMeshStruct(MeshStruct& mesh, std::string_view entire_text, bool flip_x) {
  Tokens indices;
  const auto add_face = [&](const Tokens& tokens) {
    const int first = static_cast<int>(mesh.face_data.size());
    for (std::size_t corner = 1; corner < tokens.size(); ++corner) {
      // Into a list of its own, since the tokens of the line are still being walked.
      SplitInto(indices, tokens[corner], '/', 3);
      mesh.face_data.push_back({NumberAt<int>(indices, 0),
                                indices.size() > 1 && !indices[1].empty() ? NumberAt<int>(indices, 1) : 0,
                                indices.size() > 2 ? NumberAt<int>(indices, 2) : 0});
      const int last = static_cast<int>(mesh.face_data.size()) - 1;
      // A fan around the first corner. A face of four that begins at entry 0 gives 0, 1, 2 and
      // then 0, 2, 3.
      if (corner >= 3) mesh.triangles.insert(mesh.triangles.end(), {first, last - 1, last});
    }
  };
  ForEachStatement(entire_text, [&](const Tokens& tokens) {
    // By way of a double, since tools write numbers that are too small for a float.
    const auto at = [&](std::size_t index) { return static_cast<float>(NumberAt<double>(tokens, index)); };
    if (tokens[0] == "v") mesh.vertices.push_back({flip_x ? -at(1) : at(1), at(2), at(3)});
    if (tokens[0] == "vt") mesh.uv.push_back({at(1), at(2)});
    if (tokens[0] == "vn") mesh.normals.push_back({at(1), at(2), at(3)});
    if (tokens[0] == "f") add_face(tokens);
  });
}

template <class Value>
Value Numbered(const std::vector<Value>& list, int number) {
  // std::ssize() is signed, so a negative number is compared as such. Positions get here
  // unchecked, so 0 or less throws for them.
  if (number < 1 || number > std::ssize(list)) {
    throw std::invalid_argument(Format("A face of the mesh refers to number {0} of {1}.", number, list.size()));
  }
  return list[number - 1];
}

}  // namespace

MeshData ObjImporter::ParseFile(std::string_view entire_text, bool flip_x) {
  MeshStruct mesh = CreateMeshStruct(entire_text);
  PopulateMeshStruct(mesh, entire_text, flip_x);

  const std::size_t count = mesh.face_data.size();
  MeshData data = {std::vector<Vec3>(count), std::vector<Vec2>(count), std::vector<Vec3>(count),
                   std::move(mesh.triangles)};
  for (std::size_t i = 0; i < count; ++i) {
    const auto [position, uv, normal] = mesh.face_data[i];
    data.vertices[i] = Numbered(mesh.vertices, position);
    // Where a corner names none, the entry keeps its initial value, so the lists stay equally
    // long.
    if (uv > 0) data.uv[i] = Numbered(mesh.uv, uv);
    if (normal > 0) data.normals[i] = Numbered(mesh.normals, normal);
  }
  return data;
}

}  // namespace OrvikGames::Tamsic
