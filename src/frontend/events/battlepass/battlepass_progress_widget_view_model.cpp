/*
 * Draws the battle pass widget: progress, rewards to collect, the phase of the pass, and the lock
 * for players who cannot open it yet. Each model change redraws it in four steps. As the phase
 * also changes by time alone, ShowTimes books another drawing for the next boundary, which runs
 * through OnModelChanged again and books the one after.
 */
#include "frontend/events/battlepass/battlepass_progress_widget_view_model.h"

#include <algorithm>

#include "engine/controls/button.h"
#include "engine/controls/event_trigger.h"
#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "engine/text/format.h"
#include "engine/text/roman_numerals.h"
#include "engine/ui/graphic.h"
#include "foundation/helpers/look_until.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/controls/progress_bar.h"
#include "ui/tooltips/tooltip_helper.h"

namespace OrvikGames::Tamsic {

void BattlepassProgressWidgetViewModel::Describe(Fields<BattlepassProgressWidgetViewModel>& fields) {
  using Self = BattlepassProgressWidgetViewModel;
  fields("progressBar", &Self::progress_bar_)("levelProgressText", &Self::level_progress_text_);
  fields("currentProgressText", &Self::current_progress_text_)("entryButton", &Self::entry_button_);
  fields("battlepassTitle", &Self::battlepass_title_);
  fields("battlepassTitleContainer", &Self::battlepass_title_container_);
  fields("defaultMainPanel", &Self::default_main_panel_)("claimableMainPanel", &Self::claimable_main_panel_);
  fields("callToAction", &Self::call_to_action_)("callToActionText", &Self::call_to_action_text_);
  fields("startingContainer", &Self::starting_container_)("defaultContainer", &Self::default_container_);
  fields("endedContainer", &Self::ended_container_)("endedText", &Self::ended_text_);
  fields("endsInContainer", &Self::ends_in_container_)("endsInTimer", &Self::ends_in_timer_);
  fields("startsInTimer", &Self::starts_in_timer_)("ftueFadeGraphics", &Self::ftue_fade_graphics_);
  fields("ftueFadeColor", &Self::ftue_fade_color_)("ftueLock", &Self::ftue_lock_);
  fields("ftueLockText", &Self::ftue_lock_text_)("ftueTooltipTrigger", &Self::ftue_tooltip_trigger_);
}

// Points beyond the current level are shown against the next one. With a maximum of 100, 130
// points select the next level, while exactly 100 still belong to the current one.
const LevelDisplayInfo& BattlepassProgressWidgetViewModel::GetLevelDisplayInfo() const {
  const bool is_beyond = Model()->current_progress > Model()->current_level_info.max_progress;
  return is_beyond ? Model()->next_level_info : Model()->current_level_info;
}

// Has to use the same comparison as GetLevelDisplayInfo, or the number and its maximum would
// belong to different levels. In that example, 130 points are shown as 30.
int BattlepassProgressWidgetViewModel::GetCurrentProgressToDisplay() const {
  const int progress = Model()->current_progress, max_progress = Model()->current_level_info.max_progress;
  return progress > max_progress ? progress - max_progress : progress;
}

void BattlepassProgressWidgetViewModel::OnStart() {
  Forward(entry_button_->Clicked(), &BattlepassProgressWidgetModel::on_battlepass_clicked);
  const auto explain = [this] {
    // Looked up when the tooltip is wanted, not at the start, because the model may be missing or
    // replaced by then. Without an explanation the handle is empty.
    const bool can_explain = Model() && Model()->on_ftue_tooltip;
    return can_explain ? Model()->on_ftue_tooltip(ftue_tooltip_trigger_->Object()) : TooltipHandle();
  };
  // The trigger is an optional link.
  if (ftue_tooltip_trigger_) TooltipHelper::CreateTooltipEvents(*ftue_tooltip_trigger_, *this, explain);
}

void BattlepassProgressWidgetViewModel::OnModelChanged() {
  // Drops the drawing booked for the former model, whose boundaries no longer apply; ShowTimes
  // books a new one if there is still something to wait for.
  next_drawing_.Clear();
  ShowProgress();
  ShowRewards();
  ShowTimes();
  ShowLock();
}

void BattlepassProgressWidgetViewModel::ShowProgress() {
  const LevelDisplayInfo& info = GetLevelDisplayInfo();
  const int progress = GetCurrentProgressToDisplay();
  current_progress_text_->SetUnlocalisedText(Format("{0}/{1}", progress, info.max_progress));
  // Level and tier count from 0 in the model, so level 2 and tier 1 are shown as 3 and II.
  level_progress_text_->SetLocalisedText(info.is_treasury ? "BATTLEPASS_TREASURY_LEVEL" : "BATTLEPASS_LEVEL_TIER",
                                         {{"level", info.level + 1}, {"tier", ConvertToNumeral(info.tier + 1)}});
  // A maximum of 0 would divide by zero, hence at least 1.
  const float share = static_cast<float>(progress) / static_cast<float>(std::max(info.max_progress, 1));
  progress_bar_->SetProgress(share);
}

// Nothing calls the player to a pass that he cannot open yet.
void BattlepassProgressWidgetViewModel::ShowRewards() {
  const bool is_entry = Model()->is_entry;
  // Kept apart from `has_rewards`, because the text for an ended pass speaks of rewards even where
  // the widget is no entry.
  const bool can_collect = !Model()->ftue_unlock_rank && Model()->num_rewards_claimable > 0;
  const bool has_rewards = is_entry && can_collect;
  entry_button_->SetInteractable(is_entry);
  battlepass_title_container_->SetActive(is_entry && !Model()->title.empty());
  battlepass_title_->SetUnlocalisedText(Model()->title);
  claimable_main_panel_->SetActive(has_rewards);
  default_main_panel_->SetActive(!has_rewards);
  call_to_action_->SetActive(has_rewards);
  call_to_action_text_->SetAmount(Model()->num_rewards_claimable);
  // The least instant stands for no pass. It lies before now, so ShowTimes shows the ended
  // container, and this text tells the two cases apart.
  const bool has_pass = Model()->end_time != Instant::Least();
  ended_text_->SetLocalisedText(!has_pass ? "BATTLEPASS_NONE" : can_collect ? "BATTLEPASS_COLLECT" : "BATTLEPASS_OVER");
}

void BattlepassProgressWidgetViewModel::ShowTimes() {
  // The time is read once, so that the containers below agree. With a start before the end,
  // exactly one of the three is active.
  const Instant now = clock_->Now(), start = Model()->start_time, end = Model()->end_time;
  ends_in_timer_->SetTimestamp(end);
  starts_in_timer_->SetTimestamp(start);
  starting_container_->SetActive(start > now);
  default_container_->SetActive(start <= now && now < end);
  ended_container_->SetActive(end <= now);
  // With three days to display, the countdown appears three days before the end. It stays hidden
  // while the player is locked out.
  const Instant last_days = end - Model()->end_time_display;
  ends_in_container_->SetActive(!Model()->ftue_unlock_rank && last_days <= now && now < end);
  // Books only the first boundary still ahead, as the drawing there books the next. After the end
  // nothing is booked.
  for (const Instant boundary : {start, last_days, end}) {
    if (now < boundary) return DrawAgainAt(boundary);
  }
}

void BattlepassProgressWidgetViewModel::DrawAgainAt(Instant moment) {
  // Redraws everything, since crossing a boundary can change more than the timers.
  next_drawing_.SubscribeTo(When(moment, *clock_), [this] { OnModelChanged(); });
}

void BattlepassProgressWidgetViewModel::ShowLock() {
  const std::optional<int>& unlock_rank = Model()->ftue_unlock_rank;
  for (const Ref<SceneObject>& graphic : ftue_fade_graphics_) {
    // Entries in the list may be empty. White takes the fade colour away again once the lock is
    // gone, and the zero duration makes the change immediate.
    if (graphic) CrossFadeColour(*graphic, unlock_rank ? ftue_fade_color_ : Colour(1, 1, 1), Duration());
  }
  ftue_lock_->SetActive(unlock_rank.has_value());
  // The rank counts from 0 as well: 4 is shown as 5. Without a lock the text is hidden and keeps
  // its old number.
  if (unlock_rank) ftue_lock_text_->SetAmount(*unlock_rank + 1);
}

}  // namespace OrvikGames::Tamsic
