/*
 * Hands out files by name, each with its tag, and a manifest of them all. Get and Publish share
 * one table, which Files fills from the catalogue on first use. Files and Manifest take no lock
 * themselves, so their callers must hold the mutex.
 */
#include "server/live_asset_server.h"

#include "engine/records/json.h"

namespace OrvikGames::Tamsic {

LiveAssetServer::Answer LiveAssetServer::Get(std::string_view name, std::string_view if_match) {
  std::unique_lock lock(mutex_);
  if (name == "Manifest.json") return {.body = Manifest()};
  const auto found = Files().find(name);
  if (found == Files().end()) return {404};
  // A copy, since Publish may erase the entry as soon as the lock is released, while make() is
  // still at work.
  const Art::File file = found->second;
  lock.unlock();
  if (!if_match.empty() && if_match != file.etag) return {412};
  return {.body = file.make(), .etag = file.etag};
}

void LiveAssetServer::Publish(const std::string& name, std::optional<Art::File> file) {
  const std::lock_guard lock(mutex_);
  // Erased first, because emplace would leave an entry of the same name as it is.
  Files().erase(name);
  if (file) Files().emplace(name, std::move(*file));
}

Art::Files& LiveAssetServer::Files() {
  return files_ ? *files_ : files_.emplace(Art::Catalogue());
}

std::string LiveAssetServer::Manifest() {
  Json manifest = Json::Object{{"FileEntries", Json::Object()}};
  for (const auto& [name, file] : Files()) {
    Json& entry = manifest["FileEntries"][name] = Json::Object{{"Etag", file.etag}, {"Required", file.is_required}};
    // Clients look at no other sizes, and to know them all, every picture would have to be drawn.
    if (file.is_required) entry["size"] = static_cast<int>(file.make().size());
  }
  return ToText(manifest);
}

}  // namespace OrvikGames::Tamsic
