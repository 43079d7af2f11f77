#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <variant>

#include "engine/reactive/observable.h"
#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

class Text;

// Marks a value that is itself a key, such as that of a role or a game mode. It is translated together with its text.
struct TextKey {
  explicit TextKey(std::string key) : key(std::move(key)) {}

  bool operator==(const TextKey&) const = default;

  std::string key;
};

// What stands for the names in braces within a text. Without the mark a text is shown as it is, and never looked up:
// some were written by players. A number is an amount, whose digits are grouped.
//
//   text->SetLocalisedText("CLAN_PROMOTE_CONFIRM_DESC", {{"Name", member.name}, {"Role", TextKey(role)}});
//
// Values count only where a LocalizeParams is beside the text. Elsewhere an error is logged.
using LocalisedValue = std::variant<std::string, TextKey, int, float>;
using LocalisedValues = OrderedMap<std::string, LocalisedValue>;

// The languages of the interface, and texts by their keys. Views set theirs through LocalisedText.
class ILocalisationHelper {
 public:
  virtual ~ILocalisationHelper() = default;

  // Each name that is set, also the same one again.
  virtual Observable<std::string> OnLanguageChanged() const = 0;
  virtual std::string CurrentLanguage() const = 0;
  // By its English name. Everything on the screen follows. If the game has none that matches, it takes its first one.
  virtual void SetCurrentLanguage(const std::string& language) = 0;

  // Keeps the key, and the values that are not named.
  virtual void SetLocalisedParams(Text& text, const LocalisedValues& values) = 0;
  // Shows the text of a key in the current language. An empty key shows nothing. So does an unknown one, and returns
  // false, but only the first time.
  virtual bool SetLocalisedText(Text& text, std::string_view localisation_key, const LocalisedValues& values = {}) = 0;

  // Such as "de", of the language that matches the name best; empty if none does.
  virtual std::string GetLocalisationCode(std::string_view language) const = 0;
  // Only the exact code counts. Empty if there is none.
  virtual std::string GetLocalisationLanguage(std::string_view code) const = 0;
};

}  // namespace OrvikGames::Tamsic
