/*
 * Holds the settings in memory and writes them to a file in internal storage. Change() marks them
 * as changed, and they are saved after a quiet moment, on pausing, on quitting or on disposal, but
 * only once a load has succeeded.
 */
#pragma once

#include <filesystem>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

class IFileIo;
class IGameLogger;
class Lifecycle;
struct PersistentStore;

class GameConfig final : public IGameConfig, public IDisposable, public HasNeeds {
 public:
  static constexpr std::string_view persistent_config_file_name = "tams.cfg";
  static constexpr std::string_view persistent_unreal_config_file_name = "Saved/Profile.dat";

  const PersistentGameConfig& Current() const override { return config_; }
  PersistentGameConfig& Change() override;
  Observable<Unit> Save() override;
  Observable<Unit> Load() override;
  Observable<Unit> Loaded() const override { return loaded_; }

  void Dispose() override;

 private:
  void OnInitialise() override;
  void SavePendingChanges();
  std::filesystem::path CurrentFile() const;

  Need<IFileIo> file_io_{this};
  Need<IGameLogger> logger_{this};
  Need<const PersistentStore> store_{this};
  Need<Lifecycle> lifecycle_{this};

  PersistentGameConfig config_;
  // has_pending_changes_ falls when a save begins and rises again if it fails, so the next
  // occasion repeats it.
  bool has_loaded_ = false, has_pending_changes_ = false;
  Subject<Unit> changes_;
  LastValueSubject<Unit> loaded_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
