/*
 * Looks up the members of an enum by value, by name or by JSON name. The results point into the
 * table's own list and are null if nothing fits.
 */
#include "engine/records/enum_names.h"

#include <algorithm>

#include "engine/text/letter_case.h"

namespace OrvikGames::Tamsic {
namespace {

// A name in its exact letter case goes first.
template <class Name>
const EnumMember* FindText(const std::vector<EnumMember>& members, std::string_view text, LetterCase letter_case,
                           Name name) {
  // With members "on" and "ON", the text "ON" finds the second; "On" finds the first, and just
  // under LetterCase::Any.
  auto member = std::ranges::find(members, text, name);
  if (member == members.end() && letter_case == LetterCase::Any) {
    member = std::ranges::find_if(
        members, [&](std::string_view candidate) { return EqualsInAnyCase(candidate, text); }, name);
  }
  return member == members.end() ? nullptr : &*member;
}

}  // namespace

const EnumMember* EnumTable::Find(int value) const {
  // If several members share a value, the first in the list stands for it.
  const auto member = std::ranges::find(members, value, &EnumMember::value);
  return member == members.end() ? nullptr : &*member;
}

const EnumMember* EnumTable::FindName(std::string_view name, LetterCase letter_case) const {
  return FindText(members, name, letter_case, &EnumMember::name);
}

const EnumMember* EnumTable::FindJsonName(std::string_view name, LetterCase letter_case) const {
  return FindText(members, name, letter_case, &EnumMember::JsonName);
}

}  // namespace OrvikGames::Tamsic
