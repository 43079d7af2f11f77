/*
 * Builds the models of the battle pass screen and of its progress widget, and carries out what the
 * player presses there. Both follow the same progress stream, so that each change of progress
 * yields a new model. PositionOf works out the widget's bar, first among the steps of the pass and
 * then in the treasury. A press on the widget opens the screen while the pass lasts, and
 * afterwards collects what is left. Offers are handed on to upsell_.
 */
#include "frontend/events/battlepass/battlepass_screens.h"

#include <algorithm>
#include <utility>

#include "api/send_report.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/scene_names.h"
#include "frontend/events/battlepass/battlepass_models.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/events/state/live_event_state.h"
#include "game/settings/persistent_game_config.h"
#include "ui/dialogs/dialog_content_root.h"

#include "battlepass_configuration.h"
#include "battlepass_progress.h"
#include "battlepass_rows.h"
#include "battlepass_screen_view_model.h"
#include "battlepass_upsell.h"

namespace OrvikGames::Tamsic {
namespace {

// A claim for all at once names no single step, hence the indices of -1. Both the button on the
// screen and the collecting after the end send it.
const ClaimBattlepassRequest everything = {.level_index = -1, .tier_index = -1, .claim_all = true};

// The points that a widget counts, and the tiers between which it does.
struct Position {
  int points = 0;
  LevelDisplayInfo current, next;
};

LevelDisplayInfo InfoOf(const BattlepassStep& step) {
  return {step.Span(), step.level, step.tier};
}

// Once nothing more is released, the last tier that was earned stays, as a full one.
Position PositionInTreasury(const BattlepassProgress& progress, const BattlepassTreasury& treasury) {
  // PositionOf calls this only with points_per_tier and num_tiers above zero; the division relies
  // on the first.
  const int per_tier = treasury.points_per_tier;
  const int beyond = std::max(progress.points - progress.Pass().tier_point_requirements.back(), 0);
  const int earned = std::clamp(beyond / per_tier, 0, treasury.num_tiers);
  // With 100 points per tier, 5 tiers, a last requirement of 1000 and 1250 points, beyond is 250
  // and earned is 2. The bar then shows 50 of 100 at level 2; if nothing is available any more, it
  // shows 100 of 100 at level 1.
  const bool is_full = earned > 0 && progress.treasury.available == 0;
  const int level = is_full ? earned - 1 : std::min(earned, treasury.num_tiers - 1);
  return {is_full ? per_tier : beyond % per_tier, {per_tier, level, 0, true}, {per_tier, level + 1, 0, true}};
}

Position PositionOf(const BattlepassProgress& progress) {
  const std::vector<BattlepassStep> steps = StepsOf(progress.Pass());
  if (steps.empty()) return {};
  const std::optional<BattlepassTreasury>& treasury = progress.Pass().treasury;
  const bool has_treasury = treasury && treasury->points_per_tier > 0 && treasury->num_tiers > 0;
  // A goal met exactly counts as reached: with goals of 100 and 250, 100 points lead to the second
  // step.
  const auto current = std::ranges::find_if(steps, [&](const auto& step) { return progress.points < step.goal; });
  if (current == steps.end()) {
    if (has_treasury) return PositionInTreasury(progress, *treasury);
    // All is reached and no treasury follows, so the last step is shown full and as its own
    // successor.
    return {steps.back().Span(), InfoOf(steps.back()), InfoOf(steps.back())};
  }
  // The points count from the start of the step: 120 points in a step that starts at 100 give 20.
  // next begins as the current step, and stays so on the last one if there is no treasury.
  Position position = {progress.points - current->start, InfoOf(*current), InfoOf(*current)};
  if (current + 1 != steps.end()) {
    position.next = InfoOf(current[1]);
  } else if (has_treasury) {
    position.next = {treasury->points_per_tier, 0, 0, true};
  }
  return position;
}

}  // namespace

// --- The screen

void BattlepassScreens::ShowBattlepassScreen() {
  ShowDialogParameters screen =
      DialogOf<BattlepassScreenModel>(ContentSceneNames::battlepass_screen, CreateBattlepassScreenModel());
  // The scroll is only asked for here; it takes place when a model with rows comes in.
  screen.configure = [this](SceneObject& content) {
    auto* const view = content.FindBelow<BattlepassScreenViewModel>(Hidden::Include);
    if (view) view->ScrollToCurrentPosition();
    ReportView();
  };
  screen.is_screen = true;
  dialogs_->ShowDialog(std::move(screen));
}

Observable<Shared<BattlepassScreenModel>> BattlepassScreens::CreateBattlepassScreenModel() {
  // Held by the lambda and so by the stream: one BattlepassRows serves all its models, which lets
  // unchanged rows pass from one to the next.
  const auto rows = std::make_shared<BattlepassRows>(*rewards_, *requests_);
  const auto make = [=, this](const BattlepassProgress& progress) {
    const Shared<BattlepassScreenModel> model = MakeScreen(progress);
    model->rows = rows->Update(progress);
    // Must follow Update, which finds this row.
    model->current_row = rows->CurrentRow();
    return model;
  };
  return FollowBattlepass(*state_, *clock_) | Map(make);
}

Shared<BattlepassScreenModel> BattlepassScreens::MakeScreen(const BattlepassProgress& progress) {
  const auto model = std::make_shared<BattlepassScreenModel>();
  const Shared<const LiveEvent>& event = progress.event;
  // Added ahead of the return below, so that the info can be opened without an event too.
  model->on_info_clicked += [this, event] { ShowInfo(event ? event->battlepass->description : ""); };
  if (!event) return model;
  model->battlepass_title = progress.Pass().title;
  model->asset_id = progress.Pass().asset_id;
  model->end_time = event->active_end_time;
  // The very moment of the end counts as over, here as in OnWidgetPressed.
  model->is_over = event->active_end_time <= clock_->Now();
  model->rewards_available = progress.CountClaimable();
  model->premium_active = !progress.LockedTrack();
  for (const BattlepassRewardTrack& track : progress.Pass().reward_tracks) {
    model->reward_track_headings.push_back(
        std::make_shared<BattlepassHeadingModel>(BattlepassHeadingModel{track.title, track.starts_unlocked}));
  }
  // Holds the event itself, so the claim goes to the pass that this model shows, even if another
  // has followed it.
  model->on_claim_all += [this, event] { requests_->ClaimBattlepassPrizes(event->id, everything); };
  const auto offer = [this] { ShowBattlepassUpsellPopup(BattlepassUpsellReason::BattlepassScreen); };
  if (progress.is_running) model->on_activate_clicked += offer;
  return model;
}

void BattlepassScreens::ShowInfo(const std::string& description) {
  dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::battlepass_info_screen,
                        .focus = ShowsModel(std::make_shared<BattlepassInfoModel>(BattlepassInfoModel{description})),
                        .blur_background = true,
                        .fade_background = true});
}

void BattlepassScreens::ReportView() {
  const Shared<const LiveEvent> event = PresentValue(state_->CurrentBattlepass()).value_or(nullptr);
  SendReport(*api_, "view_battlepass", {{"battlepass_season_id", event ? event->id : ""}}).AddTo(subscriptions_);
}

// --- The widget

Observable<Shared<BattlepassProgressWidgetModel>> BattlepassScreens::CreateBattlepassProgressWidget(bool is_entry) {
  const auto make = [=, this](const BattlepassProgress& progress, const BattlepassConfiguration& configuration,
                              int rank) {
    const Shared<BattlepassProgressWidgetModel> widget = MakeWidget(progress, configuration, rank);
    widget->is_entry = is_entry;
    return widget;
  };
  // Yields nothing until progress, configuration and rank have each arrived once; from then on a
  // change in one of them makes a new widget.
  return CombineLatest(FollowBattlepass(*state_, *clock_),
                       config_->GetConfig<BattlepassConfiguration>(BattlepassConfiguration::path), state_->GetRank(),
                       make);
}

Shared<BattlepassProgressWidgetModel> BattlepassScreens::MakeWidget(const BattlepassProgress& progress,
                                                                    const BattlepassConfiguration& configuration,
                                                                    int rank) {
  const auto widget = std::make_shared<BattlepassProgressWidgetModel>();
  widget->end_time_display = std::chrono::seconds(configuration.end_time_display);
  const int unlock_rank = configuration.unlock_rank;
  // The text gives one more than the configured rank: 4 is shown as 5. The tooltip is set before
  // the check for an event, so it is there without a pass too.
  widget->on_ftue_tooltip = [this, unlock_rank](SceneObject& target) {
    return tooltips_->ShowTooltip(
        {.text = "SEASON_UNLOCKS_AT_RANK", .loc_params = {{"Number", unlock_rank + 1}}, .target = target});
  };
  if (rank < unlock_rank) widget->ftue_unlock_rank = unlock_rank;
  if (!progress.event) return widget;
  // Below the rank there is no click handler. The lambda holds a copy of the progress, which
  // therefore stays valid after this call.
  if (rank >= unlock_rank) widget->on_battlepass_clicked += [this, progress] { OnWidgetPressed(progress); };
  const Position position = PositionOf(progress);
  widget->current_progress = position.points;
  widget->current_level_info = position.current;
  widget->next_level_info = position.next;
  widget->title = progress.Pass().title;
  widget->start_time = progress.event->active_start_time;
  widget->end_time = progress.event->active_end_time;
  widget->num_rewards_claimable = progress.CountClaimable();
  return widget;
}

// The clock is read at the press, not when the widget was made, so a pass that has ended in
// between is collected and not opened.
void BattlepassScreens::OnWidgetPressed(const BattlepassProgress& progress) {
  progress.event->active_end_time > clock_->Now() ? ShowBattlepassScreen() : CollectWhatIsLeft(progress);
}

// Then the next pass takes its place. It does so too if another device was faster, since a refusal has the events
// fetched anew as well.
void BattlepassScreens::CollectWhatIsLeft(const BattlepassProgress& progress) {
  // Without saved progress no claim is sent, and the events are only fetched.
  if (!progress.saved) return state_->UpdateLiveEvents();
  requests_->ClaimBattlepassPrizes(progress.event->id, everything);
}

// --- The offer

Observable<BattlepassUpsellReason> BattlepassScreens::GetBattlepassUpsellReason() {
  return upsell_->GetReason();
}

void BattlepassScreens::ShowBattlepassUpsellPopup(BattlepassUpsellReason reason) {
  upsell_->ShowPopup(reason);
}

}  // namespace OrvikGames::Tamsic
