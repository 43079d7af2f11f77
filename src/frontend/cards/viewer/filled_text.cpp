/*
 * Fills the names in a text from the given values, each of which is first tried as a key of the
 * text tables.
 */
#include "filled_text.h"

#include <optional>

#include "engine/localisation/text_tables.h"

namespace OrvikGames::Tamsic {

std::string FilledText(std::string_view text, const OrderedMap<std::string, std::string>& values,
                       const TextTables& texts) {
  return FillParameters(text, [&](std::string_view name) -> std::optional<std::string> {
    const std::string* const value = values.Find(name);
    if (!value) return std::nullopt;
    const std::string* const translation = texts.Find(*value);
    // Looked up once only: a value that is no key goes in as it stands.
    return translation ? *translation : *value;
  });
}

}  // namespace OrvikGames::Tamsic
