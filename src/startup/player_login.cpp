/*
 * Logs the player in with the stored profiles, trying them by index until one is accepted. Attempt
 * sends a token; Accept stores the answer, and Recover decides whether to forget the profile, try
 * the next one or report the error and try again. These call each other, so the stream yields only
 * after an accepted login. The restoration token is created apart from this, and only if none is
 * stored.
 */
#include "player_login.h"

#include "api/i_api_provider.h"
#include "api/i_tamsic_api.h"
#include "engine/log/log.h"
#include "engine/reactive/reactive.h"
#include "engine/runtime/engine.h"
#include "foundation/config/global_configuration.h"
#include "foundation/config/i_config_service.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "platform/i_zentar_sdk_service.h"

namespace OrvikGames::Tamsic {
namespace {

// Throws any other error on.
std::optional<std::string> CodeOfRefusal(const std::exception_ptr& error) try {
  std::rethrow_exception(error);
} catch (const RequestException& refusal) {
  return refusal.error_code;
}

}  // namespace

Observable<Unit> PlayerLogin::EnsureRestorationToken() {
  logger_->Info("Init::Creating restore token.");
  if (!game_config_->Current().restoration_token.empty()) return Return(Unit());
  const auto keep = [this](const std::string& token) {
    logger_->Info("Init::Restore token created.");
    game_config_->Change().restoration_token = token;
  };
  return api_->CreateRestorationToken() | Do(keep) | ToUnit();
}

Observable<Unit> PlayerLogin::Attempt(std::size_t index) {
  const std::vector<ProfileConfig>& profiles = game_config_->Current().profiles;
  // An index past the last profile is allowed and means a login without a stored token.
  const std::string token = index < profiles.size() ? profiles[index].authentication_token : "";
  logger_->Info("Init::Logging player in...");
  const auto accept = [this, index](const PlayerLoginResponse& answer, const GlobalConfiguration& config) {
    return Accept(index, answer, config.is_debug_enabled);
  };
  // The publisher's library may fail, which must keep nobody out.
  Json::Object attributes;
  Log::Guard([&] { attributes = zentar_sdk_->GetDefaultUserAttributes(); });
  // Accept itself returns a stream, which Switch unwraps. As Catch comes last, a failure while
  // saving the accepted profile ends up in Recover too.
  return Zip(provider_->Login(token, attributes), config_->GetConfig<GlobalConfiguration>("/") | First(), accept) |
         Switch() | Catch([this, index](const std::exception_ptr& error) { return Recover(index, error); });
}

Observable<Unit> PlayerLogin::Recover(std::size_t index, const std::exception_ptr& error) {
  const std::optional<std::string> code = CodeOfRefusal(error);
  const std::size_t count = game_config_->Current().profiles.size();
  if (code == "user_not_found" && index < count) return Forget(index);
  // The index grows only for this code. With two profiles, 0 moves on to 1; after 1 it becomes 2,
  // so the error is reported and the next attempt uses no stored token. Other refusals retry the
  // same index.
  if (code == "invalid_authentication_token" && ++index < count) return Attempt(index);
  return errors_->ReportException(error) | FlatMap([this, index](Unit) { return Attempt(index); });
}

Observable<Unit> PlayerLogin::Forget(std::size_t index) {
  PersistentGameConfig& settings = game_config_->Change();
  settings.Remove(settings.profiles[index]);
  if (!settings.profiles.empty()) {
    game_config_->Save();
    // The index stays, because removal moves the next profile into its place: with three profiles
    // and index 1 removed, the former third is now at 1.
    return Attempt(index);
  }
  // Unless that is in the file, the next start finds the same account, and restarts again.
  const auto restart = [this](Unit) {
    engine_->RequestRestart();
    // Never yields, so no step behind the login runs while the restart is pending.
    return Never<Unit>();
  };
  // Deferred, so that each retry saves anew.
  return Defer([this] { return game_config_->Save(); }) | UseErrorService(*errors_, AfterError::Retry) |
         FlatMap(restart);
}

Observable<Unit> PlayerLogin::Accept(std::size_t index, const PlayerLoginResponse& answer, bool wants_debug) {
  logger_->Info("Init::Login player completed.");
  PersistentGameConfig& settings = game_config_->Change();
  settings.debug_enabled = wants_debug || provider_->IsDebugEnabled();
  logger_->InfoFormat("PlayerId: {0}", answer.player_id);

  std::vector<ProfileConfig>& profiles = settings.profiles;
  const ProfileConfig profile = {answer.player_id, answer.authentication_token};
  // Saves the file only when the id or token changed, or the profile was not stored at this index.
  const bool is_news = index >= profiles.size() || profiles[index] != profile;
  // The oldest clients knew no id, and the token may be a new one.
  if (index < profiles.size()) profiles[index] = profile;
  settings.Prefer(profile);

  // The id goes in before the flag, so whoever waits for the login finds it set.
  repository_->SetPlayerID(answer.player_id);
  repository_->SetInitFlags(InitFlags::Login);
  return is_news ? game_config_->Save() : Return(Unit());
}

}  // namespace OrvikGames::Tamsic
