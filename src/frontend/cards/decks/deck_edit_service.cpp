#include "deck_edit_service.h"

#include <string_view>

#include "engine/device/lifecycle.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/types/scene_names.h"
#include "foundation/views/view_model.h"
#include "ui/dialogs/i_dialog_service.h"

#include "deck_actions.h"
#include "deck_state.h"
#include "deck_summary_models.h"
#include "edit_deck_models.h"
#include "i_deck_screens.h"

namespace OrvikGames::Tamsic {
namespace {

// The game does not stay open for longer than that to save a deck.
constexpr Duration longest_farewell = 3s;

template <class Model>
void Bind(SceneObject& content, const Observable<Shared<Model>>& models, Subscriptions& dialog) {
  auto* const view = content.FindBelow<IViewModel<Model>>(Hidden::Include);
  if (view) ViewModel::Bind(*view, models).AddTo(dialog);
}

}  // namespace

void DeckEditService::OnInitialise() {
  const auto on_paused = [this](bool paused) {
    if (paused) SaveChanges();
  };
  lifecycle_->OnPaused(on_paused).AddTo(subscriptions_);
  lifecycle_->OnQuit([this](const Shared<void>& unfinished) { SaveChanges(unfinished); }).AddTo(subscriptions_);
}

// A game in the background may be ended at any moment. This also makes up for an earlier save that has failed, as the
// next one does for this.
void DeckEditService::SaveChanges(const Shared<void>& unfinished) {
  if (decks_->CurrentDeckId().empty()) return;
  const auto finish = [held = std::make_shared<Shared<void>>(unfinished)] { held->reset(); };
  const auto ignore = [](const std::exception_ptr&) {};
  last_save_.SubscribeTo(
      decks_->SaveDeck("", -1) | TimeLimit(longest_farewell) | Finally(finish), [] {}, ignore);
}

void DeckEditService::ShowDeckSummary(const DeckPurpose& purpose) {
  Open(ContentSceneNames::deck_summary, purpose, [=, this](SceneObject& content, Subscriptions& dialog) {
    Bind(content, summaries_->Create(purpose), dialog);
    if (const auto* const screen = content.FindBelow<IDeckSummaryScreen>(Hidden::Include)) {
      FollowTabs(*screen, DeckIdOf(purpose), dialog);
    }
  });
}

void DeckEditService::ShowEditDeckScreen(const DeckPurpose& purpose) {
  // There is nothing to be changed, and no way into a friendly battle from here.
  if (!purpose.friendly_pvp && states_->FixedDeck(purpose)) return ShowDeckSummary(purpose);
  const auto show = [=, this](SceneObject& content, Subscriptions& dialog) { ShowEditor(purpose, content, dialog); };
  const Shared<IDialog> dialog = Open(ContentSceneNames::edit_deck, purpose, show);
  if (!dialog) return;
  SetFilter(DeckFilter::FactionOnly);
  editor_.SubscribeTo(dialog->Result(), [this, deck_id = DeckIdOf(purpose)] { LeaveEditor(deck_id); });
}

Shared<IDialog> DeckEditService::Open(const char* content, const DeckPurpose& purpose, const Show& show) {
  const auto lifetime = std::make_shared<Subscriptions>();
  const auto configure = [=, this](SceneObject& root) {
    Prepare(purpose);
    show(root, *lifetime);
  };
  const auto finish = [lifetime](SceneObject& root) {
    lifetime->Clear();
    if (auto* const screen = root.FindBelow<IDeckScreen>(Hidden::Include)) screen->Finished();
  };
  return dialogs_->ShowDialog({.content_scene_name = content,
                               .configure = configure,
                               .finished = finish,
                               .blur_background = true,
                               .fade_background = true});
}

void DeckEditService::Prepare(const DeckPurpose& purpose) {
  decks_->SetCurrentDeckId(DeckIdOf(purpose));
  decks_->SetCurrentLiveEvent(purpose.live_event);
  decks_->SetCurrentPvpConfig(purpose.friendly_pvp_config);
  decks_->SetCurrentTrainingCageBattle(purpose.training_battle);
  decks_->SetCurrentStageIndex(purpose.stage_index);
}

void DeckEditService::FollowTabs(const IDeckScreen& screen, const std::string& deck_id, Subscriptions& dialog) {
  // Nobody needs to hear that it has failed: the deck goes into battle with the tab that is shown.
  const auto ignore = [](const std::exception_ptr&) {};
  const auto store = [=, this](int tab) {
    tab_update_.SubscribeTo(
        decks_->UpdateSelectedDeckTab(deck_id, tab), [] {}, ignore);
  };
  screen.CurrentlySelectedDeckIndex().Subscribe(store).AddTo(dialog);
}

void DeckEditService::ShowEditor(const DeckPurpose& purpose, SceneObject& content, Subscriptions& dialog) {
  decks_->SetEditingDeck(true);
  Bind(content, editors_->Create(purpose, filter_), dialog);
  auto* const screen = content.FindBelow<IEditDeckScreen>(Hidden::Include);
  if (!screen) return;
  screen->ResetScroller();
  const auto is_named = [](const std::string& id) { return id.find_first_not_of(' ') != std::string::npos; };
  // Its tile comes with the next model.
  (decks_->AddBodyguardObservable() | Filter(is_named) | Delay(0ms))
      .Subscribe([screen = Ref(screen)] {
        if (screen) screen->ScrollToAddedBodyguard();
      })
      .AddTo(dialog);
  FollowTabs(*screen, DeckIdOf(purpose), dialog);
}

// However the player has left it. A deployment saves the deck itself.
void DeckEditService::LeaveEditor(const std::string& deck_id) {
  decks_->SetEditingDeck(false);
  if (!actions_->IsDeploying()) actions_->Save(deck_id);
}

void DeckEditService::Dispose() {
  editor_.Dispose();
  tab_update_.Dispose();
  last_save_.Dispose();
  subscriptions_.Dispose();
}

}  // namespace OrvikGames::Tamsic
