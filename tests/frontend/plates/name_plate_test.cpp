/*
 * Shows name plates on a stage and reads which labels are visible and what they say. The battle
 * plate and a small layout made here get their model straight through SetModel, while the home
 * plate listens to a stream that the test feeds. A step follows each change, so that the view has
 * caught up before it is read.
 */
#include "assets/install.h"
#include "engine/reactive/reactive.h"
#include "foundation/install.h"
#include "frontend/plates/install.h"
#include "frontend/plates/name_plate_view_model.h"
#include "support/fake_customisations.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {
namespace {

class NamePlateTest : public StageTest {
 protected:
  NamePlateTest() {
    // Only the components of assets, controls and plates are installed. The services they need are
    // given as instances that the fixture owns.
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallControls);
      game.ComponentsOf(InstallPlates);
      game.Instance<IAudioService*>(&silence_);
      game.Instance<ICustomisationService*>(&customisations_);
      // The stream is told apart by its id. The home plate follows it without a call to SetModel.
      game.Instance<Observable<Shared<NamePlateModel>>>(own_).WithId("FrontendNamePlate");
    };
  }

  void SetModel(const NamePlateModel& model) {
    // The model is copied, so a test can go on changing its own plate and set it again.
    The<NamePlateViewModel>("plate").SetModel(std::make_shared<NamePlateModel>(model));
    Client().Step();
  }
  std::string Shown() {
    std::string all;
    for (const char* const text : {"nameText", "playerTitle"}) {
      // A hidden label adds nothing, which sets it apart from a visible but empty one, "[]".
      if (Client().IsShown(text)) all += Format("[{0}]", Client().TextOf(text));
    }
    return all;
  }

  Silence silence_;
  FakeCustomisations customisations_;
  Subject<Shared<NamePlateModel>> own_;
};

TEST_F(NamePlateTest, ATitleOfTheBattlesOwnGoesBeforeThatOfThePlayer) {
  const PlayerCustomisations chosen = {.title = "THE_BOLD"};
  Show(R"(<include file="battle/namePlate" name="plate"/>)");
  SetModel({"Ilva", chosen, "Keeper of the Arena"});
  EXPECT_EQ(Shown(), "[Ilva][Keeper of the Arena]");
  SetModel({"Ilva", chosen});
  EXPECT_EQ(Shown(), "[Ilva][THE_BOLD]");
  // The same plate is used again, so this also shows that the title before does not linger.
  SetModel({"Brann", std::nullopt});
  EXPECT_EQ(Shown(), "[Brann]");
  SetModel({"", chosen});
  EXPECT_EQ(Shown(), "[THE_BOLD]");
}

TEST_F(NamePlateTest, ThePlayersOwnLeadsToHisProfileAndCallsHimOnlyIfItCanBeOpened) {
  Show(R"(<include file="home/namePlate"/>)");
  int visits = 0;
  const auto publish = [&](bool is_unlocked, const char* cta_text) {
    const auto model = std::make_shared<NamePlateModel>("Ilva", std::nullopt);
    model->profile_view_unlocked = is_unlocked;
    model->cta_text = cta_text;
    model->on_view_profile_clicked = [&] { ++visits; };
    own_.OnNext(model);
    Client().Step();
  };
  // While the profile is locked, the call "3" is not shown either. Once it is open, the badge
  // depends on the text alone, and an empty one hides it.
  publish(false, "3");
  EXPECT_EQ(Shown(), "[Ilva]");
  EXPECT_FALSE(Client().IsShown("profileButton") || Client().IsShown("profileBadge"));
  publish(true, "3");
  EXPECT_EQ(Client().TextOf("profileBadge/badgeText"), "3");
  Client().Click("profileButton");
  EXPECT_EQ(visits, 1);
  publish(true, "");
  EXPECT_FALSE(Client().IsShown("profileBadge"));
}

TEST_F(NamePlateTest, WhatIsNotKnownIsToldAsSuchOrLeavesNoGap) {
  Show(R"(<object name="plate"><NamePlateViewModel powerMappings="tables/clanPowers"/>
            <label name="clanName"/><label name="power"/><label name="totalTrophyCount"/>
            <timeAgo name="bannedAt"/><timeLeft name="deadline"/></object>)");
  const auto told = [this](const NamePlateModel& model) {
    SetModel(model);
    std::string all;
    for (const char* const part : {"clanName", "power", "totalTrophyCount"}) {
      // The semicolon is written even for a hidden part, so the places in the result stay fixed.
      all += Client().IsShown(part) ? Client().TextOf(part) + ';' : ";";
    }
    return all + (Client().IsShown("bannedAt") ? "banned " : "") + (Client().IsShown("deadline") ? "for a time" : "");
  };
  NamePlateModel plate("Ilva", std::nullopt);
  // Without a role the plate says "Former member", and without a count "-". The missing clan name
  // is hidden instead.
  EXPECT_EQ(told(plate), ";Former member;-;");
  plate.total_trophy_count = 0;
  // A default Instant is still a known time, so the ban is shown. In the same way a count of 0 is
  // shown as "0" and not as "-".
  plate.banned_at = Instant();
  EXPECT_EQ(told(plate), ";Former member;0;banned ");
  // Markup in a clan name is shown as plain characters and not carried out.
  plate.clan_name = "<b>Owls</b>";
  plate.power = ClanPower::Owner;
  plate.total_trophy_count = 1250;
  plate.deadline = Instant();
  EXPECT_EQ(told(plate), "<b>Owls</b>;Leader;1,250;banned for a time");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
