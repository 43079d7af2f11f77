/*
 * Turns a raw player change into a typed one: a type name that isn't recognised becomes Invalid,
 * while payload and next are passed on as they came.
 */
#include "api/records/player_changes.h"

namespace OrvikGames::Tamsic {

PlayerChangeResponse PlayerChangeResponse::FromRaw(PlayerChangeRawResponse source) {
  return {ParseJsonNameOrDefault(source.type, PlayerChangeType::Invalid), std::move(source.payload), source.next};
}

void PlayerChangeRawResponse::Describe(Fields<PlayerChangeRawResponse>& fields) {
  using Self = PlayerChangeRawResponse;
  fields("type", &Self::type)("payload", &Self::payload)("next", &Self::next);
}

}  // namespace OrvikGames::Tamsic
