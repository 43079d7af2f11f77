#include "api/records/player_profile.h"
#include "engine/device/lifecycle.h"
#include "engine/reactive/reactive.h"
#include "engine/ui/canvases.h"
#include "engine/ui/text.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/confirmation_models.h"
#include "ui/popups/informational_popup_view_model.h"
#include "ui/popups/message_popup_view_model.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The dialogs that many features share, over the real menu.
class PopupsTest : public GameTest {
 protected:
  PopupsTest() { LaunchIntoMenu(); }

  Shared<IDialog> Open(const char* content, ShowDialogParameters::Callback focus = {}) {
    const Shared<IDialog> dialog = client_->Get<IDialogService>().ShowDialog({.content_scene_name = content,
                                                                              .focus = std::move(focus),
                                                                              .blur_background = true,
                                                                              .fade_background = true,
                                                                              .allow_duplicates_in_stack = true});
    client_->StepFor(1s);
    return dialog;
  }

  std::string OpenDialog() const {
    const std::vector<std::string> names = client_->Get<IDialogService>().GetDialogStackSceneNames();
    return names.empty() ? "" : names.back();
  }

  void Press(std::string_view button) {
    client_->Click(button);
    client_->StepFor(1s);
  }

  int Coins() const { return Profile()->GetCurrency(CurrencyIds::coins); }
  Shared<const PlayerProfile> Profile() const {
    return Recording(client_->Get<GameStateRepository>().LatestPlayerProfile()).values.at(0);
  }
};

Shared<ConfirmCancelModel> Question(ConfirmClicked confirm = {}) {
  return std::make_shared<ConfirmCancelModel>(ConfirmCancelModel{
      .localised_texts = {{.string_id = "MENU_NOTE"}, {"BATTLE_LEAVE"}, {"QUIT_CANCEL"}, {"TAB_CLAN"}},
      .show_confirm_button = true,
      .show_cancel_button = true,
      .on_confirm_clicked = std::move(confirm)});
}

TEST_F(PopupsTest, AConfirmedRequestIsSentOnceAndClosesOnlyItsOwnDialog) {
  int sent = 0;
  Subject<Unit> answers[3];
  const auto model = Question([&] { return answers[sent++]; });
  const Recording first(Open("AreYouSureScreen", ShowsModel(model))->Result());
  Press("confirmButton");
  EXPECT_FALSE(client_->IsUsable("confirmButton"));
  Press("cancelButton");
  EXPECT_EQ(first.values, std::vector{DialogResult::Abort});

  const Recording second(Open("AreYouSureScreen", ShowsModel(model))->Result());
  Press("confirmButton");
  answers[0].OnNext({});
  answers[0].OnCompleted();
  EXPECT_FALSE(client_->IsUsable("confirmButton"));
  answers[1].OnCompleted();  // as after an error that the player has seen
  Press("confirmButton");
  answers[2].OnNext({});
  EXPECT_EQ(sent, 3);
  EXPECT_EQ(second.values, std::vector{DialogResult::Ok});
}

}  // namespace
}  // namespace OrvikGames::Tamsic
