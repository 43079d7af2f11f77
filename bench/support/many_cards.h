#pragma once

#include <string>

#include "server/world/cards.h"

namespace OrvikGames::Tamsic {

// The cards of the local server over and over, each with an id and a level of its own and its texts in eight languages.
inline CardData ManyCards(int count) {
  CardData data = World::Cards();
  const Characters originals = std::exchange(data.characters, {});
  for (int i = 0; i < count; ++i) {
    const auto card = std::make_shared<Character>(*originals.begin()[i % originals.size()].GetValue());
    card->id = "CHAR_" + std::to_string(10'000 + i);
    card->num_upgrades = i % 11;
    for (const char* language : {"de", "fr", "es", "it", "pl", "ru", "ja"}) {
      card->localised_name[language] = card->name;
      card->localised_subtitle[language] = card->subtitle;
      card->localised_background_text[language] = card->background_text;
    }
    data.characters[card->id] = card;
  }
  return data;
}

}  // namespace OrvikGames::Tamsic
