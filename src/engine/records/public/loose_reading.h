#pragma once

#include <vector>

#include "engine/records/value_type.h"

namespace OrvikGames::Tamsic {

// Fills a new value from what people write by hand. A number counts as a flag or a text, too. Whatever does not fit is
// noted: it keeps its default, or is left out of its list.
void ReadLoosely(const ValueType& type, const Json& json, void* value, std::vector<JsonError>& misfits);

}  // namespace OrvikGames::Tamsic
