/*
 * Drives a ClansService with a made-up configuration, profile and backend, and reads what its
 * streams present. A test calls Start, which sets the configuration and the first profile before
 * it creates the service, then answers, loses or refuses the requests that follow. News of a clan
 * comes as a new profile, as an answer to a request or as a push on the feed. Where a value is
 * optional, an empty one means that the answer is still awaited, which differs from an answer that
 * there is no clan or channel.
 */
#include "frontend/clans/clans_service.h"

#include "api/records/card_data.h"
#include "api/records/profile_summary.h"
#include "foundation/helpers/stream_helpers.h"
#include "frontend/clans/officers/clan_officers.h"
#include "frontend/clans/page/clan_pages.h"
#include "frontend/plates/clan_power_to_loc_key_mapping.h"
#include "frontend/plates/clan_widget_model.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/plates/player_profile_clan_model.h"
#include "support/fake_dialogs.h"
#include "support/fake_player_changes.h"
#include "support/fake_profiles.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;
using testing::UnorderedElementsAre;

constexpr char channel[] = "/casual-clans/v2/channel", icons[] = "/casual-clans/v2/icons";
constexpr char dedications[] = "/casual-clans/v2/dedications", clan[] = "/casual-clans/v2/clan/owls";
// Members of a profile without the outer braces, as Become takes them. An empty string instead
// gives a player without a clan.
constexpr char owls[] = R"("clan":{"clan":{"clanId":"owls"}})", bats[] = R"("clan":{"clan":{"clanId":"bats"}})";

class ClansServiceTest : public GameStateTest {
 protected:
  ClansServiceTest() {
    Bind<IPlayerChangesService>(feed_);
    Bind<IProfileService>(profiles_);
    Bind<IDialogService>(dialogs_);
    Bind<ClanPowerToLocKeyMapping>(powers_);
    Bind<ClanOfficers>(officers_);
    Bind<ClanPages>(pages_);
    powers_.mappings = {{ClanPower::Elder, "ELDER"}, {ClanPower::Owner, "OWNER"}};
    FollowProfiles();
  }

  void Configure(const char* clans) { layers.SetOverrides({Format(R"({{"clans":{0}}})", clans)}); }
  // The player's profile has these members from now on.
  void Become(const std::string& members) { repository.QueuePlayerProfile(ProfileWith(members)); }
  // With a player who belongs to the owls.
  void Start(const char* config = R"({"isEnabled":true})") {
    Configure(config);
    Become(owls);
    service_ = services.Create<ClansService>();
  }
  // What the clan tells its members.
  std::string Notice() const {
    // The outer value() insists that the stream has a present value at all. What it holds may
    // still be empty, which is "loading", and an answer without a channel is "none".
    const auto answer = PresentValue(service_->Channel()).value();
    return !answer ? "loading" : !answer->channel ? "none" : answer->channel->message;
  }

  FakePlayerChanges feed_;
  FakeProfiles profiles_;
  FakeDialogs dialogs_;
  ClanPowerToLocKeyMapping powers_;
  // Nobody opens their dialogs here.
  ClanOfficers officers_;
  ClanPages pages_;
  // Declared after the fakes, so that this reference is let go before they are destroyed.
  Shared<ClansService> service_;
};

TEST_F(ClansServiceTest, OnlyWhoseClanHasANameAndIsAllowedHasOne) {
  Start(R"({"isEnabled":false})");
  const Recording has_clan(service_->PlayerHasClan());
  Configure(R"({"isEnabled":true})");
  Become(R"("clan":{"clan":{"clanId":""}})");
  Become(bats);
  Become(owls);
  Become("");
  // Six states give five values: owls while switched off is false, owls switched on is true, an
  // empty id is false, bats is true, owls after bats is still true and is not repeated, and no
  // clan is false.
  EXPECT_THAT(has_clan.values, ElementsAre(false, true, false, true, false));
}

TEST_F(ClansServiceTest, FetchesTheListsOnceTheyAreWantedAndKeepsWhatItHasWhenThatFails) {
  Start(R"({"isEnabled":false})");
  EXPECT_THAT(TakeRequests(), IsEmpty());
  Configure(R"({"isEnabled":true})");
  // The dedications have a switch of their own, so they are not asked for yet.
  EXPECT_THAT(TakeRequests(), UnorderedElementsAre(icons, channel, clan));
  LastTo(icons).Answer(R"({"icons":["SUN","OAK"]})");
  Configure(R"({"isEnabled":true,"isDedicationsEnabled":true})");
  EXPECT_THAT(TakeRequests(), ElementsAre(dedications));
  LastTo(dedications).Answer(R"({"dedications":[{"id":"WAR"}]})");

  Configure(R"({"isEnabled":false,"isDedicationsEnabled":true})");
  Configure(R"({"isEnabled":true,"isDedicationsEnabled":true})");
  // Switching clans off and on again fetches everything anew, also the lists that had been
  // answered before.
  EXPECT_THAT(TakeRequests(), UnorderedElementsAre(icons, dedications, channel, clan));
  // A lost connection and a refusal are treated alike here: the earlier lists stay, and nothing is
  // reported.
  LastTo(icons).Lose();
  LastTo(dedications).Refuse("unavailable");
  EXPECT_THAT(PresentValue(repository.ClanIcons()).value()->icons, ElementsAre("SUN", "OAK"));
  EXPECT_THAT(PresentValue(repository.ClanDedications()).value()->dedications, SizeIs(1));
  EXPECT_THAT(errors.reports, IsEmpty());
}

TEST_F(ClansServiceTest, TellsWhatThePresentClanHasToSay) {
  Start();
  EXPECT_EQ(Notice(), "loading");
  LastTo(channel).Lose();
  EXPECT_THAT(RequestsIn(10s), Contains(channel)) << "It is tried again, or the notice would load for ever.";
  LastTo(channel).Answer(R"({"channel":{"message":"Hoot"}})");
  EXPECT_EQ(Notice(), "Hoot");
  EXPECT_THAT(RequestsIn(10s), IsEmpty());
  feed_.Push(PlayerChangeType::ChannelChanged, R"({"channel":{"message":"Hoot hoot"}})");
  EXPECT_EQ(Notice(), "Hoot hoot");
  // A push without a channel is an answer too, so it gives "none" and does not go back to
  // "loading".
  feed_.Push(PlayerChangeType::ChannelChanged, "{}");
  EXPECT_EQ(Notice(), "none");

  feed_.Push(PlayerChangeType::ChannelChanged, R"({"channel":{"message":"Hoot"}})");
  Become(bats);
  EXPECT_EQ(Notice(), "loading") << "That was said by the owls.";
  // This code means that the clan has no channel, so it counts as an answer and not as an error to
  // report.
  LastTo(channel).Refuse("channel_not_found");
  EXPECT_EQ(Notice(), "none");
  TakeRequests();
  Become("");
  EXPECT_EQ(Notice(), "none");
  EXPECT_THAT(RequestsIn(10s), IsEmpty());
  EXPECT_THAT(errors.reports, IsEmpty());
}

TEST_F(ClansServiceTest, KnowsThePlayersClanWithoutBeingAsked) {
  Start();
  const auto name = [this] {
    const auto answer = PresentValue(service_->PlayerClan()).value();
    return !answer ? "loading" : !answer->clan ? "none" : answer->clan->name;
  };
  EXPECT_EQ(name(), "loading");
  LastTo(clan).Lose();
  EXPECT_THAT(RequestsIn(10s), Contains(clan));
  LastTo(clan).Answer(R"({"clan":{"clanId":"owls","name":"Owls"}})");
  EXPECT_EQ(name(), "Owls");
  // The name of the owls must not stand for the bats while their clan is still being fetched.
  Become(bats);
  EXPECT_EQ(name(), "loading");
  EXPECT_THAT(errors.reports, IsEmpty());
}

TEST_F(ClansServiceTest, AClanHasItsTimesHoweverItArrives) {
  Start();
  const auto updated_ago = [this] {
    const auto answer = PresentValue(service_->PlayerClan()).value();
    // The backend sends an offset in seconds, which becomes a time on the client's clock. With
    // -60, updated_at lies a minute before now, and the difference divided by one second is 60.
    return answer && answer->clan ? ToText((time_->Now() - answer->clan->updated_at) / 1s) : "no clan";
  };
  EXPECT_EQ(updated_ago(), "no clan");
  const Recording fetched(service_->RefreshPlayerClan("owls"));
  LastTo("/clan/owls").Answer(R"({"clan":{"clanId":"owls","updatedAtOffset":-60}})");
  EXPECT_EQ(updated_ago(), "60");
  EXPECT_THAT(fetched.values, SizeIs(1));
  EXPECT_TRUE(fetched.is_completed);
  feed_.Push(PlayerChangeType::ClanChanged, R"({"clan":{"clanId":"owls","updatedAtOffset":-5}})");
  EXPECT_EQ(updated_ago(), "5");
  feed_.Push(PlayerChangeType::ClanChanged, "{}");
  EXPECT_EQ(updated_ago(), "no clan");
}

TEST_F(ClansServiceTest, WhoeverWaitsForAClanHearsAnEnd) {
  Start();
  const Recording lost(service_->RefreshPlayerClan("owls"));
  LastTo("/clan/owls").Refuse("overloaded");
  EXPECT_TRUE(lost.is_completed);
  EXPECT_THAT(lost.values, IsEmpty());
  // A failure leaves the clan unknown instead of making it none.
  EXPECT_EQ(PresentValue(service_->PlayerClan()).value(), std::nullopt);
  EXPECT_THAT(errors.reports, SizeIs(1));

  const Recording gone(service_->RefreshPlayerClan("owls"));
  LastTo("/clan/owls").Refuse("clan_not_found");
  EXPECT_THAT(gone.values, SizeIs(1)) << "That there is none is an answer.";
  EXPECT_EQ(PresentValue(service_->PlayerClan()).value(), GetClanResponse());
  // Still the one report from the refusal above, as clan_not_found adds none.
  EXPECT_THAT(errors.reports, SizeIs(1));
}

TEST_F(ClansServiceTest, LoadsUntilTheRulesForClansHaveCome) {
  Start();
  const Recording is_loading(service_->GetIsLoadingObservable());
  const auto cards = std::make_shared<CardData>();
  // Publishes a copy, so that later changes to cards do not reach what was published before.
  const auto publish = [&] { repository.SetCardData(std::make_shared<const CardData>(*cards)); };
  cards->consts.clan_settings.archetype_id = "fellowship";
  cards->ranks = {{}};
  publish();
  EXPECT_THAT(is_loading.values, ElementsAre(true));
  // Puts in a default price, since what counts is that there is one and not how much it is.
  cards->consts.clan_settings.create_price.emplace();
  publish();
  publish();
  EXPECT_THAT(is_loading.values, ElementsAre(true, false)) << "A clan may cost nothing.";
}

TEST_F(ClansServiceTest, OpensItsScreenWhereItWasAskedTo) {
  Start();
  const Recording tabs(service_->ClanTab());
  service_->SetClanTab(ClansScreenTab::Search);
  service_->SetClanTab(ClansScreenTab::Search);
  EXPECT_THAT(tabs.values, ElementsAre(ClansScreenTab::Invalid, ClansScreenTab::Search));
  Become(bats);
  EXPECT_EQ(tabs.values.back(), ClansScreenTab::Invalid) << "It is another clan that he comes to see.";
}

TEST_F(ClansServiceTest, APlateLeadsToItsPlayer) {
  Start();
  service_->CreateNamePlateModel({.id = "ilva"})->on_view_profile_clicked();
  EXPECT_THAT(profiles_.shown_profiles, ElementsAre("ilva"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
