/*
 * Shows an offer to spend wildcards and, once it is accepted, plays the sequence in which the
 * card's count rises. OnModelChanged draws the offer and fills the hidden sequence with the same
 * values. Spend starts the sequence before it sends the request, and is_in_sequence_ then holds
 * back redraws. A failed request or the disabling of the view leads to EndSequence, which lifts
 * the flag and draws the model as it is by then.
 */
#include "spend_wildcard_view_model.h"

#include <algorithm>
#include <cmath>

#include "assets/downloaded_assets.h"
#include "engine/animation/animation.h"
#include "engine/controls/button.h"
#include "engine/loop/clock.h"
#include "engine/particles/particle_system.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "foundation/requests/request_operators.h"
#include "foundation/texts/localised_text.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "frontend/contracts/i_wildcard_service.h"
#include "game/state/game_state_repository.h"
#include "ui/controls/countup_text.h"
#include "ui/controls/progress_bar.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/mappings/id_mappings.h"

#include "wildcard_id.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr float count_seconds = 1.5f;

}  // namespace

void SpendWildcardViewModel::Describe(Fields<SpendWildcardViewModel>& fields) {
  using View = SpendWildcardViewModel;
  fields("dialogContainer", &View::dialog_container_)("cardTitle", &View::card_title_);
  fields("localisedDescriptionText", &View::localised_description_text_);
  fields("wildcardDisplayNumberToSpend", &View::wildcard_display_number_to_spend_);
  fields("wildcardButtonNumberToSpend", &View::wildcard_button_number_to_spend_);
  fields("wildcardHeroImage", &View::wildcard_hero_image_)("buttonWildcardImage", &View::button_wildcard_image_);
  fields("characterImage", &View::character_image_)("cardProgress", &View::card_progress_);
  fields("spendButton", &View::spend_button_)("dismissButton", &View::dismiss_button_);

  fields("sequenceContainer", &View::sequence_container_)("sequenceAnimator", &View::sequence_animator_);
  fields("sequenceCardTitle", &View::sequence_card_title_)("sequenceWildcardCount", &View::sequence_wildcard_count_);
  fields("sequenceWildcardIcon", &View::sequence_wildcard_icon_);
  fields("sequenceCharacterImage", &View::sequence_character_image_);
  fields("sequenceProgressText", &View::sequence_progress_text_);
  fields("sequenceProgressBar", &View::sequence_progress_bar_)("upgradeButton", &View::upgrade_button_);

  fields("tintedGraphics", &View::tinted_graphics_)("particleSystems", &View::particle_systems_);
  fields("rarityItemNameColourMapping", &View::rarity_item_name_colour_mapping_);
}

void SpendWildcardViewModel::OnStart() {
  const auto refresh = [this] { game_state_repository_->RefreshPlayerProfile(); };
  spend_button_->Clicked().Subscribe([this] { Spend(); }).AddTo(Lifetime());
  dismiss_button_->Clicked().Subscribe(refresh).AddTo(Lifetime());
  upgrade_button_->Clicked().Subscribe([this] { GoToUpgrade(); }).AddTo(Lifetime());
}

void SpendWildcardViewModel::OnModelChanged() {
  // Spending changes the very totals that are counting up, so a redraw now would hide the sequence
  // and reset its numbers.
  if (is_in_sequence_) return;
  sequence_container_->SetActive(false);
  dialog_container_->SetActive(true);
  ShowOffer();
  PrepareSequence();
  Tint();
}

void SpendWildcardViewModel::ShowOffer() {
  const SpendWildcardModel& offer = *Model();
  card_title_->SetUnlocalisedText(offer.character_name);
  localised_description_text_->SetLocalisedText(WildcardId::SpendDescriptionKey(offer.wildcard_type),
                                                {{"number", offer.number_to_spend}});
  wildcard_display_number_to_spend_->SetAmount(offer.number_to_spend);
  wildcard_button_number_to_spend_->SetLocalisedParams({{"number", offer.number_to_spend}});
  wildcard_hero_image_->SetAsset(offer.wildcard_type, AssetType::WildcardHero);
  button_wildcard_image_->SetAsset(offer.wildcard_type, AssetType::WildcardIcon);
  character_image_->SetAsset(offer.character->id, AssetType::CharacterImage);
  card_progress_->SetProgress(offer.current_card_total, offer.next_upgrade_total);
  spend_button_->SetInteractable(offer.can_spend);
}

// Done ahead of time, as no redraw comes through once the sequence runs. The progress text starts
// at the same total from which CountUp begins.
void SpendWildcardViewModel::PrepareSequence() {
  const SpendWildcardModel& offer = *Model();
  sequence_card_title_->SetUnlocalisedText(offer.character_name);
  sequence_wildcard_count_->SetAmount(offer.number_to_spend);
  sequence_wildcard_icon_->SetAsset(offer.wildcard_type, AssetType::WildcardHero);
  sequence_character_image_->SetAsset(offer.character->id, AssetType::CharacterImage);
  sequence_progress_text_->SetProgress(offer.current_card_total, offer.next_upgrade_total);
}

void SpendWildcardViewModel::Tint() {
  if (!rarity_item_name_colour_mapping_) return;
  const std::string rarity = NameOf(WildcardId::RarityOf(Model()->wildcard_type));
  const Colour colour = rarity_item_name_colour_mapping_->GetColourForId(rarity);
  // Takes only the hue from the rarity; each graphic keeps its own transparency.
  for (const Ref<Graphic>& graphic : tinted_graphics_) graphic->SetColour(colour.WithAlpha(graphic->GetColour().alpha));
  for (const Ref<ParticleSystem>& particles : particle_systems_) particles->SetStartColours({colour, Colour()});
}

void SpendWildcardViewModel::Spend() {
  const Shared<const SpendWildcardModel> offer = Model();
  // A second click during the sequence must not send a second request.
  if (is_in_sequence_ || !offer->can_spend) return;
  const auto send = [&] {
    return wildcard_service_->SpendWildcards(offer->wildcard_type, offer->number_to_spend, offer->character->id);
  };
  // An open offer is spent behind a loading counter, without the sequence. A failure needs no
  // undoing here, because the view has not changed.
  if (offer->is_open) {
    (send() | UseLoadingCounter(Object())).Subscribe([] {}, [](const std::exception_ptr&) {}).AddTo(EnablePeriod());
    return;
  }
  // Comes before the request, so that a failure finds a sequence to end, and news of the spent
  // wildcards find redraws already held back.
  BeginSequence(*offer);
  send().Subscribe([] {}, [this](const std::exception_ptr&) { EndSequence(); }).AddTo(EnablePeriod());
}

void SpendWildcardViewModel::BeginSequence(const SpendWildcardModel& offer) {
  is_in_sequence_ = true;
  // With 12 cards, 8 wildcards and a total of 20, reached is 20 and the upgrade transition
  // follows. With 5 wildcards it is 17, and the other one does.
  const int total = offer.next_upgrade_total, reached = offer.current_card_total + offer.number_to_spend;
  dialog_container_->SetActive(false);
  sequence_container_->SetActive(true);
  Routines().Start(CountUp(offer.current_card_total, reached, total));
  sequence_animator_->Play("Animation_WildCard_Spend");
  sequence_animator_->Queue(reached == total ? "Animation_WildCard_Transition_Upgrade"
                                             : "Animation_WildCard_Transition_NoUpgrade");
}

void SpendWildcardViewModel::EndSequence() {
  // Stops the counting first, or it would go on writing over the numbers that the redraw puts
  // back.
  Routines().StopAll();
  // The flag has to be down before OnModelChanged, which returns at once while it is up. If no
  // sequence was running, as when a view is disabled with its offer still open, nothing is
  // redrawn.
  if (std::exchange(is_in_sequence_, false)) OnModelChanged();
}

// Draws one step a frame. The total divides the progress, so it must be above 0.
Routine SpendWildcardViewModel::CountUp(int from, int to, int total) {
  for (float seconds = 0; seconds < count_seconds;) {
    seconds += clock_->FrameSeconds();
    // From 10 to 20, half of the time gives 15. The share is capped at 1, so a last frame that
    // runs past the end still lands exactly on the target before the loop stops.
    const float reached = Lerp(from, to, std::min(seconds / count_seconds, 1.f));
    // The text takes whole cards, while the bar below moves by the unrounded value and so runs
    // smoothly.
    sequence_progress_text_->SetProgress(static_cast<int>(std::lround(reached)), total);
    sequence_progress_bar_->SetProgress(reached / static_cast<float>(total));
    co_await NextFrame();
  }
}

void SpendWildcardViewModel::GoToUpgrade() {
  const SpendWildcardModel& offer = *Model();
  // Coming from the upgrade screen, closing this dialog is enough to return there. From elsewhere,
  // the other dialogs are hidden first and the screen is opened for the card.
  if (offer.is_from_upgrade_screen) return DialogContentRoot::Close(Object(), DialogResult::Abort);
  dialog_service_->HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
  card_viewer_service_->ShowUpgradeScreen(offer.character, /*preview=*/false);
}

}  // namespace OrvikGames::Tamsic
