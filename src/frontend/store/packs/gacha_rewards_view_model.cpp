/*
 * Runs the reveal of an award: it deals the rewards in pages, opens what the player leaves closed,
 * and can skip to a summary of the notable ones. A new model resets the paging and fills the first
 * page, and the dismiss button then leads through Onward to the remaining cards, the next page or
 * the end. Dealing and opening are routines that lean on the return values of the cards, so cards
 * that are hidden or done are passed over without a wait. Skipping stops those routines and sets a
 * flag that decides what the button and a renewed enabling do.
 */
#include "gacha_rewards_view_model.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/controls/scroll_view.h"
#include "engine/layout/layout_groups.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "foundation/views/state_animation.h"
#include "foundation/views/state_animations.h"
#include "ui/controls/configurable_button.h"
#include "ui/dialogs/dialog_content_root.h"

#include "pack_opening.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration pause_between_cards = 50ms, rest_after_deal = 300ms;

// The fewer there are, the larger they lie. In a wide window more of them lie side by side.
void FitCells(GridLayoutGroup& grid, std::size_t count, bool is_wide) {
  // Seven cards take 3 columns of 300, or (7 + 1) / 2 = 4 columns in a wide window. Three cards
  // take 2 columns of 400, or lie in one row of 3 when it is wide. Twelve would give 6 wide
  // columns and are held to 5.
  const int number = static_cast<int>(count);
  const int columns = number < 2 ? 1 : number < 5 ? 2 : 3;
  const int wide_columns = number < 5 ? number : std::clamp((number + 1) / 2, 3, 5);
  const float size = columns == 1 ? 700.f : columns == 2 ? 400.f : 300.f;
  grid.SetConstraint(GridLayoutGroup::Constraint::FixedColumnCount, is_wide ? wide_columns : columns);
  grid.SetCellSize({size, size});
}

}  // namespace

void GachaRewardsViewModel::Describe(Fields<GachaRewardsViewModel>& fields) {
  using View = GachaRewardsViewModel;
  fields("gachaRewardViewModels", &View::gacha_reward_view_models_);
  fields("gachaContentGridLayoutGroup", &View::gacha_content_grid_layout_group_);
  fields("skippedGachaContentGridLayoutGroup", &View::skipped_gacha_content_grid_layout_group_);
  fields("titleText", &View::title_text_)("pageText", &View::page_text_)("dismissButton", &View::dismiss_button_);
  fields("dismissButtonText", &View::dismiss_button_text_)("skipButton", &View::skip_button_);
  fields("skipAnimator", &View::skip_animator_)("rewardScroller", &View::reward_scroller_);
  fields("dedicationRewardBanner", &View::dedication_reward_banner_)("dedicationIcon", &View::dedication_icon_);
  fields("packOpening", &View::pack_opening_);
}

void GachaRewardsViewModel::OnStart() {
  dismiss_button_->Clicked().Subscribe([this] { Onward(); }).AddTo(Lifetime());
  skip_button_->Clicked().Subscribe([this] { Skip(); }).AddTo(Lifetime());
  for (const Ref<GachaRewardViewModel>& card : gacha_reward_view_models_) {
    card->OnOpenClicked().Add([this] { UpdateDismissButtonText(); }).AddTo(Lifetime());
  }
}

// The first page is made before anybody sees it, and another dialog may have come in between.
void GachaRewardsViewModel::OnEnable() {
  // Either routine may run again over the same cards, since Show and Open return false for those
  // already dealt or open.
  is_skipped_ ? Routines().Start(OpenSummary()) : Routines().Start(DealCards());
}

void GachaRewardsViewModel::OnModelChanged() {
  // A routine still running for the former award would otherwise go on with the cards of this one.
  Routines().StopAll();
  const GachaRewardsModel& award = *Model();
  const std::size_t page_size = std::max<std::size_t>(gacha_reward_view_models_.size(), 1);
  current_page_ = 0;
  // Rounds up, so 13 rewards on pages of 6 make (13 + 5) / 6 = 3 pages. A page size of at least 1
  // keeps the division valid when no cards are linked.
  total_pages_ = (award.gacha_reward_models.size() + page_size - 1) / page_size;
  is_skipped_ = false;
  unopened_pack_ = award.pack;
  summary_.Clear(*character_item_pool_);
  page_text_->Object().SetActive(total_pages_ > 1);

  title_text_->SetLocalisedText("REWARDS_TITLE");
  const bool is_dedicated = std::ranges::any_of(award.gacha_reward_models, &GachaRewardModel::is_dedication_reward);
  dedication_reward_banner_->SetActive(is_dedicated);
  if (is_dedicated) dedication_icon_->SetAsset(award.dedication, AssetType::DedicationIcon);
  skip_button_->Object().SetActive(true);
  skip_animator_->SetAnimationState(GachaAnimState::Default);
  ShowNextPage();
}

// One button has three meanings: it closes the summary, moves on from a page that is fully open,
// or opens what is still closed.
void GachaRewardsViewModel::Onward() {
  if (is_skipped_) return CloseDialog();
  if (AreAllOpen()) return ShowNextPage();
  Routines().Start(OpenRemainingCards());
}

void GachaRewardsViewModel::ShowNextPage() {
  if (!HasMorePages()) return CloseDialog();
  const std::vector<Shared<GachaRewardModel>>& rewards = Model()->gacha_reward_models;
  // The index uses the count before the increment, so with 6 cards a page the first call starts at
  // 0 and the second at 6. Afterwards the count is the number of the page on view, as the page
  // text and FitGrids expect.
  std::size_t index = current_page_++ * gacha_reward_view_models_.size();
  for (const Ref<GachaRewardViewModel>& card : gacha_reward_view_models_) {
    // Cards beyond the last reward are hidden, and so count as done in AreAllOpen.
    index < rewards.size() ? card->SetModel(rewards[index]) : card->Hide();
    ++index;
  }
  FitGrids();
  page_text_->SetLocalisedText("REWARDS_PAGE_NUMBER",
                               {{"Page", static_cast<int>(current_page_)}, {"Total", static_cast<int>(total_pages_)}});
  // While the dialog is inactive nothing is started, and OnEnable deals the page later.
  if (IsActiveAndEnabled()) Routines().Start(DealCards());
}

// A press that was meant for the last page does nothing to this one.
Routine GachaRewardsViewModel::DealCards() {
  dismiss_button_->SetInteractable(false);
  UpdateDismissButtonText();
  // The pack is taken out before the wait, so a deal that is started again, or one for a later
  // page, does not play its opening twice.
  const std::optional<PressedPack::Press> pack = std::exchange(unopened_pack_, std::nullopt);
  if (pack) co_await pack_opening_->Play(*pack);
  for (const Ref<GachaRewardViewModel>& card : gacha_reward_view_models_) {
    if (card->Show()) co_await WaitFor(pause_between_cards, ClockKind::Game);
  }
  // A page whose cards are all open already has nothing to rest for.
  if (!AreAllOpen()) co_await WaitFor(rest_after_deal, ClockKind::Game);
  dismiss_button_->SetInteractable(true);
}

// Cards turn one after another, each waiting until the one before has given way. The button is off
// meanwhile, so it cannot start a second run beside this one.
Routine GachaRewardsViewModel::OpenRemainingCards() {
  dismiss_button_->SetInteractable(false);
  for (const Ref<GachaRewardViewModel>& card : gacha_reward_view_models_) {
    if (card->Open()) co_await Until([&card] { return card->HasGivenWay(); });
  }
  dismiss_button_->SetInteractable(true);
  UpdateDismissButtonText();
}

void GachaRewardsViewModel::Skip() {
  if (is_skipped_) return;
  Routines().StopAll();
  // The filter works on a copy of the list, which leaves the rewards of the model as they are.
  std::vector<Shared<GachaRewardModel>> notable = Model()->gacha_reward_models;
  std::erase_if(notable, [](const Shared<GachaRewardModel>& reward) { return !reward->IsNotable(); });
  notable.empty() ? CloseDialog() : ShowSummary(notable);
}

void GachaRewardsViewModel::ShowSummary(const std::vector<Shared<GachaRewardModel>>& rewards) {
  is_skipped_ = true;
  summary_.Show(*character_item_pool_, skipped_gacha_content_grid_layout_group_->Object(), rewards);
  // The cells are fitted after the summary is filled, because FitGrids counts its cards.
  FitGrids();
  Routines().Start(OpenSummary());
  reward_scroller_->SetNormalisedPosition(Axis::Vertical, 1);
  skip_animator_->SetAnimationState(GachaAnimState::Skipped);
  title_text_->SetLocalisedText("SKIP_REWARD_TITLE");
  page_text_->SetLocalisedText("SKIP_REWARD_SUMMARY");
  page_text_->Object().SetActive(true);
  // Skip may have stopped a routine that had switched this button off and would have switched it
  // on again at its end.
  dismiss_button_->SetInteractable(true);
  skip_button_->Object().SetActive(false);
  UpdateDismissButtonText();
}

// One in each frame: a card that turns has much to draw for the first time.
Routine GachaRewardsViewModel::OpenSummary() {
  for (const Ref<GachaRewardViewModel>& card : summary_.All()) {
    if (card->Open(/*playback_speed=*/3)) co_await NextFrame();
  }
}

void GachaRewardsViewModel::FitGrids() const {
  const Vec2 window = Object().GetRect().size;
  const bool is_wide = window.x > window.y;
  // Before the first page the count is 0, and subtracting 1 from an unsigned zero would wrap
  // around. With 13 rewards and 6 cards a page, the second page has 6 behind it and is fitted for
  // the 7 that remain.
  const std::size_t shown_before = current_page_ > 0 ? (current_page_ - 1) * gacha_reward_view_models_.size() : 0;
  const std::size_t rest = Model() ? Model()->gacha_reward_models.size() - shown_before : 0;
  FitCells(*gacha_content_grid_layout_group_, rest, is_wide);
  FitCells(*skipped_gacha_content_grid_layout_group_, summary_.All().size(), is_wide);
}

bool GachaRewardsViewModel::AreAllOpen() const {
  return std::ranges::all_of(gacha_reward_view_models_,
                             [](const auto& card) { return card->IsHidden() || card->IsOpen(); });
}

void GachaRewardsViewModel::UpdateDismissButtonText() const {
  // The label follows the branches of Onward: closed cards offer to skip, a finished page with
  // others to come offers the next, and anything else leads out. In that last case nothing is left
  // to skip, so the skip button goes too.
  if (!is_skipped_ && !AreAllOpen()) return dismiss_button_text_->SetLocalisedText("REWARDS_SKIP");
  if (!is_skipped_ && HasMorePages()) return dismiss_button_text_->SetLocalisedText("REWARDS_NEXT");
  dismiss_button_text_->SetLocalisedText("ONWARDS");
  skip_button_->Object().SetActive(false);
}

void GachaRewardsViewModel::CloseDialog() const {
  DialogContentRoot::Close(Object(), DialogResult::Abort);
}

// The cards of the page stay in the scene and are unloaded here, while those of the summary belong
// to the pool, which unloads a card when it is despawned.
void GachaRewardsViewModel::Finished() {
  for (const Ref<GachaRewardViewModel>& card : gacha_reward_view_models_) card->UnloadAssets();
  dedication_icon_->UnloadResources();
  summary_.Clear(*character_item_pool_);
}

}  // namespace OrvikGames::Tamsic
