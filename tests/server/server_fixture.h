/*
 * Starts a server inside the test and lets signed-in clients call it over HTTP, on one clock that
 * the test moves. A call goes from a client's api through http_ to server_, while Book() reaches
 * the same backend from within, without a request. Start can be called again in mid-test, to
 * restart on a saved state or with other options; clients made before are then sent to the new
 * server.
 */
#pragma once

#include <list>

#include <gmock/gmock.h>

#include "engine/time/manual_time.h"
#include "server/local_server.h"
#include "support/api_client.h"

namespace OrvikGames::Tamsic {

inline constexpr Duration day = std::chrono::hours(24);
inline constexpr auto none = std::nullopt;

// Real clients of the real local server, over the network of this device. Time moves only by hand.
class ServerFixture : public testing::Test {
 protected:
  ServerFixture() { Start(); }

  void Start(const std::filesystem::path& state_file = {}, int days_ahead = 0) {
    server_.reset();
    server_.emplace(BackendOptions{.state_file = state_file, .time = time_, .days_ahead = days_ahead});
    // References to clients that a test already holds stay of use after a restart, as each client
    // learns the new address.
    for (const ApiClient& client : clients_) client.provider.SetAPIRoot(server_->Address());
  }

  ApiClient& Connect() {
    clients_.emplace_back(http_).provider.SetAPIRoot(server_->Address());
    return clients_.back();
  }
  ApiClient& ClientOf(std::string_view player) {
    ApiClient& client = Connect();
    Await(client.provider.Login(LocalPlayers::TokenOf(player), std::nullopt));
    return client;
  }
  ITamsicApi& As(std::string_view player) { return ClientOf(player).api; }

  PlayerProfile ProfileOf(ITamsicApi& api) {
    return PlayerProfile::FromRaw(ProfileType::Fetched, Await(api.Player().Profile({})), time_->Now());
  }
  // What the feed of changes has told since the offset, which moves on.
  static std::vector<PlayerChangeType> NewsOf(ITamsicApi& api, int& offset) {
    std::vector<PlayerChangeType> types;
    // Without an offset the feed tells at once where it ends. Fetching stops there, because a call
    // at the end itself would be held until something changes.
    for (const int end = *Await(api.Player().PlayerChanges({})).next; offset < end;) {
      const auto change = PlayerChangeResponse::FromRaw(Await(api.Player().PlayerChanges(offset)));
      types.push_back(change.type);
      offset = *change.next;
    }
    return types;
  }
  // The pending events, which are cleared with this.
  std::vector<Shared<const Event>> TakeEvents(ITamsicApi& api) {
    const std::vector<Shared<const Event>> events = ProfileOf(api).events;
    std::string ids = "unknown";
    for (const auto& event : events) ids += "," + event->id;
    Await(api.Player().ClearEvents({ids}));
    return events;
  }
  AwardItemsEvent TakeAward(ITamsicApi& api) {
    const auto events = TakeEvents(api);
    EXPECT_EQ(events.size(), 1u);
    return dynamic_cast<const AwardItemsEvent&>(*events.at(0));
  }

  // The backend as the battle server sees it.
  IMatchBook& Book() { return server_->GetBackend(); }
  BattleRecord RecordOf(const FindMatchResponse& match) { return Book().FindMatch(match.join_token).value(); }
  BattleSetup SetupOf(const FindMatchResponse& match) { return RecordOf(match).setup; }

  // With two of the enemy's bodyguards dead. Settling again must bring nothing more.
  TeamEndPayload Finish(const FindMatchResponse& match, bool is_won) {
    BattleEndState end = {is_won ? 0 : 1};
    for (const BattleSide& side : SetupOf(match).sides) {
      std::vector<CardEnd>& cards = end.teams.emplace_back().cards;
      // The size before the card is added is its index, so cards 1 and 2 of both sides get the
      // flag and card 0 does not.
      for (const CardOverride& card : side.deck) cards.push_back({card.id, cards.size() == 1 || cards.size() == 2});
    }
    const BattleEndPayload payload = Book().Settle(match.join_token, end);
    EXPECT_TRUE(Book().Settle(match.join_token, end) == payload);
    return payload.team_end_payloads.at(0);
  }

  template <class Condition>
  void Until(Condition condition) {
    ASSERT_TRUE(RunFramesUntil(loop_, condition));
  }

  // Destruction runs from the last member to the first: the clients, then the server, then the
  // folder with its state file, and the loop and the clock at the end.
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  HttpClient http_;
  const TemporaryFolder folder_;
  std::optional<LocalServer> server_;
  // A list, because Connect hands out references that must outlast later additions.
  std::list<ApiClient> clients_;
};

}  // namespace OrvikGames::Tamsic
