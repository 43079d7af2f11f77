#include "api/records/player_profile.h"
#include "app/game.h"
#include "engine/scene/scenes.h"
#include "game/state/game_state_repository.h"
#include "support/compare.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

// A profile as the feed brings it, through the repository to all who read it in the main menu; against reading it
// into its record alone.
void ProfileToAllReaders(benchmark::State& state) {
  const TemporaryFolder home;
  Engine engine(TamsicGame(), {.headless = true, .data_folder = home.Path()});
  const Scenes& scenes = *engine.Services().Resolve<Scenes>();
  while (!scenes.Find("GameMain") || scenes.Find("GameInit")) engine.Run(1);
  GameStateRepository& repository = *scenes.Find("Entry")->GetContainer().Resolve<GameStateRepository>();

  Json payload;
  repository.PlayerProfile().Subscribe([&](const auto& profile) { payload = ToJson(profile->response); }).Dispose();
  int coins = 0;
  const auto read = [&] {
    payload["wallet"]["CN"] = ++coins;
    return std::make_shared<const PlayerProfile>(
        PlayerProfile::FromRaw(ProfileType::Fetched, FromJson<Shared<const PlayerProfileResponse>>(payload), {}));
  };
  const auto deliver = [&] {
    repository.QueuePlayerProfile(read());
    repository.SetPlayerProfile(repository.RawPlayerProfile().Pop());
  };
  Compare(state, deliver, read, [] {});
}
BENCHMARK(ProfileToAllReaders)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
