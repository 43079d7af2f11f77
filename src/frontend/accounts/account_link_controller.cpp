/*
 * Signs the player in to the platform silently and links his account once he is signed in.
 * Activation sets up two independent chains that meet only in the platform's login state: one goes
 * from a new rank over fresh configuration to a login, the other from a known player and a login
 * to the link. Both last as long as the component.
 */
#include "account_link_controller.h"

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/feature_configuration.h"
#include "foundation/config/i_config_service.h"
#include "frontend/accounts/i_account_service.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_remote_config_service.h"
#include "platform/i_platform_login_service.h"

namespace OrvikGames::Tamsic {
namespace {

struct LoginConfiguration {
  bool auto_account_login = false;

  static void Describe(Fields<LoginConfiguration>& fields) {
    fields("autoAccountLogin", &LoginConfiguration::auto_account_login);
  }
};

}  // namespace

void AccountLinkController::Activation() {
  const auto ranks = repository_->PlayerProfile() | Map(&PlayerProfile::rank) | Distinct();
  // The rank is only the occasion to fetch and is not passed on. If it goes from 3 to 4 while the
  // fetch for 3 is running, SwitchMap drops that one, and only the fetch for 4 can lead to a
  // login.
  const auto configure = [this](int) { return remote_config_->UpdateRemoteConfig(); };
  (ranks | SwitchMap(configure) | SwitchMap([this](Unit) { return MayLogin(); }) | Filter(std::identity()))
      .Subscribe([this] { platform_login_->Login(/*silent=*/true); })
      .AddTo(Lifetime());

  // The silent login above stays subscribed even if nothing is to be linked.
  if (!account_service_->AutomaticallyLink()) return;
  // The id is empty until there is a player: ("", true) gives false, ("p1", true) gives true.
  const auto can_link = [](const std::string& id, bool is_logged_in) { return !id.empty() && is_logged_in; };
  const auto ids = repository_->PlayerProfile() | Map(&PlayerProfile::id) | Distinct();
  (CombineLatest(ids, platform_login_->LoggedIn(), can_link) | Filter(std::identity()))
      .Subscribe([this] { account_service_->LinkAccount(); })
      .AddTo(Lifetime());
}

Observable<bool> AccountLinkController::MayLogin() {
  const auto both = [](const FeatureConfiguration& linking, const LoginConfiguration& login) {
    return linking.is_enabled && login.auto_account_login;
  };
  // First comes after the pairing, so it waits for both parts and answers once. A later change of
  // either switch starts no login by itself; that takes a new rank.
  return CombineLatest(config_service_->GetConfig<FeatureConfiguration>("/accountLinking"),
                       config_service_->GetConfig<LoginConfiguration>("/frontend"), both) |
         First();
}

}  // namespace OrvikGames::Tamsic
