#pragma once

#include <array>
#include <string>

#include "frontend/cards/collection/filter_definition.h"

namespace OrvikGames::Tamsic {

// The order of card lists. What the player does not own comes last where a list ascends.
class CardComparer final {
 public:
  // What it compares, one after the other, worked out once for each card. The texts lie in the traits and in CardTexts.
  struct Keys {
    std::array<long long, 4> values = {};
    // Counts only between cards that both have one, so that the order may contradict itself.
    const std::string* text = nullptr;
    std::array<long long, 3> further_values = {};
    const std::u32string* id = nullptr;
  };

  CardComparer(SortType type, SortOrder order, const TraitTable& traits, const CardTexts& texts);

  Keys KeysOf(const CharacterModel& card) const;
  // Below 0 if the first card comes first where the list ascends. Another order is the reverse of that.
  static int Compare(const Keys& first, const Keys& second);
  // Whether both would take the same place among any others.
  bool AreAlike(const CharacterModel& first, const CharacterModel& second) const;
  // In the order that is asked for.
  bool ComesBefore(const Keys& first, const Keys& second) const { return direction_ * Compare(first, second) < 0; }

 private:
  std::array<long long, 3> ValuesOf(const CharacterModel& card) const;
  const std::string* TextOf(const CharacterModel& card) const;

  const SortType type_;
  // Makes a value count alike in both directions.
  const int direction_;
  const TraitTable& traits_;
  const CardTexts& texts_;
};

}  // namespace OrvikGames::Tamsic
