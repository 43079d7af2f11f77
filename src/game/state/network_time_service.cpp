#include "network_time_service.h"

#include <algorithm>
#include <cstdint>

#include "engine/loop/clock.h"
#include "engine/net/udp.h"
#include "engine/reactive/reactive.h"
#include "engine/text/guid.h"
#include "foundation/config/i_config_service.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration refresh_period = 5min;

struct TimeServer {
  std::string host;  // without one, nobody is asked
  int port = 123;

  static void Describe(Fields<TimeServer>& fields) { fields("host", &TimeServer::host)("port", &TimeServer::port); }
};

// A packet, and where its time stamps lie; see RFC 4330.
constexpr std::size_t packet_size = 48, stamp_size = 8;
constexpr std::size_t originate_stamp = 24, receive_stamp = 32, transmit_stamp = 40;

// The server only repeats the client's stamp, so a random one tells its answer from a forged or a late one.
std::string NewQuestion() {
  std::string question(transmit_stamp, '\0');
  question.front() = 0b00'100'011;  // a client of version 4
  return question + NewGuid().substr(0, stamp_size);
}

bool Answers(std::string_view answer, std::string_view question) {
  if (answer.size() < packet_size) return false;
  const int leap = (answer[0] >> 6) & 0b11, mode = answer[0] & 0b111, stratum = answer[1];
  const bool is_from_server = mode == 4, knows_the_time = leap != 3 && stratum >= 1 && stratum <= 15;
  return is_from_server && knows_the_time &&
         answer.substr(originate_stamp, stamp_size) == question.substr(transmit_stamp);
}

Instant StampAt(std::string_view packet, std::size_t place) {
  std::uint64_t stamp = 0;
  for (const char byte : packet.substr(place, stamp_size)) stamp = stamp << 8 | static_cast<unsigned char>(byte);
  // The seconds count from 1900 and overflow in 2036. Counted from 1970 in the same 32 bits, they last until 2106.
  const auto unix_seconds = static_cast<std::uint32_t>((stamp >> 32) - 2'208'988'800);
  return Instant::FromUnixSeconds(unix_seconds) + FromSeconds(static_cast<std::uint32_t>(stamp) * 0x1p-32);
}

// Yields the time at which its answer arrives.
Observable<Instant> AskForTime(const TimeServer& server, const ITimeSource& time) {
  if (server.host.empty()) return Empty<Instant>();
  const std::string question = NewQuestion();
  const auto time_now = [&time, asked_at = time.Elapsed()](const std::string& answer) {
    const Instant received = StampAt(answer, receive_stamp), sent = StampAt(answer, transmit_stamp);
    const Duration on_the_way = time.Elapsed() - asked_at - (sent - received);
    return sent + std::max(on_the_way, Duration::zero()) / 2;
  };
  return QueryUdp(server.host, static_cast<std::uint16_t>(server.port), question) |
         Filter([question](const std::string& answer) { return Answers(answer, question); }) | Map(time_now);
}

}  // namespace

void NetworkTimeService::OnInitialise() {
  SetDate(clock_->Source().Now());
  timer_.SubscribeTo(Interval(refresh_period) | StartWith(Unit()), [this] { Query(); });
}

void NetworkTimeService::Refresh() {
  is_server_time_ = false;
  Query();
}

void NetworkTimeService::Dispose() {
  timer_.Dispose();
  query_.Dispose();
}

void NetworkTimeService::Query() {
  const auto correct = [this](Instant date) {
    SetDate(date);
    is_server_time_ = true;
  };
  const auto time = config_->GetConfig<TimeServer>("/networkTime") | First() |
                    FlatMap([this](const TimeServer& server) { return AskForTime(server, clock_->Source()); });
  query_.SubscribeTo(time, correct, [](const std::exception_ptr&) {});
}

void NetworkTimeService::SetDate(Instant date) {
  ntp_date_ = date;
  update_time_ = clock_->Source().Elapsed();
}

}  // namespace OrvikGames::Tamsic
