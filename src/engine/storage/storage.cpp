/*
 * Hands each file operation to one worker thread, whose queue keeps them in the order of the
 * calls.
 */
#include "engine/storage/storage.h"

#include <future>
#include <memory>
#include <utility>

#include "engine/storage/files.h"

namespace OrvikGames::Tamsic {

Observable<Unit> Storage::Save(std::filesystem::path file, std::string bytes) {
  return thread_.Run([file = std::move(file), bytes = std::move(bytes)] { WriteFile(file, bytes); });
}

Observable<std::optional<std::string>> Storage::Load(std::filesystem::path file) {
  return thread_.Run([file = std::move(file)] { return ReadFile(file); });
}

Observable<Unit> Storage::Delete(std::filesystem::path file) {
  // Removing a file that does not exist is no error, so the stream succeeds then too.
  return thread_.Run([file = std::move(file)] { std::filesystem::remove(file); });
}

void Storage::Flush() {
  const auto done = std::make_shared<std::promise<void>>();
  const auto finished = done->get_future();
  // Runs after all that was queued before it. Called on the storage thread itself, Flush() would
  // wait for ever.
  thread_.Post([done] { done->set_value(); });
  finished.wait();
}

}  // namespace OrvikGames::Tamsic
