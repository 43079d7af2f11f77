/*
 * Turns attributes into texts and sends them to the backend in one request, whose subscription
 * goes to the caller.
 */
#include "user_attributes.h"

#include <optional>
#include <string>

#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

// A text goes unchanged, null becomes an empty text, and the rest is formatted.
std::string TextOf(const Json& value) {
  if (const std::string* const text = value.AsText()) return *text;
  if (const std::optional<bool> flag = value.AsFlag()) return ToText(*flag);
  return value.IsNull() ? "" : ToText(value);
}

}  // namespace

Subscription SendUserAttributes(ITamsicApi& api, const Json::Object& attributes) {
  PlayerUpdateUserAttributesRequest request;
  for (const auto& [name, value] : attributes) request.attributes.push_back({name, TextOf(value)});
  // Without attributes there is no request, and the subscription is empty.
  if (request.attributes.empty()) return {};
  // A failure is dropped silently.
  return api.Player().UpdateUserAttributes(request).Subscribe([] {}, [](const std::exception_ptr&) {});
}

}  // namespace OrvikGames::Tamsic
