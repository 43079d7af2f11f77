#include "assets/asset_download_service.h"

#include "assets/asset_caches.h"
#include "engine/loop/main_loop.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/files.h"
#include "engine/storage/storage.h"
#include "engine/text/errors.h"
#include "engine/time/manual_time.h"
#include "foundation/config/config_service.h"
#include "foundation/files/json_service.h"
#include "support/container_of.h"
#include "support/error_desk.h"
#include "support/fake_http.h"
#include "support/log_book.h"
#include "support/memory_game_config.h"
#include "support/recording.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

class AssetDownloadTest : public testing::Test {
 protected:
  AssetDownloadTest() {
    Configure(R"({"defaultCluster":"a","clusters":{"a":{"updatesUrl":"http://a"},"b":{"updatesUrl":"http://b"}}})");
    WriteFile(home_.Path() / "package/Manifest.json", R"({"FileEntries":{"packaged.png":{"Etag":"1"}}})");
    const auto package = std::make_shared<WebRequestAssetCache>(home_.Path() / "package");
    Container services = ContainerOf<IGameConfig, IJSONService, IErrorService, IGameLogger, IHttpClient, Storage>(
        settings_, json_, errors_, log_, http_, storage_);
    services.Inject(*package);
    package->Initialise();
    services.Inject(*cache_);
    cache_->Initialise();
    services.Inject(service_);
    service_.Initialise({cache_, package}, config_);
    log_.Take();
  }

  void Configure(std::string_view text) { documents_.OnNext(std::make_shared<Json>(Json::Parse(text))); }

  void Pass(Duration span = 20ms) {
    time_->Advance(span);
    for (int frame = 0; frame < 3; ++frame) loop_.RunFrame();
  }

  // The oldest request that has no answer yet must be for this file.
  FakeHttp::Exchange& Next(const std::string& name) {
    Pass();
    FakeHttp::Exchange& exchange = http_.sent.at(answered_++);
    EXPECT_EQ(exchange.request.address, "http://a/LiveAssets/" + name);
    return exchange;
  }

  bool IsQuiet() {
    Pass();
    return http_.sent.size() == answered_;
  }

  void List(const AssetEntries& entries) {
    Next("Manifest.json").Answer(R"({"fileEntries":)" + ToJsonText(entries) + "}");
  }

  void Check(const AssetEntries& entries) {
    check_.emplace(service_.CheckForRequiredUpdates());
    List(entries);
  }

  void Deliver(const std::string& name, const EntityTag& etag, int status = 200) {
    FakeHttp::Exchange& exchange = Next(name);
    WriteFile(exchange.request.file, "bytes");
    exchange.outcome.Yield(
        std::make_shared<HttpResponse>(HttpResponse{status, etag ? HttpHeaders{{"etag", *etag}} : HttpHeaders()}));
    Pass();
  }

  void Refuse(const std::string& name, int status) {
    FakeHttp::Exchange& exchange = Next(name);
    exchange.outcome.OnError(std::make_exception_ptr(HttpError(
        status ? HttpFailure::ErrorStatus : HttpFailure::NoAnswer, "", "GET", exchange.request.address, {status})));
    Pass();
  }

  Observable<std::string> VersionsOf(const std::string& name) {
    return service_.GetCachedFileInfo(name) | Map(&CachedFileInfo::etag) | Distinct();
  }

  const TemporaryFolder home_;
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  LogBook log_;
  JSONService json_;
  Storage storage_;
  FakeHttp http_;
  std::size_t answered_ = 0;
  ErrorDesk errors_;
  MemoryGameConfig settings_;
  BehaviourSubject<Shared<const Json>> documents_;
  ConfigService config_{log_, documents_};
  const Shared<FileAssetCache> cache_ = std::make_shared<FileAssetCache>(home_.Path() / "Update");
  AssetDownloadService service_;
  std::optional<Recording<Unit>> check_;
};

TEST_F(AssetDownloadTest, RequiredFilesComeFirstOneByOneFromTheSmallestAndOthersOnlyWhenAskedFor) {
  Check({{"large", {"1", true, 900}}, {"later.png", {"1"}}, {"small", {"2", true, 5}}, {"packaged.png", {"1", true}}});
  Pass();
  EXPECT_THAT(http_.sent, SizeIs(2));
  EXPECT_EQ(http_.sent[0].Header("If-Match") + http_.sent[1].Header("If-Match"), "none2");
  Deliver("small", "2");
  EXPECT_FALSE(check_->HasEnded());
  Deliver("large", "1");
  EXPECT_TRUE(check_->is_completed);
  EXPECT_THAT(check_->values, SizeIs(1));
  EXPECT_TRUE(IsQuiet());

  const Recording first(service_.GetCachedFileInfo("later.png"));
  const Recording second(VersionsOf("later.png"));
  const Recording other(service_.GetCachedFileInfo("packaged.png"));
  Deliver("later.png", "1");
  EXPECT_THAT(first.values, ElementsAre(CachedFileInfo(), CachedFileInfo{home_.Path() / "Update/later.png", "1"}));
  EXPECT_THAT(other.values, ElementsAre(CachedFileInfo{home_.Path() / "package/packaged.png", "1"}));
  EXPECT_TRUE(IsQuiet());
}

TEST_F(AssetDownloadTest, EveryQuarterOfAnHourTheCacheFollowsTheServerAlsoAfterACheckHasFailed) {
  Check({{"packaged.png", {"2"}}});
  const Recording versions(VersionsOf("packaged.png"));
  Deliver("packaged.png", "2");
  Pass(14min);
  EXPECT_TRUE(IsQuiet());
  log_.Take();

  Pass(1min);
  Refuse("Manifest.json", 0);
  EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr(R"(Unknown network error: ResponseCode="0")")));
  Pass(15min);
  List({{"packaged.png", {"3"}}, {"needed", {"1", true}}});
  Deliver("needed", "1");
  Deliver("packaged.png", "3");
  Pass(15min);
  List({{"packaged.png", {"1"}}});
  EXPECT_THAT(versions.values, ElementsAre("1", "2", "1", "3", "1"));
  storage_.Flush();
  EXPECT_THAT(ListFiles(home_.Path() / "Update"), SizeIs(1));

  service_.Dispose();
  Pass(15min);
  EXPECT_TRUE(IsQuiet());
}

TEST_F(AssetDownloadTest, AFileThatDoesNotArriveAsListedIsLoggedAndCanBeAskedForAgain) {
  const std::pair<std::function<void()>, const char*> cases[] = {
      {[&] { Refuse("a", 404); }, R"(Possible asset missing: ResponseCode="404" Url="http://a/LiveAssets/a" Etag="1")"},
      {[&] { Refuse("a", 412); }, R"(Possible asset etag mismatch: ResponseCode="412")"},
      {[&] { Refuse("a", 503); }, R"(Unknown network error: ResponseCode="503")"},
      {[&] { Deliver("a", R"("1")"); }, R"(Unexpected 'a' etag! Expected '1' but got '"1"'!)"},
      {[&] { Deliver("a", std::nullopt); }, "No 'a' etag received for some reason!"},
      {[&] { Deliver("a", "1", 206); }, "No 'a' etag received for some reason!"},
  };
  Check({{"a", {"1"}}});
  for (const auto& [answer, line] : cases) {
    const Recording versions(VersionsOf("a"));
    answer();
    EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr(line)));
    EXPECT_THAT(versions.values, ElementsAre(""));
    EXPECT_TRUE(IsQuiet());
  }
  EXPECT_THAT(errors_.reports, IsEmpty());
}

TEST_F(AssetDownloadTest, WhatIsStillShownIsFetchedOnceTheConnectionIsBack) {
  Check({{"a", {"1"}}, {"b", {"1"}}});
  const Recording versions(VersionsOf("a"));
  Refuse("a", 0);
  {
    const Recording left(VersionsOf("b"));
    Refuse("b", 0);
  }
  EXPECT_TRUE(IsQuiet());
  Pass(10s);
  Deliver("a", "1");
  EXPECT_THAT(versions.values, ElementsAre("", "1"));
  EXPECT_TRUE(IsQuiet());
}

TEST_F(AssetDownloadTest, AfterEachDismissalItGoesOnWithWhatTheServerNowRequires) {
  Check({{"ready", {"1", true, 1}}, {"a", {"1", true, 2}}, {"b", {"1", true, 3}}});
  Deliver("ready", "1");
  Refuse("a", 500);
  ASSERT_THAT(errors_.reports, SizeIs(1));
  EXPECT_EQ(errors_.reports[0].description,
            "required_data_failed - Asset download service unable to download required assets");

  // Another check meanwhile joins this one, and its manifest is passed over.
  const Recording joined(service_.CheckForRequiredUpdates());
  List({{"b", {"1", true}}});
  EXPECT_TRUE(IsQuiet());

  errors_.dismissals.at(0).Yield({});
  Refuse("Manifest.json", 0);
  errors_.dismissals.at(1).Yield({});
  List({{"ready", {"1", true}}, {"a", {"2", true}}, {"new", {"1", true, 1}}});
  Deliver("a", "2");
  EXPECT_FALSE(joined.HasEnded());
  Deliver("new", "1");
  EXPECT_TRUE(check_->is_completed && joined.is_completed);
  EXPECT_TRUE(cache_->FileExists("ready", "1") && cache_->FileExists("a", "2"));
}

TEST_F(AssetDownloadTest, ARequiredFileThatIsNoLongerListedOrRequiredDoesNotHoldUpTheStart) {
  for (const int status : {403, 404, 410, 412, 500}) {
    for (const AssetEntries& newest : {AssetEntries(), AssetEntries{{"a", {"1", false}}}}) {
      Check({{"a", {"1", true}}});
      Refuse("a", status);
      errors_.dismissals.back().Yield({});
      List(newest);
      EXPECT_TRUE(IsQuiet());
      EXPECT_TRUE(check_->is_completed) << status;
    }
  }
}

TEST_F(AssetDownloadTest, WhatWaitsInTheQueueIsFetchedAsTheNewestManifestListsIt) {
  Check({{"a", {"1"}}, {"b", {"1"}}, {"c", {"1"}}});
  const Recording a(VersionsOf("a")), b(VersionsOf("b")), c(VersionsOf("c"));
  FakeHttp::Exchange& slow = Next("a");
  Check({{"c", {"2"}}});
  slow.Refuse("gone");
  Deliver("c", "2");
  EXPECT_THAT(c.values, ElementsAre("", "2"));
}

TEST_F(AssetDownloadTest, ADamagedManifestFailsTheCheckAndLeavesTheCacheAlone) {
  Check({{"a", {"1", true}}});
  Deliver("a", "1");
  for (const char* text : {"", "<html>", "{}", R"({"FileEntries":null})", R"({"FileEntries":{"a":{"Etag":"2"})"}) {
    const Recording check(service_.CheckForRequiredUpdates());
    Next("Manifest.json").Answer(text);
    ASSERT_TRUE(check.error) << text;
    EXPECT_THAT(MessageOf(check.error), HasSubstr("The manifest is damaged"));
    EXPECT_TRUE(cache_->FileExists("a", "1"));
  }
  Check({});
  EXPECT_TRUE(check_->is_completed);
  EXPECT_FALSE(exists(home_.Path() / "Update/a"));
}

TEST_F(AssetDownloadTest, NamesThatLeadElsewhereAreSkippedAndOthersStayOneAddress) {
  Check(
      {{"../tams.cfg", {"1", true}}, {"/tmp/a", {"1", true}}, {"Manifest.json", {"1", true}}, {"a?b#%", {"1", true}}});
  Deliver("a%3Fb%23%25", "1");
  EXPECT_TRUE(check_->is_completed);
  EXPECT_THAT(log_.Take(), testing::AllOf(SizeIs(3), Contains(HasSubstr("Skipping '../tams.cfg'"))));
}

TEST_F(AssetDownloadTest, TheServerIsThatOfTheChosenClusterOrElseOfTheDefaultOneAsSoonAsThereIsOne) {
  for (const auto& [target, server] : {std::pair("b", "http://b"), {"unknown", "http://a"}, {"", "http://a"}}) {
    settings_.current.target_cluster = target;
    const Recording check(service_.CheckForRequiredUpdates());
    EXPECT_THAT(http_.sent.at(answered_++).request.address, testing::StartsWith(server));
  }
  Configure(R"({"defaultCluster":"c"})");
  const Recording check(service_.CheckForRequiredUpdates());
  EXPECT_TRUE(IsQuiet());
  Configure(R"({"defaultCluster":"c","clusters":{"c":{"updatesUrl":"http://a"}}})");
  List({});
  EXPECT_TRUE(check.is_completed);
}

TEST(ImageSuffixes, OfEachPictureTheBestFormatThatTheDeviceKnowsIsTaken) {
  const ImageSuffixes suffixes = {{".pvr.ktx", ".etc.ktx", ".png"}, {".png", ".etc.ktx"}};
  const AssetEntries listed = {{"a.png", {}}, {"a.etc.ktx", {}}, {"a.pvr.ktx", {}},
                               {"b.png", {}}, {"c.pvr.ktx", {}}, {"a.obj", {}}};
  EXPECT_EQ(suffixes.Choose(listed), (AssetEntries{{"a.etc.ktx", {}}, {"b.png", {}}, {"a.obj", {}}}));
  EXPECT_THAT(suffixes.Candidates("a.png.png"), ElementsAre("a.png.png", "a.png.etc.ktx"));
  EXPECT_THAT(suffixes.Candidates("a.obj"), ElementsAre("a.obj"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
