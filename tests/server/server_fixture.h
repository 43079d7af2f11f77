#pragma once

#include <list>

#include <gmock/gmock.h>

#include "engine/time/manual_time.h"
#include "server/local_server.h"
#include "support/api_client.h"

namespace OrvikGames::Tamsic {

// Real clients of the real local server, over the network of this device. Time moves only by hand.
class ServerFixture : public testing::Test {
 protected:
  ServerFixture() { Start(); }

  void Start(const std::filesystem::path& state_file = {}, int days_ahead = 0) {
    server_.reset();
    server_.emplace(BackendOptions{.state_file = state_file, .time = time_, .days_ahead = days_ahead});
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

  template <class Condition>
  void Until(Condition condition) {
    ASSERT_TRUE(RunFramesUntil(loop_, condition));
  }

  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  MainLoop loop_{time_};
  HttpClient http_;
  const TemporaryFolder folder_;
  std::optional<LocalServer> server_;
  std::list<ApiClient> clients_;
};

}  // namespace OrvikGames::Tamsic
