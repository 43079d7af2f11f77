/*
 * Leads a test from the menu into the settings and on to the account page, waiting at each step
 * until the dialog has opened.
 */
#pragma once

#include <string>
#include <vector>

#include "foundation/types/scene_names.h"
#include "ui/dialogs/i_dialog_service.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {

// A player who looks for something in the settings.
class SettingsWalkTest : public GameTest {
 protected:
  void OpenSettings() {
    client_->Click("settingsButton");
    AwaitDialog(ContentSceneNames::settings);
  }

  void OpenAccount() {
    OpenSettings();
    client_->Click("accountSettingsButton");
    AwaitDialog(ContentSceneNames::account_settings);
  }

  // An empty name waits until no dialog is left; otherwise the named one must be on top and
  // visible.
  void AwaitDialog(const std::string& name) {
    client_->StepUntil([&] {
      const std::vector<std::string> open = client_->Get<IDialogService>().GetDialogStackSceneNames();
      return name.empty() ? open.empty() : !open.empty() && open.back() == name && client_->IsShown(name);
    });
    client_->StepFor(1s);
  }
};

}  // namespace OrvikGames::Tamsic
