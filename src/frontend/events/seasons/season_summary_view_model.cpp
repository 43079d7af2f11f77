/*
 * Draws the tile of a season from its latest model. The model is first reduced to one layout,
 * which switches the panels on and off; the arena, the trophies and the buttons are then set from
 * the same model. Clicks go back to the model's callbacks, and those of the season buttons are
 * filtered on the way.
 */
#include "frontend/events/seasons/season_summary_view_model.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/events/arenas/season_looks.h"
#include "ui/controls/localised_countdown.h"
#include "ui/controls/mapped_sprite_image.h"

namespace OrvikGames::Tamsic {

void SeasonSummaryViewModel::Describe(Fields<SeasonSummaryViewModel>& fields) {
  using Self = SeasonSummaryViewModel;
  fields("loadingLayout", &Self::loading_layout_)("lockedLayout", &Self::locked_layout_);
  fields("lockedRankText", &Self::locked_rank_text_)("comingSoonLayout", &Self::coming_soon_layout_);
  fields("comingSoonText", &Self::coming_soon_text_)("nextSeasonText", &Self::next_season_text_);
  fields("nextSeasonTimer", &Self::next_season_timer_)("playedLayout", &Self::played_layout_);
  fields("endedLayout", &Self::ended_layout_)("expiringLayout", &Self::expiring_layout_);
  fields("expiredLayout", &Self::expired_layout_)("expiryTimer", &Self::expiry_timer_);
  fields("arenaIndexText", &Self::arena_index_text_)("arenaTitleText", &Self::arena_title_text_);
  fields("arenaDescriptionText", &Self::arena_description_text_)("playedTitlePanel", &Self::played_title_panel_);
  fields("emblemPanel", &Self::emblem_panel_)("trophyCountPanel", &Self::trophy_count_panel_);
  fields("trophyCountText", &Self::trophy_count_text_)("trophyIcon", &Self::trophy_icon_);
  fields("arenaButtonLayout", &Self::arena_button_layout_)("rewardCTALayout", &Self::reward_cta_layout_);
  fields("trophyButton", &Self::trophy_button_)("seasonButtons", &Self::season_buttons_);
}

void SeasonSummaryViewModel::OnStart() {
  Forward(trophy_button_->Clicked(), &SeasonSummaryModel::on_season_trophy_clicked);
  for (const Ref<Button>& button : season_buttons_) {
    // Asked at each click and not once at the start, because there may be no model yet, and a
    // later one may hide the trophies.
    const auto can_open = [this](Unit) { return Model() && !Model()->hide_trophies; };
    Forward(button->Clicked() | Filter(can_open), &SeasonSummaryModel::on_season_clicked);
  }
}

void SeasonSummaryViewModel::OnModelChanged() {
  const SeasonLayout layout = Model()->Layout();
  Object().SetActive(true);
  ShowLayouts(layout);
  // The other layouts skip this, so the arena's texts and panels keep what was last set in them.
  if (layout == SeasonLayout::Started || layout == SeasonLayout::Played) ShowArena();
  ShowTrophies(layout);
  const bool is_running = Model()->state == LiveEvent::State::InProgress;
  // Both have to hold: a season that the player has not entered, or one that is over, cannot be
  // opened with these buttons.
  for (const Ref<Button>& button : season_buttons_) button->SetInteractable(is_running && Model()->season_played);
}

void SeasonSummaryViewModel::ShowLayouts(SeasonLayout layout) {
  using enum SeasonLayout;
  loading_layout_->SetActive(layout == Loading);
  locked_layout_->SetActive(layout == Locked);
  // The rank is shown counted from 1, so an unlock rank of 4 reads as 5.
  locked_rank_text_->SetLocalisedParams({{"Number", Model()->unlock_rank + 1}});
  // ComingSoon and BuildUp share this layout. Only BuildUp has a season, so it alone announces the
  // next one.
  coming_soon_layout_->SetActive(layout == ComingSoon || layout == BuildUp);
  coming_soon_text_->SetActive(layout == ComingSoon);
  next_season_text_->SetActive(layout == BuildUp);
  next_season_timer_->SetDeadline(Model()->season_start_date);
  played_layout_->SetActive(layout == Started || layout == Played);
  // Ended and Expired share the outer layout too, and the two lines below choose the part inside
  // it.
  ended_layout_->SetActive(layout == Ended || layout == Expired);
  expiring_layout_->SetActive(layout == Ended);
  expired_layout_->SetActive(layout == Expired);
  expiry_timer_->SetDeadline(Model()->season_expiry_date);
}

void SeasonSummaryViewModel::ShowArena() {
  const SeasonSummaryModel& model = *Model();
  // A negative index stands for no arena, which hides the title just as hide_arena does.
  const bool has_arena = !model.hide_arena && model.current_arena_index >= 0;
  played_title_panel_->SetActive(has_arena);
  // If either the arena or the trophies are shown, the emblem stays off.
  emblem_panel_->SetActive(model.is_tamsic && model.hide_arena && model.hide_trophies);
  arena_index_text_->SetLocalisedText("ARENA_NUMBER", {{"Number", model.current_arena_index + 1}});
  arena_title_text_->SetKeyOrText(model.current_arena_title);
  arena_description_text_->SetKeyOrText(model.current_arena_description);
}

void SeasonSummaryViewModel::ShowTrophies(SeasonLayout layout) {
  // A season that runs but was not entered has the layout Started, so its count stays hidden.
  const bool is_shown = layout == SeasonLayout::Played && !Model()->hide_trophies;
  trophy_count_panel_->SetActive(is_shown);
  arena_button_layout_->SetActive(is_shown);
  // Follows the rewards alone: it is also switched on after the end of the season or with hidden
  // trophies.
  reward_cta_layout_->SetActive(Model()->has_rewards_to_claim);
  trophy_icon_->SetSprite(TrophyOf(Model()->is_tamsic));
  trophy_count_text_->SetAmount(Model()->trophy_count);
}

}  // namespace OrvikGames::Tamsic
