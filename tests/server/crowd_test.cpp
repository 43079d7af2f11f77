/*
 * Puts the server under crowds of connections and odd requests, over plain sockets that can do
 * what a well-behaved client would not: stop halfway, never read, or send several requests at
 * once. A test gets a connection from Call, writes with Say and reads whole answers with Hear.
 * Connections stay open until the test ends, so the silent ones go on taking up room. HeldCalls
 * tells when the server has really begun or ceased to wait for somebody, and has to be awaited
 * before the next step counts on it.
 */
#include <arpa/inet.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/text/format.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

constexpr char question[] = "GET / HTTP/1.1\r\nHost: localhost\r\n\r\n";

// One connection, whose client says what the test wants, and waits for the server no longer than anything should take.
class Caller {
 public:
  explicit Caller(const std::string& address) : socket_(socket(AF_INET, SOCK_STREAM, 0)) {
    // The port is what follows the last colon, so "localhost:8080" gives 8080, and a colon further
    // ahead does no harm.
    const int port = std::stoi(address.substr(address.rfind(':') + 1));
    const sockaddr_in place = {
        .sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    const timeval patience = {.tv_sec = 60, .tv_usec = 0};
    setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    EXPECT_EQ(connect(socket_, reinterpret_cast<const sockaddr*>(&place), sizeof place), 0);
  }
  // A copy would close the same socket a second time.
  Caller(const Caller&) = delete;
  ~Caller() { close(socket_); }

  Caller& Say(std::string_view bytes) {
    // Without MSG_NOSIGNAL, writing to a connection that the server has closed would end the whole
    // test process with SIGPIPE.
    EXPECT_EQ(send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL), std::ssize(bytes));
    return *this;
  }
  // The next whole answer, or what has come of it before the server has hung up.
  std::string Hear() {
    constexpr std::string_view length = "Content-Length: ";
    for (;;) {
      const std::size_t head = heard_.find("\r\n\r\n"), place = heard_.find(length);
      if (head != heard_.npos) {
        // The 4 is the blank line after the head. With the head ending at 80 and a length of 20,
        // the answer has 80 + 4 + 20 = 104 bytes; what lies beyond them stays in heard_ for the
        // next call.
        const std::size_t size = head + 4 + std::stoul(heard_.substr(place + length.size()));
        if (heard_.size() >= size) return std::exchange(heard_, heard_.substr(size)).substr(0, size);
      }
      char bytes[4096];
      const auto count = recv(socket_, bytes, sizeof bytes, 0);
      // Zero means that the server has hung up, less than zero an error or that the 60 seconds are
      // over.
      if (count <= 0) return std::exchange(heard_, "");
      heard_.append(bytes, count);
    }
  }

 private:
  const int socket_;
  std::string heard_;
};

class CrowdTest : public ServerFixture {
 protected:
  // Both ends of all connections are in this process.
  void SetUp() override {
    rlimit limit = {};
    getrlimit(RLIMIT_NOFILE, &limit);
    // The 2200 strangers of one test alone need 4400 files, two for each connection. If the hard
    // limit is below 5000, setrlimit fails and the test is skipped.
    limit.rlim_cur = std::max<rlim_t>(limit.rlim_cur, 5000);
    if (setrlimit(RLIMIT_NOFILE, &limit) < 0) GTEST_SKIP() << "This process may not open so many files.";
  }

  Caller& Call() { return callers_.emplace_back(server_->Address()); }

  // A list, as callers can be neither copied nor moved, and the tests keep references to them
  // while more are added.
  std::list<Caller> callers_;
};

TEST_F(CrowdTest, AHundredClientsWaitForNewsAmongStrangers) {
  constexpr int clients = 100;
  std::vector<Caller*> feeds;
  for (int i = 0; i < clients; ++i) {
    // Beside each, one says nothing, one only a half, and one does not listen.
    Call();
    Call().Say("POST /players/v4/me/login HTTP/1.1\r\nContent-Le");
    Call().Say(question);
    Caller& feed = *feeds.emplace_back(&Call());
    feed.Say("POST /players/v4/me/login HTTP/1.1\r\nHost: localhost\r\nContent-Length: 2\r\n\r\n{}");
    const std::string login = feed.Hear();
    // The text begins with the blank line before the body, which JSON skips as white space.
    const auto session = FromJsonText<PlayerLoginResponse>(login.substr(login.find("\r\n\r\n")));
    feed.Say(Format("GET /players/v4/me/changes?offset=0 HTTP/1.1\r\nHost: localhost\r\nZVKAuth: {0}\r\n\r\n",
                    session.session_ticket));
  }
  // All feeds have to be waiting before the packs are given, so that one change is seen to wake
  // all 100.
  Until([&] { return server_->HeldCalls() == clients; });
  EXPECT_THAT(Call().Say(question).Hear(), HasSubstr(R"("cluster":"local")"));

  server_->GetBackend().Take(Shortcut::GivePacks);
  for (Caller* const feed : feeds) EXPECT_THAT(feed->Hear(), HasSubstr(R"("next":1)"));
  EXPECT_EQ(server_->HeldCalls(), 0);
}

TEST_F(CrowdTest, WhoeverHasBeenQuietForLongestMakesRoom) {
  constexpr int strangers = 2200;
  ITamsicApi& api = As("past");
  const Recording feed(api.Player().PlayerChanges(0));
  // The feed is older than all strangers and just as silent, but the server owes it an answer. It
  // has to outlast them, while the first stranger is hung up on.
  Until([&] { return server_->HeldCalls() == 1; });
  for (int i = 0; i < strangers; ++i) Call();
  EXPECT_EQ(callers_.front().Hear(), "");
  EXPECT_THAT(callers_.back().Say(question).Hear(), StartsWith("HTTP/1.1 200"));
  Await(api.Player().ChangeName({"Still there"}));
  Until([&] { return feed.is_completed; });
}

TEST_F(CrowdTest, WhoeverReadsNothingHarmsNobody) {
  std::string questions;
  for (int i = 0; i < 500; ++i) questions += "GET /data/v1/card-database HTTP/1.1\r\nHost: localhost\r\n\r\n";
  Call().Say(questions);
  EXPECT_THAT(Call().Say(question).Hear(), StartsWith("HTTP/1.1 200"));
  // Stopping the server must not wait for the answers that nobody reads.
  server_.reset();
}

TEST_F(CrowdTest, WhoeverHangsUpIsNotWaitedForAnyLonger) {
  ITamsicApi& api = As("past");
  const Subscription slow = server_->SwitchOn({Fault::Slow, "/channel"});
  std::optional<Recording<PlayerChangeRawResponse>> feed(api.Player().PlayerChanges(0));
  std::optional<Recording<GetChannelResponse>> channel(api.Clans().GetChannel());
  Until([&] { return server_->HeldCalls() == 2; });
  // Dropping a recording ends its call. Neither would be answered by itself now: the feed has no
  // news, and the channel is slowed down.
  feed.reset();
  channel.reset();
  Until([&] { return server_->HeldCalls() == 0; });
}

TEST_F(CrowdTest, TakesRequestsAsTheyCome) {
  const std::string closing = "GET / HTTP/1.1\r\nHost: localhost\r\nConnection: close\r\n\r\n";
  const auto is_answer = AllOf(StartsWith("HTTP/1.1 200"), EndsWith("}"));

  Caller& slow = Call();
  // The string leaves out the zero that ends the array, which would otherwise be sent as well.
  for (const char letter : std::string(question)) slow.Say({&letter, 1});
  EXPECT_THAT(slow.Hear(), is_answer);

  // Three requests in one piece, but the second asks to close. So two answers come, and the third
  // request gets none.
  Caller& hasty = Call().Say(question + closing + question);
  EXPECT_THAT(hasty.Hear(), is_answer);
  EXPECT_THAT(hasty.Hear(), is_answer);
  EXPECT_EQ(hasty.Hear(), "");
}

TEST_F(CrowdTest, RefusesWhatItCannotReadAndHangsUp) {
  const std::string begin = "POST / HTTP/1.1\r\n";
  const std::pair<std::string, int> cases[] = {
      {"hello\r\n\r\n", 400},
      {"\r\n\r\n", 400},
      {"GET http://cards.example/ HTTP/1.1\r\n\r\n", 400},
      {begin + "no header\r\n\r\n", 400},
      {begin + "Content-Length: -1\r\n\r\n", 400},
      {begin + "Content-Length: 99999999\r\n\r\n", 413},
      {begin + "Transfer-Encoding: chunked\r\n\r\n", 411},
      {begin + "Long: " + std::string(100'000, 'a'), 431},
  };
  // The status has to come from the head alone: the body of 99999999 bytes is never sent, and the
  // head with 100'000 letters never ends. The second Hear shows that nothing follows the refusal.
  for (const auto& [request, status] : cases) {
    Caller& caller = Call().Say(request);
    EXPECT_THAT(caller.Hear(), StartsWith(Format("HTTP/1.1 {0} ", status))) << request.substr(0, 60);
    EXPECT_EQ(caller.Hear(), "");
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
