/*
 * Drives the asset download service with fake HTTP, manual time and real cache folders, from the
 * check for required files to the regular refreshes. A test starts a check, answers the manifest
 * request and then the file requests in the order they were sent; answered_ counts those dealt
 * with, so Next takes the oldest open one and IsQuiet tells whether one is left. What reaches the
 * cache shows up as new values on the GetCachedFileInfo streams. Start builds caches and service
 * anew over the same folders. One test uses a local server instead, and the last one covers the
 * choice among image formats.
 */
#include "assets/asset_download_service.h"

#include "assets/asset_caches.h"
#include "engine/loop/main_loop.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/storage/storage.h"
#include "engine/text/errors.h"
#include "engine/time/manual_time.h"
#include "foundation/config/config_service.h"
#include "foundation/files/json_service.h"
#include "support/container_of.h"
#include "support/error_desk.h"
#include "support/fake_http.h"
#include "support/frames.h"
#include "support/log_book.h"
#include "support/memory_game_config.h"
#include "support/recording.h"
#include "support/temporary_folder.h"
#include "support/test_server.h"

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
    Start();
  }

  // Also anew, as if the program had been killed before.
  void Start() {
    // The service goes before its caches are replaced, and requests left open by the earlier run
    // are counted as answered so that Next skips them.
    service_.reset();
    answered_ = http_.sent.size();
    const auto package = std::make_shared<WebRequestAssetCache>(home_.Path() / "package");
    cache_ = std::make_shared<FileAssetCache>(home_.Path() / "Update");
    Container services =
        ContainerOf<IGameConfig, IJSONService, IErrorService, IGameLogger, IHttpClient, Storage, const Folders>(
            settings_, json_, errors_, log_, *client_, storage_, folders_);
    services.Inject(*package);
    package->Initialise();
    services.Inject(*cache_);
    cache_->Initialise();
    services.Inject(service_.emplace());
    service_->Initialise({cache_, package}, config_);
    log_.Take();
  }

  void Configure(std::string_view text) { documents_.OnNext(std::make_shared<Json>(Json::Parse(text))); }

  void Pass(Duration span = 20ms) {
    time_->Advance(span);
    // Several frames, so that work which one frame hands on to the next gets through within a
    // single call.
    for (int frame = 0; frame < 3; ++frame) loop_.RunFrame();
  }

  // The oldest request that has no answer yet must be for this file.
  FakeHttp::Exchange& Next(const std::string& name) {
    Pass();
    FakeHttp::Exchange& exchange = http_.sent.at(answered_++);
    EXPECT_EQ(exchange.request.address, "http://a/LiveAssets/" + name);
    return exchange;
  }

  // Moves the clock by 20 ms itself, which tests that measure pauses have to count in.
  bool IsQuiet() {
    Pass();
    return http_.sent.size() == answered_;
  }

  void List(const AssetEntries& entries) {
    // The key has a small first letter here and a capital one in other tests; both are read.
    Next("Manifest.json").Answer(R"({"fileEntries":)" + ToJsonText(entries) + "}");
    Pass();
  }

  void Check(const AssetEntries& entries) {
    check_.emplace(service_->CheckForRequiredUpdates());
    List(entries);
  }

  void Deliver(const std::string& name, const EntityTag& etag, int status = 200) { Deliver(Next(name), etag, status); }
  void Deliver(FakeHttp::Exchange& exchange, const EntityTag& etag, int status = 200) {
    // The bytes have to be in place before the response, as the service takes the file over once
    // that arrives.
    WriteFile(exchange.request.file, "bytes");
    exchange.outcome.Yield(
        std::make_shared<HttpResponse>(HttpResponse{status, etag ? HttpHeaders{{"etag", *etag}} : HttpHeaders()}));
    Pass();
  }

  void Refuse(const std::string& name, int status) {
    Fail(name, status ? HttpFailure::ErrorStatus : HttpFailure::NoAnswer, status);
  }
  void Fail(const std::string& name, HttpFailure failure, int status = 200) {
    FakeHttp::Exchange& exchange = Next(name);
    exchange.outcome.OnError(
        std::make_exception_ptr(HttpError(failure, "", "GET", exchange.request.address, {status})));
    Pass();
  }

  // Distinct drops repeats in a row only, so a version that comes back is seen again. An empty
  // text means that there is no file yet.
  Observable<std::string> VersionsOf(const std::string& name) {
    return service_->GetCachedFileInfo(name) | Map(&CachedFileInfo::etag) | Distinct();
  }

  const TemporaryFolder home_;
  const std::filesystem::path last_manifest_ = home_.Path() / "LiveAssets.json";
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  LogBook log_;
  JSONService json_;
  Storage storage_;
  FakeHttp http_;
  IHttpClient* client_ = &http_;
  std::size_t answered_ = 0;
  ErrorDesk errors_;
  MemoryGameConfig settings_;
  BehaviourSubject<Shared<const Json>> documents_;
  ConfigService config_{log_, documents_};
  const Folders folders_ = {.data = home_.Path()};
  Shared<FileAssetCache> cache_;
  std::optional<AssetDownloadService> service_;
  std::optional<Recording<Unit>> check_;
};

TEST_F(AssetDownloadTest, RequiredFilesComeFirstOneByOneFromTheSmallestAndOthersOnlyWhenAskedFor) {
  Check({{"large", {"1", true, 900}}, {"later.png", {"1"}}, {"small", {"2", true, 5}}, {"packaged.png", {"1", true}}});
  Pass();
  // These are the manifest and "small", of size 5; "large", of size 900, waits its turn.
  // packaged.png is in the package at the listed version and is not fetched.
  EXPECT_THAT(http_.sent, SizeIs(2));
  EXPECT_EQ(http_.sent[0].Header("If-Match") + http_.sent[1].Header("If-Match"), "none2");
  Deliver("small", "2");
  EXPECT_FALSE(check_->HasEnded());
  Deliver("large", "1");
  EXPECT_TRUE(check_->is_completed);
  EXPECT_THAT(check_->values, SizeIs(1));
  EXPECT_TRUE(IsQuiet());

  const Recording first(service_->GetCachedFileInfo("later.png"));
  const Recording second(VersionsOf("later.png"));
  const Recording other(service_->GetCachedFileInfo("packaged.png"));
  Deliver("later.png", "1");
  EXPECT_THAT(first.values, ElementsAre(CachedFileInfo(), CachedFileInfo{home_.Path() / "Update/later.png", "1"}));
  EXPECT_THAT(other.values, ElementsAre(CachedFileInfo{home_.Path() / "package/packaged.png", "1"}));
  EXPECT_TRUE(IsQuiet());
}

TEST_F(AssetDownloadTest, EveryQuarterOfAnHourTheCacheFollowsTheServerAndSoonerAfterACheckHasFailed) {
  Check({{"packaged.png", {"2"}}});
  const Recording versions(VersionsOf("packaged.png"));
  Deliver("packaged.png", "2");
  Pass(14min);
  EXPECT_TRUE(IsQuiet());
  log_.Take();

  Pass(1min);
  // Fifteen minutes after the check the manifest is asked for again. As that fails, the next try
  // comes after a second instead of another quarter of an hour.
  Refuse("Manifest.json", 0);
  EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr(R"(Unknown network error: ResponseCode="0")")));
  Pass(1s);
  List({{"packaged.png", {"3"}}, {"needed", {"1", true}}});
  Deliver("packaged.png", "3");
  Deliver("needed", "1");
  Pass(15min);
  List({{"packaged.png", {"1"}}});
  // The package holds 1 and the update folder got 2. Once 3 is listed, the outdated 2 is dropped
  // and 1 shows through until 3 arrives. Listing 1 at last drops 3 as well, and the folder keeps
  // just its manifest.
  EXPECT_THAT(versions.values, ElementsAre("1", "2", "1", "3", "1"));
  storage_.Flush();
  EXPECT_THAT(ListFiles(home_.Path() / "Update"), SizeIs(1));

  service_->Dispose();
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
    // A new listener in each round sets off a new request, so one failure does not bar the next
    // try. The reply with status 206 counts as one without an etag, although it carries the right
    // one.
    const Recording versions(VersionsOf("a"));
    answer();
    EXPECT_THAT(log_.Take(), ElementsAre(HasSubstr(line)));
    EXPECT_THAT(versions.values, ElementsAre(""));
    EXPECT_TRUE(IsQuiet());
  }
  EXPECT_THAT(errors_.reports, IsEmpty());
}

TEST_F(AssetDownloadTest, WhatIsStillShownIsFetchedOnceTheConnectionIsBackOrThereIsRoom) {
  Check({{"a", {"1"}}, {"b", {"1"}}, {"c", {"1"}}});
  for (const auto& [name, failure] : {std::pair("a", HttpFailure::NoAnswer), {"c", HttpFailure::NoRoom}}) {
    const Recording versions(VersionsOf(name));
    Fail(name, failure);
    {
      // This listener leaves after the failure, so ten seconds later just the file that is still
      // listened to is fetched again.
      const Recording left(VersionsOf("b"));
      Fail("b", failure);
    }
    EXPECT_TRUE(IsQuiet());
    Pass(10s);
    Deliver(name, "1");
    EXPECT_THAT(versions.values, ElementsAre("", "1"));
    EXPECT_TRUE(IsQuiet());
  }
}

TEST_F(AssetDownloadTest, AfterEachDismissalItGoesOnWithWhatTheServerNowRequires) {
  Check({{"ready", {"1", true, 1}}, {"a", {"1", true, 2}}, {"b", {"1", true, 3}}});
  Deliver("ready", "1");
  Refuse("a", 500);
  ASSERT_THAT(errors_.reports, SizeIs(1));
  EXPECT_EQ(errors_.reports[0].description,
            "required_data_failed - Asset download service unable to download required assets");

  // Another check meanwhile joins this one.
  const Recording joined(service_->CheckForRequiredUpdates());
  // After the failure "b" is held back until the report is dismissed, and the joined check sends
  // no request of its own.
  EXPECT_TRUE(IsQuiet());

  // Each dismissal starts over with a fresh manifest, and a manifest that fails leads to another
  // report. In the new list "ready" is already held, "a" has moved on to 2 and "b" is gone, so "a"
  // and "new" are fetched.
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
      // Without the saved manifest this round cannot rest on what an earlier one left. The flush
      // at the end of a round has the save done before this removal.
      remove(last_manifest_);
      Start();
      Check({{"a", {"1", true}}});
      Refuse("a", status);
      errors_.dismissals.back().Yield({});
      List(newest);
      EXPECT_TRUE(IsQuiet());
      EXPECT_TRUE(check_->is_completed) << status;
      storage_.Flush();
    }
  }
}

TEST_F(AssetDownloadTest, OfWhatIsAskedForFourFilesArriveAtATimeAndOneThatHangsHoldsUpNoOther) {
  const std::vector<std::string> names = {"a", "b", "c", "d", "e", "f"};
  Check({{"a", {"1"}}, {"b", {"1"}}, {"c", {"1"}}, {"d", {"1"}}, {"e", {"1"}}, {"f", {"1"}}});
  std::deque<Recording<CachedFileInfo>> files;
  for (const std::string& name : names) files.emplace_back(service_->GetCachedFileInfo(name));
  Next("a");
  Pass();
  // One manifest and four files: "a" stays unanswered and keeps its slot, so "e" and "f" get their
  // turn as the others finish.
  EXPECT_THAT(http_.sent, SizeIs(1 + 4));
  for (const char* const name : {"b", "c", "d", "e", "f"}) Deliver(name, "1");
  for (const std::string& name : names) EXPECT_EQ(cache_->FileExists(name, "1"), name != "a");
}

TEST_F(AssetDownloadTest, AVersionThatIsAnnouncedWhileAnOlderOneArrivesIsFetchedAtOnce) {
  Check({{"arrives", {"1"}}, {"fails", {"1"}}, {"gone", {"1"}}});
  const Recording arrives(VersionsOf("arrives")), fails(VersionsOf("fails")), gone(VersionsOf("gone"));
  FakeHttp::Exchange& first = Next("arrives");
  FakeHttp::Exchange& second = Next("fails");
  FakeHttp::Exchange& third = Next("gone");
  Check({{"arrives", {"2"}}, {"fails", {"2"}}});
  // The late version 1 is still stored and shown, then 2 is fetched. A refused 1 leads on to 2 in
  // the same way, while "gone" is no longer listed and is not asked for again.
  Deliver(first, "1");
  Deliver("arrives", "2");
  second.Refuse("mismatch");
  Deliver("fails", "2");
  third.Refuse("gone");
  EXPECT_TRUE(IsQuiet());
  EXPECT_THAT(arrives.values, ElementsAre("", "1", "2"));
  EXPECT_THAT(fails.values, ElementsAre("", "2"));
  EXPECT_THAT(gone.values, ElementsAre(""));

  Start();
  EXPECT_TRUE(cache_->FileExists("arrives", "2") && cache_->FileExists("fails", "2"));
}

TEST_F(AssetDownloadTest, WithAllThatTheLastManifestRequiresAStartWaitsFiveSecondsForTheNewOneAndHearsOfNoFailure) {
  Check({{"needed", {"1", true}}, {"later", {"1"}}});
  Deliver("needed", "1");
  Start();
  check_.emplace(service_->CheckForRequiredUpdates());
  FakeHttp::Exchange& slow = Next("Manifest.json");
  // Next has already used 20 ms, so the two looks fall at 4.92 and 5.02 seconds, on either side of
  // the limit.
  Pass(4900ms);
  EXPECT_FALSE(check_->HasEnded());
  Pass(100ms);
  EXPECT_TRUE(check_->is_completed);
  const Recording later(VersionsOf("later"));
  Deliver("later", "1");

  // The old version serves until the new one is there, also at the next start.
  EXPECT_TRUE(slow.IsAwaited());
  slow.Answer(R"({"FileEntries":{"needed":{"Etag":"2","Required":true},"new":{"Etag":"1","Required":true,"size":9}}})");
  Pass();
  Refuse("needed", 412);
  EXPECT_TRUE(cache_->FileExists("needed", "1"));
  Start();
  check_.emplace(service_->CheckForRequiredUpdates());
  Refuse("Manifest.json", 503);
  // The check completes although "new" was never fetched: the start is still measured by the older
  // list, which asks for "needed" at version 1.
  EXPECT_TRUE(check_->is_completed);
  // The pause doubles from 1 to 16 seconds and then stays at 30. With the 20 ms steps of the
  // helpers, the quiet look falls shortly before its end.
  for (const Duration pause : {1s, 2s, 4s, 8s, 16s, 30s, 30s}) {
    Pass(pause - 100ms);
    EXPECT_TRUE(IsQuiet());
    Pass(100ms);
    Refuse("Manifest.json", 0);
  }
  Pass(30s);
  List({{"needed", {"2", true}}});
  Deliver("needed", "2");
  EXPECT_TRUE(cache_->FileExists("needed", "2"));
  EXPECT_THAT(errors_.reports, IsEmpty());
  EXPECT_TRUE(IsQuiet());
}

TEST_F(AssetDownloadTest, AStartThatLacksWhatIsRequiredOrTheLastManifestWaitsAndFails) {
  const auto lose_file = [&] { remove(home_.Path() / "Update/needed"); };
  const auto write = [&](const char* text) { return [=, this] { WriteFile(last_manifest_, text); }; };
  const std::function<void()> cases[] = {lose_file, [&] { remove(last_manifest_); }, write(""), write("{}"),
                                         write(R"({"FileEntries":{"needed":{)")};
  for (const auto& lose : cases) {
    Start();
    Check({{"needed", {"1", true}}});
    // The file may still be there from the round before, and then no request comes.
    if (!IsQuiet()) Deliver("needed", "1");
    // A save still pending could otherwise put back what is taken away next.
    storage_.Flush();
    lose();
    Start();
    check_.emplace(service_->CheckForRequiredUpdates());
    // Four times the five seconds: with something missing, the check has to wait for the server's
    // answer and fails along with it.
    Pass(20s);
    EXPECT_FALSE(check_->HasEnded());
    Refuse("Manifest.json", 0);
    EXPECT_TRUE(check_->error);
  }
}

TEST_F(AssetDownloadTest, OnAFullDeviceThePlayerReadsThatAndCanTryAgain) {
  Check({{"a", {"1", true}}});
  Fail("a", HttpFailure::NoRoom);
  ASSERT_THAT(errors_.reports, SizeIs(1));
  EXPECT_EQ(errors_.reports[0].code, "device_full");
  errors_.dismissals[0].Yield({});
  List({{"a", {"1", true}}});
  Deliver("a", "1");
  EXPECT_TRUE(check_->is_completed);
}

TEST_F(AssetDownloadTest, ADamagedManifestFailsTheCheckAndLeavesTheCacheAlone) {
  Check({{"a", {"1", true}}});
  Deliver("a", "1");
  storage_.Flush();
  // With the saved manifest in place, the check could complete on that instead of failing.
  remove(last_manifest_);
  Start();
  for (const char* text : {"", "<html>", "{}", R"({"FileEntries":null})", R"({"FileEntries":{"a":{"Etag":"2"})"}) {
    const Recording check(service_->CheckForRequiredUpdates());
    Next("Manifest.json").Answer(text);
    Pass();
    ASSERT_TRUE(check.error) << text;
    EXPECT_THAT(MessageOf(check.error), HasSubstr("The manifest is damaged"));
    EXPECT_TRUE(cache_->FileExists("a", "1"));
  }
  // An entry list that is present but empty is valid, unlike {} above, and empties the cache.
  Check({});
  EXPECT_TRUE(check_->is_completed);
  EXPECT_FALSE(exists(home_.Path() / "Update/a"));
}

TEST_F(AssetDownloadTest, NamesThatLeadElsewhereAreSkippedAndOthersStayOneAddress) {
  Check(
      {{"../tams.cfg", {"1", true}}, {"/tmp/a", {"1", true}}, {"Manifest.json", {"1", true}}, {"a?b#%", {"1", true}}});
  // The characters ?, # and % are escaped as %3F, %23 and %25, as they would otherwise change the
  // meaning of the address.
  Deliver("a%3Fb%23%25", "1");
  EXPECT_TRUE(check_->is_completed);
  EXPECT_THAT(log_.Take(), testing::AllOf(SizeIs(3), Contains(HasSubstr("Skipping '../tams.cfg'"))));

  storage_.Flush();
  // A name that leads outside is not accepted from the saved manifest either: asking for it sends
  // no request.
  WriteFile(last_manifest_, R"({"FileEntries":{"../tams.cfg":{"Etag":"1"}}})");
  Start();
  const Recording file(service_->GetCachedFileInfo("../tams.cfg"));
  EXPECT_TRUE(IsQuiet());
}

TEST_F(AssetDownloadTest, TheServerIsThatOfTheChosenClusterOrElseOfTheDefaultOneAsSoonAsThereIsOne) {
  for (const auto& [target, server] : {std::pair("b", "http://b"), {"unknown", "http://a"}, {"", "http://a"}}) {
    settings_.current.target_cluster = target;
    const Recording check(service_->CheckForRequiredUpdates());
    EXPECT_THAT(http_.sent.at(answered_).request.address, testing::StartsWith(server));
    http_.sent[answered_++].Lose();
    Pass();
  }
  Configure(R"({"defaultCluster":"c"})");
  const Recording check(service_->CheckForRequiredUpdates());
  // Cluster "c" has no server yet, so the check neither asks nor fails until the next
  // configuration brings one.
  EXPECT_TRUE(IsQuiet());
  Configure(R"({"defaultCluster":"c","clusters":{"c":{"updatesUrl":"http://a"}}})");
  List({});
  EXPECT_TRUE(check.is_completed);
}

TEST_F(AssetDownloadTest, AServerThatPacksWhateverItMayStillDeliversFilesAsListed) {
  const TestServer server([](TestServer::Connection& connection) {
    const std::string& request = connection.Request();
    // The length is given because the text contains zero bytes, at which a plain literal would
    // end.
    const std::string packed("\x1f\x8b\x08\0\0\0\0\0\x02\x03\xab\xae\x05\0\x43\xbf\xa6\xa3\x02\0\0\0", 22);
    if (request.starts_with("GET /LiveAssets/Manifest.json")) {
      connection.Send(Answer("200 OK", R"({"FileEntries":{"EN.json":{"Etag":"\"x\"","Required":true}}})"));
    } else if (request.find("gzip") != request.npos) {
      // A request that mentions gzip gets a weak etag, which is not the text listed; one that does
      // not gets the plain body under exactly the listed etag.
      connection.Send(Answer("200 OK\r\nContent-Encoding: gzip\r\nETag: W/\"x\"", packed));
    } else {
      connection.Send(Answer("200 OK\r\nETag: \"x\"", "{}"));
    }
  });
  HttpClient http;
  client_ = &http;
  Start();
  Configure(R"({"defaultCluster":"a","clusters":{"a":{"updatesUrl":")" + server.Address("") + R"("}}})");
  check_.emplace(service_->CheckForRequiredUpdates());
  EXPECT_TRUE(RunFramesUntil(loop_, [&] { return check_->HasEnded() || !errors_.reports.empty(); }));
  EXPECT_TRUE(cache_->FileExists("EN.json", R"("x")"));
  // The server and the client of this test end before the fixture does, so the service that uses
  // them has to go first.
  service_.reset();
}

TEST(ImageSuffixes, OfEachPictureTheBestFormatThatTheDeviceKnowsIsTaken) {
  const ImageSuffixes suffixes = {{".pvr.ktx", ".etc.ktx", ".png"}, {".png", ".etc.ktx"}};
  const AssetEntries listed = {{"a.png", {}}, {"a.etc.ktx", {}}, {"a.pvr.ktx", {}},
                               {"b.png", {}}, {"c.pvr.ktx", {}}, {"a.obj", {}}};
  // .pvr.ktx is not in the second list, so "a" is taken as .etc.ktx, which wins over .png, and "c"
  // drops out altogether. a.obj has none of the suffixes and passes through unchanged.
  EXPECT_EQ(suffixes.Choose(listed), (AssetEntries{{"a.etc.ktx", {}}, {"b.png", {}}, {"a.obj", {}}}));
  // Just the last suffix is exchanged; the .png before it belongs to the name.
  EXPECT_THAT(suffixes.Candidates("a.png.png"), ElementsAre("a.png.png", "a.png.etc.ktx"));
  EXPECT_THAT(suffixes.Candidates("a.obj"), ElementsAre("a.obj"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
