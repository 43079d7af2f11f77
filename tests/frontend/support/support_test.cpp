/*
 * Walks through the support dialogs as a player would, by clicking in a running client, and checks
 * what reaches the help desk. The fixture installs the real dialogs and controls but replaces the
 * help desk, log and audio, and takes game state from a helper that is made on demand. Open has to
 * come first in each test, as it loads the scene, starts the dialogs and signs a player in.
 */
#include "foundation/install.h"
#include "frontend/support/install.h"
#include "platform/i_help_desk.h"
#include "support/game_state.h"
#include "support/log_book.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Keeps what staff would read.
struct FakeHelpDesk final : IHelpDesk {
  void ShowHelpCentre() override { opened.emplace_back("help centre"); }
  void ShowRequests() override { opened.emplace_back("requests"); }
  void ShowNewRequest(const std::string& tag) override { opened.push_back("new request: " + tag); }
  // Replaces all fields, whereas AddHiddenField sets a single one and keeps the rest.
  void SetHiddenFields(HiddenFields news) override { fields = std::move(news); }
  void AddHiddenField(const std::string& id, const std::string& value) override { fields[id] = value; }

  std::vector<std::string> opened;
  HiddenFields fields;
};

class SupportTest : public StageTest {
 protected:
  SupportTest() {
    // Stored here and run later, when the client sets up its game.
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      for (const auto install : {InstallControls, InstallLayouts}) game.ComponentsOf(install);
      InstallSupport(game);
      // These four are given as functions, so that State() is first called when one of them is
      // asked for. The plain members further down exist from the start and can be handed over as
      // they are.
      game.Single([this]() -> GameStateRepository* { return &State().repository; });
      game.Single([this]() -> IConfigService* { return &State().config; });
      game.Single([this]() -> IErrorService* { return &State().errors; });
      game.Single([this]() -> IGameConfig* { return &State().settings; });
      game.Instance<IAudioService*>(&silence_);
      game.Instance<IGameLogger*>(&log_);
      game.Instance<IHelpDesk*>(&help_desk_);
    };
  }

  // The scene is loaded before State() is touched, since that needs the client's main loop. The
  // dialog host must be in the scene for dialogs to have a place, and the token and player are set
  // before any request is written.
  void Open(const std::string& objects = "") {
    Load("<dialogHost/><canvas>" + objects + "</canvas>");
    Client().SetWindowSize({540, 1080});
    Get<IDialogService>().Init({});
    State().FollowProfiles();
    State().settings.current.restoration_token = "device-secret";
    Become("Rowan");
  }
  // Only the name changes. The platform user stays "user-17" for all.
  void Become(const std::string& name) {
    State().repository.QueuePlayerProfile(
        ProfileWith(Format(R"("displayName":"{0}","zentarCredentials":{"platformUserId":"user-17"})", name)));
  }
  // Takes the text that the player reads, not the tag that is sent to staff.
  void Choose(const std::string& kind) {
    Client().Click("issueTypeDropdown");
    Client().Click(kind);
  }

  // It needs the client's main loop.
  GameState& State() { return state_ ? *state_ : state_.emplace(); }

  Silence silence_;
  LogBook log_;
  FakeHelpDesk help_desk_;

 private:
  // Empty until State() is first called, and kept for the rest of the test.
  std::optional<GameState> state_;
};

TEST_F(SupportTest, AHelpButtonOpensTheWayToAnswersAndToThePlayersRequests) {
  Open(R"(<button name="helpButton" text="Help"><HelpButtonHandler/></button>)");
  // The button hides itself until the configuration enables it and the server's profile is there.
  EXPECT_FALSE(Client().IsShown("helpButton"));
  State().layers.SetOverrides({R"({"frontend":{"helpButtonEnabled":true}})"});
  State().repository.SetInitFlags(InitFlags::ServerProfile);
  Client().Click("helpButton");
  Client().Click("faqButton");
  Client().Click("myTicketsButton");
  EXPECT_THAT(help_desk_.opened, ElementsAre("help centre", "requests"));
}

TEST_F(SupportTest, StaffSeeWhoAsksAndWhatForButTheLogDoesNot) {
  Open();
  Get<IDialogService>().ShowDialog({.content_scene_name = "SupportCenter"});
  // The name changes while the dialog is open, so the request must carry "Wren" and not the
  // "Rowan" it was opened with.
  Become("Wren");
  Client().Click("SupportCenter/createTicketButton");
  Client().StepUntil([&] { return Client().IsShown("issueTypeDropdown"); });
  // Without a kind the request cannot be sent.
  EXPECT_FALSE(Client().IsUsable("SupportTicketCreation/createTicketButton"));
  Choose("My account");
  Client().Click("SupportTicketCreation/createTicketButton");
  const IHelpDesk::HiddenFields expected = {
      {"28517592", "Type"},        {"25238599", "quillomarch"},       {"25597895", "Wren"},
      {"360009582793", "user-17"}, {"360016721614", "device-secret"}, {"25237809", "android"},
      {"25237779", "account"}};
  // The whole map is compared, so a field too many fails as well as one missing.
  EXPECT_EQ(help_desk_.fields, expected);

  // Going back to the placeholder takes the choice away again and locks the button.
  Choose("Please choose");
  EXPECT_FALSE(Client().IsUsable("SupportTicketCreation/createTicketButton"));
  Choose("A payment");
  Client().Click("SupportTicketCreation/createTicketButton");
  EXPECT_THAT(help_desk_.opened, ElementsAre("new request: account", "new request: payment"));
  // The second request overwrites the kind of the first.
  EXPECT_EQ(help_desk_.fields["25237779"], "payment");
  // Staff get these three values in the fields above, but no info line of the log may hold any of
  // them. Each also accepts an empty log.
  EXPECT_THAT(log_.Take(LogLevel::Info),
              Each(AllOf(Not(HasSubstr("Wren")), Not(HasSubstr("user-17")), Not(HasSubstr("device-secret")))));
}

// Whoever opens it again begins anew, or the request would be about something that he has not chosen.
TEST_F(SupportTest, EachRequestBeginsWithoutAKind) {
  Open();
  // The second round is the one that matters: it must show the placeholder although the first had
  // chosen a kind and was then cancelled.
  for (int i = 0; i < 2; ++i) {
    Get<IDialogService>().ShowDialog({.content_scene_name = "SupportTicketCreation"});
    Client().StepUntil([&] { return Client().IsShown("Please choose"); });
    EXPECT_FALSE(Client().IsUsable("createTicketButton"));
    Choose("An idea, or praise");
    Client().Click("Cancel");
    // Waits until the dialog is gone, or the next round could find the old one still on screen.
    Client().StepUntil([&] { return !Client().IsShown("issueTypeDropdown"); });
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
