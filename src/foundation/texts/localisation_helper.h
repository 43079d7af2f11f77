/*
 * Declares the helper that writes translations into Text components and announces changes of
 * language. It keeps no texts or current language itself: both are asked of TextTables on each
 * call.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "foundation/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class Localise;
class TextTables;

class LocalisationHelper final : public ILocalisationHelper, public HasNeeds {
 public:
  Observable<std::string> OnLanguageChanged() const override { return language_changes_; }
  std::string CurrentLanguage() const override;
  void SetCurrentLanguage(const std::string& language) override;
  void SetLocalisedParams(Text& text, const LocalisedValues& values) override;
  bool SetLocalisedText(Text& text, std::string_view localisation_key, const LocalisedValues& values) override;
  std::string GetLocalisationCode(std::string_view language) const override;
  std::string GetLocalisationLanguage(std::string_view code) const override;

 private:
  Localise& LocaliseOf(Text& text);

  Need<IGameLogger> logger_{this};
  Need<TextTables> texts_{this};
  // Fed by SetCurrentLanguage alone. A language that is set directly on TextTables is not
  // announced here.
  Subject<std::string> language_changes_;
};

}  // namespace OrvikGames::Tamsic
