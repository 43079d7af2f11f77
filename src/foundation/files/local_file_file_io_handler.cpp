/*
 * Turns records into JSON text and back, with the disk work queued on the shared storage. Save
 * makes its text before it queues anything, while Load reads and parses inside the queued work.
 * Both log a failure with the name of the file and then let the exception go on.
 */
#include "local_file_file_io_handler.h"

#include "engine/reactive/sources.h"
#include "engine/storage/files.h"
#include "engine/storage/storage.h"
#include "foundation/files/i_json_service.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::string_view unable_to_save = "Unable to save {0}, message; {1}";
constexpr std::string_view unable_to_load = "Unable to deserialise '{0}', message; {1}";

// Rethrows after logging, so the failure still reaches whoever runs the work. The return type
// follows the work, which gives text in one place and nothing in others.
template <class Work>
auto LoggingFailure(IGameLogger& logger, std::string_view format, const std::filesystem::path& file, Work work) {
  try {
    return work();
  } catch (const std::exception& error) {
    logger.ErrorFormat(format, file.string(), error.what());
    throw;
  }
}

}  // namespace

LocalFileFileIoHandler::~LocalFileFileIoHandler() {
  // The queued lambdas hold a bare this, so they must end before the members go.
  if (storage_) storage_->Flush();
}

// A record that cannot be serialised gives a failed stream instead of an exception out of the
// call. Nothing is queued then, so the old file stays.
Observable<Unit> LocalFileFileIoHandler::Save(AnyValue data, std::filesystem::path file) try {
  // Here and not on the worker, since the caller goes on changing the record.
  std::string bytes = LoggingFailure(*logger_, unable_to_save, file, [&] { return json_service_->Serialise(data); });
  return storage_->Run([this, file = std::move(file), bytes = std::move(bytes)] {
    LoggingFailure(*logger_, unable_to_save, file, [&] { WriteFile(file, bytes); });
  });
} catch (const std::exception&) {
  return Fail<Unit>(std::current_exception());
}

Observable<Shared<void>> LocalFileFileIoHandler::Load(const ValueType& type, Shared<void> value,
                                                      std::filesystem::path file) {
  // The type is held by reference and must outlive the queued work; the value is shared and lives
  // on with the lambda.
  return storage_->Run([this, &type, value = std::move(value), file = std::move(file)] {
    LoggingFailure(*logger_, unable_to_load, file, [&] {
      if (const auto text = ReadFile(file)) json_service_->Deserialise(type, *text, value.get());
    });
    return value;
  });
}

}  // namespace OrvikGames::Tamsic
