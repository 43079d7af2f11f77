/*
 * Puts translated texts into labels, and passes questions about languages on to TextTables. A
 * label needs a Localise, which holds its key, and may have a LocalizeParams, which holds its
 * values. Values are stored first and the key is compared or set after that, so that whatever is
 * rendered reads the new values.
 */
#include "localisation_helper.h"

#include "engine/localisation/text_tables.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/texts/localize_params.h"

namespace OrvikGames::Tamsic {
namespace {

// Returns whether any of them is new.
bool SetValues(const Text& text, const LocalisedValues& values) {
  LocalizeParams* const parameters = text.Object().GetComponent<LocalizeParams>();
  if (!parameters) return false;
  bool has_changed = false;
  // The |= does not stop at the first change as || would, so the later values are stored too.
  for (const auto& [name, value] : values) has_changed |= parameters->SetParameterValue(name, value);
  return has_changed;
}

}  // namespace

std::string LocalisationHelper::CurrentLanguage() const {
  return texts_->CurrentLanguage();
}

void LocalisationHelper::SetCurrentLanguage(const std::string& language) {
  texts_->SetLanguage(language);
  // Observers are told only after the tables have switched. They get the name that was asked for,
  // not necessarily the one that CurrentLanguage returns.
  language_changes_.OnNext(language);
}

void LocalisationHelper::SetLocalisedParams(Text& text, const LocalisedValues& values) {
  Localise& localise = LocaliseOf(text);
  if (SetValues(text, values)) localise.Render();
}

// Views set all their texts each time. What stands there already is neither written nor measured again.
bool LocalisationHelper::SetLocalisedText(Text& text, std::string_view localisation_key,
                                          const LocalisedValues& values) {
  Localise& localise = LocaliseOf(text);
  const bool has_new_values = SetValues(text, values), is_known = texts_->IsKnown(localisation_key);
  // An empty key never takes this way out. LocalisedText leaves one behind under a literal text,
  // and setting the empty key again must still get to the lines that clear that literal.
  if (!localisation_key.empty() && localise.GetKey() == localisation_key) {
    if (has_new_values) localise.Render();
    return true;
  }
  if (!values.empty() && !text.Object().GetComponent<LocalizeParams>() && !text.IsGone()) {
    // It would show their names, in braces.
    logger_->Error("LocalisationHelper - Trying to show values in a text that lacks a LocalizeParams.", &text);
  }
  if (!is_known) text.SetText("");
  localise.SetKey(localisation_key);
  // An empty key counts as success, so a caller that clears a text on purpose logs no error.
  return is_known || localisation_key.empty();
}

std::string LocalisationHelper::GetLocalisationCode(std::string_view language) const {
  return texts_->CodeOf(language);
}

std::string LocalisationHelper::GetLocalisationLanguage(std::string_view code) const {
  return texts_->LanguageOf(code);
}

// The component is added with or without the warning, so callers can use the reference without a
// check.
Localise& LocalisationHelper::LocaliseOf(Text& text) {
  if (Localise* const localise = text.Object().GetComponent<Localise>()) return *localise;
  if (!text.IsGone()) {
    logger_->Warning("LocalisationHelper - Trying to localize text that doesn't have a cached localize component.",
                     &text);
  }
  return text.Object().AddComponent<Localise>();
}

}  // namespace OrvikGames::Tamsic
