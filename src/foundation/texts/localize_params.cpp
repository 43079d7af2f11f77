/*
 * Supplies the values for the names within a text, and turns them into strings. They are kept in
 * their own types and converted at each reading, so amounts, fractions and translated keys come
 * from the tables as they are then.
 */
#include "foundation/texts/localize_params.h"

#include "engine/localisation/text_tables.h"

namespace OrvikGames::Tamsic {

void LocalizeParams::Describe(Fields<LocalizeParams>& fields) {
  fields("locParams", &LocalizeParams::loc_params_);
}

void LocalizeParams::Declare(ComponentRules& rules) {
  rules.OnlyOne<IParameterProvider>().Needs<Localise>();
}

std::optional<std::string> LocalizeParams::GetParameterValue(std::string_view name) {
  // A value set by code hides the one from the file under the same name.
  if (const LocalisedValue* const value = values_.Find(name)) return TextOf(*value);
  const std::string* const given = loc_params_.Find(name);
  return given ? std::optional(*given) : std::nullopt;
}

bool LocalizeParams::SetParameterValue(std::string_view key, const LocalisedValue& value) {
  // Compared before the value is stored, and as text: a name without any value so far counts as
  // new, even if it is given an empty string.
  const bool is_new = GetParameterValue(key) != TextOf(value);
  values_[key] = value;
  return is_new;
}

std::string LocalizeParams::TextOf(const LocalisedValue& value) const {
  if (const int* const amount = std::get_if<int>(&value)) return texts_->Amount(*amount);
  if (const float* const number = std::get_if<float>(&value)) return texts_->Fraction(*number);
  const TextKey* const marked = std::get_if<TextKey>(&value);
  if (!marked) return std::get<std::string>(value);
  const std::string* const translation = texts_->Find(marked->key);
  // An unknown key is shown itself rather than nothing.
  return translation ? *translation : marked->key;
}

}  // namespace OrvikGames::Tamsic
