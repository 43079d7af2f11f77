/*
 * Builds the model of the screen that shows the player's decks before a battle. Create joins the
 * deck state for a purpose with the state of a tutorial; when either changes, Make builds a new
 * model from the deck state and the rules, SetCallbacks binds its buttons to the purpose, and
 * Teach lays the tutorial over it. Dismissing the tutorial sets a flag that TutorialState listens
 * to, so the change comes back along the same path as a new model.
 */
#include "deck_summary_models.h"

#include <algorithm>

#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "frontend/contracts/i_live_event_service.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "game/state/game_state_repository.h"

#include "deck_actions.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char tutorial_stage[] = "DeckContentPopup";

// Whether the tutorial has come to this screen.
struct Configuration {
  using ComparedByValue = void;

  bool deck_content_popup = false;

  static void Describe(Fields<Configuration>& fields) {
    fields("deckContentPopup", &Configuration::deck_content_popup);
  }
};

// Whether it may say anything there.
struct FTUEPopupConfiguration {
  using ComparedByValue = void;

  bool deck = false;

  static void Describe(Fields<FTUEPopupConfiguration>& fields) { fields("deck", &FTUEPopupConfiguration::deck); }
};

}  // namespace

struct DeckSummaryModels::Tutorial {
  bool is_active = false, is_enabled = false, is_complete = false;

  // Distinct in TutorialState compares with this, so a profile that changes elsewhere but leaves
  // the three flags equal causes no new model.
  bool operator==(const Tutorial&) const = default;
};

Observable<Shared<DecksSummaryModel>> DeckSummaryModels::Create(const DeckPurpose& purpose) {
  const auto pair = [](const Shared<const DeckState>& state, const Tutorial& tutorial) {
    return std::pair(state, tutorial);
  };
  // The rules are worked out once per call of Create and kept in the lambda, while the deck state
  // is read afresh for each model. The lambda holds its own copy of purpose and can outlive the
  // caller's argument, but this object must live as long as the subscription.
  const auto make = [=, this, rules = RulesFor(purpose)](const auto& inputs) {
    const Shared<DecksSummaryModel> model = Make(purpose, rules, *inputs.first);
    SetCallbacks(purpose, *model);
    Teach(inputs.second, *model);
    return model;
  };
  return CombineLatest(states_->For(purpose), TutorialState(), pair) | OncePerFrame() | Map(make);
}

Observable<DeckSummaryModels::Tutorial> DeckSummaryModels::TutorialState() {
  const auto combine = [](const Configuration& here, const FTUEPopupConfiguration& popups,
                          const Shared<const PlayerProfile>& profile, bool was_read) {
    // Either source is enough: a stage still lacking in the profile counts as complete once
    // was_tutorial_read_ is true.
    const bool is_complete = was_read || std::ranges::count(profile->ftue_stages_complete, tutorial_stage) > 0;
    return Tutorial{here.deck_content_popup, popups.deck, is_complete};
  };
  return CombineLatest(config_->GetConfig<Configuration>("/frontend"),
                       config_->GetConfig<FTUEPopupConfiguration>("/ftueConfig/popupsEnabled"),
                       repository_->PlayerProfile(), was_tutorial_read_, combine) |
         Distinct();
}

Shared<DecksSummaryModel> DeckSummaryModels::Make(const DeckPurpose& purpose, const DeckRules& rules,
                                                  const DeckState& state) {
  const DeckOverride* const lent = rules.LentDeck(state.progress.difficulty);
  const Shared<const DecksModel> decks = Lend(lent, rules, state, *decks_);
  decks_->SetCurrentDeckTab(state.decks->selected_deck_tab);

  const auto model = std::make_shared<DecksSummaryModel>();
  model->current_deck_index = state.decks->selected_deck_tab;
  const DeckCards cards(state.cards, rules, lent, state.progress);
  // What is the same for the whole state is set here once and copied into each tab below.
  DeckSummaryModel common = {.deck_size_limit = decks_->DeckSizeLimit(),
                             .max_deck_slots = state.max_deck_slots,
                             .hide_slot_unlock_ranks = rules.player && rules.player->slots_limit,
                             .can_edit = !IsFixed(lent)};
  if (GameModeOf(purpose) == GameMode::Campaign) common.boosted_keywords = state.BoostedKeywords(clock_->Now());
  // A tab that cannot be edited ends with both limits equal to its own size. With three bodyguards
  // they become 1 + 3 = 4, so the screen works out no empty and no locked places. The bodyguards
  // must be filled in before that count.
  for (const Shared<DeckModel>& deck : decks->decks) {
    const Shared<DeckSummaryModel>& tab = model->decks.emplace_back(std::make_shared<DeckSummaryModel>(common));
    tab->deck_name = deck->deck_name;
    tab->warlord = cards.Warlord(deck->warlord);
    tab->bodyguards = cards.Bodyguards(deck->bodyguards);
    tab->verdict = Judge(*deck, state, rules, lent);
    tab->can_deploy = tab->verdict.MayFight();
    // Nobody can fill the places beside a deck that stays as it is.
    if (!tab->can_edit) tab->deck_size_limit = tab->max_deck_slots = 1 + static_cast<int>(tab->bodyguards.size());
  }
  return model;
}

void DeckSummaryModels::SetCallbacks(const DeckPurpose& purpose, DecksSummaryModel& model) {
  model.has_modifiers = live_events_->HasEventModifiers(purpose.live_event, purpose.stage_index);
  model.on_deploy_clicked = [=, this] { actions_->Deploy(purpose); };
  model.on_edit_deck_clicked = [=, this] { deck_edit_->ShowEditDeckScreen(purpose); };
  model.on_dismiss_clicked = [=, this] { actions_->Save(DeckIdOf(purpose)); };
  model.on_modifiers_clicked = [=, this] {
    live_events_->ShowEventModifiersScreen(purpose.live_event, purpose.stage_index);
  };
}

void DeckSummaryModels::Teach(const Tutorial& tutorial, DecksSummaryModel& model) {
  if (!tutorial.is_active || tutorial.is_complete) return;
  // An active but disabled tutorial is reported as skipped while the model is being built, and the
  // model stays without it.
  if (!tutorial.is_enabled) return ftue_->CompleteFtueStage(tutorial_stage, /*stage_skipped=*/true);
  model.show_ftue = true;
  // It goes at once, whether or not the backend gets to hear of it: the way into the battle lies below.
  model.on_ftue_dismiss_clicked = [this] {
    ftue_->CompleteFtueStage(tutorial_stage, /*stage_skipped=*/false);
    // TutorialState now yields is_complete as true, and Teach returns early for the next model,
    // which therefore comes without the tutorial.
    was_tutorial_read_.Set(true);
  };
}

}  // namespace OrvikGames::Tamsic
