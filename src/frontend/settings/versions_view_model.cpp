/*
 * Shows the version of the game, read once from the device's facts, and that of the server, which
 * is written anew each time the service yields server data.
 */
#include "versions_view_model.h"

#include "api/records/backend_settings.h"
#include "engine/device/device.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/format.h"
#include "foundation/texts/localised_text.h"
#include "frontend/settings/i_game_options_ui_service.h"

namespace OrvikGames::Tamsic {

void VersionsViewModel::Describe(Fields<VersionsViewModel>& fields) {
  fields("gameVersionText", &VersionsViewModel::game_version_text_);
  fields("serverVersionText", &VersionsViewModel::server_version_text_);
}

void VersionsViewModel::OnStart() {
  game_version_text_->SetUnlocalisedText(device_->Facts().app.version);
  const auto show = [this](const Shared<const ServerInfo>& server) {
    // Version "1.2" with dev "a" and cluster "b" reads "1.2 [a - b]".
    server_version_text_->SetUnlocalisedText(Format("{0} [{1} - {2}]", server->version, server->dev, server->cluster));
  };
  options_->ServerInfo().Subscribe(show).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
