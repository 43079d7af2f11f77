#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string>

namespace OrvikGames::Tamsic::Art {

// One of the files that are served as live assets.
struct File {
  static File Of(std::string bytes, bool is_required = false);

  // Known without making the file, and the same in every run until the file changes.
  std::string etag;
  // On any thread. A picture takes some hundredths of a second.
  std::function<std::string()> make;
  bool is_required = false;
};

using Files = std::map<std::string, File, std::less<>>;

// The pictures, meshes and texts for all that the world of the local server names.
const Files& Catalogue();

// Makes these files in a folder, with the manifest by which a client can take that as its packaged "LiveAssets".
void WritePackage(const Files& files, const std::filesystem::path& folder);

}  // namespace OrvikGames::Tamsic::Art
