#pragma once

#include <string>
#include <string_view>

#include "engine/container/need.h"

namespace OrvikGames::Tamsic {

class CharacterModel;
class ILocalisationService;
class TextTables;

// What the player reads of a card, in the current language. A text without a translation stands for itself.
class CardTexts final : public HasNeeds {
 public:
  std::string NameOf(const CharacterModel& card) const;
  std::string SubtitleOf(const CharacterModel& card) const;
  // Such as "Beast" for "beast"; empty for one without a text.
  std::string KeywordOf(std::string_view keyword) const;

 private:
  Need<const ILocalisationService> localisation_{this};
  Need<const TextTables> texts_{this};
};

}  // namespace OrvikGames::Tamsic
