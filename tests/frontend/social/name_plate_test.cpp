/*
 * Shows the battle's name plate for a few models and checks which of its two texts, name and
 * title, are visible. SetModel hands over a copy of the model and steps the stage once before
 * Shown reads it.
 */
#include "assets/install.h"
#include "foundation/install.h"
#include "frontend/social/install.h"
#include "frontend/social/name_plate_view_model.h"
#include "support/fake_customisations.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {
namespace {

class NamePlateTest : public StageTest {
 protected:
  NamePlateTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallControls);
      game.ComponentsOf(InstallSocial);
      game.Instance<ICustomisationService*>(&customisations_);
    };
    Show(R"(<include file="battle/namePlate" name="plate"/>)");
  }

  void SetModel(const NamePlateModel& model) {
    The<NamePlateViewModel>("plate").SetModel(std::make_shared<NamePlateModel>(model));
    Client().Step();
  }
  std::string Shown() {
    std::string all;
    // A hidden text adds nothing, not even brackets, so "[Brann]" proves that the title is hidden
    // and not merely empty.
    for (const char* const text : {"nameText", "playerTitle"}) {
      if (Client().IsShown(text)) all += Format("[{0}]", Client().TextOf(text));
    }
    return all;
  }

  FakeCustomisations customisations_;
};

TEST_F(NamePlateTest, ATitleOfTheBattlesOwnGoesBeforeThatOfThePlayer) {
  const PlayerCustomisations chosen = {.title = "THE_BOLD"};
  // Both titles are given here, and the one passed as text has to win over the chosen one.
  SetModel({"Ilva", chosen, "Keeper of the Arena"});
  EXPECT_EQ(Shown(), "[Ilva][Keeper of the Arena]");
  SetModel({"Ilva", chosen});
  EXPECT_EQ(Shown(), "[Ilva][THE_BOLD]");
  SetModel({"Brann", std::nullopt});
  EXPECT_EQ(Shown(), "[Brann]");
  // An empty name hides only itself; the title stays.
  SetModel({"", chosen});
  EXPECT_EQ(Shown(), "[THE_BOLD]");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
