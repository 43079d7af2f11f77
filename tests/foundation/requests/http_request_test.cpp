/*
 * Sends requests to a test server and checks what comes back as a response or a RequestException,
 * and how exceptions turn into an ErrorDisplay. A request comes from the factory, is filled in
 * field by field and started with Do, which gives an observable of the response. The tests must
 * run frames of the main loop until the answer, the failure or the hang-up is seen.
 */
#include "foundation/requests/http_request.h"

#include <gmock/gmock.h>

#include "engine/container/bindings.h"
#include "engine/container/container.h"
#include "engine/loop/main_loop.h"
#include "engine/net/http_client.h"
#include "engine/reactive/timing.h"
#include "engine/storage/files.h"
#include "engine/text/format.h"
#include "foundation/requests/request_exception.h"
#include "support/frames.h"
#include "support/recording.h"
#include "support/temporary_folder.h"
#include "support/test_server.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

class HttpRequestTest : public testing::Test {
 protected:
  static Bindings MakeBindings() {
    Bindings bindings;
    bindings.Single<HttpClient>().As<IHttpClient>();
    bindings.PerRequest<HttpRequest>().As<IHttpRequest>();
    bindings.Single<HttpRequestFactory>();
    return bindings;
  }

  Shared<IHttpRequest> RequestTo(const TestServer& server) {
    const auto request = container_.Resolve<HttpRequestFactory>()->Create();
    request->uri = server.Address("/cards");
    return request;
  }

  // Turns the outcome of an exchange into plain control flow: frames run until it ends, then its
  // error is thrown again or its first value is returned as a copy.
  HttpResponse Finish(const Observable<Shared<const HttpResponse>>& exchange) {
    const Recording answer(exchange);
    EXPECT_TRUE(RunFramesUntil(loop_, [&] { return answer.HasEnded(); }));
    if (answer.error) std::rethrow_exception(answer.error);
    return *answer.values.at(0);
  }

  // If the request succeeds, an exception with the code "none" is returned, so that the caller's
  // checks fail with a readable difference. Exceptions of other types pass through.
  RequestException FailureOf(IHttpRequest& request) try {
    Finish(request.Do());
    return RequestException("it went well", "none");
  } catch (const RequestException& error) {
    return error;
  }

  MainLoop loop_;
  Container container_{MakeBindings()};
};

TEST_F(HttpRequestTest, IsSentAtOnceAsItWasAndOnlyABodyIsLabelled) {
  const TestServer server(Always(Answer("201 Created\r\nETag: 7", "no JSON")));
  const auto request = RequestTo(server);
  request->method = "POST";
  request->headers.Set("ZVKAuth", "token");
  request->body = "{}";
  const auto exchange = request->Do();
  // Do must have taken over what it sends, since clearing the request right away may not change
  // the exchange under way.
  static_cast<HttpRequest&>(*request).Reset();
  // Nobody has subscribed yet, so Do has to send by itself. Finish subscribes later and still gets
  // the answer.
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return !server.LastRequest().empty(); }));
  EXPECT_THAT(server.LastRequest(), AllOf(StartsWith("POST /cards "), HasSubstr("ZVKAuth: token"),
                                          HasSubstr(": application/json; charset=UTF-8\r\n"), EndsWith("\r\n\r\n{}")));
  const HttpResponse response = Finish(exchange);
  EXPECT_EQ(response.response_code, 201);
  EXPECT_EQ(*response.headers.Find("etag"), "7");
  EXPECT_EQ(response.body, "no JSON");

  // Only the address is set again after Reset, so the method is back to GET, and without a body
  // there is no content type.
  request->uri = server.Address();
  Finish(request->Do());
  EXPECT_THAT(server.LastRequest(), AllOf(StartsWith("GET / "), Not(HasSubstr("ZVKAuth")), Not(HasSubstr("json"))));
}

TEST_F(HttpRequestTest, AnErrorStatusFailsWithWhatTheBodyTells) {
  const struct {
    std::string body;
    // Params are kept as compact JSON of any kind: null gives the text "null", while missing
    // params give no value. A code that is missing or no string becomes server_not_reached, and an
    // instance beside it is dropped, but an empty string stays as the code.
    std::optional<std::string> code, instance, params;
    // Left empty, this stands for the ending that quotes the body. A code with text in it puts
    // code and instance there instead.
    std::string message_end = {};
  } cases[] = {
      {R"({"code":"x","errorInstanceId":"y","params":{ "a": 1 }})", "x", "y", R"({"a":1})", " (x - y)"},
      {R"({"code":"x","params":null})", "x", {}, "null", " (x - )"},
      {R"({"params":[1]})", "server_not_reached", {}, "[1]"},
      {R"({"code":{},"errorInstanceId":"y","params":2})", "server_not_reached", {}, "2"},
      {R"({"code":""})", "", {}, {}},
      {"<html>Bad gateway</html>", "server_not_reached", {}, {}},
      {"[]", "server_not_reached", {}, {}},
      {"", "server_not_reached", {}, {}},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.body);
    const TestServer server(Always(Answer("502 No", test.body)));
    const auto request = RequestTo(server);
    const RequestException error = FailureOf(*request);
    const std::string end = test.message_end.empty() ? " body='" + test.body + "'" : test.message_end;
    EXPECT_THAT(error.what(), EndsWith(" code=502" + request->uri + end));
    EXPECT_EQ(std::tie(error.method, error.url, error.http_response_code, error.is_http_error, error.is_network_error),
              std::tuple("GET", request->uri, 502, true, false));
    EXPECT_EQ(ErrorDisplay::FromException(std::make_exception_ptr(error)),
              (ErrorDisplay{test.instance, test.code, error.what(), test.params}));
  }
}

TEST_F(HttpRequestTest, AnAnswerThatIsCutOffIsANetworkErrorAndNotQuoted) {
  const TestServer server([](TestServer::Connection& connection) {
    // The header promises 99 bytes, but only 17 follow before the connection closes. They hold a
    // token, so the message must not repeat them.
    connection.Send("HTTP/1.1 200 OK\r\nContent-Length: 99\r\n\r\n{\"token\":\"secret\"");
    connection.Close();
  });
  const RequestException error = FailureOf(*RequestTo(server));
  EXPECT_TRUE(error.is_network_error && !error.is_http_error);
  EXPECT_EQ(error.error_code, "network_error");
  EXPECT_THAT(error.what(), EndsWith(" body=''"));
}

TEST_F(HttpRequestTest, AnAnswerForAFileIsThereOrTheRequestFailsWithoutACode) {
  const TemporaryFolder folder;
  const TestServer server(Always(Answer("200 OK", "picture")));
  const auto request = RequestTo(server);
  request->download_handler = folder.Path() / "card.png";
  double progress = 0;
  // The content goes to the file, so the body of the response stays empty.
  EXPECT_EQ(Finish(request->Do([&](double share) { progress = share; })).body, "");
  EXPECT_EQ(ReadFile(request->download_handler), "picture");
  EXPECT_EQ(progress, 1);

  // card.png is a file by now, so nothing can be written below it. That failure is local: neither
  // flag is set and there is no code.
  request->download_handler /= "below";
  const RequestException error = FailureOf(*request);
  EXPECT_EQ(error.error_code, std::nullopt);
  EXPECT_FALSE(error.is_network_error || error.is_http_error);
}

TEST_F(HttpRequestTest, WhoeverLeavesHangsUp) {
  std::atomic<bool> has_hung_up = false;
  // The server never answers and only notes when the other end closes.
  const TestServer server([&](TestServer::Connection& connection) {
    connection.AwaitEnd();
    has_hung_up = true;
  });
  Recording answer(RequestTo(server)->Do());
  ASSERT_TRUE(RunFramesUntil(loop_, [&] { return !server.LastRequest().empty(); }));
  // Disposing the subscription has to close the connection, and the recording then gets neither a
  // value nor an end.
  answer.subscription.Dispose();
  EXPECT_TRUE(RunFramesUntil(loop_, [&] { return has_hung_up.load(); }));
  EXPECT_FALSE(answer.HasEnded());
}

TEST(ErrorDisplay, OfOtherExceptionsHasOnlyTheirMessageUnlessThePlayerCanBeToldMore) {
  const auto code_of = [](const auto& error) {
    const ErrorDisplay display = ErrorDisplay::FromException(std::make_exception_ptr(error));
    // The expected display borrows the actual code, so this compares all but the code, which is
    // returned for the caller to check.
    EXPECT_EQ(display, (ErrorDisplay{.code = display.code, .description = error.what()}));
    return display.code.value_or("");
  };
  const auto unwritten = [](std::errc cause) {
    return std::filesystem::filesystem_error("cannot write", "tams.cfg", std::make_error_code(cause));
  };
  EXPECT_EQ(code_of(std::logic_error("odd")), "");
  EXPECT_EQ(code_of(unwritten(std::errc::is_a_directory)), "");
  EXPECT_EQ(code_of(unwritten(std::errc::no_space_on_device)), "device_full");
  EXPECT_EQ(code_of(TimeLimitError()), "network_error");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
