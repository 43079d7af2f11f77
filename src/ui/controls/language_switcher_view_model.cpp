/*
 * Lets the player choose a language from a drop-down. At the start it lists the defined languages
 * and selects the saved one; a choice then switches the texts and changes the setting.
 */
#include "ui/controls/language_switcher_view_model.h"

#include "engine/controls/drop_down.h"
#include "engine/device/device.h"
#include "engine/reactive/reactive.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/texts/localisation_options.h"
#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {

void LanguageSwitcherViewModel::Describe(Fields<LanguageSwitcherViewModel>& fields) {
  fields("languageDropdown", &LanguageSwitcherViewModel::language_dropdown_);
}

void LanguageSwitcherViewModel::OnStart() {
  std::vector<DropDown::Option> languages;
  // The order must stay that of the definitions, because an index is all that links an option to
  // its language.
  for (const LanguageDefinition& language : localisation_options_->language_definitions) {
    languages.push_back({language.display_value});
  }
  language_dropdown_->SetOptions(std::move(languages));
  const std::string& selected = game_config_->Current().selected_language;
  // An empty setting selects the system entry. This comes before the subscription, so that the
  // preselection is not taken for a choice.
  language_dropdown_->SetIndex(
      localisation_options_->GetLanguageIndex(selected.empty() ? LanguageDefinition::system : selected));
  language_dropdown_->Changed().Subscribe([this](int index) { Choose(index); }).AddTo(Lifetime());
}

void LanguageSwitcherViewModel::Choose(int index) {
  const std::string language = localisation_options_->GetLanguageKey(index);
  const bool is_system = language == LanguageDefinition::system;
  // The system entry is resolved to the device's language for the texts, but stored as empty, so
  // the setting does not pin the language the device has today.
  localisation_helper_->SetCurrentLanguage(is_system ? device_->Facts().language : language);
  game_config_->Change().selected_language = is_system ? "" : language;
}

}  // namespace OrvikGames::Tamsic
