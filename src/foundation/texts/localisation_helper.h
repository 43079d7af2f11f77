#pragma once

#include "engine/reactive/subject.h"
#include "foundation/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class Localise;
class TextTables;

class LocalisationHelper final : public ILocalisationHelper {
 public:
  void Initialise(IGameLogger& logger, TextTables& texts);

  Observable<std::string> OnLanguageChanged() const override { return language_changes_; }
  std::string CurrentLanguage() const override;
  void SetCurrentLanguage(const std::string& language) override;
  void SetLocalisedParams(Text& text, const LocalisedValues& values) override;
  bool SetLocalisedText(Text& text, std::string_view localisation_key, const LocalisedValues& values) override;

 private:
  Localise& LocaliseOf(Text& text);

  IGameLogger* logger_ = nullptr;
  TextTables* texts_ = nullptr;
  Subject<std::string> language_changes_;
};

}  // namespace OrvikGames::Tamsic
