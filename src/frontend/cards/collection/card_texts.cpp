#include "frontend/cards/collection/card_texts.h"

#include "engine/localisation/text_tables.h"
#include "engine/text/letter_case.h"
#include "foundation/texts/i_localisation_service.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {
namespace {

std::string TextOrKey(const ILocalisationService& localisation, const std::string& key) {
  const std::string text = localisation.GetStringValue(key);
  return text.empty() ? key : text;
}

}  // namespace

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

}  // namespace OrvikGames::Tamsic
