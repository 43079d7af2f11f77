#include "stand_in_services.h"

#include "api/i_api_provider.h"
#include "api/records/player_profile.h"
#include "app/game.h"
#include "engine/device/local_notifications.h"
#include "engine/routines/routines.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"

#include "local_cluster.h"

namespace OrvikGames::Tamsic::StandIn {

Routine LocalNotificationsService::RequestPermissions(std::function<void(bool is_granted)> result) {
  LastValueSubject<bool> answer;
  const Observer<bool> device = answer.AsObserver();
  notifications_->RequestPermission([device](bool is_granted) { device.Yield(is_granted); });
  const bool is_granted = co_await answer;
  result(is_granted);
}

Observable<std::optional<LiveEventCampaignSaveData>> LiveEventService::GetCampaignSaveData(
    const std::string& campaign_id) {
  const auto find = [campaign_id](const Shared<const PlayerProfile>& profile) {
    const LiveEventSaveData* const save = profile->live_events.Find(campaign_id);
    return save ? save->campaign : std::nullopt;
  };
  return repository_->PlayerProfile() | Map(find);
}

void AccountService::OnInitialise() {
  player_ = options_->player.value_or(LocalPlayers::past_tutorial);
  if (!options_->player) return;
  warning_ = game_config_->Loaded().Subscribe([this] {
    if (!IsFirstLaunch()) Log::Warning("--player does nothing in a data folder that was played in; see --data.");
  });
}

void AccountService::AttemptAutoLogin() {
  if (!IsFirstLaunch() || !(local_->IsAt(api_->APIRoot()) || options_->player)) return;
  // Any other backend would be told of accounts that it does not have.
  if (!LocalServer::CanBeAt(api_->APIRoot())) return Log::Warning("--player works only with local servers.");
  game_config_->Change().profiles = {{.authentication_token = LocalPlayers::TokenOf(player_)}};
}

bool AccountService::IsFirstLaunch() const {
  return game_config_->Current().profiles.empty() && game_config_->Current().restoration_token.empty();
}

}  // namespace OrvikGames::Tamsic::StandIn
