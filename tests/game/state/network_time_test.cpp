/*
 * Checks the game's clock, which runs on from the device's time and is corrected by a time server.
 * The test plays that server on a local UDP port. Answer replies to one question, spoiled if asked
 * to, and moves the manual clock by the time on the way, so the dates can be compared exactly.
 */
#include "game/state/network_time_service.h"
#include "support/game_state_test.h"
#include "support/udp_port.h"

namespace OrvikGames::Tamsic {
namespace {

// Beyond the year in which the protocol's seconds overflow.
const Instant server_time = Instant::Parse("2040-01-01T00:00:00.5Z");

class NetworkTimeTest : public GameStateTest {
 protected:
  NetworkTimeTest() {
    layers.SetOverrides({Format(R"({{"networkTime":{{"host":"127.0.0.1","port":{0}}}}})", server_.Number())});
    services.Inject(service_);
  }

  // The answer arrives within the call, after this time on the way.
  void Answer(Duration round_trip, const std::function<void(std::string& packet)>& spoil = nullptr) {
    server_.Answer([&](const std::string& question) {
      const std::string stamp("\x07\x54\xFD\x00\x80\0\0\0", 8);
      // The last 8 bytes of the question come back at offset 24, by which the service knows its
      // own answer; 24 + 8 + two stamps of 8 make the full 48.
      std::string packet = "\x24\x02" + std::string(22, '\0') + question.substr(40) + stamp + stamp;
      if (spoil) spoil(packet);
      time_->Advance(round_trip);
      return packet;
    });
    const std::size_t waiting = loop_.WaitingCount();
    ASSERT_TRUE(RunFramesUntil(loop_, [&] { return loop_.WaitingCount() < waiting; }));
  }

  const UdpPort server_;
  NetworkTimeService service_;
};

TEST_F(NetworkTimeTest, ItRunsOnFromTheDeviceThenFromTheServerWhateverThePlayerSets) {
  const Instant start = time_->Now();
  time_->SetNow(start + 24h);
  EXPECT_EQ(service_.Date(), start);
  EXPECT_FALSE(service_.IsServerTime());

  Answer(2s);
  Pass(10s);
  // Half of the 2 s round trip counts as the way back, so 1 s + 10 s.
  EXPECT_EQ(service_.Date(), server_time + 11s);
  EXPECT_TRUE(service_.IsServerTime());

  Pass(5min);
  // No Refresh is called: within the five minutes the service has asked again by itself.
  Answer(0s);
  EXPECT_EQ(service_.Date(), server_time);
}

TEST_F(NetworkTimeTest, AnAnswerThatIsNoneLeavesTheLastCorrection) {
  Answer(0s);
  const std::function<void(std::string&)> faults[] = {
      [](std::string& packet) { packet.resize(47); },
      [](std::string& packet) { packet[0] = '\x23'; },  // from a client
      [](std::string& packet) { packet[0] = '\xE4'; },  // its own clock is not set
      [](std::string& packet) { packet[1] = 0; },  // a refusal
      [](std::string& packet) { ++packet[24]; },  // to another question
  };
  Instant expected = server_time;
  for (const auto& fault : faults) {
    service_.Refresh();
    Answer(1s, fault);
    EXPECT_FALSE(service_.IsServerTime());
    // The old correction runs on: server_time + 1 s after the first fault, + 5 s after the fifth.
    EXPECT_EQ(service_.Date(), expected = expected + 1s);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
