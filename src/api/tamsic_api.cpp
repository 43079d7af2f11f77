/*
 * Signs requests as an administrator if the data folder holds a key file, and otherwise leaves
 * them without a signature. The caller is not told which of the two happened, as a missing file
 * and a bad one both end in a log line.
 */
#include "tamsic_api.h"

#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "foundation/files/i_json_service.h"
#include "foundation/logging/i_game_logger.h"

#include "request_signer.h"

namespace OrvikGames::Tamsic {
namespace {

// The secret is never sent or logged.
struct AdminConfig {
  std::string auth_key, auth_secret;

  static void Describe(Fields<AdminConfig>& fields) {
    fields("authKey", &AdminConfig::auth_key)("authSecret", &AdminConfig::auth_secret);
  }
};

}  // namespace

void TamsicApi::SignRequest(IHttpRequest& request) const try {
  // Read anew on each call, so a changed file takes effect without a restart.
  const std::optional<std::string> text = ReadFile(folders_->data / "adminConfig.json");
  if (!text) return logger_->Info("Could not find admin config. Cancelling request signing.");
  const auto config = json_service_->Deserialise<AdminConfig>(*text);
  // An HMAC can be computed with an empty key too, so this case is turned into an error, which the
  // handler below logs.
  if (config.auth_secret.empty()) throw JsonError("there is no authSecret");
  RequestSigner::SignRequest(api_->APIRoot(), request, config.auth_key, config.auth_secret, clock_->Now());
} catch (const std::exception& error) {
  logger_->ErrorFormat("Could not load admin config. Cancelling request signing. Error: {0}", error.what());
}

}  // namespace OrvikGames::Tamsic
