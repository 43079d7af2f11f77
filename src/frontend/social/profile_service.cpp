#include "profile_service.h"

namespace OrvikGames::Tamsic {

Observable<Shared<VersusSequenceModel>> ProfileService::CreateVersusSequenceModel(Shared<const BattleState>) {
  return {};
}

}  // namespace OrvikGames::Tamsic
