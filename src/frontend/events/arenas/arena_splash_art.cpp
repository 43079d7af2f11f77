/*
 * Chooses the arena picture that lies behind the screens of a season and keeps it up to date. The
 * stream combines the player's rank, the rank that he needs, and the arena that he has reached in
 * the present season. A change in one of them leads to a new choice, but a new model comes out
 * only when the picture differs. The view model then sets that picture, with the asset type of its
 * kind of season.
 */
#include "arena_splash_art.h"

#include "api/records/card_data.h"
#include "assets/downloaded_assets.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "frontend/events/arenas/arena_screens.h"
#include "frontend/events/arenas/season_looks.h"
#include "frontend/events/state/live_event_state.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char first_arena[] = "ARENA_1";

// Empty while the player has none.
Observable<std::string> ReachedArena(const LiveEventState& state, const Shared<const LiveEvent>& season) {
  // Yields even without a season, because the combined stream below needs a value from each of its
  // sources before it can yield.
  if (!season) return Return(std::string());
  const auto find = [season](const Shared<const LiveEventSeasonSaveData>& save) {
    return save ? ArenaPictureFor(*season->season, save->total_trophy_count) : "";
  };
  return state.GetSeasonSaveData(season->id) | Map(find);
}

}  // namespace

Observable<Shared<ArenaSplashArtModel>> CreateArenaSplashArtModel(const LiveEventState& state,
                                                                  const GameStateRepository& repository,
                                                                  bool is_tamsic) {
  const auto unlock_rank = [is_tamsic](const Shared<const CardData>& cards) {
    return is_tamsic ? cards->consts.tamsic_unlock_rank : cards->consts.seasons_unlock_rank;
  };
  // A new season replaces the progress stream of the former one. The state is held by reference
  // here, so it must outlive the subscription.
  const auto reached =
      (is_tamsic ? state.CurrentTamsicSeason() : state.CurrentSeason()) |
      SwitchMap([&state](const Shared<const LiveEvent>& season) { return ReachedArena(state, season); });
  const auto choose = [](int rank, int needed, const std::string& arena) {
    // If rank 5 is needed, a player of rank 4 sees the first arena whatever his trophies say.
    return rank >= needed && !arena.empty() ? arena : first_arena;
  };
  const auto make = [is_tamsic](const std::string& id) {
    return std::make_shared<ArenaSplashArtModel>(ArenaSplashArtModel{id, is_tamsic});
  };
  // Distinct has to come before the models are made: it compares ids here, whereas two new models
  // would differ as pointers even with the same id.
  return CombineLatest(state.GetRank(), repository.CardData() | Map(unlock_rank), reached, choose) | Distinct() |
         Map(make);
}

void ArenaSplashArtViewModel::Describe(Fields<ArenaSplashArtViewModel>& fields) {
  fields("backgroundImage", &ArenaSplashArtViewModel::background_image_);
}

void ArenaSplashArtViewModel::OnModelChanged() {
  background_image_->SetAsset(Model()->background_id, SeasonBackgroundOf(Model()->is_tamsic));
}

}  // namespace OrvikGames::Tamsic
