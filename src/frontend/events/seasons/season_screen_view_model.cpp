/*
 * Shows a season's ladder together with the player's arena, trophies and time left. Each new model
 * is drawn as a whole, except that the rows are only handed to the list if they differ, and a
 * scroll asked for beforehand is carried out once, after the rows are in place. Clicks go to the
 * callbacks of the model.
 */
#include "season_screen_view_model.h"

#include <algorithm>
#include <utility>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/events/arenas/season_looks.h"
#include "ui/controls/localised_countdown.h"
#include "ui/controls/mapped_sprite_image.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/lists/layout_group_pooler.h"

namespace OrvikGames::Tamsic {
namespace {

// So many rows are seen below the player's own: it then lies near the middle.
constexpr int rows_below = 2;

}  // namespace

void SeasonScreenViewModel::Describe(Fields<SeasonScreenViewModel>& fields) {
  using Self = SeasonScreenViewModel;
  fields("currentArenaTitle", &Self::current_arena_title_)("currentArenaLabel", &Self::current_arena_label_);
  fields("currentArenaFrame", &Self::current_arena_frame_)("currentArenaPicture", &Self::current_arena_picture_);
  fields("trophyCountText", &Self::trophy_count_text_)("trophyIcon", &Self::trophy_icon_);
  fields("seasonEndCountdown", &Self::season_end_countdown_)("claimAllButton", &Self::claim_all_button_);
  fields("currentArenaInfoButton", &Self::current_arena_info_button_);
  fields("trophyCountButton", &Self::trophy_count_button_);
  fields("trophyResetInfoButton", &Self::trophy_reset_info_button_);
  fields("noArenasText", &Self::no_arenas_text_)("ladderList", &Self::ladder_list_);
}

void SeasonScreenViewModel::OnStart() {
  // Names the member to call and not the delegate of one model, so this is wired once although
  // models are replaced.
  Forward(current_arena_info_button_->Clicked(), &SeasonScreenModel::on_info_clicked);
  Forward(trophy_count_button_->Clicked(), &SeasonScreenModel::on_trophy_clicked);
  Forward(trophy_reset_info_button_->Clicked(), &SeasonScreenModel::on_trophy_reset_info_clicked);
  Forward(claim_all_button_->Clicked(), &SeasonScreenModel::on_claim_all_clicked);
}

void SeasonScreenViewModel::UnloadArenaResources() {
  current_arena_picture_->UnloadResources();
  const SceneObject& list = ladder_list_->Object();
  // Hidden rows are included, since a row that is out of use may still hold its pictures.
  for (auto* const arena : list.FindAllBelow<SeasonArenaViewModel>(Hidden::Include)) arena->Release();
  for (auto* const stage : list.FindAllBelow<SeasonArenaStageViewModel>(Hidden::Include)) stage->Release();
}

void SeasonScreenViewModel::OnModelChanged() {
  const SeasonScreenModel& model = *Model();
  // An ended season closes the dialog before anything is drawn, and a scroll that is due stays
  // due.
  if (model.has_ended) return DialogContentRoot::Close(Object(), DialogResult::Abort);
  const bool has_arenas = !model.ladder.empty();
  current_arena_frame_->SetActive(has_arenas);
  current_arena_label_->Object().SetActive(has_arenas);
  current_arena_info_button_->Object().SetActive(has_arenas);
  no_arenas_text_->SetActive(!has_arenas);
  // Indices start at 0 and the shown number at 1. Without arenas the index is -1, but the label is
  // hidden then.
  current_arena_label_->SetLocalisedText("ARENA_NUMBER", {{"Number", model.current_arena_index + 1}});
  current_arena_title_->SetKeyOrText(model.current_arena_title);
  current_arena_picture_->SetAsset(model.current_arena_picture, SeasonBackgroundOf(model.is_tamsic));
  trophy_icon_->SetSprite(TrophyOf(model.is_tamsic));
  trophy_count_text_->SetAmount(model.trophy_count);
  season_end_countdown_->SetDeadline(model.season_end_time);
  claim_all_button_->SetInteractable(model.has_claimable_rewards);
  // Compares the shared row objects, so a row that has changed must come as a new object to be
  // seen.
  if (ladder_.Models() != model.ladder) ladder_.Show(*ladder_list_, model.ladder);
  // Has to follow the update of the list, or it would scroll among the old rows. The exchange
  // clears the wish, so later models leave the player's position alone. Row 5 scrolls to 3, and
  // row 1 to 0.
  if (std::exchange(is_scroll_due_, false)) ladder_list_->ScrollTo(std::max(model.current_row - rows_below, 0));
}

}  // namespace OrvikGames::Tamsic
