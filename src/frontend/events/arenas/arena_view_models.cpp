/*
 * Puts the models of the arena information and of the season's end on their screens. Describe ties
 * the names used in the scene to the fields, which must be linked before OnModelChanged writes to
 * them. Each new model sets all the fields again, so nothing depends on what was shown before.
 */
#include "arena_view_models.h"

#include "assets/downloaded_assets.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/events/arenas/season_looks.h"
#include "frontend/events/prizes/leaderboard_place.h"
#include "ui/controls/mapped_sprite_image.h"

#include "reward_tiles.h"

namespace OrvikGames::Tamsic {

// The strings must match the names in the scene, so rename both together.
void ArenaInformationScreenViewModel::Describe(Fields<ArenaInformationScreenViewModel>& fields) {
  using View = ArenaInformationScreenViewModel;
  fields("title", &View::title_)("arenaIndexText", &View::arena_index_text_)("description", &View::description_);
  fields("arenaImage", &View::arena_image_)("trophyIcon", &View::trophy_icon_)("rewardPanel", &View::reward_panel_);
  fields("rewards", &View::rewards_);
}

void ArenaInformationScreenViewModel::OnModelChanged() {
  const ArenaInformationScreenModel& arena = *Model();
  title_->SetKeyOrText(arena.title);
  description_->SetKeyOrText(arena.description);
  // The index counts from 0 but the player counts from 1: index 0 is shown as arena 1.
  arena_index_text_->SetLocalisedText("ARENA_NUMBER", {{"Number", arena.arena_index + 1}});
  arena_image_->SetAsset(arena.asset_id, AssetType::SeasonBackground);
  trophy_icon_->SetSprite(TrophyOf(arena.is_tamsic));
  // Set either way, so that a model with rewards brings back a panel that an earlier one has
  // hidden.
  reward_panel_->SetActive(!arena.rewards.empty());
  rewards_->Show(arena.rewards);
}

void SeasonRewardsViewModel::Describe(Fields<SeasonRewardsViewModel>& fields) {
  using View = SeasonRewardsViewModel;
  fields("trophyCountText", &View::trophy_count_text_);
  fields("leaderboardPositionText", &View::leaderboard_position_text_);
  fields("arenaImage", &View::arena_image_)("rewards", &View::rewards_);
}

void SeasonRewardsViewModel::OnModelChanged() {
  // These names bind by position, not by name, so they must follow the order of the fields in
  // SeasonRewardsModel.
  const auto& [trophy_count, leaderboard_position, asset_id, rewards] = *Model();
  trophy_count_text_->SetAmount(trophy_count);
  // Passed on as it is, counted from 0 and perhaps empty.
  ShowPlace(*leaderboard_position_text_, leaderboard_position);
  arena_image_->SetAsset(asset_id, AssetType::SeasonBackground);
  rewards_->Show(rewards);
}

}  // namespace OrvikGames::Tamsic
