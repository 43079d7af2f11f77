#pragma once

#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "api/records/matchmaking.h"
#include "api/records/player_profile.h"
#include "app/game.h"
#include "app/local_cluster.h"
#include "battle/connection/i_battle_service.h"
#include "engine/devgui/dev_gui.h"
#include "engine/draw/screen.h"
#include "engine/scene/stage.h"
#include "engine/storage/files.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/menu/i_battle_screen_service.h"
#include "game/state/battle_start_options.h"
#include "game/state/game_state_repository.h"
#include "support/recording.h"
#include "support/stage_test.h"

#include "watched_http.h"

namespace OrvikGames::Tamsic {

// The whole client, with its log on, so that an error there fails the test.
class GameTest : public testing::Test {
 protected:
  // Ends the client that runs, if any. Its files stay.
  void Launch(GameOptions options = {}, const std::filesystem::path& content = {}) {
    std::vector<std::string>& overrides = options.config_overrides.documents;
    overrides.insert(overrides.begin(),
                     R"({"debug":true,"networkTime":{"host":""},"inAppMessages":{"isEnabled":false},
                         "defaultBattleMode":{"defaultBattleModes":[{"maxRank":99,"battleMode":"Casual"}]}})");
    options.is_unattended = !is_attended_;
    client_.reset();
    GameDefinition game = TamsicGame(std::move(options));
    game.install = [this, install = game.install](Installation& installation) {
      install(installation);
      installation.Single<WatchedHttp>().As<IHttpClient, WatchedHttp>();
      if (install_) install_(installation);
    };
    client_.emplace(std::move(game), DriverOptions{.size = {270, 480},
                                                   .data_folder = home_.Path(),
                                                   .content_folder = content,
                                                   .waits_for_others = [this] { return IsServerAtWork(); }});
    client_->Tolerate("player_changed_timeout");
    // The client's clock runs far ahead of the real one, so a battle's server may seem slow; it is then tried again.
    client_->Tolerate("TimeLimitError");
    // The network has but the real clock, on which a busy machine may take minutes for a long walk: then the feed of
    // changes seems to have stalled, and is asked again.
    client_->Tolerate("transferred the last 300 seconds");
    client_->Tolerate("Failed to load asset cache manifest. Error: There is no file");
  }

  // As far as the services, before the first call to the backend.
  void LaunchAndHold(GameOptions options = {}) {
    Launch(std::move(options));
    client_->StepUntil([&] { return client_->Get<Scenes>().Find("Entry"); });
  }

  void LaunchIntoMenu(GameOptions options = {}) {
    Launch(std::move(options));
    Reach("To war");
  }

  // The newest, which the screens may not show yet.
  Shared<const PlayerProfile> Profile() const {
    return *PresentValue(client_->Get<GameStateRepository>().LatestPlayerProfile());
  }

  bool Shows(const std::string& text) const { return std::ranges::count(client_->Texts(), text) > 0; }

  void Reach(const std::string& text) {
    client_->StepUntil([&] { return Shows(text) && !client_->IsShown("loadingScreen"); });
    client_->Step(3);
  }

  // A failure with this title or message, once the player has read it.
  void DismissError(const std::string& text) {
    Reach(text);
    client_->Click("Continue");
    client_->StepUntil([&] { return !Shows(text); });
    client_->TakeErrors();
  }

  // All that comes of a victory, without the battle.
  void Win(const Observable<FindMatchResponse>& search) {
    const Recording matches(search);
    client_->StepUntil([&] { return matches.HasEnded(); }, 30s);
    Settle(matches.values.at(0).join_token);
  }

  // The player wins, and all enemies fall.
  void Settle(const std::string& token) {
    const BattleRecord match = Server().FindMatch(token).value();
    BattleEndState end;
    for (const BattleSide& side : match.setup.sides) {
      std::vector<CardEnd>& cards = end.teams.emplace_back().cards;
      for (const CardOverride& card : side.deck) cards.push_back({card.id, &side != &match.setup.sides.front()});
    }
    Server().Settle(token, end);
  }

  // On the page of battles. It begins with casual ones.
  void TurnTo(BattleMode mode) {
    client_->Get<IBattleScreenService>().ScrollToBattleMode(mode, /*instant=*/true);
    client_->StepFor(500ms);
  }

  // The battle pass offers itself whenever there is something new in it.
  void DeclineOffer() {
    if (!client_->IsShown("BattlepassUpsellPopup")) return;
    client_->Back();
    client_->StepFor(1s);
  }

  // From the menu, with the deck that the player has.
  void GoToBattle() {
    client_->Click("To war");
    client_->StepUntil([&] { return client_->IsShown("DeckSummary") && client_->IsUsable("deployButton"); });
    client_->StepFor(500ms);
    client_->Click("deployButton");
  }

  void ReachBattle() {
    client_->StepUntil([&] { return client_->IsShown("playerTeam") && !client_->IsShown("loadingScreen"); });
  }

  void LeaveBattle() {
    client_->Get<IBattleService>().Disconnect();
    Reach("To war");
  }

  // A battle whose server never answers, until the player has enough of it.
  static Shared<BattleStartOptions> SilentBattle() {
    const auto options = std::make_shared<BattleStartOptions>();
    options->find_match_response = {.server = "127.0.0.1", .version = "2", .grpc_port = 1, .grpc_insecure = true};
    return options;
  }

  std::vector<std::string> OpenScenes() const {
    std::vector<std::string> names;
    for (const SceneObject* const top : client_->Get<Stage>().Tops()) names.push_back(top->Name());
    return {names.begin() + 1, names.end()};
  }

  // Opens the cheats, or closes them.
  void ToggleCheats() {
    client_->PressKey({Key::F12});
    client_->StepFor(300ms);
  }
  // There are more than fit on the screen, so the wheel brings this one into sight.
  void ClickCheat(std::string_view label) {
    const Rect window = client_->Get<const Screen>().Area();
    const auto place = [&] {
      const auto found = client_->Get<DevGui>().Find(label);
      if (!found) throw DriverError(Format("There is no cheat '{0}'.", label));
      return found->Centre();
    };
    const auto comes_into_sight = [&] {
      if (window.Contains(place())) return true;
      client_->Get<Input>().MovePointer(window.Centre());
      client_->Get<Input>().TurnWheel({0, place().y < 0 ? -1.f : 1.f});
      return false;
    };
    client_->StepUntil(comes_into_sight, 10s);
    client_->ClickAt(place());
    client_->Step(2);
  }

  // On anything but what it holds back until time has passed or something has happened.
  bool IsServerAtWork() const {
    auto& http = client_->Get<WatchedHttp>();
    if (!http.HasRecentCall()) return false;
    LocalServer* const server = client_->Get<LocalCluster>().FindServer();
    return server && http.CountCallsTo(server->Address()) > server->HeldCalls();
  }
  Backend& Server() const { return client_->Get<LocalCluster>().GetServer().GetBackend(); }
  Subscription SwitchOn(Fault fault) const { return client_->Get<LocalCluster>().GetServer().SwitchOn(fault); }

  // For what the launch has not asked for yet.
  template <class Service>
  Subscription Replace(Service& service) const {
    return client_->Get<Scenes>().Find("Entry")->GetContainer().Bind<Service>(&service);
  }

  // The lines of the log since the last TakeLog() that contain this.
  std::ptrdiff_t Logged(std::string_view fragment) const {
    const std::lock_guard lock(log_mutex_);
    return std::ranges::count_if(log_, [&](const std::string& line) { return line.find(fragment) != line.npos; });
  }
  // How many calls to such a path it tells of.
  std::ptrdiff_t Called(std::string_view end_of_path) const {
    const std::lock_guard lock(log_mutex_);
    return std::ranges::count_if(log_, [&](const std::string& line) { return line.ends_with(end_of_path); });
  }
  std::vector<std::string> TakeLog() {
    const std::lock_guard lock(log_mutex_);
    return std::exchange(log_, {});
  }

  // Whether a first start asks who plays, unless the options tell.
  bool is_attended_ = false;
  // What a test adds to the game, from the next launch on.
  std::function<void(Installation& game)> install_;
  const TemporaryFolder home_;
  const std::filesystem::path settings_file_ = home_.Path() / "private/tams.cfg";
  std::optional<Driver> client_;

 private:
  // The threads of battles, files and servers write too, while the test reads.
  mutable std::mutex log_mutex_;
  std::vector<std::string> log_;
  const Subscription listening_ = Log::Listen([this](const LogMessage& message) {
    const std::lock_guard lock(log_mutex_);
    log_.push_back(message.text);
  });
};

}  // namespace OrvikGames::Tamsic
