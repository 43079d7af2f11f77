#include "api/records/player_changes.h"

namespace OrvikGames::Tamsic {

PlayerChangeResponse PlayerChangeResponse::FromRaw(PlayerChangeRawResponse source) {
  const EnumMember* const type = EnumTableOf<PlayerChangeType>().FindJsonName(source.type, LetterCase::Any);
  return {type ? static_cast<PlayerChangeType>(type->value) : PlayerChangeType::Invalid, std::move(source.payload),
          source.next};
}

void PlayerChangeRawResponse::Describe(Fields<PlayerChangeRawResponse>& fields) {
  using Self = PlayerChangeRawResponse;
  fields("type", &Self::type)("payload", &Self::payload)("next", &Self::next);
}

}  // namespace OrvikGames::Tamsic
