#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/scene/data_asset.h"
#include "foundation/requests/i_error_handler.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<ErrorHandlerType>& names);

// How errors of one code are shown.
struct ErrorInfo {
  ErrorHandlerType handler = ErrorHandlerType::Generic;
  std::string error_code;
  // Keys of texts. Without them there is the default title, and the text that comes with the error.
  std::string title, description;
  // The content that the handler Dialog opens.
  std::string dialog;
  // Something is broken. Otherwise the player only cannot have this, or not now, and need not be alarmed.
  bool is_fault = false;

  static void Describe(Fields<ErrorInfo>& fields);
};

// The table of error codes: content/tables/errorCodes.xml.
struct ErrorCodeMapping final : DataAsset<ErrorCodeMapping> {
  ErrorInfo fallback_info;  // for all other codes
  std::vector<ErrorInfo> error_info_list;

  static void Describe(Fields<ErrorCodeMapping>& fields);

  // The first row with exactly this code, or else the fallback.
  const ErrorInfo& GetErrorInfoForErrorCode(const std::optional<std::string>& error_code) const;
  // What the player reads: the text for the code, or else that of the error itself, or else the general one.
  const std::string& DescriptionOf(const ErrorDisplay& error) const;
};

}  // namespace OrvikGames::Tamsic
