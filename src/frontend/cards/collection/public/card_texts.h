#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

class CharacterModel;
class ILocalisationService;
class TextTables;
struct Character;

// What lists compare of a card.
struct CardWords {
  std::string name;
  // Its name, subtitle and keywords in small letters, each on a line.
  std::string searched;
  // Puts cards in the order of their ids.
  std::u32string id_key;
};

// What the player reads of a card, in the current language. A text without a translation stands for itself.
class CardTexts final : public HasNeeds {
 public:
  std::string NameOf(const CharacterModel& card) const;
  std::string SubtitleOf(const CharacterModel& card) const;
  // Such as "Beast" for "beast"; empty for one without a text.
  std::string KeywordOf(std::string_view keyword) const;

  // Another number each time that there are other texts.
  Observable<int> Language() const { return language_; }
  int LanguageNumber() const { return language_.Value(); }
  // Worked out once for each record of a card. It is there as long as the model is, and the language stays.
  const CardWords& WordsOf(const CharacterModel& card) const;
  std::string InSmallLetters(std::string_view text) const;

 private:
  // Holding the record keeps its address from being used for another.
  struct KnownCard {
    Shared<const Character> card;
    CardWords words;
  };

  void OnInitialise() override;
  void Forget();
  CardWords FindWords(const CharacterModel& card) const;
  void ForgetUnused() const;

  Need<const ILocalisationService> localisation_{this};
  Need<TextTables> texts_{this};
  mutable std::unordered_map<const Character*, KnownCard> known_;
  mutable std::size_t most_known_ = 0;
  BehaviourSubject<int> language_{0};
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
