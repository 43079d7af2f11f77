/*
 * Walks from the settings to the support screen and counts in the log which web addresses the game
 * would open. The addresses are handed over at launch as configuration, so a test decides which of
 * them exist.
 */
#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// From the settings to the people who help. Its pages open in the browser.
class SupportWalkTest : public GameTest {
 protected:
  void OpenSupport(const std::string& pages) {
    // The pages are spliced in as raw JSON, so the argument has to be a whole object, braces
    // included.
    LaunchIntoMenu({.config_overrides = {{R"({"frontend":{"helpButtonEnabled":true},"support":)" + pages + "}"}}});
    Press("settingsButton");
    Press("helpButton");
  }
  void Press(const std::string& control) {
    client_->StepUntil([&] { return client_->IsShown(control) && client_->IsUsable(control); });
    client_->StepFor(500ms);
    client_->Click(control);
  }
  void Choose(const std::string& kind) {
    Press("issueTypeDropdown");
    client_->StepUntil([&] { return Shows(kind); });
    client_->Click(kind);
  }
};

TEST_F(SupportWalkTest, ThePlayerFindsAnswersAndWritesRequests) {
  OpenSupport(R"({"helpCentre":"https://help.example","requests":"https://help.example/mine",
                  "newRequest":"https://help.example/new?about="})");
  Press("faqButton");
  Press("myTicketsButton");
  // Two, because the address behind the second button begins with that of the first.
  EXPECT_EQ(Logged("Would open https://help.example"), 2);
  Press("createTicketButton");
  for (const char* const kind : {"A payment", "Something does not work"}) {
    Choose(kind);
    Press("SupportTicketCreation/createTicketButton");
  }
  // The chosen kind ends up behind the "about=" of the configured address, once for either round
  // of the loop.
  EXPECT_EQ(Logged("Would open https://help.example/new?about=payment"), 1);
  EXPECT_EQ(Logged("Would open https://help.example/new?about=bug"), 1);
}

TEST_F(SupportWalkTest, APageThatIsMissingIsNoDeadEnd) {
  OpenSupport(R"({"helpCentre":"https://help.example","requests":""})");
  Press("myTicketsButton");
  Reach("Page not found");
  Press("Continue");
  Press("faqButton");
  // Just one: the empty address has opened nothing, and its dialog has not blocked the other
  // button.
  EXPECT_EQ(Logged("Would open https://help.example"), 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
