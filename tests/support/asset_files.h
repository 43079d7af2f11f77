/*
 * Makes asset files in memory and plays the download service that delivers them. PngOf() and
 * KtxOf() return the bytes of a file, Arrive() writes such bytes to the temporary folder and
 * announces them, and GetCachedFileInfo() hands out the property through which they are announced.
 */
#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "assets/i_asset_download_service.h"
#include "engine/pictures/pixels.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/files.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {

inline std::string PngOf(int width, int height = 1) {
  return EncodePng(Pixels(width, height));
}

inline std::string KtxOf(std::uint32_t format, std::uint32_t width, std::uint32_t height,
                         const std::vector<std::string>& levels) {
  std::string file = "\xABKTX 11\xBB\r\n\x1A\n";
  // Writes four bytes, the lowest first, whatever the byte order of the machine: 0x0403'0201
  // becomes 1, 2, 3, 4.
  const auto add = [&](std::size_t number) {
    for (int byte = 0; byte < 4; ++byte) file += static_cast<char>(number >> 8 * byte);
  };
  const auto level_count = static_cast<std::uint32_t>(levels.size());
  for (const auto number : {0x0403'0201u, 0u, 1u, 0u, format, 0u, width, height, 0u, 0u, 1u, level_count, 4u})
    add(number);
  // These are the four bytes that the last number of the header counts, so the two must change
  // together.
  file += "keys";
  for (const std::string& level : levels) {
    add(level.size());
    file += level;
  }
  return file;
}

// Files arrive when the test says so.
class FakeDownloads final : public IAssetDownloadService {
 public:
  void Initialise(std::vector<Shared<IAssetCache>>, IConfigService&) override {}
  Observable<Unit> CheckForRequiredUpdates() override { return Return(Unit()); }
  Observable<CachedFileInfo> GetCachedFileInfo(const std::string& filename) override { return files[filename]; }

  void Arrive(const std::string& name, std::string_view bytes, const std::string& etag = "1",
              const std::string& scheme = "") {
    const std::filesystem::path file = folder.Path() / "a b" / etag / name;
    // The file must be complete before its path is announced, since a listener may open it at
    // once. The etag is part of the path, so a new version leaves the old file as it was.
    WriteFile(file, bytes);
    files[name].OnNext({scheme + file.string(), etag});
  }

  const TemporaryFolder folder;
  std::map<std::string, Property<CachedFileInfo>> files;
};

}  // namespace OrvikGames::Tamsic
