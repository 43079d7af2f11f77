/*
 * Works out the configuration layer that brings the menu back to the screen of the last battle.
 * BattleOverlay() joins the battle options with the player's rank and feeds each pair to
 * NextOverlay(), which keeps, replaces or reduces the previous layer. OverlayFor() builds a full
 * layer from the table of game modes.
 */
#include "battle_overlay.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "engine/records/json.h"
#include "foundation/types/scene_names.h"
#include "game/state/battle_start_options.h"

namespace OrvikGames::Tamsic {
namespace {

struct WayBack {
  GameMode mode;
  const char* screen;
  const char* battle_mode = nullptr;
  bool opens_selection = false;
};

// A mode that is not listed here gets a layer with the rank and two empty objects, so the menu
// keeps its own default screen.
constexpr WayBack ways_back[] = {
    {GameMode::War, MenuSceneName::battle_screen, "Casual"},
    {GameMode::Campaign, MenuSceneName::campaign_screen},
    {GameMode::Ranked, MenuSceneName::battle_screen, "Ranked"},
    {GameMode::Tamsic, MenuSceneName::battle_screen, "Tamsic"},
    {GameMode::FriendlyPvP, MenuSceneName::guild_screen},
    {GameMode::TrainingCage, MenuSceneName::battle_screen, "Training", true},
};

Json OverlayFor(GameMode mode, int rank) {
  Json overlay = Json::Object{{"frontend", Json::Object()}, {"rank", rank}, {"defaultBattleMode", Json::Object()}};
  const WayBack* const way = std::ranges::find(ways_back, mode, &WayBack::mode);
  if (way == std::end(ways_back)) return overlay;
  overlay["frontend"]["defaultScreen"] = way->screen;
  if (way->battle_mode) {
    overlay["frontend"]["defaultBattleMode"] = way->battle_mode;
    // The same name goes to two places: a plain value under "frontend", and a field of the
    // separate top-level object "defaultBattleMode".
    overlay["defaultBattleMode"]["lastBattleMode"] = way->battle_mode;
  }
  if (way->opens_selection) overlay["frontend"]["openBattleSelectionScreen"] = true;
  return overlay;
}

using Situation = std::pair<Shared<BattleStartOptions>, int>;

Shared<const Json> NextOverlay(const Shared<const Json>& present, const Situation& situation) {
  const auto& [options, rank] = situation;
  if (options) return std::make_shared<Json>(OverlayFor(options->game_mode, rank));
  const Json* const known_rank = present->Find("rank");
  // Without options the old layer stays while the rank is the same. A War layer of rank 12
  // survives another 12, but 13 replaces it with just {"rank": 13}. The empty layer from the start
  // has no rank and stays as it is.
  return !known_rank || *known_rank == Json(rank) ? present : std::make_shared<Json>(Json::Object{{"rank", rank}});
}

}  // namespace

Observable<Shared<const Json>> BattleOverlay(const Observable<Shared<BattleStartOptions>>& battles,
                                             const Observable<int>& ranks) {
  const auto together = [](const Shared<BattleStartOptions>& options, int rank) { return Situation(options, rank); };
  // CombineLatest() waits for both sides, so the 0 lets battles through before a rank is known.
  return CombineLatest(battles, ranks | Distinct() | StartWith(0), together) |
         Scan(std::make_shared<const Json>(Json::Object()), &NextOverlay);
}

}  // namespace OrvikGames::Tamsic
