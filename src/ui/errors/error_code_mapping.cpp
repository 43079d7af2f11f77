/*
 * Looks up how an error is to be shown by its code, with one fallback row for whatever the table
 * does not know.
 */
#include "ui/errors/error_code_mapping.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

void Describe(EnumNames<ErrorHandlerType>& names) {
  using enum ErrorHandlerType;
  names(Generic, "Generic")(Dialog, "Dialog")(None, "None");
}

void ErrorInfo::Describe(Fields<ErrorInfo>& fields) {
  fields("handler", &ErrorInfo::handler)("errorCode", &ErrorInfo::error_code);
  fields("title", &ErrorInfo::title)("description", &ErrorInfo::description)("dialog", &ErrorInfo::dialog);
  fields("isFault", &ErrorInfo::is_fault);
}

void ErrorCodeMapping::Describe(Fields<ErrorCodeMapping>& fields) {
  fields("fallbackInfo", &ErrorCodeMapping::fallback_info)("errorInfoList", &ErrorCodeMapping::error_info_list);
}

// Never fails: a missing, empty or unknown code gives the fallback row. If two rows share a code,
// the first one counts.
const ErrorInfo& ErrorCodeMapping::GetErrorInfoForErrorCode(const std::optional<std::string>& error_code) const {
  if (!error_code || error_code->empty()) return fallback_info;
  const auto row = std::ranges::find(error_info_list, *error_code, &ErrorInfo::error_code);
  return row == error_info_list.end() ? fallback_info : *row;
}

const std::string& ErrorCodeMapping::DescriptionOf(const ErrorDisplay& error) const {
  const ErrorInfo& row = GetErrorInfoForErrorCode(error.code);
  // Comparing addresses works because the lookup returns fallback_info itself, not a copy. An
  // unknown code with the description "Timeout" thus yields "Timeout", not the fallback text.
  if (&row != &fallback_info && !row.description.empty()) return row.description;
  return error.description.empty() ? fallback_info.description : error.description;
}

}  // namespace OrvikGames::Tamsic
