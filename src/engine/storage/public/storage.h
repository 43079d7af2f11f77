#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "engine/reactive/observable.h"
#include "engine/tasks/workers.h"

namespace OrvikGames::Tamsic {

// Keeps documents in files without holding up the main thread, where the results are heard. Everything starts with the
// call and happens in the order of the calls, so a load finds what was saved before it. Its end waits for all of it.
//
// See files.h for how a file is written, and for what cannot wait.
class Storage final {
 public:
  Observable<Unit> Save(std::filesystem::path file, std::string bytes);
  // Yields nothing if there is no such file.
  Observable<std::optional<std::string>> Load(std::filesystem::path file);
  Observable<Unit> Delete(std::filesystem::path file);

  // For work on files that is more than reading or writing bytes; see Workers::Run().
  template <std::invocable Work>
  auto Run(Work work) {
    return thread_.Run(std::move(work));
  }

  // Returns when all that was asked for is done: the system may end a paused program at any time.
  void Flush();

 private:
  WorkerThread thread_{Workers::AtEnd::Finish};
};

}  // namespace OrvikGames::Tamsic
