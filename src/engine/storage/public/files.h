#pragma once

#include <cstdint>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/lifetime/subscription.h"
#include "engine/time/time.h"

// Files, at once and on the calling thread. What fails throws a std::system_error that names the file.

namespace OrvikGames::Tamsic {

// The whole file, or nothing if there is none.
std::optional<std::string> ReadFile(const std::filesystem::path& file);

// Replaces the file in one step: after a failure, a crash or a power cut, either the old content is there or the new
// one. Only the user may read it, and the folders that are made for it, since some files hold the keys to an account.
void WriteFile(const std::filesystem::path& file, std::string_view bytes);

// Makes what is missing of a folder, open to nobody but the user.
void MakeFolder(const std::filesystem::path& folder);

// Keeps the folder for one program, or one engine, until the result ends or the process does. Throws if another has it.
// One in which nothing can be written is free to all.
Subscription ReserveFolder(const std::filesystem::path& folder);

struct FileInfo {
  std::int64_t length = 0;
  Instant last_write;
};
// Nothing if there is no such file.
std::optional<FileInfo> FindFile(const std::filesystem::path& file);

// The files in a folder and all that is below it whose names match a pattern such as "*.json", in the order of their
// paths. Names that begin with a dot are hidden from patterns that do not. A missing folder holds nothing.
std::vector<std::filesystem::path> ListFiles(const std::filesystem::path& folder, const std::string& pattern = "*");

// Renames a damaged file to a free name beside it, so that it neither bars a start nor is lost. Returns its new path.
std::filesystem::path SetAside(const std::filesystem::path& file);

// The file of this relative name in a folder. Names may come from a server: one that is absolute, leaves the folder or
// names no file throws std::invalid_argument.
std::filesystem::path FileWithin(const std::filesystem::path& folder, std::string_view name);

}  // namespace OrvikGames::Tamsic
