#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

// The texts that change with the live content, such as the names of cards, in the current language. An unknown key has
// an empty text, and so has every key until the texts are there.
class ILocalisationService {
 public:
  virtual ~ILocalisationService() = default;

  // At once, and again whenever there are other texts.
  virtual Observable<std::string> GetString(const std::string& key) const = 0;
  virtual std::string GetStringValue(const std::string& key) const = 0;
};

}  // namespace OrvikGames::Tamsic
