#pragma once

#include <string_view>

namespace OrvikGames::Tamsic {

class Text;

class ILocalisationHelper {
 public:
  virtual ~ILocalisationHelper() = default;

  // Shows the text of a key in the current language. An empty key shows nothing; so does an unknown one, and returns
  // false.
  virtual bool SetLocalisedText(Text& text, std::string_view localisation_key) = 0;
};

}  // namespace OrvikGames::Tamsic
