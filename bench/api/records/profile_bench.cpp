#include "api/records/player_profile.h"
#include "support/compare.h"
#include "support/many_cards.h"

namespace OrvikGames::Tamsic {
namespace {

// The next profile, in which one of 4,000 cards has changed, against one that knows of no previous one.
void NextProfileAgainstTheFirst(benchmark::State& state) {
  Json payload = Json::Parse(R"({"gachaSlots": [], "events": [], "timestampOffsets": {}})");
  payload["cards"] = ToJson(ManyCards(4000).characters);
  const auto read = [&] { return FromJson<Shared<const PlayerProfileResponse>>(payload); };
  const auto make = [](const Shared<const PlayerProfileResponse>& response, const PlayerProfile* previous) {
    return PlayerProfile::FromRaw(ProfileType::Fetched, response, {}, previous);
  };
  const PlayerProfile previous = make(read(), nullptr);
  payload["cards"]["CHAR_10007"]["quantity"] = 77;
  const auto next = read();
  Compare(
      state, [&] { benchmark::DoNotOptimize(make(next, &previous)); },
      [&] { benchmark::DoNotOptimize(make(next, nullptr)); }, [] {});
}
BENCHMARK(NextProfileAgainstTheFirst)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
