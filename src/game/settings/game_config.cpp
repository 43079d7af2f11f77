#include "game_config.h"

#include "engine/device/lifecycle.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/files.h"
#include "foundation/files/i_file_io.h"
#include "foundation/logging/i_game_logger.h"
#include "game/settings/persistent_store.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration save_delay = 1s;

// All that is left of the oldest client.
struct UnrealConfig {
  std::string custom_id;

  static void Describe(Fields<UnrealConfig>& fields) { fields("customId", &UnrealConfig::custom_id); }
};

// A folder that we make is private from the start; one that was copied here, as from a backup, may not be.
void CloseToOthers(const std::filesystem::path& folder) {
  using std::filesystem::perms;
  std::error_code if_there_is_none;
  permissions(folder, perms::group_all | perms::others_all, std::filesystem::perm_options::remove, if_there_is_none);
}

// A damaged file counts as none; the file layer has logged it.
template <class Record>
Observable<std::optional<Record>> LoadIfWhole(IFileIo& file_io, const std::filesystem::path& file,
                                              std::function<void()> on_damaged = nullptr) {
  return file_io.Load<std::optional<Record>>(file) | Catch([on_damaged](const std::exception_ptr& error) {
           try {
             std::rethrow_exception(error);
           } catch (const JsonError&) {
             if (on_damaged) on_damaged();
             return Return(std::optional<Record>());
           }
         });
}

PersistentGameConfig Choose(const std::optional<PersistentGameConfig>& current,
                            const std::optional<UnrealConfig>& legacy,
                            const std::optional<PersistentGameConfig>& former) {
  if (current) return *current;
  if (former) return *former;
  PersistentGameConfig config;
  if (legacy) config.profiles.push_back({.profile_id = {}, .authentication_token = legacy->custom_id});
  return config;
}

}  // namespace

void GameConfig::OnInitialise() {
  (changes_ | Debounce(save_delay)).Subscribe([this] { SavePendingChanges(); }).AddTo(subscriptions_);
  // Components hear of these first, so what they change then is saved too.
  lifecycle_->OnPaused([this](bool paused) { paused ? SavePendingChanges() : void(); }).AddTo(subscriptions_);
  lifecycle_->OnQuit([this](const Shared<void>&) { SavePendingChanges(); }).AddTo(subscriptions_);
}

PersistentGameConfig& GameConfig::Change() {
  has_pending_changes_ = true;
  changes_.OnNext({});
  return config_;
}

Observable<Unit> GameConfig::Save() {
  if (!has_loaded_) {
    logger_->Warning("Game config save failed. Load has not been attempted");
    return Return(Unit());
  }
  has_pending_changes_ = false;
  const Observable<Unit> saved = file_io_->Save(config_, CurrentFile());
  // A failure has been logged, and the next occasion tries again.
  saved.Subscribe([] {}, [this](const std::exception_ptr&) { has_pending_changes_ = true; }).AddTo(subscriptions_);
  return saved;
}

Observable<Unit> GameConfig::Load() {
  CloseToOthers(store_->internal_storage);
  // The next save would write over it, and it may be all that leads to an account.
  const auto set_aside = [this] {
    const std::filesystem::path kept = SetAside(CurrentFile());
    logger_->ErrorFormat("GameConfig::Load: The damaged settings are kept as '{0}'.", kept.string());
  };
  const auto current = LoadIfWhole<PersistentGameConfig>(*file_io_, CurrentFile(), set_aside);
  const auto legacy =
      LoadIfWhole<UnrealConfig>(*file_io_, store_->unreal_data_path / persistent_unreal_config_file_name);
  const auto former =
      LoadIfWhole<PersistentGameConfig>(*file_io_, store_->old_zurirovarer_path / persistent_config_file_name);

  const auto take = [this](const PersistentGameConfig& config) {
    config_ = config;
    has_loaded_ = true;
    loaded_.Yield({});
    return Unit();
  };
  const auto log_failure = [this](const std::exception_ptr& error) {
    try {
      std::rethrow_exception(error);
    } catch (const std::exception& failure) {
      logger_->ErrorFormat("Load config failed with an exception: {0}", failure.what());
      throw;
    }
  };
  return Zip(current, legacy, former, &Choose) | Map(take) | Catch(log_failure) | PublishLast() |
         Connect(subscriptions_);
}

// The objects have been destroyed by now, and have had their last word.
void GameConfig::Dispose() {
  subscriptions_.Dispose();
  SavePendingChanges();
}

void GameConfig::SavePendingChanges() {
  if (has_pending_changes_) Save();
}

std::filesystem::path GameConfig::CurrentFile() const {
  return store_->internal_storage / persistent_config_file_name;
}

}  // namespace OrvikGames::Tamsic
