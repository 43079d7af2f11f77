/*
 * Runs an HttpClient against small servers inside the test process, whose handlers decide what is
 * sent, held back or cut off. Send returns an observable, and the answers reach its subscribers
 * while the main loop runs frames, so the tests alternate between sending, running frames and
 * looking at what was heard. Where timing matters, latches hold a server back until the test has
 * seen enough. Downloads go to a folder of their own, which also shows whether partial files are
 * left behind.
 */
#include "engine/net/http_client.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <fstream>
#include <latch>
#include <optional>
#include <sstream>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "support/frames.h"
#include "support/test_server.h"

namespace OrvikGames::Tamsic {
namespace {

namespace fs = std::filesystem;
using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::StartsWith;
using Connection = TestServer::Connection;

// A missing file reads as empty text, just like an empty one. Where the difference matters, the
// folder must be checked too.
std::string ReadFile(const fs::path& path) {
  std::ostringstream text;
  text << std::ifstream(path).rdbuf();
  return text.str();
}

class HttpClientTest : public testing::Test {
 protected:
  // What one subscriber was told. All responses are kept, so that a second one would be noticed.
  struct Heard {
    std::vector<Shared<const HttpResponse>> responses;
    std::optional<HttpError> error;
    bool completed = false;

    bool HasEnded() const { return completed || error; }
    const HttpResponse& Response() const {
      // Throwing the error ends the test with its message. If neither an error nor a response
      // came, at(0) throws instead.
      if (error) throw *error;
      return *responses.at(0);
    }
  };

  ~HttpClientTest() override { fs::remove_all(folder_); }

  // What the subscriber hears from now on.
  Shared<Heard> Listen(const Observable<Shared<const HttpResponse>>& answers, Subscriptions& owner) {
    // Shared with the callbacks, so the record stays valid for as long as either the test or the
    // subscription needs it.
    const auto heard = std::make_shared<Heard>();
    answers
        .Subscribe([heard](const auto& response) { heard->responses.push_back(response); },
                   [heard](const std::exception_ptr& error) {
                     try {
                       // Only an HttpError is recorded. An exception of another type would leave
                       // this callback and not pass for an ordinary failure.
                       std::rethrow_exception(error);
                     } catch (const HttpError& problem) {
                       heard->error = problem;
                     }
                   },
                   [heard] { heard->completed = true; })
        .AddTo(owner);
    return heard;
  }
  Shared<Heard> Send(WebRequest request) { return Listen(client_->Send(std::move(request)), subscriptions_); }

  // Sends a request and runs frames until it has ended one way or the other. The result is a copy,
  // so what might be heard later does not show in it.
  Heard Fetch(WebRequest request) {
    const auto heard = Send(std::move(request));
    EXPECT_TRUE(RunFramesUntil(loop_, [&] { return heard->HasEnded(); }));
    return *heard;
  }

  MainLoop loop_;
  // Optional, so that tests can destroy the client early or replace it. It is declared after the
  // loop and thus goes before it.
  std::optional<HttpClient> client_{std::in_place};
  // The process id keeps test programs that run side by side out of each other's folders.
  const fs::path folder_ = fs::path(testing::TempDir()) / ("net test " + std::to_string(getpid()));
  Subscriptions subscriptions_;
};

TEST_F(HttpClientTest, SendsWhatTheRequestSays) {
  TestServer server(Always(Answer("200 OK")));
  Fetch({.method = "PUT",
         .address = server.Address("/clans?name=\xC3\x96l & 50%25"),
         .headers = {{"ZVKAuth", "secret"}, {"Empty", ""}, {"accept-encoding", "gzip"}},
         .body = std::string("{\0}", 3),
         .content_type = "application/json; charset=UTF-8"});
  std::string received = server.LastRequest();
  // The raw bytes of the umlaut and the spaces are escaped, while "%25" is already an escape and
  // must not become "%2525". The "&" keeps its meaning and stays.
  EXPECT_THAT(received, StartsWith("PUT /clans?name=%C3%96l%20&%2050%25 HTTP/1.1\r\n"));
  EXPECT_THAT(received, HasSubstr("\r\nZVKAuth: secret\r\nEmpty:\r\naccept-encoding: gzip\r\n"
                                  "Content-Type: application/json; charset=UTF-8\r\n"));
  // Seven characters: four for the empty line and three for the body. The length is given because
  // the body contains a zero byte, at which a plain literal would end.
  EXPECT_THAT(received, EndsWith(std::string("\r\n\r\n{\0}", 7)));

  Fetch({.method = "POST", .address = server.Address(), .content_type = "application/json"});
  received = server.LastRequest();
  // A POST without content still states its length, but names no content type, although the
  // request gave one.
  EXPECT_THAT(received, HasSubstr("\r\nContent-Length: 0\r\n"));
  EXPECT_THAT(received, Not(HasSubstr("Content-Type")));
}

TEST_F(HttpClientTest, ReadsHeadersInAnyCaseAndUnpacksTheBody) {
  // The length is stated because the data contains zero bytes, at which a string made from the
  // bare literal would stop.
  const std::string packed(
      "\x1f\x8b\x08\x00\x00\x00\x00\x00\x02\xff\x2b\xcd\x2b\x48\x4c\xce\x4e\x4d\x01\x00\x96\x62\x2f\xca\x08\x00\x00"
      "\x00",
      28);
  TestServer server(Always(Answer("201 Created\r\nETAG: \"1\"\r\nVia: a\r\nvia: b\r\nContent-Encoding: gzip", packed)));
  const Heard heard = Fetch({.address = server.Address(), .headers = {{"accept-encoding", "gzip"}}});
  const HttpResponse& response = heard.Response();
  EXPECT_EQ(response.response_code, 201);
  EXPECT_EQ(response.body, "unpacked");
  EXPECT_EQ(*response.headers.Find("ETag"), "\"1\"");
  // Repeated headers are joined in the order of their arrival, whatever case their names have.
  EXPECT_EQ(*response.headers.Find("Via"), "a, b");
  EXPECT_EQ(response.headers.Find("Age"), nullptr);
}

TEST_F(HttpClientTest, TellsFailuresApart) {
  // One way to fail and what the error must report. The status stays 0 where no valid answer
  // began. Method and address of the request are filled in by the loop below.
  struct Case {
    std::string name;
    HttpFailure failure;
    TestServer::Handler handler;
    WebRequest request = {};
    int status = 0;
    std::string body = {};
  };
  // Sends the given text and hangs up. With an empty text the connection closes without an answer.
  const auto once = [](std::string answer) {
    return [answer = std::move(answer)](Connection& connection) {
      connection.Send(answer);
      connection.Close();
    };
  };
  // Keeps the connection open without a word until the client gives up.
  const auto silent = [](Connection& connection) { connection.AwaitEnd(); };
  using enum HttpFailure;
  // An error still carries what had arrived: the cut off answer promises 9 bytes, delivers 4, and
  // reports status 200 with "half". An error page goes into the error and not into the requested
  // file. Six bytes against a limit of five count as not stored, and the body is then empty.
  const std::vector<Case> cases = {
      {"error page", ErrorStatus, Always(Answer("404 Not Found", "gone")), {}, 404, "gone"},
      {"error page, not file", ErrorStatus, Always(Answer("500 Oh", "{}")), {.file = folder_ / "page"}, 500, "{}"},
      {"no answer", NoAnswer, once("")},
      {"nonsense", NoAnswer, once("What?\r\n\r\n")},
      {"cut off", NoAnswer, once("HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf"), {}, 200, "half"},
      {"bad packing", NoAnswer, Always(Answer("200 OK\r\nContent-Encoding: gzip", "not packed")), {}, 200},
      {"out of time", NoAnswer, silent, {.time_limit = 50ms}},
      {"silence", NoAnswer, silent, {.stall_limit = 1s}},
      {"header of two lines", NoAnswer, Always(Answer("200 OK")), {.headers = {{"A", "b\r\nC: d"}}}},
      {"too large", NotStored, Always(Answer("200 OK", "123456")), {.size_limit = 5}, 200},
      {"impossible folder", NotStored, Always(Answer("200 OK", "text")), {.file = "/dev/null/file"}, 200},
  };
  for (const Case& test : cases) {
    SCOPED_TRACE(test.name);
    const TestServer server(test.handler);
    WebRequest request = test.request;
    request.method = "DELETE";
    request.address = server.Address("/x");
    const Heard heard = Fetch(request);
    ASSERT_TRUE(heard.error);
    EXPECT_THAT(heard.responses, IsEmpty());
    EXPECT_EQ(heard.error->failure, test.failure);
    EXPECT_EQ(heard.error->method, "DELETE");
    EXPECT_EQ(heard.error->address, server.Address("/x"));
    EXPECT_EQ(heard.error->response.response_code, test.status);
    EXPECT_EQ(heard.error->response.body, test.body);
    EXPECT_STRNE(heard.error->what(), "");
  }
  // None of the failures may have created the folder, not even the error page that was requested
  // as a file.
  EXPECT_FALSE(fs::exists(folder_));
}

TEST_F(HttpClientTest, GivesUpAnAnswerThatComesByteByByte) {
  // A byte every 20ms means the line is never silent for long, yet the million bytes would take
  // over five hours. The stall limit must therefore look at the pace and not just at pauses. Send
  // fails once the client has hung up, which ends the handler.
  const TestServer server([](Connection& connection) {
    connection.Send("HTTP/1.1 200 OK\r\nContent-Length: 1000000\r\n\r\n");
    while (connection.Send(" ")) std::this_thread::sleep_for(20ms);
  });
  const Heard heard = Fetch({.address = server.Address(), .stall_limit = 1s});
  ASSERT_TRUE(heard.error);
  EXPECT_EQ(heard.error->failure, HttpFailure::NoAnswer);
}

TEST_F(HttpClientTest, KeepsTheAnswerForAllSubscribersHoweverLate) {
  TestServer server(Always(Answer("200 OK", "kept")));
  const auto answers = client_->Send({.address = server.Address()});
  Subscriptions leaving;
  Listen(answers, leaving);
  const auto first = Listen(answers, subscriptions_);
  // One subscriber leaves while another stays, so the request must go on.
  leaving.Clear();
  // No frame has run yet, and answers are delivered only in frames.
  EXPECT_FALSE(first->HasEnded());
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return first->HasEnded(); }));
  const auto late = Listen(answers, subscriptions_);
  // The late subscriber is served during Subscribe itself, without another frame.
  EXPECT_EQ(late->Response().body, "kept");
  // This compares pointers: both subscribers hold the same response object and not equal copies.
  EXPECT_EQ(late->responses, first->responses);
}

TEST_F(HttpClientTest, SendsEvenIfNobodyListens) {
  std::latch asked(1);
  TestServer server([&](Connection& connection) {
    connection.Send(Answer("200 OK"));
    asked.count_down();
  });
  (void)client_->Send({.address = server.Address()});
  // Returns only if the request reached the server, although its observable was dropped at once
  // and no frame has run.
  asked.wait();
}

TEST_F(HttpClientTest, TellsProgressOnceAFrameUntilAllIsThere) {
  std::latch seen(1);
  TestServer server([&](Connection& connection) {
    connection.Send("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\n");
    connection.Send("1");
    // Holds back the rest until the test has seen the first report, so that 1 byte of 4 gives
    // exactly 0.25.
    seen.wait();
    connection.Send("234");
  });
  std::vector<double> progress;
  std::vector<std::uint64_t> frames;
  const auto heard = Send({.address = server.Address(), .on_progress = [&](double share) {
                             progress.push_back(share);
                             frames.push_back(loop_.Clock().FrameCount());
                           }});
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return !progress.empty(); }));
  EXPECT_THAT(progress, ElementsAre(0.25));
  seen.count_down();
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return heard->HasEnded(); }));
  EXPECT_EQ(progress.back(), 1);
  EXPECT_TRUE(std::is_sorted(progress.begin(), progress.end()));
  // No frame number appears twice in a row, so there was at most one report in each frame.
  EXPECT_EQ(std::adjacent_find(frames.begin(), frames.end()), frames.end());
}

TEST_F(HttpClientTest, TellsTheEndOfAnAnswerOfUnknownLength) {
  const TestServer server(Always("HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n1\r\nx\r\n0\r\n\r\n"));
  std::vector<double> progress;
  Fetch({.address = server.Address(), .on_progress = [&](double share) { progress.push_back(share); }});
  // Without a stated length no share can be worked out, so the single report is the 1 at the end.
  EXPECT_THAT(progress, ElementsAre(1));
}

TEST_F(HttpClientTest, AbortsWhenTheLastSubscriberLeaves) {
  std::latch ended(1);
  TestServer server([&](Connection& connection) {
    // Two of the four promised bytes, after which the server waits for the client to hang up.
    connection.Send("HTTP/1.1 200 OK\r\nContent-Length: 4\r\n\r\n12");
    connection.AwaitEnd();
    ended.count_down();
  });
  int progress_count = 0;
  const auto heard = Send({.address = server.Address(),
                           .file = folder_ / "aborted",
                           .on_progress = [&](double) { ++progress_count; },
                           .stall_limit = Duration::zero()});
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return progress_count > 0; }));
  // The download writes to the disc as it goes, so a partial file is already there.
  EXPECT_FALSE(fs::is_empty(folder_));
  subscriptions_.Clear();
  // Leaving must both close the connection and remove the partial file. try_wait does not block,
  // so frames go on running meanwhile.
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return ended.try_wait() && fs::is_empty(folder_); }));
  EXPECT_EQ(progress_count, 1);
  // Those who leave are told nothing more: no end, no error, and no further progress.
  EXPECT_FALSE(heard->HasEnded());
}

TEST_F(HttpClientTest, ReplacesAFileOnlyByACompleteDownload) {
  const fs::path file = folder_ / "deep" / "file";
  // The broken answer delivers one valid chunk and then nonsense where the next chunk size
  // belongs, so it fails after part of the content has been written.
  const TestServer server(
      ByPath({{"/first", Answer("200 OK", "first")},
              {"/broken", "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n4\r\nhalf\r\nnonsense"},
              {"/unchanged", Answer("304 Not Modified")},
              {"/empty", Answer("200 OK")}}));
  const auto download = [&](std::string_view path) { return Fetch({.address = server.Address(path), .file = file}); };
  // The content went into the file, so the body of the response stays empty. The folder "deep" did
  // not exist and was created on the way.
  EXPECT_EQ(download("/first").Response().body, "");
  EXPECT_EQ(ReadFile(file), "first");

  // A leftover under the name of a partial file must not get in the way of later downloads.
  std::ofstream(file.string() + ".part1") << "left behind by a program that was killed";
  EXPECT_TRUE(download("/broken").error);
  // An answer of 304 brings no content. It counts as a success but must not empty the file.
  EXPECT_EQ(download("/unchanged").Response().response_code, 304);
  EXPECT_EQ(ReadFile(file), "first");

  EXPECT_FALSE(download("/empty").error);
  EXPECT_EQ(ReadFile(file), "");
  // Just the file itself remains. Partial files are gone, including the leftover from above.
  EXPECT_EQ(std::distance(fs::directory_iterator(file.parent_path()), {}), 1);
}

TEST_F(HttpClientTest, TellsAFullDiscFromAllElse) {
  fs::create_directories(folder_);
  // Four bytes may sit in a buffer until the file is flushed or closed, while a megabyte fails
  // during the writing. Both must be reported.
  for (const std::size_t size : {4, 1 << 20}) {
    const TestServer server(Always(Answer("200 OK", std::string(size, 'x'))));
    // Writing to /dev/full fails as on a full disc. The link has the name that the client gives
    // its partial file, and this test depends on that name. It can be created again in the second
    // round only because the client removed it in the first.
    fs::create_symlink("/dev/full", folder_ / "file.part1");
    const Heard heard = Fetch({.address = server.Address(), .file = folder_ / "file"});
    ASSERT_TRUE(heard.error);
    EXPECT_EQ(heard.error->failure, HttpFailure::NoRoom);
    EXPECT_TRUE(fs::is_empty(folder_));
  }
}

TEST_F(HttpClientTest, AsksThisDeviceWithoutAProxy) {
  TestServer server(Always(Answer("200 OK")));
  // A request that went through this proxy would fail, so success shows that the local address was
  // asked directly.
  setenv("http_proxy", "http://127.0.0.1:1", 1);
  EXPECT_FALSE(Fetch({.address = server.Address()}).error);
  // The variable belongs to the whole process and would affect later tests.
  unsetenv("http_proxy");
}

TEST_F(HttpClientTest, ReadsFilesOfThisDevice) {
  fs::create_directories(folder_);
  // The name contains characters with a meaning in addresses: "%", "#", "?" and a space.
  const fs::path file = folder_ / "50% #1?.json";
  std::ofstream(file) << "{}";
  // A plain path is taken literally, absolute or relative. In a file address escapes are resolved,
  // so "%25" becomes "%" and "%23" becomes "#", while a space may stand as it is or as "%20".
  // Additional slashes at the front do no harm.
  for (const std::string& address :
       {file.string(), fs::relative(file).string(), "file://" + folder_.string() + "/50%25 %231%3F.json",
        "file:///" + folder_.string() + "/50%25%20%231%3F.json"}) {
    const Heard heard = Fetch({.address = address});
    EXPECT_EQ(heard.Response().response_code, 200) << address;
    EXPECT_EQ(heard.Response().body, "{}") << address;
  }
  // A folder, a missing file and an empty address all fail like a server that does not answer.
  for (const std::string& address : {folder_.string(), "file://" + folder_.string() + "/none", std::string()}) {
    const Heard heard = Fetch({.address = address});
    ASSERT_TRUE(heard.error) << address;
    EXPECT_EQ(heard.error->failure, HttpFailure::NoAnswer);
  }
}

TEST_F(HttpClientTest, KeepsSecretsFromOtherHostsWhenRedirected) {
  const TestServer other(Always(Answer("200 OK", "other host")));
  const std::string elsewhere = "\r\nLocation: " + other.Address();
  // The location "the same" is relative and contains a space: from "/found" it leads to
  // "/the%20same". The two paths below "elsewhere" lead to the second server, which differs only
  // in its port and still counts as another host.
  const TestServer server(ByPath({{"/found", Answer("302 Found\r\nLocation: the same", "moved")},
                                  {"/temporary", Answer("307 Temporary Redirect\r\nLocation: the same", "moved")},
                                  {"/found/elsewhere", Answer("302 Found" + elsewhere, "moved")},
                                  {"/temporary/elsewhere", Answer("307 Temporary Redirect" + elsewhere, "moved")},
                                  {"/the%20same", Answer("200 OK", "same host")}}));
  const auto post = [&](std::string_view path) {
    return Fetch({.method = "POST",
                  .address = server.Address(path),
                  .headers = {{"ZVKAuth", "token"}, {"accept-language", "de"}},
                  .body = "content"});
  };
  EXPECT_EQ(post("/found").Response().body, "same host");
  // After a 302 the POST becomes a GET without content. The token stays, because the host is the
  // same.
  EXPECT_THAT(server.LastRequest(), AllOf(StartsWith("GET /the"), HasSubstr("token"), Not(HasSubstr("content"))));
  EXPECT_EQ(post("/temporary").Response().body, "same host");
  // A 307 repeats the request as it was, with method and content.
  EXPECT_THAT(server.LastRequest(), AllOf(StartsWith("POST /the"), HasSubstr("token"), HasSubstr("content")));

  EXPECT_EQ(post("/found/elsewhere").Response().body, "other host");
  // On the way to another host the token is dropped, while a harmless header such as the language
  // is kept.
  EXPECT_THAT(other.LastRequest(), AllOf(StartsWith("GET /"), HasSubstr("language: de"), Not(HasSubstr("token"))));
  // A 307 would have to hand the content to the other host, so the request fails instead. The
  // count below shows that no second connection was made there.
  EXPECT_EQ(post("/temporary/elsewhere").error->failure, HttpFailure::NoAnswer);
  EXPECT_EQ(other.ConnectionCount(), 1);
}

TEST_F(HttpClientTest, FollowsRedirectsOnlyWhereTheyMayLead) {
  fs::create_directories(folder_);
  const fs::path file = folder_ / "private";
  std::ofstream(file) << "private";
  // The file exists and could be read, so the failure shows that a server cannot lead the client
  // to local files. The second location leads back to itself, and the client must give up at some
  // point.
  for (const std::string& location : {"file://" + file.string(), std::string("/again")}) {
    const TestServer server(Always(Answer("302 Found\r\nLocation: " + location)));
    const Heard heard = Fetch({.address = server.Address()});
    ASSERT_TRUE(heard.error) << location;
    EXPECT_EQ(heard.error->failure, HttpFailure::NoAnswer);
  }
}

TEST_F(HttpClientTest, NoRequestWaitsForAnotherAndTheNextOnesShareTheirConnections) {
  constexpr int many = 50;
  std::latch all_at_once(many);
  TestServer server([&](Connection& connection) {
    // The first answers are held until all 50 requests have arrived, so a client with a lower
    // limit on open connections would wait here forever. Later requests find the latch open and
    // pass.
    if (!all_at_once.try_wait()) all_at_once.arrive_and_wait();
    connection.Send(Answer("200 OK", connection.Request().substr(0, 8)));
  });
  std::vector<Shared<Heard>> all;
  // Numbers from 10 to 59 have two digits, so the first 8 characters of each request, such as "GET
  // /10 ", hold the whole number.
  for (int i = 10; i < 10 + many; ++i) all.push_back(Send({.address = server.Address("/" + std::to_string(i))}));
  for (int i = 10; i < 10 + many; ++i) {
    const auto& heard = all[i - 10];
    ASSERT_TRUE(RunFramesUntil(loop_, [&] { return heard->HasEnded(); }));
    EXPECT_EQ(heard->Response().body, "GET /" + std::to_string(i) + " ");
  }
  for (int i = 0; i < many; ++i) Fetch({.address = server.Address()});
  // The first 50 need a connection each. Of the 50 that follow one after another, fewer than 25
  // may open a new one.
  EXPECT_LT(server.ConnectionCount(), many + many / 2);
}

TEST_F(HttpClientTest, WhatDoesNotAnswerHoldsUpNothingThatComesAfterIt) {
  TestServer server([&](Connection& connection) {
    const bool answers = connection.Request().find("/sound") != std::string::npos;
    if (answers) connection.Send(Answer("200 OK"));
    if (!answers) connection.AwaitEnd();
  });
  std::vector<Shared<Heard>> silent;
  // Fifteen requests that get no answer stay open while the others are sent.
  for (int i = 0; i < 15; ++i) silent.push_back(Send({.address = server.Address("/silent")}));
  for (int i = 0; i < 2; ++i) EXPECT_EQ(Fetch({.address = server.Address("/sound")}).Response().response_code, 200);
  EXPECT_FALSE(silent.front()->HasEnded());
  // Closes the silent connections, so that the handlers return from AwaitEnd before the server is
  // destroyed.
  client_.reset();
}

// As when a phone changes networks: the server may have done what it was asked for.
TEST_F(HttpClientTest, SendsNothingTwiceThatChangesSomething) {
  for (const auto& [method, body] : {std::pair("POST", "{}"), {"POST", ""}, {"PUT", "{}"}, {"DELETE", ""}}) {
    std::atomic<int> count = 0;
    const TestServer server([&](Connection& connection) {
      // A GET is answered so that its connection stays open for the next request. Any other method
      // is counted and cut off without an answer, which leaves the client unsure whether it was
      // carried out.
      if (connection.Request().starts_with("GET")) {
        connection.Send(Answer("200 OK"));
      } else {
        ++count;
        connection.Close();
      }
    });
    Fetch({.address = server.Address()});  // leaves a connection that could be used again
    EXPECT_TRUE(Fetch({.method = method, .address = server.Address(), .body = body}).error);
    // Exactly one: the request arrived and was not repeated after the connection broke, even where
    // it had no content.
    EXPECT_EQ(count, 1) << method;
  }
}

TEST_F(HttpClientTest, EndsInSilenceWithAllThatIsOpen) {
  std::latch begun(2);
  TestServer server([&](Connection& connection) {
    const bool answers = connection.Request().find("/fast") != std::string::npos;
    if (answers) connection.Send(Answer("200 OK"));
    begun.count_down();
    if (!answers) connection.AwaitEnd();
  });
  const auto fast = Send({.address = server.Address("/fast")});
  const auto slow = Send({.address = server.Address("/slow")});
  // Both requests have reached the server, but no frame has run. The fast answer may be here
  // already without having been delivered.
  begun.wait();
  // Ends the client with one answer possibly undelivered and one connection still open.
  client_.reset();

  client_.emplace();
  // Besides checking the new client, this runs frames in which anything left over from the old one
  // would be delivered. The earlier subscribers must still have heard nothing.
  EXPECT_EQ(Fetch({.address = server.Address("/fast")}).Response().response_code, 200);
  EXPECT_FALSE(fast->HasEnded());
  EXPECT_FALSE(slow->HasEnded());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
