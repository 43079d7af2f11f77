#pragma once

#include <filesystem>

#include "engine/storage/folders.h"

namespace OrvikGames::Tamsic {

// Where the game's own files are, and where earlier versions kept theirs.
struct PersistentStore {
  static PersistentStore In(const Folders& folders) {
    return {.internal_streaming_assets = folders.packaged,
            .internal_storage = folders.private_files,
            .unreal_data_path = folders.private_files,
            .old_zurirovarer_path = folders.data};
  }

  std::filesystem::path internal_streaming_assets;
  std::filesystem::path internal_storage;
  std::filesystem::path unreal_data_path;
  std::filesystem::path old_zurirovarer_path;
};

}  // namespace OrvikGames::Tamsic
