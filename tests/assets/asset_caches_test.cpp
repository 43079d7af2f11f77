/*
 * Tests the asset caches on real files in a temporary folder: one that stores downloads and keeps
 * a manifest, one that reads a package from a path or an address, and one that serves a plain
 * folder. A download takes two steps: the bytes are written to the path from GetDownloadHandler,
 * then RegisterFileDownloaded takes them over under an etag. Restart builds the cache anew over
 * the same folder, which shows what the manifest and the files carry over.
 */
#include "assets/asset_caches.h"

#include "engine/loop/main_loop.h"
#include "engine/net/http_client.h"
#include "engine/storage/files.h"
#include "engine/storage/storage.h"
#include "foundation/files/json_service.h"
#include "support/container_of.h"
#include "support/frames.h"
#include "support/log_book.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::StartsWith;

class AssetCacheTest : public testing::Test {
 protected:
  AssetCacheTest() {
    Restart();
    log_.Take();
  }

  void Restart() {
    cache_.emplace(folder_);
    ContainerOf<IJSONService, IGameLogger, Storage>(json_, log_, storage_).Inject(*cache_);
    cache_->Initialise();
  }

  bool Download(const std::string& name, const EntityTag& etag) {
    WriteFile(cache_->GetDownloadHandler(name), "bytes");
    return cache_->RegisterFileDownloaded(name, etag);
  }

  std::optional<std::string> Manifest() {
    // The manifest is saved through the storage, so that is flushed first; without a file the
    // result is nullopt.
    storage_.Flush();
    return ReadFile(folder_ / "Manifest.json");
  }

  const TemporaryFolder home_;
  const std::filesystem::path folder_ = home_.Path() / "Up date";
  MainLoop loop_;
  JSONService json_;
  LogBook log_;
  Storage storage_;
  std::optional<FileAssetCache> cache_;
};

TEST_F(AssetCacheTest, DownloadsAreKnownAlsoAfterARestart) {
  EXPECT_TRUE(Download("cards/a.png", R"("1")"));
  EXPECT_FALSE(cache_->RegisterFileDownloaded("cards/a.png", "other"));
  EXPECT_THROW(cache_->RegisterFileDownloaded("absent.png", "1"), std::runtime_error);
  Restart();

  EXPECT_EQ(cache_->GetFileInfo("cards/a.png"), (CachedFileInfo{folder_ / "cards/a.png", R"("1")"}));
  EXPECT_TRUE(cache_->FileExists("cards/a.png", std::nullopt));
  // Etags are compared with their quotes, so 1 does not match "1". An empty etag is compared as
  // well; it is nullopt that accepts whichever version is there.
  for (const char* other : {"other", "1", ""}) EXPECT_FALSE(cache_->FileExists("cards/a.png", other));
  EXPECT_FALSE(cache_->FileExists("cards/A.png", std::nullopt));
  EXPECT_EQ(Manifest(), R"({"FileEntries":{"cards/a.png":{"Etag":"\"1\"","Size":5,"DateModified":")" +
                            FindFile(folder_ / "cards/a.png")->last_write.ToLocalText() + "\"}}}");
}

TEST_F(AssetCacheTest, AVersionStaysUntilTheNextOneIsRegistered) {
  Download("a", "1");
  // The new bytes wait apart from the current file: until they are registered, the path and a
  // restart both still give version 1.
  WriteFile(cache_->GetDownloadHandler("a"), "newer");
  EXPECT_EQ(ReadFile(cache_->GetFilepath("a")), "bytes");
  Restart();
  EXPECT_TRUE(cache_->FileExists("a", "1"));

  EXPECT_TRUE(cache_->RegisterFileDownloaded("a", "2"));
  EXPECT_EQ(ReadFile(cache_->GetFilepath("a")), "newer");
  Restart();
  EXPECT_TRUE(cache_->FileExists("a", "2"));
  EXPECT_THAT(ListFiles(folder_), ElementsAre(folder_ / "Manifest.json", folder_ / "a"));

  // As if the program had been killed before the manifest was saved.
  rename(folder_ / "a", folder_ / "a.old");
  // The file now has 6 bytes where the manifest lists 5, while a.old still has the listed size and
  // time, so the start brings a.old back.
  WriteFile(folder_ / "a", "newest");
  Restart();
  EXPECT_TRUE(cache_->FileExists("a", "2"));
  EXPECT_EQ(ReadFile(cache_->GetFilepath("a")), "newer");
}

TEST_F(AssetCacheTest, WhatWasTouchedFromOutsideIsDroppedAtTheNextStart) {
  for (const char* name : {"kept", "newer", "longer", "gone"}) Download(name, "1");
  const auto written = last_write_time(folder_ / "longer");
  // Ten bytes instead of five, with the old time put back afterwards: the size alone must give
  // this file away. For "newer" it is the time alone, by one microsecond.
  WriteFile(folder_ / "longer", "more bytes");
  last_write_time(folder_ / "longer", written);
  last_write_time(folder_ / "newer", last_write_time(folder_ / "newer") + 1us);
  remove(folder_ / "gone");
  Restart();

  EXPECT_THAT(ListFiles(folder_), ElementsAre(folder_ / "Manifest.json", folder_ / "kept"));
  EXPECT_TRUE(cache_->FileExists("kept", "1"));
  for (const char* name : {"newer", "longer", "gone"}) EXPECT_FALSE(cache_->FileExists(name, std::nullopt));
}

TEST_F(AssetCacheTest, TheCleanUpDeletesWhatIsNotListedInItsVersionAndNothingElse) {
  for (const char* name : {"same", "old", "unlisted"}) Download(name, "1");
  WriteFile(folder_ / "stranger", "");
  // "same" has the listed etag and stays, "old" is held as 1 but listed as 2, and "unlisted" is
  // missing from the list. "stranger" was not registered, so it is left alone.
  EXPECT_TRUE(cache_->ClearOldFiles({{"same", {"1"}}, {"old", {"2"}}}));
  storage_.Flush();
  EXPECT_THAT(ListFiles(folder_), ElementsAre(folder_ / "Manifest.json", folder_ / "same", folder_ / "stranger"));

  remove(folder_ / "Manifest.json");
  // With nothing to drop, the call returns false and writes no manifest. The empty list then drops
  // "same", which returns true and saves one.
  EXPECT_FALSE(cache_->ClearOldFiles({{"same", {"1"}}}));
  EXPECT_EQ(Manifest(), std::nullopt);
  EXPECT_TRUE(cache_->ClearOldFiles({}));
  EXPECT_EQ(Manifest(), R"({"FileEntries":{}})");
}

TEST_F(AssetCacheTest, ADamagedManifestEmptiesTheCacheAndNeverLeadsOutOfIt) {
  Download("a", "1");
  // Thirty characters end inside the etag, right after its 1, so the text is no longer valid JSON.
  WriteFile(folder_ / "Manifest.json", Manifest()->substr(0, 30));
  Restart();
  EXPECT_FALSE(cache_->FileExists("a", std::nullopt));
  EXPECT_THAT(log_.Take(), ElementsAre(StartsWith("Failed to load asset cache manifest. Error: ")));

  WriteFile(home_.Path() / "precious", "");
  // Size 7 does not fit the empty file, a mismatch that gets a file inside the cache deleted at
  // the start. This name leads out of the folder, so the file must survive.
  WriteFile(folder_ / "Manifest.json", R"({"FileEntries":{"../precious":{"Size":7}}})");
  Restart();
  EXPECT_TRUE(exists(home_.Path() / "precious"));
}

TEST_F(AssetCacheTest, NamesMustStayWithinTheCacheAndSpareItsManifest) {
  // A name is refused even where its path would end up inside, as with a/../b. The manifest's name
  // is barred in other letter cases and as a folder too, but just at the top: cards/Manifest.json
  // is accepted below.
  for (const char* name : {"/etc/passwd", "../a", "a/../../b", "a/../b", "./a", "a//b", "a/", "", ".", "Manifest.json",
                           "manifest.JSON", "x/../Manifest.json", "Manifest.json/a"}) {
    EXPECT_THROW(cache_->GetDownloadHandler(name), std::invalid_argument) << name;
  }
  for (const char* name : {"a", "a b/c..d.png", "cards/Manifest.json"}) EXPECT_TRUE(IsSafeAssetName(name)) << name;
}

TEST_F(AssetCacheTest, APackageIsReadAtOnceFromAPathAndALittleLaterFromAnAddress) {
  HttpClient http;
  const auto open = [&](const std::string& location) {
    const auto package = std::make_shared<WebRequestAssetCache>(location);
    ContainerOf<IJSONService, IGameLogger, IHttpClient>(json_, log_, http).Inject(*package);
    package->Initialise();
    return package;
  };
  EXPECT_FALSE(open(folder_)->FileExists("cards/a.png", std::nullopt));
  EXPECT_THAT(log_.Take(LogLevel::Info), ElementsAre(StartsWith("Failed to load package cache manifest. Error: ")));

  WriteFile(folder_ / "Manifest.json", R"({"FileEntries":{"cards/a.png":{"Etag":"1"}}})");
  EXPECT_TRUE(open(folder_)->FileExists("cards/a.png", "1"));
  // From an address the manifest arrives while the loop runs frames, so the same question is first
  // answered with false and later with true.
  const auto package = open("file://" + folder_.string());
  EXPECT_FALSE(package->FileExists("cards/a.png", "1"));
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return package->FileExists("cards/a.png", "1"); }));
  EXPECT_EQ(package->GetFilepath("cards/a.png"), "file://" + folder_.string() + "/cards/a.png");
  EXPECT_THROW(package->ClearOldFiles({}), std::logic_error);
  EXPECT_THAT(log_.Take(LogLevel::Info), IsEmpty());
}

TEST_F(AssetCacheTest, TheFilesOfAPlainFolderStandForEveryVersion) {
  WriteFile(folder_ / "cards/a.png", "");
  LocalAssetCache local(folder_);
  ContainerOf<IGameLogger>(log_).Inject(local);
  local.Initialise();
  EXPECT_TRUE(local.FileExists("cards/a.png", "any"));
  EXPECT_FALSE(local.FileExists("cards/b.png", std::nullopt));
  // The reported etag has the form of a time, such as 12:34:56, yet FileExists accepted "any"
  // above.
  EXPECT_THAT(local.GetFileInfo("cards/a.png").etag, testing::MatchesRegex("[0-9]{2}:[0-9]{2}:[0-9]{2}"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
