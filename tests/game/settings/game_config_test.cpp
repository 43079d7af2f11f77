/*
 * Takes the player's settings through load, change and save on real files in a temporary folder,
 * while time and lifecycle are moved by hand. Launch ends the last run and builds a new container
 * over the same folders, clock, lifecycle and log, which amounts to a restart of the game.
 * LaunchAndLoad also loads, and without a successful load nothing is written. Succeeds turns
 * frames until some work has ended. StoredNameAfter reads the file itself, so those tests compare
 * what is on disk and not what is in memory.
 */
#include "game/settings/game_config.h"

#include <csignal>
#include <thread>

#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/container/bindings.h"
#include "engine/container/container.h"
#include "engine/device/lifecycle.h"
#include "engine/loop/main_loop.h"
#include "engine/storage/files.h"
#include "engine/storage/storage.h"
#include "engine/time/manual_time.h"
#include "foundation/files/json_service.h"
#include "foundation/files/local_file_file_io_handler.h"
#include "game/settings/persistent_store.h"
#include "support/frames.h"
#include "support/log_book.h"
#include "support/recording.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

namespace fs = std::filesystem;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;

class GameConfigTest : public testing::Test {
 protected:
  // Ends the last run, and begins another one.
  IGameConfig& Launch() {
    // The old run must end before the new one is put together: as it ends it writes the changes
    // that still wait, and the next load has to find them.
    run_.reset();
    Bindings bindings;
    bindings.Instance(&log_).As<IGameLogger>();
    bindings.Instance(&lifecycle_);
    bindings.Instance(PersistentStore::In(folders_));
    bindings.Single<Storage>();
    bindings.Single<JSONService>().As<IJSONService>();
    bindings.PerRequest<LocalFileFileIoHandler>().As<IFileIo>();
    bindings.Single<GameConfig>().As<IGameConfig>();
    // The config belongs to the container in run_, so the reference is good only until the next
    // Launch.
    return *run_.emplace(std::move(bindings)).Resolve<IGameConfig>();
  }

  IGameConfig& LaunchAndLoad() {
    IGameConfig& config = Launch();
    EXPECT_TRUE(Succeeds(config.Load()));
    return config;
  }

  bool Succeeds(const Observable<Unit>& work) {
    const Recording result(work);
    return RunFramesUntil(loop_, [&] { return result.HasEnded(); }) && result.values.size() == 1;
  }

  // The player's name as the file has it by then.
  std::string StoredNameAfter(Duration span) {
    // The order matters: the frame fires what has fallen due on the moved clock, and the flush
    // finishes the writes which that began, before the file is read.
    time_->Advance(span);
    loop_.RunFrame();
    run_->Resolve<Storage>()->Flush();
    const std::optional<std::string> text = ReadFile(file_);
    return text ? FromJsonText<PersistentGameConfig>(*text).player_name : "no file";
  }

  const TemporaryFolder home_;
  const Folders folders_ = Folders::Find(home_.Path());
  const fs::path file_ = folders_.private_files / "tams.cfg", former_file_ = folders_.data / "tams.cfg";
  const fs::path legacy_file_ = folders_.private_files / "Saved/Profile.dat";
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  Lifecycle lifecycle_;
  LogBook log_;
  // Declared last and so destroyed first, because the container holds the addresses of log_ and
  // lifecycle_ and may still use them while it ends.
  std::optional<Container> run_;
};

TEST_F(GameConfigTest, AFirstLaunchWritesTheDefaultsForItsOwnerOnly) {
  ASSERT_TRUE(Succeeds(LaunchAndLoad().Save()));
  EXPECT_EQ(
      ReadFile(file_),
      R"({"eulaAccepted":false,"cluster":null,"profiles":[],"initDelays":[],"debugEnabled":false,"musicEnabled":true,)"
      R"("sfxEnabled":true,"gameSpeedModifierIndex":0,"networkStatusEnabled":false,"playerName":"",)"
      R"("selectedLanguage":"","rateGameAskedAtRank":0,"rateGameAnswered":2,"rateGameShownCount":0,)"
      R"("restorationToken":"","userRestoreToken":"","platformLoginsShown":0,"lastToBackgroundTime":0,)"
      R"("appleUserId":"","appleIdToken":"","messageTimestamp":null,"attFlowDone":false,"firstOpen":false,)"
      R"("deviceConfigUserOverride":null,"battlepassUpsellLastShownAt":{},)"
      R"("battlepassUpsellLastRewardTierShownDict":{},"battlepassUpsellLastCompletedLevelShownDict":{},)"
      R"("accountChoice":{"offered":[],"chosen":""}})");
  EXPECT_EQ(fs::status(file_).permissions(), fs::perms::owner_read | fs::perms::owner_write);
  EXPECT_EQ(fs::status(file_.parent_path()).permissions(), fs::perms::owner_all);
}

TEST_F(GameConfigTest, AFolderThatWasOpenToOthersIsClosed) {
  fs::create_directories(folders_.private_files);
  fs::permissions(folders_.private_files, fs::perms::all);
  LaunchAndLoad();
  EXPECT_EQ(fs::status(folders_.private_files).permissions(), fs::perms::owner_all);
}

TEST_F(GameConfigTest, ListsAndMapsKeepTheirForm) {
  const std::string time = Instant::Parse("2026-03-01T12:00:00Z").ToLocalText();
  const std::string members[] = {
      R"("profiles":[{"id":null,"authenticationToken":"t"}],"initDelays":[{"stage":4,"delay":3}])",
      R"("battlepassUpsellLastShownAt":{"NewSeason":")" + time + R"(","ShopScreen":null})",
      R"("battlepassUpsellLastRewardTierShownDict":{"pass":{"Value":2,"Timestamp":")" + time + R"("}})"};
  WriteFile(file_, Format("{{{0},{1},{2}}}", members[0], members[1], members[2]));
  ASSERT_TRUE(Succeeds(LaunchAndLoad().Save()));
  for (const std::string& member : members) EXPECT_THAT(*ReadFile(file_), HasSubstr(member));
}

TEST_F(GameConfigTest, TheNewestOfTheThreeHomesCountsAndTheOlderOnesStayAsTheyAre) {
  WriteFile(legacy_file_, R"({"customId":"legacy"})");
  const PersistentGameConfig legacy = LaunchAndLoad().Current();
  EXPECT_THAT(legacy.profiles, ElementsAre(ProfileConfig{std::nullopt, "legacy"}));

  WriteFile(former_file_, R"({"playerName":"former"})");
  IGameConfig& config = LaunchAndLoad();
  EXPECT_EQ(config.Current().player_name, "former");
  // The homes are not merged: the former file names no profiles, so the one from the legacy file
  // does not appear.
  EXPECT_THAT(config.Current().profiles, IsEmpty());

  config.Change().player_name = "current";
  EXPECT_EQ(LaunchAndLoad().Current().player_name, "current");
  EXPECT_EQ(ReadFile(former_file_), R"({"playerName":"former"})");
}

TEST_F(GameConfigTest, ChangesAreWrittenOnceASecondAfterTheLast) {
  IGameConfig& config = LaunchAndLoad();
  for (const auto name : {"a", "b", "c"}) {
    config.Change().player_name = name;
    // Every change starts the second anew: 990 ms after c, 2970 ms have passed since a and still
    // no file is there. Ten more make it 1000 ms since c, and c is written.
    EXPECT_EQ(StoredNameAfter(990ms), "no file");
  }
  EXPECT_EQ(StoredNameAfter(10ms), "c");
  fs::remove(file_);
  // Nothing waits any more, so neither the pause nor an hour may bring back the file that was
  // removed.
  lifecycle_.SetPaused(true);
  EXPECT_EQ(StoredNameAfter(1h), "no file");
}

TEST_F(GameConfigTest, WhatWaitsIsWrittenAtAPauseAndAtTheEnd) {
  IGameConfig& config = LaunchAndLoad();
  config.Change().player_name = "paused";
  lifecycle_.SetPaused(true);
  EXPECT_EQ(StoredNameAfter(0s), "paused");
  config.Change().player_name = "quit";
  lifecycle_.Quit();
  lifecycle_.Update();
  EXPECT_EQ(StoredNameAfter(0s), "quit");
}

TEST_F(GameConfigTest, NothingIsWrittenUnlessALoadHasSucceeded) {
  // A folder in the place of the file makes reading fail, whereas a missing file would simply give
  // the defaults.
  fs::create_directories(file_);
  IGameConfig& config = Launch();
  const Recording loaded(config.Loaded());
  EXPECT_FALSE(Succeeds(config.Load()));
  EXPECT_THAT(log_.Take(), Contains(StartsWith("Load config failed with an exception: ")));
  fs::remove(file_);
  // Such a save ends like a good one and only leaves a line in the log, since writing would put
  // defaults over settings that could not be read.
  EXPECT_TRUE(Succeeds(config.Save()));
  EXPECT_THAT(log_.Take(), ElementsAre("Game config save failed. Load has not been attempted"));
  EXPECT_EQ(StoredNameAfter(0s), "no file");
  EXPECT_FALSE(loaded.HasEnded());

  EXPECT_TRUE(Succeeds(config.Load()));
  EXPECT_TRUE(loaded.is_completed);
}

TEST_F(GameConfigTest, ADamagedFileIsSetAsideAndTheFormerOneOrTheDefaultsServe) {
  // Cut off in the middle, with a token inside that must reach the set-aside copy but not the log.
  const std::string damaged = R"({"restorationToken":"secret","profiles":)";
  WriteFile(file_, damaged);
  WriteFile(former_file_, R"({"playerName":"former"})");
  EXPECT_EQ(LaunchAndLoad().Current().player_name, "former");
  EXPECT_EQ(ReadFile(folders_.private_files / "tams.cfg.broken"), damaged);
  EXPECT_THAT(log_.Take(), testing::AllOf(Contains(HasSubstr("tams.cfg.broken")), Each(Not(HasSubstr("secret")))));

  for (const fs::path& file : {file_, former_file_, legacy_file_}) WriteFile(file, "");
  EXPECT_EQ(LaunchAndLoad().Current(), PersistentGameConfig());
  EXPECT_EQ(ReadFile(former_file_), "");
}

TEST_F(GameConfigTest, ChangesThatCouldNotBeWrittenAreNotForgotten) {
  IGameConfig& config = LaunchAndLoad();
  // A file where the folder should be lets the write fail. The change stays pending, and is
  // written at the end of the run once the way is free.
  WriteFile(folders_.private_files, "in the way");
  config.Change().player_name = "kept";
  EXPECT_FALSE(Succeeds(config.Save()));
  fs::remove(folders_.private_files);
  EXPECT_EQ(LaunchAndLoad().Current().player_name, "kept");
}

TEST_F(GameConfigTest, AProcessThatIsKilledWhileItSavesLeavesWholeSettings) {
  for (int round = 0; round < 5; ++round) {
    run_.reset();  // a child gets no threads
    fs::remove(file_);
    const pid_t child = fork();
    if (child == 0) {
      // Ends the child by itself after two minutes, should the parent not live to kill it.
      alarm(120);
      // The loop has no end, so the child cannot fall through into the rest of the tests; it saves
      // until it is killed.
      for (IGameConfig& config = LaunchAndLoad();; Succeeds(config.Save())) {
        config.Change().player_name.assign(200'000, static_cast<char>('a' + round));
      }
    }
    const bool has_saved = RunFramesUntil(loop_, [&] { return fs::exists(file_); });
    // Pauses of 0, 1.7, 3.4, 5.1 and 6.8 ms let the kill strike at different points of a save.
    std::this_thread::sleep_for(round * 1700us);
    kill(child, SIGKILL);
    // Reaped before the assertion, which may leave the test, so no child stays behind.
    waitpid(child, nullptr, 0);
    ASSERT_TRUE(has_saved);
    EXPECT_TRUE(LaunchAndLoad().Current().player_name == std::string(200'000, static_cast<char>('a' + round)));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
