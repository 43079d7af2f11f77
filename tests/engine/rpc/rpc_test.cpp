/*
 * Runs an RpcServer and a Channel in one process and checks what a caller gets to see: answers,
 * statuses, the order of a stream, shutdown and security. Serve picks a behaviour by the method
 * name. Results arrive through observables, and Outcome turns each into a value or status that a
 * test can block on.
 */
#include <future>

#include <gmock/gmock.h>

#include "engine/reactive/reactive.h"
#include "engine/rpc/channel.h"
#include "engine/rpc/rpc_server.h"
#include "engine/text/errors.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::Pair;

// Subscribes at once, and waits when it is asked for the outcome.
template <class T>
class Outcome {
 public:
  explicit Outcome(const Observable<T>& stream)
      : subscription_(stream.Subscribe(
            [promise = promise_](const T& value) {
              promise->set_value({value, {}});
            },
            [promise = promise_](const std::exception_ptr& error) {
              // Errors are expected to be RpcExceptions; value() throws for another kind.
              promise->set_value({{}, ErrorAs<RpcException>(error).value().status});
            })) {}

  // Blocks until the stream has given a value or an error, and throws if it was an error. Status()
  // after a success gives a default status.
  T Value() const { return future_.get().first.value(); }
  RpcStatus Status() const { return future_.get().second; }

 private:
  using Result = std::pair<std::optional<T>, RpcStatus>;
  // The callbacks share the promise, so one that comes late still finds it. It can be set once, so
  // the stream must not give more than one value.
  const Shared<std::promise<Result>> promise_ = std::make_shared<std::promise<Result>>();
  const std::shared_future<Result> future_ = promise_->get_future();
  // Declared last, because its initialiser already uses promise_.
  const Subscription subscription_;
};

void Serve(const ServerCall& call) {
  // Returns without Finish, so the stream stays open until one side goes away.
  if (call.Method() == "/t/Open") return call.SendHeaders();
  if (call.Method() == "/t/Refuse") return call.Finish({RpcCode::NotFound, "Gone", {{"why", "because"}}});
  if (call.Method() == "/t/Throw") throw std::runtime_error("A handler has failed.");
  if (call.Method() == "/t/Echo") call.Write(call.Request());
  if (call.Method() == "/t/Count") {
    for (int number = 0; number < 200; ++number) call.Write(std::to_string(number));
  }
  call.Finish();
  // Must have no effect after Finish: the tests for Echo and Count would otherwise see one message
  // too many.
  call.Write("too late");
}

class RpcTest : public testing::Test {
 protected:
  // Port 0 lets the system choose a free port, which port_ then reads, so the order of these
  // members matters. Optional so that a test can take the server away and put another in its
  // place.
  std::optional<RpcServer> server_{std::in_place, 0, &Serve};
  const int port_ = server_->Port();
  Channel channel_{"127.0.0.1", port_, Channel::Security::None};
};

TEST_F(RpcTest, ACallIsAnsweredOrFailsWithItsStatusAndTrailers) {
  Outcome(channel_.Connect()).Value();
  for (const std::string& request : {std::string(), std::string(1'000'000, '\0')}) {
    // Compared inside EXPECT_TRUE, so that a mismatch does not print a million characters.
    EXPECT_TRUE(Outcome(channel_.Call("/t/Echo", request)).Value() == request);
  }
  EXPECT_THAT(Outcome(channel_.Call("/t/Refuse", "")).Status(),
              testing::FieldsAre(RpcCode::NotFound, "Gone", ElementsAre(Pair("why", "because"))));
  EXPECT_EQ(Outcome(channel_.Call("/t/Throw", "")).Status().code, RpcCode::Internal);
  // Serve finishes this call without having written an answer, which counts as a failure for a
  // call that expects one.
  EXPECT_EQ(Outcome(channel_.Call("/t/Nothing", "")).Status().code, RpcCode::Internal);
}

TEST_F(RpcTest, AStreamKeepsItsOrderAndTellsARefusalOnlyWhenItIsRead) {
  const auto numbers = channel_.Open("/t/Count", "");
  for (int number = 0; number < 200; ++number) ASSERT_EQ(Outcome(numbers->Next()).Value(), std::to_string(number));
  // Reading past the end gives an empty value, and does so again when it is repeated.
  for (int again = 0; again < 2; ++again) EXPECT_EQ(Outcome(numbers->Next()).Value(), std::nullopt);

  const auto refused = channel_.Open("/t/Refuse", "");
  // The headers arrive without an error although the call was refused; the status comes with the
  // first read.
  Outcome(refused->Headers()).Value();
  EXPECT_EQ(Outcome(refused->Next()).Status().code, RpcCode::NotFound);
}

TEST_F(RpcTest, AShutdownEndsAllThatWaitsAndAllThatComesLater) {
  const auto stream = channel_.Open("/t/Open", "");
  Outcome(stream->Headers()).Value();
  // Outcome subscribes as it is made, so this read is already waiting when the channel shuts down.
  const Outcome read(stream->Next());
  channel_.Shutdown();
  EXPECT_EQ(read.Status().code, RpcCode::Unavailable);
  EXPECT_EQ(Outcome(channel_.Call("/t/Echo", "")).Status().code, RpcCode::Unavailable);
  EXPECT_EQ(Outcome(channel_.Connect()).Status().code, RpcCode::Unavailable);
}

TEST_F(RpcTest, AServerThatGoesIsUnavailableAndOnlyThenLeavesItsPortToAnother) {
  EXPECT_THROW(RpcServer(port_, &Serve), std::runtime_error);
  const auto stream = channel_.Open("/t/Open", "");
  Outcome(stream->Headers()).Value();
  server_.reset();
  EXPECT_EQ(Outcome(stream->Next()).Status().code, RpcCode::Unavailable);

  server_.emplace(port_, &Serve);
  Channel anew("127.0.0.1", port_, Channel::Security::None);
  EXPECT_EQ(Outcome(anew.Call("/t/Echo", "back")).Value(), "back");
}

TEST_F(RpcTest, AChannelThatWantsTlsDoesNotTalkInPlainText) {
  std::atomic<int> complaints = 0;
  // Declared after the counter and before the channel: the channel goes first, and the listener is
  // gone before the counter it refers to.
  const Subscription listening =
      ListenToRpcLog([&](LogLevel level, std::string_view) { complaints += level == LogLevel::Error; });
  Channel secure("127.0.0.1", port_, Channel::Security::Tls);
  EXPECT_EQ(Outcome(secure.Call("/t/Echo", "secret")).Status().code, RpcCode::Unavailable);
  EXPECT_GT(complaints, 0);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
