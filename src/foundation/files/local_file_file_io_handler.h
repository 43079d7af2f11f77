#pragma once

#include "foundation/files/i_file_io.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class IJSONService;
class Storage;

// All handlers share the one thread of the storage, which keeps their work in order.
class LocalFileFileIoHandler final : public IFileIo {
 public:
  using IFileIo::Load;

  // Waits for its work, which uses the logger and the JSON service.
  ~LocalFileFileIoHandler() override;

  void Initialise(IGameLogger& logger, IJSONService& json_service, Storage& storage);

  Observable<Unit> Save(AnyValue data, std::filesystem::path file) override;
  Observable<Shared<void>> Load(const ValueType& type, Shared<void> value, std::filesystem::path file) override;

 private:
  IGameLogger* logger_ = nullptr;
  IJSONService* json_service_ = nullptr;
  Storage* storage_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
