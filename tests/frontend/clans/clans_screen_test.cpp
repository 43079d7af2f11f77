/*
 * Opens the clans screen for a player with a given profile and follows which page it shows, what
 * it requests and what reaches the chat. Opening loads the view, hands over settings, card data
 * and profile, and steps the client; a test then changes one of these sources and steps again.
 * Fakes for the keyboard, chat, menu and others join the bindings of the shared fixture, and the
 * keyboard and chat note what they are told.
 */
#include "api/records/card_data.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/scene_names.h"
#include "frontend/clans/battles/friendly_battles.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "frontend/clans/home/clans_screens.h"
#include "frontend/events/rules/event_rules.h"
#include "frontend/navigation/main_screen_definition.h"
#include "game/state/i_game_state_service.h"
#include "support/fake_battle_service.h"
#include "support/fake_clan_chat.h"
#include "support/fake_deck_edit.h"
#include "support/fake_decks.h"
#include "support/fake_menu.h"
#include "support/fake_scene_loader.h"
#include "ui/keyboard/i_keyboard_input.h"
#include "ui/keyboard/install.h"

#include "clan_views_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;

// The player writes what the test says.
struct Keyboard final : IKeyboardInput {
  Observable<Unit> OnTransformsChanged() override { return Never<Unit>(); }
  // The result ends after one text, so a second text needs a new call. The text and limit of each
  // call are noted for the test.
  Observable<KeyboardText> StartKeyboardInput(std::string_view text, int limit) override {
    opened.push_back(Format("{0} ({1})", text, limit));
    return written | First();
  }

  Subject<KeyboardText> written;
  std::vector<std::string> opened;
};

struct Chat final : FakeClanChat {
  void SendMessage(const std::string& text) override { sent.push_back(text); }

  std::vector<std::string> sent;
};

// A player with this role, in a clan whose notice admins write.
std::string MemberOf(const char* clan, ClanPower power = ClanPower::Member) {
  // These are members of a profile, without its outer braces, and doubled braces come out as
  // single ones. The clan id serves as the name too. Among the roles, Admin and Owner reach the
  // notice power of 2, while Member and Elder do not.
  return Format(R"("rank":5,"clan":{{"clan":{{"clanId":"{0}","name":"{0}","power":{1}}},
                                     "archetype":{{"permissions":{{"minNoticePower":2}}}}}})",
                clan, static_cast<int>(power));
}

class ClansScreenTest : public ClanViewsTest {
 protected:
  ClansScreenTest() {
    // The capture copies the base fixture's function before install_ is replaced. Calling install_
    // from inside would run this same function again without end.
    install_ = [this, install = install_](Installation& game) {
      install(game);
      game.ComponentsOf(InstallKeyboard);
      // One fake stands behind three interfaces, so they share what the test tells the menu.
      game.Instance(&menu_).As<IFrontendController, IScrollSnapper, ITabProvider>();
      game.Instance<IBattleService*>(&battles_);
      game.Instance<IClanChatService*>(&chat_);
      game.Instance<IDeckEditService*>(&deck_edit_);
      game.Instance<IDeckService*>(&decks_);
      game.Instance<IKeyboardInput*>(&keyboard_).WithId("ClanChat");
      game.Single([this] {
        // The scene loader is bound first, so that it is there when the next line resolves the
        // service from the same container.
        State().Bind<ISceneLoader>(scenes_);
        return State().services.Resolve<IGameStateService>();
      });
      game.Single<EventRules>();
    };
  }

  // The clans argument is the JSON of that one setting, switched on by default. Settings and card
  // data go in before the profile, and the steps at the end let the screen settle on a page.
  void Open(const std::string& profile, const std::string& clans = R"({"isEnabled":true})") {
    CardData cards;
    cards.consts.clan_settings = {.archetype_id = "warband", .unlock_rank = 3, .message_length = 150};
    cards.consts.clan_settings.create_price.emplace();
    cards.ranks.resize(65);
    Load(R"(<dialogHost/><canvas><include file="clans/screen"/></canvas>)");
    State().layers.SetOverrides({R"({"clans":)" + clans + R"(,"friendlyPvp":{"isEnabled":true}})"});
    State().repository.SetCardData(std::make_shared<const CardData>(cards));
    State().FollowProfiles();
    Become(profile);
    Client().SetWindowSize({540, 1080});
    Get<IDialogService>().Init({});
    Client().Step(3);
  }
  // The one that is shown.
  std::string Page() {
    // If two of these were shown, the earlier one in this order would be returned.
    for (const char* const page :
         {"comingSoonPanel", "loadingPanel", "lockedPanel", "homePage", "searchPage", "createPage"}) {
      if (Client().IsShown(page)) return page;
    }
    return "none";
  }
  void Answer(const char* path, const std::string& answer) {
    State().LastTo(path).Answer(answer);
    Client().Step(2);
  }

  FakeBattleService battles_;
  FakeSceneLoader scenes_;
  FakeMenu menu_;
  Keyboard keyboard_;
  Chat chat_;
  FakeDecks decks_;
  FakeDeckEdit deck_edit_;
};

// Clans that are switched off hide the lock, although rank 2 is also below the unlock rank of 3.
TEST_F(ClansScreenTest, SaysWhyThereAreNoClansYet) {
  Open(R"("rank":2)", R"({"isEnabled":false})");
  EXPECT_EQ(Page(), "comingSoonPanel");
  State().layers.SetOverrides({R"({"clans":{"isEnabled":true}})"});
  Client().Step();
  EXPECT_EQ(Page(), "lockedPanel");
  // The screen counts ranks from 1 and the data from 0, so an unlock rank of 3 reads as 4.
  EXPECT_EQ(Client().TextOf("unlockText"), "Opens at rank 4");
  Become(R"("rank":3)");
  Client().Step();
  EXPECT_EQ(Page(), "searchPage");
  // Empty card data takes the clan settings away, and the screen goes back to loading though the
  // rank is high enough.
  State().repository.SetCardData(std::make_shared<const CardData>());
  Client().Step();
  EXPECT_EQ(Page(), "loadingPanel");
}

// The chosen page holds while the clan stays the same, whatever happens to the rank. Joining owls,
// moving on to bats and leaving lead to the page that fits: home with a clan, search without one.
TEST_F(ClansScreenTest, WhoJoinsOrLeavesForgetsWhichPageHeHadChosen) {
  Open(R"("rank":5)");
  EXPECT_EQ(Page(), "searchPage");
  Client().Click("createTab");
  EXPECT_EQ(Page(), "createPage");
  Become(R"("rank":6)");
  Client().Step();
  EXPECT_EQ(Page(), "createPage") << "This is no news for the clans.";
  Become(MemberOf("owls"));
  Client().Step(2);
  EXPECT_EQ(Page(), "homePage");
  EXPECT_FALSE(Client().IsShown("createTab"));
  Become(MemberOf("owls", ClanPower::Admin));
  Client().Step();
  EXPECT_EQ(Page(), "homePage");

  Client().Click("searchTab");
  EXPECT_EQ(Page(), "searchPage");
  Become(MemberOf("bats"));
  Client().Step(2);
  EXPECT_EQ(Page(), "homePage");
  Become(R"("rank":5)");
  Client().Step(2);
  EXPECT_EQ(Page(), "searchPage");
}

TEST_F(ClansScreenTest, SearchesWhenThePlayerSaysSoAndRecommendsOnceTheFieldIsEmpty) {
  constexpr char recommended[] = "/casual-clans/v2/recommended-clans", search[] = "/casual-clans/v2/search-for-clan";
  constexpr char owls[] = R"({"clans":[{"searchAfter":{"id":"owls"},"clan":{"clanId":"owls","name":"Owls"}}]})";
  Open(R"("rank":5)");
  Answer(recommended, owls);
  State().TakeRequests();
  // Typing alone sends no search, and neither does opening a clan from the list.
  Client().TypeInto("searchField", "bat");
  Client().Click("clansList/widgetButton");
  EXPECT_THAT(State().TakeRequests(), Not(testing::Contains(search))) << "He looks at what was there.";
  Client().StepUntil([&] { return Client().IsShown("Close"); });
  Client().Click("Close");
  Client().StepFor(1s);

  Client().TypeInto("searchField", "s");
  Client().PressKey({Key::Enter});
  Client().Step();
  EXPECT_THAT(State().TakeRequests(), ElementsAre(search));
  Answer(search, "{}");
  EXPECT_TRUE(Client().IsShown("There is no clan by that name."));
  // Clearing the field brings the recommendations back without Enter, and the search button asks
  // for them again while the field is empty.
  Client().Click("clearSearchTextButton");
  EXPECT_THAT(State().TakeRequests(), ElementsAre(recommended));
  Client().Click("searchButton");
  EXPECT_THAT(State().TakeRequests(), ElementsAre(recommended)) << "as often as he asks";
}

TEST_F(ClansScreenTest, OfficersWriteTheNotice) {
  Open(MemberOf("owls", ClanPower::Owner));
  EXPECT_FALSE(Client().IsUsable("stickyMessageButton")) << "Nobody knows it yet.";
  // For an empty notice a writer sees the prompt, and whoever may not write sees no text, which
  // the test calls none. The last notice has to appear letter for letter, its tag included.
  const struct {
    const char *notice, *text;
    ClanPower power;
    bool can_edit;
  } cases[] = {
      {"Be kind", "Be kind", ClanPower::Member, false},
      {"Be kind", "Be kind", ClanPower::Admin, true},
      {"", "none", ClanPower::Elder, false},
      {"", "Write a notice for the clan", ClanPower::Owner, true},
      {"<b>CLANS_WRITE", "<b>CLANS_WRITE", ClanPower::Member, false},
  };
  for (const auto& [notice, text, power, can_edit] : cases) {
    SCOPED_TRACE(Format("{0}, {1}", notice, static_cast<int>(power)));
    Become(MemberOf("owls", power));
    feed_.Push(PlayerChangeType::ChannelChanged, Format(R"({{"channel":{{"message":"{0}"}}}})", notice));
    Client().Step(2);
    EXPECT_EQ(Client().IsShown("stickyMessageText") ? Client().TextOf("stickyMessageText") : "none", text);
    EXPECT_EQ(Client().IsShown("stickyMessageButton") && Client().IsUsable("stickyMessageButton"), can_edit);
    EXPECT_EQ(Client().IsShown("editStickyMessageObject"), can_edit);
  }
}

TEST_F(ClansScreenTest, NobodyGoesOnWritingTheNoticeOfAClanThatHasSentHimAway) {
  Open(MemberOf("owls", ClanPower::Admin));
  // The notice has to be known before its button can be used.
  feed_.Push(PlayerChangeType::ChannelChanged, R"({"channel":{"message":"Be kind"}})");
  Client().Step(2);
  Client().Click("stickyMessageButton");
  Client().StepFor(1s);
  EXPECT_TRUE(Client().IsShown("ClanStickyMessage"));
  // This profile has no clan, which closes the dialog in the middle of writing.
  Become(R"("rank":5)");
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsShown("ClanStickyMessage"));
}

TEST_F(ClansScreenTest, AMessageCanAlsoBeWrittenInADialog) {
  Open(MemberOf("owls"));
  const auto screen = PresentValue(Get<ClansScreens>().CreateClansScreenModel()).value();
  PresentValue(screen->home).value()->on_message_clicked();
  Client().StepFor(1s);
  // The spaces at both ends are cut off before the text reaches the chat.
  Client().TypeInto("ClanMessage/messageField", " Hello ");
  Client().Click("ClanMessage/setButton");
  Client().StepFor(1s);
  EXPECT_THAT(chat_.sent, ElementsAre("Hello"));
  EXPECT_FALSE(Client().IsShown("ClanMessage"));
}

TEST_F(ClansScreenTest, CountsWhatWaitsInTheInboxOfTheClan) {
  Open(MemberOf("owls"));
  // A count of 99 is still written out, while 100 becomes 99+.
  for (const auto& [count, text] : {std::pair(1, "1"), {99, "99"}, {100, "99+"}}) {
    clan_inbox_.entries.OnNext(count);
    Client().Step();
    EXPECT_EQ(Client().TextOf("newMessagesCTA/badgeText"), text);
  }
  clan_inbox_.entries.OnNext(0);
  Client().Step();
  EXPECT_FALSE(Client().IsShown("newMessagesCTA"));
}

TEST_F(ClansScreenTest, KeepsWhatWasNotSent) {
  Open(MemberOf("owls"));
  Client().Click("writeButton");
  // Without the submit flag the text becomes the draft, and the keyboard starts with it when it is
  // next opened.
  keyboard_.written.OnNext({"Hello ev"});
  Client().Step();
  EXPECT_EQ(Client().TextOf("draftText"), "Hello ev");
  Client().Click("writeButton");
  keyboard_.written.OnNext({" Hello everybody ", /*submit=*/true});
  // The first opening had an empty text, hence the space in front of the limit of 150.
  EXPECT_THAT(keyboard_.opened, ElementsAre(" (150)", "Hello ev (150)"));
  EXPECT_THAT(chat_.sent, ElementsAre("Hello everybody"));
  Client().Step();
  EXPECT_EQ(Client().TextOf("draftText"), "Write something");
}

TEST_F(ClansScreenTest, TheChatIsReadWhileTheMenuRestsOnIt) {
  const auto clans = std::make_shared<MainScreenDefinition>(), shop = std::make_shared<MainScreenDefinition>();
  clans->scene_name = MenuSceneName::guild_screen;
  // The shop stands at index 0 and the clans at 1, the number that in_sight is given below.
  menu_.tabs.OnNext({{shop}, {clans}});
  Open(MemberOf("owls"));
  // The latest word to the chat counts, and as long as there is none it is not being read.
  const auto is_read = [this] { return !chat_.in_view.empty() && chat_.in_view.back(); };
  EXPECT_FALSE(is_read()) << "The menu shows the shop.";
  menu_.in_sight.OnNext(1);
  EXPECT_TRUE(is_read());
  menu_.is_at_rest.OnNext(false);
  EXPECT_FALSE(is_read()) << "A dialog lies on it.";
  menu_.is_at_rest.OnNext(true);
  EXPECT_TRUE(is_read());
  // Resting on the right tab is not enough: the home page has to be the chosen one, since the chat
  // is on it.
  Client().Click("searchTab");
  EXPECT_FALSE(is_read());
  Client().Click("homeTab");
  EXPECT_TRUE(is_read());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
