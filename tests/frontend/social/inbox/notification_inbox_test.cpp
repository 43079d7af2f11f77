/*
 * Puts the inbox's layout on a test stage, feeds it hand-made models and checks the texts, buttons
 * and scroll position a player would meet. Add builds entries in items_ whose callbacks do nothing
 * but write to answers_. Publish wraps a copy of that list in a new inbox model, hands it to the
 * view model and steps the stage, so a test has to change items_ first and publish afterwards.
 */
#include "assets/install.h"
#include "engine/controls/scroll_view.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/install.h"
#include "frontend/clans/chat/clan_message_models.h"
#include "frontend/clans/chat/install.h"
#include "frontend/plates/clan_widget_model.h"
#include "frontend/plates/install.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/social/inbox/install.h"
#include "frontend/social/inbox/notification_inbox_view_model.h"
#include "support/fake_customisations.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/lists/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;
using Strings = std::vector<std::string>;
using enum NotificationInboxModel::LoadingState;

class NotificationInboxTest : public StageTest {
 protected:
  NotificationInboxTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      for (const auto install : {InstallAssets, InstallClanChat, InstallControls, InstallPlates}) {
        game.ComponentsOf(install);
      }
      InstallInboxes(game);
      InstallLists(game);
      game.Instance<IAudioService*>(&silence_);
      game.Instance<ICustomisationService*>(&customisations_);
    };
    Show(R"(<include file="social/inbox" name="inbox"/>)");
    Client().SetWindowSize({540, 1080});
  }

  // The newest stands on top.
  void Add(NotificationMetadataType type, const std::string& player) {
    // The age is taken from the stage's own clock, which is why the first test can count on the
    // text "3 h ago" for each entry.
    const auto item = std::make_shared<NotificationItemModel>(
        NotificationItemModel{.type = type, .created_at = Get<const Clock>().Now() - 3h});
    item->player_widget = std::make_shared<NamePlateModel>(player, std::nullopt);
    // The lambdas copy the player's name, so a click long after Add has returned still writes,
    // say, "Linnet yes".
    item->on_process_notification = [=, this] { answers_.push_back(player + " yes"); };
    item->on_dismiss_notification = [=, this] { answers_.push_back(player + " no"); };
    // Because of the insertion at the front, items_[0] is the entry added last, and the tests
    // reach for it there to adjust it.
    items_.insert(items_.begin(), item);
  }
  void Publish(NotificationInboxModel::LoadingState state) {
    const auto model = std::make_shared<NotificationInboxModel>(NotificationInboxModel{state, items_});
    // A model that is still loading gets no refresh callback.
    if (state != Loading) model->on_refresh = [this] { answers_.emplace_back("refresh"); };
    The<NotificationInboxViewModel>("inbox").SetModel(model);
    Client().Step(2);
  }

  Silence silence_;
  FakeCustomisations customisations_;
  NotificationItemModels items_;
  Strings answers_;
};

TEST_F(NotificationInboxTest, AnOfficerReadsAndAnswersWhatConcernsHisClan) {
  Publish(Loading);
  EXPECT_THAT(Client().Texts(), Contains("Opening the letters…"));
  Add(NotificationMetadataType::ReportMessage, "Halvard");
  const auto message = std::make_shared<ClanTextMessageModel>();
  message->text = "CHEAP GEMS";
  items_[0]->message = Return(message);
  Add(NotificationMetadataType::ClanRequest, "Linnet");
  Publish(Loaded);
  EXPECT_THAT(Client().Texts(),
              IsSupersetOf(Strings{"Linnet", "would like to join your clan.", "Let in", "Decline", "Halvard",
                                   "has reported a message.", "CHEAP GEMS", "Delete it", "Keep it"}));
  // Both entries are three hours old, so the age has to appear twice, while the quoted message
  // belongs to the report alone.
  EXPECT_EQ(std::ranges::count(Client().Texts(), "3 h ago"), 2);
  EXPECT_EQ(std::ranges::count(Client().Texts(), "CHEAP GEMS"), 1);
  EXPECT_THAT(Client().CrampedTexts(), testing::IsEmpty());
  // One entry is answered each way: the first button runs the process callback of Linnet, the
  // second the dismiss callback of Halvard.
  for (const char* const button : {"Let in", "Keep it"}) Client().Click(button);
  EXPECT_THAT(answers_, ElementsAre("Linnet yes", "Halvard no"));

  items_.clear();
  Publish(NoResults);
  EXPECT_THAT(Client().Texts(), Not(Contains("Linnet")));
}

TEST_F(NotificationInboxTest, EachKindShowsOnlyWhatBelongsToIt) {
  Add(NotificationMetadataType::ClanBan, "Cinders");
  NotificationItemModel& ban = *items_[0];
  // An empty process callback means there is nothing to agree to, so the button for it has to be
  // hidden.
  ban.on_process_notification = {};
  ban.clan_widget = std::make_shared<ClanWidgetModel>(ClanWidget{.clan_id = "gone"});
  // 49 h 30 min are 2 days, 1 hour and a half; the text drops the half hour, which also keeps the
  // steps in Publish from changing it.
  ban.ban = std::make_shared<NamePlateModel>(ClanBan{.deadline = Get<const Clock>().Now() + 49h + 30min});
  Publish(Loaded);
  EXPECT_THAT(Client().Texts(), IsSupersetOf(Strings{"Disbanded clan", "The ban ends in\n2d 1h", "Understood"}));
  EXPECT_FALSE(Client().IsShown("processButton"));
  // 50 h carry the clock past the deadline without a new model, so the plate has to notice the end
  // by itself.
  Client().Step(1, 50h);
  EXPECT_THAT(Client().Texts(), Contains("The ban is over"));

  ban.ban = std::make_shared<NamePlateModel>(ClanBan());  // for good
  Publish(Loaded);
  // The substring covers both the countdown and the notice that the ban is over.
  EXPECT_THAT(Client().Texts(), Not(Contains(HasSubstr("The ban"))));

  items_.clear();
  Add(NotificationMetadataType::ClanInvite, "Juniper");
  // Add sets neither a clan nor a ban, so with the player gone too, all three optional parts are
  // null and must stay hidden.
  items_[0]->player_widget = nullptr;
  Publish(Loaded);
  for (const char* const part : {"playerWidget", "clanWidget", "ban"}) EXPECT_FALSE(Client().IsShown(part)) << part;
}

TEST_F(NotificationInboxTest, WhatArrivesLeavesTheReaderWhereHeIsAndAPullBringsHimBackToTheTop) {
  for (int i = 0; i < 20; ++i) Add(NotificationMetadataType::ClanRequest, Format("Guest {0}", i));
  Publish(Loaded);
  // Guest 19 was added last and stands on top, so its absence below proves that the list has
  // really moved.
  Client().Drag("inboxList", {0, 300});
  Client().StepFor(2s);
  const Strings read = Client().Texts();
  EXPECT_THAT(read, Not(Contains("Guest 19")));
  Add(NotificationMetadataType::ClanRequest, "Late");
  Publish(Loaded);
  // "Late" is inserted above everything, yet the visible texts must not shift by a single row.
  EXPECT_EQ(Client().Texts(), read);

  // Going through Loading is what resets the position; Loaded straight after Loaded keeps it, as
  // the lines above show.
  Publish(Loading);
  Publish(Loaded);
  EXPECT_THAT(Client().Texts(), Contains("Late"));
  // The list is at its top again, so dragging the other way counts as a pull and must ask for
  // exactly one refresh.
  Client().Drag("inboxList", {0, -400});
  EXPECT_THAT(answers_, ElementsAre("refresh"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
