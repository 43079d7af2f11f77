/*
 * Checks which arena picture the ranked and the tamsic mode show as rank, seasons and trophies
 * change. Both models are recorded side by side while the test plays profiles and announces
 * events, and the latest value of each is compared.
 */
#include "frontend/events/arenas/arena_splash_art.h"

#include "api/records/card_data.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/events/state/event_state_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class ArenaSplashArtTest : public EventStateTest {
 protected:
  ArenaSplashArtTest() {
    layers.SetOverrides({R"({"liveEvents":{"seasons":{"isEnabled":true},"tamsicRanked":{"isEnabled":true}}})"});
    const auto cards = std::make_shared<CardData>();
    // The two modes open at different ranks, so ranks 5 to 7 show one unlocked and the other not.
    cards->consts.seasons_unlock_rank = 5;
    cards->consts.tamsic_unlock_rank = 8;
    repository.SetCardData(cards);
  }
};

TEST_F(ArenaSplashArtTest, ShowsTheReachedArenaOnceThePlayerHasOne) {
  const Recording ranked(CreateArenaSplashArtModel(State(), repository, /*is_tamsic=*/false));
  const Recording tamsic(CreateArenaSplashArtModel(State(), repository, /*is_tamsic=*/true));
  const auto shown = [&] { return ranked.values.back()->background_id + ' ' + tamsic.values.back()->background_id; };
  Play(R"("rank":7)");
  EXPECT_EQ(shown(), "ARENA_1 ARENA_1") << "There is no season.";

  const std::string arenas = R"("arenas":[{"assetId":"low","unlockValue":9},{"assetId":"high","unlockValue":99}])";
  Announce(R"("s":{"id":"s","season":{)" + arenas + R"(}},"t":{"id":"t","season":{"isTamsic":true,)" + arenas + "}}");
  // Below the unlock rank, or without any saved progress, the default picture stays. Progress of 0
  // trophies already shows the lowest arena, although that one asks for 9. 98 trophies still give
  // "low", and 99 give "high".
  const struct {
    int rank;
    const char *progress, *pictures;
  } cases[] = {
      {4, R"("s":{"season":{"totalTrophyCount":99}})", "ARENA_1 ARENA_1"},
      {5, "", "ARENA_1 ARENA_1"},
      {5, R"("s":{"season":{"totalTrophyCount":0}})", "low ARENA_1"},
      {7, R"("s":{"season":{"totalTrophyCount":99}},"t":{"season":{"totalTrophyCount":99}})", "high ARENA_1"},
      {8, R"("s":{"season":{"totalTrophyCount":99}},"t":{"season":{"totalTrophyCount":98}})", "high low"},
  };
  for (const auto& [rank, progress, pictures] : cases) {
    Play(Format(R"("rank":{0},"liveEvents":{{{1}}})", rank, progress));
    EXPECT_EQ(shown(), pictures) << rank << progress;
  }
  const std::size_t told = ranked.values.size();
  // From 99 to 100 trophies the arena is the same, so the ranked model must not send another
  // value.
  Play(R"("rank":9,"liveEvents":{"s":{"season":{"totalTrophyCount":100}}})");
  EXPECT_EQ(ranked.values.size(), told) << "The picture has stayed.";
}

}  // namespace
}  // namespace OrvikGames::Tamsic
