#pragma once

#include <string>
#include <string_view>

#include "engine/reactive/observable.h"
#include "engine/records/ordered_map.h"

namespace OrvikGames::Tamsic {

class Text;

// What stands for the names in braces within a text. It counts only where a LocalizeParams is beside the text.
using LocalisedValues = OrderedMap<std::string, std::string>;

class ILocalisationHelper {
 public:
  virtual ~ILocalisationHelper() = default;

  // Each name that is set, also the same one again.
  virtual Observable<std::string> OnLanguageChanged() const = 0;
  virtual std::string CurrentLanguage() const = 0;
  // By its English name. The language stays as it is if the game has none that matches.
  virtual void SetCurrentLanguage(const std::string& language) = 0;

  // Keeps the key, and the values that are not named.
  virtual void SetLocalisedParams(Text& text, const LocalisedValues& values) = 0;
  // Shows the text of a key in the current language. An empty key shows nothing; so does an unknown one, and returns
  // false.
  virtual bool SetLocalisedText(Text& text, std::string_view localisation_key, const LocalisedValues& values = {}) = 0;
};

}  // namespace OrvikGames::Tamsic
