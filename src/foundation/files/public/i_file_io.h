#pragma once

#include <filesystem>

#include "engine/reactive/operators.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// Keeps records as JSON files that only the user can read, without holding up the main thread.
//
// The work begins with the call and is done in the order of the calls. Its result is heard on the main thread, however
// late somebody subscribes. Failures are logged.
class IFileIo {
 public:
  virtual ~IFileIo() = default;

  // Saves the value as it is now. Whatever happens meanwhile, the file holds either its old content or the new one.
  virtual Observable<Unit> Save(AnyValue data, std::filesystem::path file) = 0;

  // Without a file it yields T(): ask for an optional record to tell. A damaged file fails with a JsonError.
  template <class T>
  Observable<T> Load(std::filesystem::path file) {
    return Load(value_type_of<T>, std::make_shared<T>(), std::move(file)) |
           Map([](const Shared<void>& value) { return *static_cast<const T*>(value.get()); });
  }
  // Reads into the value, and yields it.
  virtual Observable<Shared<void>> Load(const ValueType& type, Shared<void> value, std::filesystem::path file) = 0;
};

}  // namespace OrvikGames::Tamsic
