/*
 * Draws the stored accounts with buttons to copy, prefer, export and delete them, and tools for
 * the current one. A profile leaves as JSON through the clipboard and comes in the same way.
 * Changes go through the game config and are saved at once, except after a new login, where the
 * requested restart does the saving.
 */
#include "profile_cheats.h"

#include <stdexcept>

#include "api/i_api_provider.h"
#include "engine/devgui/dev_gui.h"
#include "engine/device/clipboard.h"
#include "engine/device/link_opener.h"
#include "engine/reactive/reactive.h"
#include "engine/runtime/engine.h"
#include "engine/text/format.h"
#include "foundation/requests/request_operators.h"
#include "frontend/accounts/i_account_service.h"
#include "game/settings/i_game_config.h"
#include "platform/i_platform_login_service.h"

namespace OrvikGames::Tamsic {
namespace {

std::string Masked(const std::string& token) {
  // The token abcdefgh is shown as ...efgh; one of four characters or fewer has no front to cut
  // and is returned as it is.
  constexpr std::size_t shown = 4;
  return token.size() > shown ? "..." + token.substr(token.size() - shown) : token;
}

}  // namespace

void ProfileCheats::RenderGUI(DevGui& gui) {
  RenderLinks(gui);
  // A button may change the list.
  const std::vector<ProfileConfig> profiles = game_config_->Current().profiles;
  for (const ProfileConfig& profile : profiles) {
    // The rows have the same button labels, and the token sets one row's buttons apart from the
    // next.
    gui.Within(profile.authentication_token, [&] { RenderProfile(gui, profile); });
  }
  if (gui.Button("New Profile")) CreateProfile();
  gui.SameLine();
  if (gui.Button("Import")) Import();
}

void ProfileCheats::RenderLinks(DevGui& gui) {
  const std::string& token = game_config_->Current().restoration_token;
  gui.Label("Restoration Token: " + Masked(token));
  if (gui.Button("Copy Token")) clipboard_->SetText(token);
  if (gui.Button("Platform Login")) platform_login_->Login(/*silent=*/false);
  if (gui.Button("Test Account Link")) accounts_->LinkAccount();
  if (gui.Button("Force Cloud Save")) accounts_->SaveAccount();
}

void ProfileCheats::RenderProfile(DevGui& gui, const ProfileConfig& profile) {
  const std::string id = profile.profile_id.value_or("");
  gui.Label(id);
  if (gui.Button("Copy ID")) clipboard_->SetText(id);
  gui.SameLine();
  if (gui.Button("Open Console")) links_->Open(Format("{0}/users/{1}", api_->ConsoleEndpoint(), id));
  if (gui.Button("Prefer")) Prefer(profile);
  gui.SameLine();
  if (gui.Button("Export")) clipboard_->SetText(ToJsonText(profile));
  gui.SameLine();
  if (gui.Button("Delete")) Remove(profile);
}

// Prefer is reached only with a token, so a failed import leaves the config as it was.
void ProfileCheats::Import() {
  const auto profile = FromJsonText<ProfileConfig>(clipboard_->Text());
  // With an empty one, the backend would make a new account.
  if (profile.authentication_token.empty()) throw std::runtime_error("The clipboard has no profile with a token.");
  Prefer(profile);
}

// What the game knows of the former player must not mix with what it hears of this one. So the session begins with the
// next start.
void ProfileCheats::CreateProfile() {
  const auto play = [this](const PlayerLoginResponse& answer) {
    game_config_->Change().Prefer({answer.player_id, answer.authentication_token});
    engine_->RequestRestart();  // which saves the settings first
  };
  // The handler runs only with an answer in hand, so the config stays as it is until the login
  // succeeds.
  creating_.SubscribeTo(api_->TryLogin("") | UseErrorService(*errors_), play);
}

void ProfileCheats::Prefer(const ProfileConfig& profile) {
  // This alters the config in memory. Without the save after it, the choice would be lost if the
  // game ended before another one.
  game_config_->Change().Prefer(profile);
  game_config_->Save();
}

void ProfileCheats::Remove(const ProfileConfig& profile) {
  game_config_->Change().Remove(profile);
  game_config_->Save();
}

}  // namespace OrvikGames::Tamsic
