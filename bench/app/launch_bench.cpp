#include <thread>

#include <sys/wait.h>
#include <unistd.h>

#include "api/records/accounts.h"
#include "app/game.h"
#include "app/local_cluster.h"
#include "engine/loop/main_loop.h"
#include "engine/net/http_client.h"
#include "engine/runtime/window.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "support/compare.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

// What a launch asks for, in an order that works. The first two need no session.
constexpr const char* requests[] = {"/",
                                    "/data/v1/card-database?allCharacters=False",
                                    "/data/v1/device-configs",
                                    "/LiveAssets/Manifest.json",
                                    "/players/v4/me/changes",
                                    "/data/v1/remote-config",
                                    "/store/v3/?store=googleplay",
                                    "/store/v3/card-shop",
                                    "/live-events/v3/",
                                    "/live-events/v3/leaderboards",
                                    "/customisation/v1/",
                                    "/data/v1/friendly-pvp-config",
                                    "/training-cages/v1/",
                                    "/data/v1/ad-config",
                                    "/players/v4/me/?fields=",
                                    "/iron-source/v1/config?platform=android"};

// So that nothing is warm that a launch would find cold. The program ends its process when it is done.
template <class Program>
void RunInNewProcess(Program program) {
  const pid_t child = fork();
  if (child == 0) {
    program();
    _exit(1);
  }
  int status = 0;
  waitpid(child, &status, 0);
  if (status != 0) throw std::runtime_error("The launch has failed.");
}

Subscription MoveAway(LocalServer& server, Duration round_trip) {
  return server.SwitchOn({.kind = Fault::Slow, .delay = round_trip});
}

// Until the first frame in which the main menu is seen.
void Launch(const std::filesystem::path& home, Duration round_trip) {
  Engine engine(TamsicGame({.is_unattended = true}), {.headless = true, .data_folder = home});
  Scenes& scenes = *engine.Services().Resolve<Scenes>();
  std::optional<Subscription> distance;
  const Subscription watching = MainLoop::Current().On(FramePhase::EndOfFrame, [&] {
    if (const Scene* const entry = scenes.Find("Entry"); entry && !distance) {
      distance = MoveAway(entry->GetContainer().Resolve<LocalCluster>()->GetServer(), round_trip);
    }
    if (scenes.Find("GameMain") && !scenes.Find("GameInit") && !scenes.Find("LoadingScene")->Roots()[0]->IsActive()) {
      _exit(0);
    }
  });
  engine.Run(1000);
}

// The same window and server. It draws nothing, reads only the answer to the login, and never waits for a frame.
void AskOneAfterAnother(const std::filesystem::path& home, Duration round_trip) {
  MainLoop loop;
  Screen screen;
  Window window("Bare", /*is_headless=*/true, {}, screen);
  LocalServer server({.state_file = home / "private/localServer.json"});
  const Subscription distance = MoveAway(server, round_trip);
  HttpClient http;

  std::string ticket;
  const auto ask = [&](const std::string& path, const std::string& body = {}) {
    Shared<const HttpResponse> answer;
    const WebRequest request = {body.empty() ? "GET" : "POST",
                                server.Address() + path,
                                {{"ZVKAuth", ticket}, {"accept-encoding", "gzip"}},
                                body};
    const Subscription waiting = http.Send(request).Subscribe([&](const auto& response) { answer = response; },
                                                              [](const std::exception_ptr&) { _exit(1); });
    for (; !answer; std::this_thread::yield()) loop.RunFrame();
    return answer->body;
  };
  const PlayerLoginRequest login = {LocalPlayers::TokenOf(LocalPlayers::past_tutorial)};
  ticket = FromJsonText<PlayerLoginResponse>(ask("/players/v2/me/login", ToJsonText(login))).session_ticket;
  ask("/players/v2/me/track", R"({"eventId":"foreground"})");
  for (const char* path : requests) ask(path);
  _exit(0);
}

// From the start of the process to the main menu, for a player who has played before. The argument is the time that
// an answer takes, in milliseconds: 0 within the device, 50 over a good mobile network.
void LaunchToMenu(benchmark::State& state) {
  const TemporaryFolder home;
  const std::chrono::milliseconds round_trip(state.range(0));
  RunInNewProcess([&] { Launch(home.Path(), 0ms); });
  // Without any way to the server, nothing hides the time in which the screens are made and drawn.
  Compare(
      state, [&] { RunInNewProcess([&] { Launch(home.Path(), round_trip); }); },
      [&] { RunInNewProcess([&] { AskOneAfterAnother(home.Path(), round_trip); }); }, [] {},
      {.aim = state.range(0) > 0 ? 2. : 4., .clock = CLOCK_MONOTONIC});
}
BENCHMARK(LaunchToMenu)->Arg(0)->Arg(50)->Iterations(Rounds(8))->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
