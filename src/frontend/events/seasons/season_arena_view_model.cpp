/*
 * Draws the head of one arena from its model. What belongs to the arena is drawn when the arena
 * pointer changes, and what depends on the player's progress whenever the model does. Clicks go to
 * the callbacks of the model, except for the lore panel, which the view opens and closes by
 * itself. Release prepares the view for reuse by the pool.
 */
#include "season_arena_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/events/arenas/season_looks.h"
#include "frontend/events/prizes/leaderboard_place.h"
#include "ui/controls/mapped_sprite_image.h"

#include "season_path_view.h"

namespace OrvikGames::Tamsic {

// The strings are the names by which the scene's description refers to these members, so a name
// changed here must be changed there as well.
void SeasonArenaViewModel::Describe(Fields<SeasonArenaViewModel>& fields) {
  using Self = SeasonArenaViewModel;
  fields("arenaLabel", &Self::arena_label_)("arenaTitle", &Self::arena_title_)("arenaSubtitle", &Self::arena_subtitle_);
  fields("arenaDescription", &Self::arena_description_)("unlockValue", &Self::unlock_value_);
  fields("leaderboardPosition", &Self::leaderboard_position_)("background", &Self::background_);
  fields("unlockTrophyImage", &Self::unlock_trophy_image_)("lockedOverlay", &Self::locked_overlay_);
  fields("completedOverlay", &Self::completed_overlay_)("currentArenaHighlight", &Self::current_arena_highlight_);
  fields("arenaInProgressGlow", &Self::arena_in_progress_glow_)("leaderboardLayout", &Self::leaderboard_layout_);
  fields("gameplayModifierPanel", &Self::gameplay_modifier_panel_)("lorePanel", &Self::lore_panel_);
  fields("arenaInfoButton", &Self::arena_info_button_)("arenaLeaderboardButton", &Self::arena_leaderboard_button_);
  fields("arenaLeaderboardPrizeButton", &Self::arena_leaderboard_prize_button_);
  fields("arenaLoreButton", &Self::arena_lore_button_)("paths", &Self::paths_);
  fields("arenaGameplayModifiersButton", &Self::arena_gameplay_modifiers_button_);
}

void SeasonArenaViewModel::OnStart() {
  Forward(arena_info_button_->Clicked(), &SeasonArenaModel::on_arena_clicked);
  Forward(arena_leaderboard_button_->Clicked(), &SeasonArenaModel::on_arena_leaderboard_clicked);
  Forward(arena_leaderboard_prize_button_->Clicked(), &SeasonArenaModel::on_arena_leaderboard_prize_clicked);
  Forward(arena_gameplay_modifiers_button_->Clicked(), &SeasonArenaModel::on_arena_modifiers_clicked);
  // Whether the lore is open is a matter of this view alone and is not in the model. The
  // subscription lasts as long as the view.
  arena_lore_button_->Clicked().Subscribe([this] { ShowLore(!lore_active_); }).AddTo(Lifetime());
}

void SeasonArenaViewModel::Release() {
  ShowLore(false);
  // Forgetting the model forces a full redraw on the next use, which also brings back the
  // background unloaded below.
  shown_.reset();
  background_->UnloadResources();
}

void SeasonArenaViewModel::OnModelChanged() {
  const Shared<SeasonArenaModel> before = std::exchange(shown_, Model());
  if (before == Model()) return;
  // A copy made by SeasonLadder for a new state still points to the same arena, so the background
  // is not set again and an open lore panel stays open.
  if (!before || before->arena != Model()->arena) ShowArena();
  ShowState();
}

void SeasonArenaViewModel::ShowArena() {
  const SeasonArenaModel& model = *Model();
  const SeasonArena& arena = *model.arena;
  // A view that moves to another arena starts with its lore closed.
  ShowLore(false);
  // The index counts from 0 and the label from 1, so index 2 reads as arena 3.
  arena_label_->SetLocalisedText("ARENA_NUMBER", {{"Number", model.arena_index + 1}});
  arena_title_->SetKeyOrText(arena.title);
  arena_subtitle_->SetKeyOrText(arena.subtitle);
  arena_description_->SetKeyOrText(arena.description);
  background_->SetAsset(arena.asset_id, SeasonBackgroundOf(model.is_tamsic));
  unlock_value_->SetAmount(arena.unlock_value);
  unlock_trophy_image_->SetSprite(TrophyOf(model.is_tamsic));
  // The same flag governs the board and the button for its prizes, so they appear together.
  leaderboard_layout_->SetActive(arena.show_leaderboard);
  arena_leaderboard_prize_button_->Object().SetActive(arena.show_leaderboard);
  gameplay_modifier_panel_->SetActive(!arena.gameplay_modifiers.empty());
}

void SeasonArenaViewModel::ShowState() {
  const SeasonArenaModel::State& state = Model()->state;
  locked_overlay_->SetActive(!state.unlocked);
  // An arena with a leaderboard does not get the completed overlay, even when it is completed.
  completed_overlay_->SetActive(Model()->Completed() && !Model()->arena->show_leaderboard);
  current_arena_highlight_->SetActive(state.current_arena);
  arena_in_progress_glow_->SetActive(state.in_progress);
  // The position may be empty, when the player has no entry on the board. SeasonLadder gives the
  // same position to each arena of the season.
  ShowPlace(*leaderboard_position_, state.leaderboard_position);
  for (const Ref<SeasonPathView>& path : paths_) path->Show(state.path);
}

void SeasonArenaViewModel::ShowLore(bool is_shown) {
  lore_active_ = is_shown;
  lore_panel_->SetActive(is_shown);
}

}  // namespace OrvikGames::Tamsic
