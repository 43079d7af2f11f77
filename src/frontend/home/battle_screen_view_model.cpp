/*
 * Shows the battle screen: one page for each mode in a scroller, with a war button that follows
 * the page in view. OnStart() ties buttons and scroller to actions once, and OnModelChanged()
 * brings pages, pass, pack and war button up to date with each model. Requests to scroll reach
 * Scroll() through the model's snap_scroll. One that names no mode while the model is loading is
 * kept in start_, and OnModelChanged() carries it out later if the player is still on the same
 * page.
 */
#include "battle_screen_view_model.h"

#include <algorithm>
#include <utility>

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "frontend/events/seasons/season_summary_model.h"
#include "frontend/navigation/war_button.h"
#include "frontend/training/i_training_cages_service.h"
#include "game/state/init_operators.h"
#include "ui/lists/paginated_scroller.h"

namespace OrvikGames::Tamsic {

void BattleScreenViewModel::Describe(Fields<BattleScreenViewModel>& fields) {
  using Self = BattleScreenViewModel;
  fields("battleModeScroller", &Self::battle_mode_scroller_)("pages", &Self::pages_);
  fields("previousScreen", &Self::previous_screen_)("nextScreen", &Self::next_screen_);
  fields("newsButton", &Self::news_button_)("warButton", &Self::war_button_);
  fields("warButtonViewModel", &Self::war_button_view_model_);
  fields("battlepass", &Self::battlepass_)("killPack", &Self::kill_pack_)("killPackName", &Self::kill_pack_name_);
}

void BattleScreenViewModel::OnStart() {
  Forward(news_button_->Clicked(), &BattleScreenModel::on_news_clicked);
  (war_button_->Clicked() | OnlyWhenInitComplete(Object(), InitFlags::CardDatabase))
      .Subscribe([this] {
        // A click can come before the first model. The mode is read at the click, so it is that of
        // the page then in view.
        if (Model()) Model()->on_war_clicked(ModeInView());
      })
      .AddTo(Lifetime());
  PaginatedScroller& scroller = *battle_mode_scroller_;
  // Ties each subscription to the lifetime of this view, as the actions capture this.
  const auto follow = [this](const auto& stream, auto action) { stream.Subscribe(action).AddTo(Lifetime()); };
  follow(scroller.FocusedChild(), [this] { ShowWarButton(); });
  follow(scroller.MinPage(), [this](bool is_first) { previous_screen_->Object().SetActive(!is_first); });
  follow(scroller.MaxPage(), [this](bool is_last) { next_screen_->Object().SetActive(!is_last); });
  follow(previous_screen_->Clicked(), [this] { battle_mode_scroller_->ScrollToPrevious(); });
  follow(next_screen_->Clicked(), [this] { battle_mode_scroller_->ScrollToNext(); });
}

void BattleScreenViewModel::OnModelChanged() {
  ShowPage(BattleMode::Casual, &BattleScreenModel::casual_summary);
  ShowPage(BattleMode::Ranked, &BattleScreenModel::ranked_summary);
  ShowPage(BattleMode::Tamsic, &BattleScreenModel::tamsic_summary);
  ShowPage(BattleMode::Training, &BattleScreenModel::training_summary);
  // Must come after the pages: ShowPage() compares the new model with the one in shown_, and would
  // skip them all if both were the same.
  shown_ = Model();
  battlepass_->SetActive(Model()->battlepass_enabled);
  kill_pack_->SetActive(Model()->has_kill_pack);
  kill_pack_name_->SetActive(!Model()->battlepass_enabled);
  ShowWarButton();
  // Subscribes with the first model only. With one subscription for each model, a single request
  // would be carried out several times.
  if (!std::exchange(follows_scrolls_, true)) {
    Model()->snap_scroll.Subscribe([this](const BattleModeScroll& scroll) { Scroll(scroll); }).AddTo(Lifetime());
  }
  if (Model()->IsLoading()) return;
  const std::optional<Start> start = std::exchange(start_, std::nullopt);
  // If the request was put off on Casual and the player has since turned to Ranked, the two differ
  // and the request is dropped.
  if (start && start->from == ModeInView()) Scroll(start->scroll);
}

template <class Summary>
void BattleScreenViewModel::ShowPage(BattleMode mode, Shared<Summary> BattleScreenModel::*summary) {
  const auto index = static_cast<std::size_t>(mode);
  const Shared<Summary>& model = (*Model()).*summary;
  // Summaries are compared by pointer, so a page whose summary object is the same is left alone.
  // With the first model shown_ is still null, and each page is set up.
  if (index >= pages_.size() || !pages_[index] || (shown_ && (*shown_).*summary == model)) return;
  // A mode without a summary has its page hidden, and the view keeps its old model.
  pages_[index]->SetActive(model != nullptr);
  auto* const view = pages_[index]->template GetComponent<IViewModel<Summary>>();
  if (view && model) view->SetModel(model);
}

void BattleScreenViewModel::ShowWarButton() {
  if (!Model()) return;
  const Shared<WarButtonModel> button = Model()->WarButtonOf(ModeInView());
  // Focus and model changes both lead here, so a button of equal content is not set again.
  if (button && !EqualContent()(button, war_button_view_model_->Model())) war_button_view_model_->SetModel(button);
}

// With which mode to begin is known when the seasons are. By then, the player may have turned to another one.
void BattleScreenViewModel::Scroll(const BattleModeScroll& scroll) {
  // A newer request replaces one that still waits.
  start_.reset();
  if (!scroll.mode && Model()->IsLoading()) {
    start_ = {scroll, ModeInView()};
    return;
  }
  const auto index = static_cast<std::size_t>(scroll.mode.value_or(Model()->default_battle_mode));
  if (index < pages_.size() && pages_[index]) battle_mode_scroller_->ScrollTo(*pages_[index], scroll.instant);
}

// Casual, as long as no page is seen.
BattleMode BattleScreenViewModel::ModeInView() const {
  // The position in pages_ is the value of the mode, so the pages must stand in the order of the
  // enum: the page at position 1 gives the mode with value 1.
  const auto page = std::ranges::find(pages_, battle_mode_scroller_->FocusedChild().Value());
  return page == pages_.end() ? BattleMode::Casual : static_cast<BattleMode>(page - pages_.begin());
}

}  // namespace OrvikGames::Tamsic
