/*
 * Ties an error's message, kvs and timestamp to their keys.
 */
#include "api/records/error_context.h"

namespace OrvikGames::Tamsic {

void ErrorContext::Describe(Fields<ErrorContext>& fields) {
  using Self = ErrorContext;
  fields("message", &Self::message)("kvs", &Self::kvs)("timestamp", &Self::timestamp);
}

}  // namespace OrvikGames::Tamsic
