/*
 * Asks the player to fill the slots of the board and sends the result to the battle service. Ask
 * controls the whole course: Open starts the card selection, whose callbacks only write to
 * changes_ and is_done_, and the loop in Ask reads these and has the display show one change after
 * the other. A stop request ends the loop without an answer.
 */
#include "deployment_prompt.h"

#include <algorithm>

#include "battle/connection/i_battle_service.h"
#include "engine/log/log.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"

#include "battle_display.h"
#include "battle_rounds_view_model.h"
#include "battle_tutorial.h"

namespace OrvikGames::Tamsic {
namespace {

// Where the player has no choice, the server is asked again only so often.
constexpr Duration pause_without_choice = 2s;

// A negative index marks a free slot. Without one, or without cards or picks left, there is
// nothing to decide.
bool HasChoice(const PickCardsInputPayload& choice) {
  return choice.num_cards_to_pick > 0 && !choice.cards_available.empty() &&
         std::ranges::any_of(choice.active_cards, [](int index) { return index < 0; });
}

}  // namespace

void DeploymentPrompt::Describe(Fields<DeploymentPrompt>& fields) {
  using Self = DeploymentPrompt;
  fields("display", &Self::display_)("cardSelection", &Self::card_selection_)("tutorial", &Self::tutorial_);
}

Observable<Shared<const CardModel>> DeploymentPrompt::CardClicked() const {
  const auto card = [this](int index) {
    return display_->Builder().CardFromModel(display_->Model(), display_->Builder().GetTerms().player_team_index,
                                             index);
  };
  return card_selection_->CardClicked() | Map(card);
}

Routine DeploymentPrompt::Ask(BattleRoundsViewModel& battle, Shared<const BattleInput> input, std::stop_token token) {
  Log::Info("cardpicking- Start.");
  co_await tutorial_->Check("deployment");
  const PickCardsInputPayload choice = std::get<PickCardsInputPayload>(input->choice);
  battle.SetNote("BATTLE_PICK_CARDS");
  Open(choice);
  std::vector<int> picked = choice.active_cards;
  while (!token.stop_requested()) {
    // The queue is looked at before is_done_, since the last change and the completion can arrive
    // together and that change must still be shown and sent.
    if (changes_.Count() > 0) {
      picked = changes_.Pop();
      co_await ShowCards(picked);
    } else if (is_done_) {
      break;
    } else {
      co_await NextFrame();
    }
  }
  card_selection_->Deactivate();
  if (token.stop_requested()) {
    // Nothing is sent after a stop, so the board goes back to the cards it had when the question
    // was put.
    co_await ShowCards(choice.active_cards);
    co_return;
  }
  Send(battle, input, picked);
  co_await tutorial_->Check("deploymentFinished");
  Log::Info("cardpicking- DONE.");
}

void DeploymentPrompt::Open(const PickCardsInputPayload& choice) {
  const int team = display_->Builder().GetTerms().player_team_index;
  std::vector<Shared<const CardModel>> cards;
  std::vector<int> indices;
  for (const int index : choice.cards_available) {
    Shared<const CardModel> card = display_->Builder().CardFromModel(display_->Model(), team, index);
    // Skips an index without a model in both lists, which must stay of equal length and order.
    if (!card) continue;
    cards.push_back(std::move(card));
    indices.push_back(index);
  }
  card_selection_->Activate(choice.num_cards_to_pick, choice.active_cards, std::move(indices), std::move(cards),
                            GetTeamWarlordIndex(*display_->Model().battle_state, team));
  // Reset after Activate, which ends an earlier pick and could thereby set is_done_, but before
  // Subscribe, which delivers the current slots at once. If there is nothing to pick, it completes
  // at once too, and Ask goes straight on to Send.
  changes_.Clear();
  is_done_ = false;
  card_selection_->CardsPicked()
      .Subscribe([this](const std::vector<int>& slots) { changes_.Push(slots); }, nullptr, [this] { is_done_ = true; })
      .AddTo(EnablePeriod());
}

void DeploymentPrompt::Send(BattleRoundsViewModel& battle, const Shared<const BattleInput>& input,
                            std::vector<int> cards) {
  battle.Answer(*input);
  auto on_failure = battle.AskAgainOnFailure(input);
  // With no choice to make, a repeated question would be answered again immediately. The handler
  // therefore offers surrender and waits before asking; the timer is dropped when this component
  // is disabled. It holds battle by reference, so battle has to outlive the request.
  if (!HasChoice(std::get<PickCardsInputPayload>(input->choice))) {
    on_failure = [this, &battle, ask_again = std::move(on_failure)] {
      battle.OfferSurrender();
      Timer(pause_without_choice).Subscribe(ask_again).AddTo(EnablePeriod());
    };
  }
  battles_->PickCards(input->id, std::move(cards), std::move(on_failure));
}

Routine DeploymentPrompt::ShowCards(std::vector<int> cards) {
  const int team = display_->Builder().GetTerms().player_team_index;
  const TeamState* const shown = FindTeam(*display_->Model().battle_state, team);
  // Without a difference there is no transition to wait for.
  if (!shown || shown->active_cards == cards) co_return;
  // Changes a copy, because the state is shared with the model on display, and the transition
  // needs the old and the new one to differ.
  const auto state = std::make_shared<BattleState>(*display_->Model().battle_state);
  state->teams[team].active_cards = std::move(cards);
  BattleModel model = display_->Model();
  model.battle_state = state;
  co_await display_->TransitionToModel(model);
}

}  // namespace OrvikGames::Tamsic
