/*
 * Runs a screen that deals hands of cards from a deck that goes round. Deal locks the button and
 * starts a clip, whose events lead to ShowNextCards and then FinishDeal, which unlocks it.
 * Initialise has to come before the start, because the first hand is shown then and already uses
 * random_ unchecked.
 */
#include "welcome_view.h"

#include <algorithm>
#include <span>

#include "engine/animation/animation.h"
#include "engine/audio/audio_mixer.h"
#include "engine/device/lifecycle.h"
#include "engine/random/random.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/localise.h"
#include "engine/ui/text.h"

namespace OrvikGames::Tamsic {

void SampleCard::Describe(Fields<SampleCard>& fields) {
  fields("nameKey", &SampleCard::name_key)("art", &SampleCard::art)("colour", &SampleCard::colour);
  fields("strength", &SampleCard::strength)("wounds", &SampleCard::wounds);
}

void SampleCardView::Describe(Fields<SampleCardView>& fields) {
  fields("art", &SampleCardView::art_)("frame", &SampleCardView::frame_)("nameText", &SampleCardView::name_text_);
  fields("strengthText", &SampleCardView::strength_text_)("woundsText", &SampleCardView::wounds_text_);
}

void SampleCardView::Show(const SampleCard& card) {
  art_->SetSprite(card.art);
  frame_->SetColour(card.colour);
  name_text_->SetKey(card.name_key);
  strength_text_->SetText(ToText(card.strength));
  wounds_text_->SetText(ToText(card.wounds));
}

void WelcomeView::Describe(Fields<WelcomeView>& fields) {
  fields("deck", &WelcomeView::deck_)("cards", &WelcomeView::cards_)("hand", &WelcomeView::hand_);
  fields("dealButton", &WelcomeView::deal_button_)("soundText", &WelcomeView::sound_text_);
}

void WelcomeView::Declare(ComponentRules& rules) {
  rules.Operation("Deal", &WelcomeView::Deal).Operation("ShowNextCards", &WelcomeView::ShowNextCards);
  rules.Operation("FinishDeal", &WelcomeView::FinishDeal);
  rules.Operation("ToggleSound", &WelcomeView::ToggleSound).Operation("Quit", &WelcomeView::Quit);
}

void WelcomeView::Initialise(Random& random, AudioMixer& mixer, Lifecycle& lifecycle) {
  random_ = &random;
  mixer_ = &mixer;
  lifecycle_ = &lifecycle;
}

// ShowNextCards reads one deck entry per card view without a check of its own, so a smaller deck
// would be read past its end. Without the clip's event for FinishDeal, the button would stay
// locked after the first deal.
void WelcomeView::Verify(IMistakes& mistakes) const {
  if (deck_.size() < cards_.size()) mistakes.Add("The deck is smaller than the hand.");
  hand_->ExpectEvent(mistakes, "deal", "FinishDeal");
}

void WelcomeView::Deal() {
  deal_button_->SetInteractable(false);
  hand_->Play("deal");
}

void WelcomeView::ShowNextCards() {
  for (std::size_t i = 0; i < cards_.size(); ++i) cards_[i]->Show(deck_[i]);
  // These go to the bottom of the deck, so that the next hand is another one.
  const auto shown = std::rotate(deck_.begin(), deck_.begin() + std::ssize(cards_), deck_.end());
  // The rotation returns where the cards just shown now begin. With 10 cards and a hand of 3 that
  // is index 7, so only 0 to 6 are shuffled and the next hand has none of those three. If the deck
  // is no larger than the hand, this range is empty and the same hand returns.
  std::span rest(deck_.begin(), shown);
  random_->Shuffle(rest);
}

void WelcomeView::FinishDeal() {
  deal_button_->SetInteractable(true);
}

void WelcomeView::ToggleSound() {
  const bool was_on = mixer_->Level(AudioMixer::master) > AudioMixer::silence;
  // Any level above silence counts as on. Turning the sound on again sets level 0, not the level
  // it had before.
  mixer_->SetLevel(AudioMixer::master, was_on ? AudioMixer::silence : 0);
  sound_text_->SetKey(was_on ? "WELCOME_SOUND_OFF" : "WELCOME_SOUND_ON");
}

void WelcomeView::Quit() {
  lifecycle_->Quit();
}

}  // namespace OrvikGames::Tamsic
