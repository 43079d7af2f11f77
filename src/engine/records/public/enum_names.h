#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace OrvikGames::Tamsic {

// How an enum is written to JSON. Both forms are understood on reading.
enum class EnumForm { Number, Name };

enum class LetterCase { Exact, Any };

struct EnumMember {
  int value;
  std::string_view name;
  std::optional<std::string_view> wire_name;

  std::string_view JsonName() const { return wire_name.value_or(name); }
};

// The members of one enum, built once per process.
struct EnumTable {
  std::vector<EnumMember> members;
  EnumForm form = EnumForm::Number;

  const EnumMember* Find(int value) const;
  const EnumMember* FindName(std::string_view name, LetterCase letter_case) const;
  const EnumMember* FindJsonName(std::string_view name, LetterCase letter_case) const;
};

// An enum declares its names once, beside itself; where it lies in a class, as a friend of that class.
//
//   enum class Rarity { Invalid, Common, Rare };
//   inline void Describe(EnumNames<Rarity>& names) {
//     names(Rarity::Invalid, "Invalid")(Rarity::Common, "Common")(Rarity::Rare, "Rare").WrittenByName();
//   }
template <class Enum>
class EnumNames {
  static_assert(std::is_same_v<std::underlying_type_t<Enum>, int>, "records hold enums as plain int");

 public:
  explicit EnumNames(EnumTable& table) : table_(table) {}

  EnumNames& operator()(Enum value, std::string_view name) {
    table_.members.push_back({static_cast<int>(value), name, std::nullopt});
    return *this;
  }
  // A member that servers know under a name of its own. Such an enum is written by name.
  EnumNames& operator()(Enum value, std::string_view name, std::string_view wire_name) {
    table_.members.push_back({static_cast<int>(value), name, wire_name});
    return WrittenByName();
  }
  EnumNames& WrittenByName() {
    table_.form = EnumForm::Name;
    return *this;
  }

 private:
  EnumTable& table_;
};

template <class Enum>
const EnumTable& EnumTableOf() {
  static const EnumTable table = [] {
    EnumTable made;
    EnumNames<Enum> names(made);
    Describe(names);
    return made;
  }();
  return table;
}

// The name of a member; the number of a value that is none.
template <class Enum>
std::string NameOf(Enum value) {
  const EnumMember* member = EnumTableOf<Enum>().Find(static_cast<int>(value));
  return member ? std::string(member->name) : std::to_string(static_cast<int>(value));
}

// The name that servers use for a member, if it has one.
template <class Enum>
std::optional<std::string_view> ToEnumMemberString(Enum value) {
  const EnumMember* member = EnumTableOf<Enum>().Find(static_cast<int>(value));
  return member ? member->wire_name : std::nullopt;
}

// The member with this name, in any letter case unless told otherwise.
template <class Enum>
Enum ParseOrDefault(std::string_view name, Enum fallback, LetterCase letter_case = LetterCase::Any) {
  const EnumMember* member = EnumTableOf<Enum>().FindName(name, letter_case);
  return member ? static_cast<Enum>(member->value) : fallback;
}

// The same for the name by which servers know it: they may know more members than this client does.
template <class Enum>
Enum ParseJsonNameOrDefault(std::string_view name, Enum fallback) {
  const EnumMember* member = EnumTableOf<Enum>().FindJsonName(name, LetterCase::Any);
  return member ? static_cast<Enum>(member->value) : fallback;
}

}  // namespace OrvikGames::Tamsic
