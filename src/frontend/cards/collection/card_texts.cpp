/*
 * Looks up the words of cards in the current language and remembers them for each character.
 * WordsOf answers from known_ and has FindWords work out what is missing. When either source of
 * texts reports a change, Forget empties known_ and raises the number in language_, which tells
 * listeners to ask again.
 */
#include "frontend/cards/collection/card_texts.h"

#include <algorithm>

#include "engine/localisation/text_tables.h"
#include "engine/text/alphabet.h"
#include "engine/text/letter_case.h"
#include "foundation/texts/i_localisation_service.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {
namespace {

std::string TextOrKey(const ILocalisationService& localisation, const std::string& key) {
  const std::string text = localisation.GetStringValue(key);
  // A key without a text stands in for it, so that the gap can be seen on the card.
  return text.empty() ? key : text;
}

}  // namespace

// Both kinds of texts follow the language, each in its own time.
void CardTexts::OnInitialise() {
  texts_->OnLanguageChanged([this] { Forget(); }).AddTo(subscriptions_);
  localisation_->GetString({}).Subscribe([this] { Forget(); }).AddTo(subscriptions_);
}

void CardTexts::Forget() {
  // Emptied before the listeners hear of it, since they may ask for words at once and would get
  // the old ones.
  known_.clear();
  language_.OnNext(language_.Value() + 1);
}

std::string CardTexts::NameOf(const CharacterModel& card) const {
  return TextOrKey(*localisation_, card.character->name);
}

std::string CardTexts::SubtitleOf(const CharacterModel& card) const {
  return TextOrKey(*localisation_, card.character->subtitle);
}

std::string CardTexts::KeywordOf(std::string_view keyword) const {
  const std::string* const text = texts_->Find("KEYWORD_" + UpperCased(std::string(keyword)));
  return text ? *text : "";
}

// The result lies in known_ and CardComparer keeps pointers into it, so neither may be used after
// Forget.
const CardWords& CardTexts::WordsOf(const CharacterModel& card) const {
  const auto known = known_.find(card.character.get());
  if (known != known_.end()) return known->second.words;
  ForgetUnused();
  // The entry holds on to the character, so its address, which is the key, cannot pass to another
  // one meanwhile.
  return known_.emplace(card.character.get(), KnownCard{card.character, FindWords(card)}).first->second.words;
}

std::string CardTexts::InSmallLetters(std::string_view text) const {
  return LowerCased(text, texts_->CurrentLanguageCode());
}

CardWords CardTexts::FindWords(const CharacterModel& card) const {
  CardWords words = {.name = NameOf(card), .id_key = SortKey(card.id, texts_->CurrentLanguageCode())};
  // The line breaks keep a search from matching across the end of one text and the start of the
  // next.
  std::string searched = words.name + '\n' + SubtitleOf(card);
  for (const std::string& keyword : card.Keywords()) searched += '\n' + KeywordOf(keyword);
  words.searched = InSmallLetters(searched);
  return words;
}

// Cards go with the profile that has brought them. Looking for those each time that their number has doubled costs next
// to nothing.
void CardTexts::ForgetUnused() const {
  if (known_.size() < most_known_) return;
  // A count of 1 means that only this entry still holds the card. If 600 entries remain, the next
  // look comes at 1200; if 300 remain, at 1000.
  std::erase_if(known_, [](const auto& entry) { return entry.second.card.use_count() == 1; });
  most_known_ = std::max<std::size_t>(1000, 2 * known_.size());
}

}  // namespace OrvikGames::Tamsic
