/*
 * Fills a drop-down with the languages that are not hidden and marks the one in use. A choice is
 * applied through the localisation helper and saved in the game's settings, where an empty string
 * stands for the language of the device. The index from the drop-down has a meaning only through
 * keys_, so ShowLanguages() has to run before Choose().
 */
#include "language_switcher_view_model.h"

#include <algorithm>

#include "engine/controls/drop_down.h"
#include "engine/device/device.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/texts/localisation_options.h"
#include "foundation/types/element_at.h"
#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

void LanguageSwitcherViewModel::Describe(Fields<LanguageSwitcherViewModel>& fields) {
  fields("languageDropdown", &LanguageSwitcherViewModel::language_dropdown_);
}

void LanguageSwitcherViewModel::OnEnable() {
  ShowLanguages();
  language_dropdown_->Changed().Subscribe([this](int index) { Choose(index); }).AddTo(EnablePeriod());
}

void LanguageSwitcherViewModel::ShowLanguages() {
  keys_.clear();
  std::vector<DropDown::Option> options;
  for (const LanguageDefinition& language : localisation_options_->language_definitions) {
    // Skipped before both lists grow, so that they stay in step: with A, a hidden B and C, index 1
    // is C in the drop-down and in keys_.
    if (language.hidden) continue;
    keys_.push_back(language.language_key);
    options.push_back({language.display_value});
  }
  language_dropdown_->SetOptions(std::move(options));

  const std::string& chosen = game_config_->Current().selected_language;
  // A saved language that is no longer offered falls back to the current one, and if that is
  // missing too, to the first entry.
  auto place = std::ranges::find(keys_, chosen.empty() ? LanguageDefinition::system : chosen);
  if (place == keys_.end()) place = std::ranges::find(keys_, localisation_helper_->CurrentLanguage());
  language_dropdown_->SetIndex(place == keys_.end() ? 0 : static_cast<int>(place - keys_.begin()));
}

void LanguageSwitcherViewModel::Choose(int index) {
  const std::string* const key = At(keys_, index);
  if (!key || key->empty()) {
    return logger_->ErrorFormat("Unable to set the language. Invalid key value was specified from the drop down: {0}",
                                index);
  }
  // A copy, since key points into keys_, which ShowLanguages() clears.
  const std::string language = *key;
  const bool is_system = language == LanguageDefinition::system;
  localisation_helper_->SetCurrentLanguage(is_system ? device_->Facts().language : language);
  game_config_->Change().selected_language = is_system ? "" : language;
  game_config_->Save();
  logger_->InfoFormat("Language change [{0}] requested to set {1} => ended up being {2}", index, language,
                      localisation_helper_->CurrentLanguage());
}

}  // namespace OrvikGames::Tamsic
