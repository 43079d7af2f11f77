#include "game_options_ui_service.h"

#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/card_data.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

void GameOptionsUiService::OnInitialise() {
  // The newest profile, not the one that the menu shows: that one waits until the menu has played what came with it.
  repository_->LatestPlayerProfile()
      .Subscribe(
          [this](const Shared<const PlayerProfile>& profile) { player_name_.Set(profile->display_name.value_or("")); })
      .AddTo(subscriptions_);
  repository_->CardData()
      .Subscribe(
          [this](const Shared<const CardData>& cards) { player_name_length_.Set(cards->consts.display_name_length); })
      .AddTo(subscriptions_);
}

Observable<Shared<const ServerInfo>> GameOptionsUiService::ServerInfo() const {
  return repository_->ServerInfo();
}

Observable<Unit> GameOptionsUiService::SetPlayerName(const std::string& name) {
  return api_->Player().ChangeName({name}) | FlatMap([this](Unit) { return repository_->AwaitPlayerProfile(); });
}

}  // namespace OrvikGames::Tamsic
