/*
 * Plays a fake client against the clan form, both for changing an existing clan and for founding a
 * new one, and checks what the screen shows and what goes out to the backend. A test presses
 * buttons, reads the clan from the last request and then answers, refuses or loses that request by
 * hand, so the state between sending and reply can be checked too. A form is done only when the
 * backend has replied and a new profile has arrived after it. Start has to run before anything
 * else, as it supplies prices, icons, dedications and the dedication term.
 */
#include "frontend/clans/settings/clan_forms.h"

#include "api/records/card_data.h"
#include "api/records/clans.h"
#include "engine/controls/slider.h"
#include "frontend/clans/clan_views_fixture.h"
#include "frontend/clans/settings/clan_dedications.h"
#include "frontend/clans/settings/clan_settings_views.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;
using testing::StartsWith;
using Strings = std::vector<std::string>;

constexpr char icons[] = "/casual-clans/v2/icons";
constexpr char create[] = "/casual-clans/v2/create-clan", update[] = "/casual-clans/v2/update-clan";

class ClanFormsTest : public ClanViewsTest {
 protected:
  // This is no SetUp, because the scene differs: derived fixtures call it from their own SetUp,
  // while tests directly on this fixture call it first thing themselves.
  void Start(const std::string& objects) {
    BeginWith("", objects);
    Configure(7);
    CardData cards;
    cards.consts.clan_settings = {
        .create_price = Amounts{{"CN", 500}}, .archetype_id = "warband", .name_length = 20, .description_length = 100};
    cards.ranks.resize(65);
    State().repository.SetCardData(std::make_shared<const CardData>(cards));
    State().repository.SetClanIcons({{"SUN", "OAK"}});
    State().repository.SetClanDedications({{{"WAR", "WAR", "For war"}, {"TEA", "TEA", "For tea"}}});
    // Tests here refuse and lose requests on purpose and then count the entries in errors.reports.
    State().errors.is_silent = true;
    Client().Tolerate("RequestException");
  }

  // For how many days a dedication stands.
  void Configure(int days) {
    // Doubled braces come out as single ones, and {0} takes the term in seconds: 7 days become
    // 604800.
    State().layers.SetOverrides(
        {Format(R"({{"clans":{{"isDedicationsEnabled":true,"dedicationsUpdateLimit":{0}}}}})", days * 24 * 60 * 60)});
  }
  // The second that passes lets the click take effect before the next step looks at the screen.
  void Press(const char* button) {
    Client().Click(button);
    Client().StepFor(1s);
  }
  // The clan that was sent last.
  Clan Sent() { return FromJsonText<UpdateClanRequest>(State().Last().request.body).clan; }
  // The reply goes to whichever request is the latest. Two calls in a row therefore serve two
  // requests, for instance an update and then the profile that is fetched after it.
  void Answer(const std::string& text) {
    State().Last().Answer(text);
    Client().StepFor(1s);
  }
  // What the form marks as refused, and why.
  Strings Refused() {
    // Fields come in the fixed order of this list and the error text comes last, so expectations
    // can compare whole lists no matter in which order the backend named the fields.
    Strings marked;
    for (const char* const field : {"name", "description", "icon", "rank", "type", "language", "region"}) {
      if (Client().IsShown(Format("{0}/error", field))) marked.push_back(field);
    }
    if (Client().IsShown("errorText")) marked.push_back(Client().TextOf("errorText"));
    return marked;
  }
};

// Puts a clan on one line so that a single comparison covers every field in it. The values are the
// raw ones: the type appears as its number and the rank as it is sent, not as it is shown.
std::string TextOf(const Clan& clan) {
  const ClanDisplayInfo& info = clan.display_info;
  return Format("{0}: {1}, region {2}, rank {3}, {4}, {5}, type {6}, {7}", clan.name, info.description, info.region,
                info.min_rank, info.icon, info.dedication, static_cast<int>(clan.type), clan.language);
}

// An officer changes his clan, whose region and language are not on offer.
class EditClanTest : public ClanFormsTest {
 protected:
  void SetUp() override { Start(""); }

  // The requests made by opening are dropped, so that a later TakeRequests lists just what the
  // test itself has caused. Changes to owls_ have to be made before this call.
  void Open() {
    Get<ClanForms>().ShowEditClanScreen(owls_);
    Client().StepFor(1s);
    State().TakeRequests();
  }
  // What a press on "Save" sends.
  std::string Saved() {
    Press("EditClan/submitButton");
    return TextOf(Sent());
  }

  // Icon and dedication are among those that Start offers. Region and language are not, so a form
  // that fell back to an offered choice would show up in what is saved.
  Clan owls_ = {
      .clan_id = "owls",
      .name = "Owls",
      .display_info = {.description = "Hoot", .region = "MOON", .min_rank = 4, .icon = "OAK", .dedication = "TEA"},
      .type = ClanType::Requests,
      .language = "owl"};
};

TEST_F(EditClanTest, WhatIsNotTouchedStays) {
  Open();
  // Ranks are sent counting from 0 and shown counting from 1, so 4 reads as 5.
  EXPECT_EQ(Client().TextOf("minRankText"), "5");
  EXPECT_EQ(Saved(), "Owls: Hoot, region MOON, rank 4, OAK, TEA, type 2, owl");
  EXPECT_THAT(State().TakeRequests(), ElementsAre(update));
  // This answers the update itself. The form closes after the next answer, which brings the
  // profile.
  Answer("{}");
  EXPECT_TRUE(Client().IsShown("EditClan")) << "His profile still tells of the clan as it was.";
  Answer(ProfileText());
  EXPECT_FALSE(Client().IsShown("EditClan"));
}

TEST_F(EditClanTest, TwoOfficersCanChangeDifferentThingsAtOnce) {
  Open();
  // Typing appends to what the field holds, so "Owls" becomes "Owls of Old".
  Client().TypeInto("nameField", " of Old");
  Press("changeDedicationButton");
  Press("For war");
  Press("ClanDedicationDialog/submitButton");
  Press("ClanDedicationConfirm/submitButton");

  // The change by the other officer has the same clan id and differs in description, region, rank,
  // icon and dedication, but keeps the old name. The form must take over those five and still keep
  // the name typed here.
  Clan changed = owls_;
  changed.display_info = {.description = "Shh", .region = "EU", .min_rank = 9, .icon = "SUN", .dedication = ""};
  // The clan "bats" comes first and has a different id, so nothing of it may reach the form.
  for (const Clan& clan : {Clan{.clan_id = "bats", .name = "Bats"}, changed})
    feed_.Push(PlayerChangeType::ClanChanged, ToJsonText(GetClanResponse{.clan = clan}));
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsUsable("changeDedicationButton")) << "The other one was first.";
  // The dedication is empty although "WAR" had been confirmed here: the pushed value replaces the
  // pending choice.
  EXPECT_EQ(Saved(), "Owls of Old: Shh, region EU, rank 9, SUN, , type 2, owl");
}

TEST_F(EditClanTest, FieldsThatAreRefusedAreMarkedUntilTheNextTry) {
  // The type is a sum of bits. 1 marks the name and 64 the region, while 62 = 2 + 4 + 8 + 16 + 32
  // marks the five fields between them; 128 marks no field and leaves just the text. Of several
  // reasons the first is shown, translated if it is a known key, otherwise as it stands. An empty
  // list, something that is no list, empty params or another code mark nothing.
  const struct {
    const char *code, *params;
    Strings shown;
  } cases[] = {{"clan_input_invalid",
                R"([{"type":1,"reason":"CANCEL_NOT_A_KEY"},{"type":64,"reason":"Where?"}])",
                {"name", "region", "CANCEL_NOT_A_KEY"}},
               {"clan_input_invalid",
                R"([{"type":62,"reason":"CLANS_FORM_ICON"}])",
                {"description", "icon", "rank", "type", "language", "Icon"}},
               {"clan_input_invalid", R"([{"type":128,"reason":"Too early"}])", {"Too early"}},
               {"clan_input_invalid", "[]", {}},
               {"clan_input_invalid", R"({"type":1})", {}},
               {"clan_input_invalid", "", {}},
               {"insufficient_power", R"([{"type":1,"reason":"Why?"}])", {}}};
  Open();
  for (const auto& [code, params, shown] : cases) {
    // Cleared for every case, since the check below expects an exact count of 0 or 1.
    State().errors.reports.clear();
    Press("EditClan/submitButton");
    // The marks of the previous case must vanish on the press itself, before any reply is there.
    EXPECT_THAT(Refused(), IsEmpty());
    State().Last().Refuse(code, params);
    Client().StepFor(1s);
    EXPECT_EQ(Refused(), shown) << params;
    // An error is told in one place: either the form shows it or it is reported, never both.
    EXPECT_THAT(State().errors.reports, SizeIs(shown.empty() ? 1 : 0)) << params;
    EXPECT_TRUE(Client().IsUsable("EditClan/submitButton"));
  }
}

TEST_F(EditClanTest, ANewDedicationStandsForItsTerm) {
  // The term of 7 days has one minute left to run.
  owls_.display_info.dedication_updated_at = Get<const Clock>().Now() - 24h * 7 + 1min;
  Open();
  EXPECT_TRUE(Client().IsShown("dedicationCountdown"));
  EXPECT_FALSE(Client().IsUsable("changeDedicationButton"));
  // Opening took a second already, so after this minute the term is over by one second.
  Client().StepFor(1min);
  EXPECT_FALSE(Client().IsShown("dedicationCountdown"));
  EXPECT_TRUE(Client().IsUsable("changeDedicationButton"));
}

TEST_F(EditClanTest, ADedicationCountsOnceItIsConfirmed) {
  // Stops at the confirmation, which names the term of 7 days; the caller decides whether to
  // cancel or to confirm.
  const auto choose = [this] {
    Press("changeDedicationButton");
    Press("For war");
    Press("ClanDedicationDialog/submitButton");
    EXPECT_THAT(Client().Texts(), Contains(HasSubstr("choose again: 7")));
  };
  Open();
  choose();
  // The confirmation lies above the dialog, so it takes two presses to get back to the form.
  Press("Cancel");
  Press("Cancel");
  EXPECT_THAT(Saved(), HasSubstr("TEA"));
  // A refusal ends the pending save but leaves the form open, so the same form can serve the next
  // round.
  State().Last().Refuse("unavailable");
  Client().StepFor(1s);

  choose();
  Press("ClanDedicationConfirm/submitButton");
  EXPECT_FALSE(Client().IsShown("ClanDedicationDialog"));
  EXPECT_THAT(Saved(), HasSubstr("WAR"));
  State().Last().Refuse("unavailable");
  Client().StepFor(1s);

  Press("changeDedicationButton");
  Press("ClanDedicationDialog/submitButton");
  EXPECT_TRUE(Client().IsUsable("EditClan/submitButton")) << "There was nothing to confirm.";

  // Without a term there is nothing to warn about, so the remark about choosing another one has to
  // be missing.
  Configure(0);
  Press("changeDedicationButton");
  Press("For tea");
  Press("ClanDedicationDialog/submitButton");
  EXPECT_THAT(Client().Texts(), AllOf(Contains("For tea"), Not(Contains(HasSubstr("another one")))));
}

TEST_F(EditClanTest, ABackendWithoutIconsIsAskedOncePerOpening) {
  State().repository.SetClanIcons({});
  Open();
  const auto open_twice = [this] {
    for (int i = 0; i < 2; ++i) {
      Press("changeIconButton");
      // Three seconds give a form that kept on asking the time to do so; the count below would
      // then exceed one request per opening.
      Client().StepFor(3s);
      Press("Done");
    }
  };
  open_twice();
  EXPECT_THAT(State().TakeRequests(), ElementsAre(icons, icons));
  // With at least one icon known, opening the choice asks for nothing.
  State().repository.SetClanIcons({{"SUN"}});
  open_twice();
  EXPECT_THAT(State().TakeRequests(), IsEmpty());
}

// A player without a clan founds one.
class FoundClanTest : public ClanFormsTest {
 protected:
  // Here the form is part of a menu instead of a screen of its own, so the test has to bind a
  // model to it. The returned subscription is kept in a member to outlive SetUp.
  void SetUp() override {
    Start(R"(<canvas name="menu"><include file="clans/form" name="form"/></canvas>)");
    const auto models = Get<ClanForms>().CreateCreateClanModel();
    form_ = ViewModel::Bind(*Object("form").FindBelow<IViewModel<ClanSettingsModel>>(), models);
    Client().StepFor(1s);
  }
  // The first press opens the confirmation and the second one sends the request, unless the player
  // turns out to be in a clan already.
  void Found() {
    Press("form/submitButton");
    Press("CreateClanConfirm/submitButton");
  }

 private:
  Subscription form_;
};

TEST_F(FoundClanTest, NeedsANameAndThePlayersWord) {
  EXPECT_FALSE(Client().IsUsable("submitButton"));
  // Blanks alone are no name. They stay in the field, though, and the name typed next is added
  // behind them.
  Client().TypeInto("nameField", "  ");
  EXPECT_FALSE(Client().IsUsable("submitButton"));
  Client().TypeInto("nameField", "Bats");
  Press("form/submitButton");
  EXPECT_THAT(Client().Texts(), Contains(HasSubstr("Bats")));
  // Both buttons name the price, which is the create_price of 500 from Start.
  for (const char* const button : {"form/submitButton", "CreateClanConfirm/submitButton"})
    EXPECT_THAT(Client().TextOf(button), StartsWith("Create clan: 500 ")) << button;
  Press("Cancel");
  EXPECT_THAT(State().TakeRequests(), IsEmpty());

  Found();
  EXPECT_THAT(State().TakeRequests(), ElementsAre(create));
  // The two blanks are sent along with the name. The rest is what an untouched form sends, with -1
  // for a rank that was not chosen.
  EXPECT_EQ(TextOf(Sent()), "  Bats: , region , rank -1, , , type 1, en");
  EXPECT_EQ(Sent().archetype_id, "warband");
  EXPECT_EQ(Sent().owner, "me");
  Answer(R"({"clanId":"bats"})");
  // The profile now names the clan that was just founded, which closes the confirmation and
  // empties the form.
  Answer(ProfileText(R"("clan":{"clan":{"clanId":"bats"}})"));
  EXPECT_FALSE(Client().IsShown("CreateClanConfirm"));
  EXPECT_EQ(Client().TextOf("nameField"), "What will you call it?") << "The form is for the next clan.";
}

TEST_F(FoundClanTest, TheFormStaysUntilTheClanIsThere) {
  Client().TypeInto("nameField", "Bats");
  // The profile that follows the reply does not name a clan, so in both rounds the player still
  // has none.
  const auto answer_with = [&](const char* answer) {
    Found();
    Answer(answer);
    Answer(ProfileText());
  };
  // A reply without a clan id counts as an error, and the name stays in the field.
  answer_with("{}");
  EXPECT_THAT(State().errors.reports, SizeIs(1));
  Answer(ProfileText());
  EXPECT_EQ(Client().TextOf("nameField"), "Bats");

  // With an id the clan exists and merely has not reached the profile yet, so the count of reports
  // stays at 1.
  answer_with(R"({"clanId":"bats"})");
  EXPECT_THAT(State().errors.reports, SizeIs(1)) << "It is only late.";
  EXPECT_EQ(Client().TextOf("nameField"), "Bats");
  State().TakeRequests();
  // As soon as the profile names a clan, pressing through both buttons must not send a second
  // request to found one.
  State().repository.QueuePlayerProfile(ProfileWith(R"("clan":{"clan":{"clanId":"bats"}})"));
  Found();
  EXPECT_THAT(State().TakeRequests(), IsEmpty());
}

TEST_F(FoundClanTest, ARefusalIsShownInTheFormWhichKeepsWhatWasWritten) {
  Client().TypeInto("nameField", "Bats");
  Found();
  State().Last().Refuse("clan_input_invalid", R"([{"type":1,"reason":"There are bats."}])");
  Client().StepFor(1s);
  EXPECT_FALSE(Client().IsShown("CreateClanConfirm"));
  EXPECT_THAT(Refused(), ElementsAre("name", "There are bats."));
  EXPECT_THAT(State().errors.reports, IsEmpty());
  // Opening and closing the choice of icons must not cost the player the name he has typed.
  Press("changeIconButton");
  Press("Done");
  Found();
  EXPECT_EQ(Sent().name, "Bats");
}

TEST_F(FoundClanTest, WhoeverGetsNoAnswerHearsFirstWhetherHeHasPaid) {
  Client().TypeInto("nameField", "Bats");
  Found();
  State().TakeRequests();
  // No reply means that nobody knows whether the clan was founded and paid for. The profile is
  // fetched to find out, and the button stays blocked until it is there; a profile without a clan
  // lets the player try again.
  State().Last().Lose();
  Client().StepFor(1s);
  EXPECT_THAT(State().errors.reports, SizeIs(1));
  EXPECT_THAT(State().TakeRequests(), ElementsAre(HasSubstr("/players/v4/me")));
  EXPECT_FALSE(Client().IsUsable("CreateClanConfirm/submitButton"));
  Answer(ProfileText());
  EXPECT_FALSE(Client().IsShown("CreateClanConfirm"));
  Found();
  EXPECT_THAT(State().TakeRequests(), ElementsAre(create));
}

TEST_F(FoundClanTest, WhoeverHasBeenLetIntoAClanMeanwhileKeepsItAndHisMoney) {
  Client().TypeInto("nameField", "Bats");
  Press("form/submitButton");
  // The profile changes while the confirmation is already open, so the check has to happen at the
  // press and not just when the dialog opens.
  State().repository.QueuePlayerProfile(ProfileWith(R"("clan":{"clan":{"clanId":"owls"}})"));
  Press("CreateClanConfirm/submitButton");
  EXPECT_THAT(State().TakeRequests(), IsEmpty());
  EXPECT_FALSE(Client().IsShown("CreateClanConfirm"));
}

TEST_F(ClanFormsTest, ARankIsRoundedToItsSteps) {
  Start(R"(<canvas name="menu"><include file="clans/form" name="fine"/><include file="clans/form" name="coarse">
    <ClanSettingsViewModel rankSteps="5"/></include></canvas>)");
  const auto form = std::make_shared<ClanSettingsModel>();
  form->max_rank = 65;
  // Both forms share one model, which is set again before each value so that no form keeps the
  // rank of the case before.
  const auto rank_in = [&](const std::string& name, float value) {
    The<ClanSettingsViewModel>(name).SetModel(form);
    The<Slider>(name + "/minRankSlider").SetValue(value);
    return Client().TextOf(name + "/minRankText");
  };
  // The fine form takes the nearest whole rank, with halves going to the even one: 2.5 gives 2 and
  // 3.5 gives 4. The coarse one goes down to a multiple of 5, so 3.5 gives 0 and 62.5 gives 60. 70
  // ends at max_rank, which is 65 for both.
  const struct {
    float value;
    const char *fine, *coarse;
  } cases[] = {{2.5, "2", "0"}, {3.5, "4", "0"}, {12.5, "12", "10"}, {62.5, "62", "60"}, {70, "65", "65"}};
  for (const auto& [value, fine, coarse] : cases) {
    EXPECT_EQ(rank_in("fine", value), fine) << value;
    EXPECT_EQ(rank_in("coarse", value), coarse) << value;
  }
}

TEST_F(ClanFormsTest, AClanTellsWhomItServes) {
  Start("");
  // The texts are read before the dialog is closed, and it is closed so that the next call finds
  // an empty screen.
  const auto told = [this](const ClanDedication& dedication) {
    Get<ClanDedications>().ShowClanDedicationInfo(dedication);
    Client().StepFor(1s);
    const Strings texts = Client().Texts();
    Press("Close");
    return texts;
  };
  EXPECT_THAT(told({"WAR", "WAR", "For war"}),
              ElementsAre("Allegiance", "For war", HasSubstr("banner of this faction"), "Close"));
  // A dedication with nothing in it stands for a clan that has none, and gets a sentence of its
  // own.
  EXPECT_THAT(told({}), ElementsAre("Allegiance", "This clan has not sworn itself to any faction.", "Close"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
