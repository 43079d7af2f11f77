#pragma once

#include <filesystem>

#include "engine/reactive/subject.h"

#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

class IFileIo;
class IGameLogger;
class Lifecycle;
struct PersistentStore;

class GameConfig final : public IGameConfig, public IDisposable {
 public:
  static constexpr std::string_view persistent_config_file_name = "tams.cfg";
  static constexpr std::string_view persistent_unreal_config_file_name = "Saved/Profile.dat";

  void Initialise(IFileIo& file_io, IGameLogger& logger, const PersistentStore& store, Lifecycle& lifecycle);

  const PersistentGameConfig& Current() const override { return config_; }
  PersistentGameConfig& Change() override;
  Observable<Unit> Save() override;
  Observable<Unit> Load() override;
  Observable<Unit> Loaded() const override { return loaded_; }

  void Dispose() override;

 private:
  void SavePendingChanges();
  std::filesystem::path CurrentFile() const;

  IFileIo* file_io_ = nullptr;
  IGameLogger* logger_ = nullptr;
  const PersistentStore* store_ = nullptr;

  PersistentGameConfig config_;
  bool has_loaded_ = false, has_pending_changes_ = false;
  Subject<Unit> changes_;
  LastValueSubject<Unit> loaded_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
