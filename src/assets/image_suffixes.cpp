/*
 * Picks between files that hold the same picture in different formats, going by the endings of
 * their names. BaseName cuts off a known ending, and the other two methods build on it: a name
 * that it leaves unchanged is no such picture and passes through as it is.
 */
#include "image_suffixes.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

std::string ImageSuffixes::BaseName(std::string_view filename) const {
  const auto suffix = std::ranges::find_if(to_filter, [&](std::string_view end) { return filename.ends_with(end); });
  if (suffix != to_filter.end()) filename.remove_suffix(suffix->size());
  return std::string(filename);
}

std::vector<std::string> ImageSuffixes::Candidates(const std::string& filename) const {
  const std::string base = BaseName(filename);
  if (base == filename) return {filename};
  std::vector<std::string> candidates;
  for (const std::string_view suffix : supported) candidates.push_back(base + std::string(suffix));
  return candidates;
}

AssetEntries ImageSuffixes::Choose(const AssetEntries& entries) const {
  AssetEntries chosen;
  for (const auto& [name, entry] : entries) {
    const std::string base = BaseName(name);
    // The first ending in order of preference that the device supports and the list contains. A
    // picture offered only in unsupported formats finds none, and all its files are left out.
    const auto best = std::ranges::find_if(to_filter, [&](std::string_view suffix) {
      return std::ranges::count(supported, suffix) > 0 && entries.Contains(base + std::string(suffix));
    });
    if (base == name || (best != to_filter.end() && name.ends_with(*best))) chosen[name] = entry;
  }
  return chosen;
}

}  // namespace OrvikGames::Tamsic
