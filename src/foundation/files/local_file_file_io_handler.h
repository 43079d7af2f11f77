#pragma once

#include "engine/container/need.h"
#include "foundation/files/i_file_io.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class IJSONService;
class Storage;

// All handlers share the one thread of the storage, which keeps their work in order.
class LocalFileFileIoHandler final : public IFileIo, public HasNeeds {
 public:
  using IFileIo::Load;

  // Waits for its work, which uses the logger and the JSON service.
  ~LocalFileFileIoHandler() override;

  Observable<Unit> Save(AnyValue data, std::filesystem::path file) override;
  Observable<Shared<void>> Load(const ValueType& type, Shared<void> value, std::filesystem::path file) override;

 private:
  Need<IGameLogger> logger_{this};
  Need<IJSONService> json_service_{this};
  Need<Storage> storage_{this};
};

}  // namespace OrvikGames::Tamsic
