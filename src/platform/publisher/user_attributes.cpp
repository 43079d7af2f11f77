#include "user_attributes.h"

#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

Subscription SendUserAttributes(ITamsicApi& api, const Json::Object& attributes) {
  PlayerUpdateUserAttributesRequest request;
  for (const auto& [name, value] : attributes) {
    const std::string* const text = value.AsText();
    request.attributes.push_back({name, text ? *text : ToText(value)});
  }
  if (request.attributes.empty()) return {};
  return api.Player().UpdateUserAttributes(request).Subscribe([] {}, [](const std::exception_ptr&) {});
}

}  // namespace OrvikGames::Tamsic
