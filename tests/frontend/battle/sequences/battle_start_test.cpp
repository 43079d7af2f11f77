/*
 * Runs the opening of a battle on a simulated clock and checks what it shows, how long it takes
 * and that the loading screen is uncovered on each path. The fixture places a copy of
 * "battle/start" on a canvas whose container holds the repository with cards and profile. Begin
 * starts ShowStates with battle_, while the model of the versus sequence comes from whatever
 * services_.models holds at that time. Services write their calls into the diary, which the tests
 * compare as one text. A test that changes battle_ must therefore also build a new model before it
 * calls Begin.
 */
#include "api/records/card_data.h"
#include "assets/install.h"
#include "engine/content/assets.h"
#include "engine/reactive/reactive.h"
#include "engine/routines/routines.h"
#include "engine/scene/template.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/battle/sequences/battle_start_view_model.h"
#include "frontend/battle/sequences/install.h"
#include "frontend/battle/sequences/versus_sequence_model.h"
#include "frontend/battle/visuals/install.h"
#include "frontend/plates/install.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "support/fake_customisations.h"
#include "support/fake_profiles.h"
#include "support/fake_scene_loader.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "support/two_teams.h"
#include "ui/controls/install.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

// What the start of a battle calls. Each notes it.
struct StartServices final : IAudioService, IFtueService, FakeProfiles, FakeSceneLoader {
  explicit StartServices(Diary& diary) : diary(diary) {}

  // Sounds are left out of the diary, so the tests can compare it in full without listing them.
  void TriggerEvent(int) override {}
  void CompleteFtueStage(const std::string& stage, bool skipped) override {
    diary.Note((skipped ? "skip " : "complete ") + stage);
  }
  Observable<Shared<VersusSequenceModel>> CreateVersusSequenceModel(Shared<const BattleState>) override {
    // Ignores the state it is given. Tests choose here whether a model comes, never comes or
    // fails.
    return models;
  }
  void HideLoadingScreen(std::string_view name) override { diary.Note("uncover " + std::string(name)); }

  Diary& diary;
  Observable<Shared<VersusSequenceModel>> models;
};

class BattleStartTest : public StageTest {
 protected:
  BattleStartTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallControls);
      game.ComponentsOf(InstallLayouts);
      game.ComponentsOf(InstallPlates);
      InstallBattleVisuals(game);
      InstallBattleSequences(game);
      // One object answers for four interfaces, so the calls made through them end up in one diary
      // in the order they happen.
      game.Instance(&services_).As<IAudioService, IFtueService, IProfileService, ISceneLoader>();
      game.Instance<ICustomisationService*>(&customisations_);
      game.Instance(&errors_).As<IErrorService>();
    };
    Load("<canvas name='canvas'/><dialogHost/>");
    Get<IDialogService>().Init({});
    state_.emplace().Bind<ISceneLoader>(services_);
    // Bound before the copy is added below the canvas, so that the repository can be found when
    // the parts of the copy are created.
    bound_ = Object("canvas").GetContainer().Bind(&state_->repository);
    Object("canvas").AddCopy(*Get<Assets>().Get<Template>("battle/start"), {.active = true}).SetName("start");

    auto characters = std::make_shared<Characters>(*battle_->character_data);
    // Copying the map copies only pointers, so each character is copied as well before it is
    // changed. Both ids must exist, as the results of Find are not checked.
    Character lord = **characters->Find("LORD"), guard = **characters->Find("GUARD");
    lord.name = "Jarl Skorrin";
    lord.warlord_intro = "Bring oil.";
    // A deck holds the lord and two guards, so its mean is (3 + 4 + 4) / 3 = 11 / 3, shown as 3:
    // the fraction is dropped, not rounded.
    lord.initiative = 3;
    guard.initiative = 4;
    (*characters)["LORD"] = std::make_shared<Character>(lord);
    (*characters)["GUARD"] = std::make_shared<Character>(guard);
    battle_->character_data = characters;
    state_->repository.SetCardData(std::make_shared<CardData>(CardData{.characters = *characters}));
    // The lord counts as already fought, so no introduction interrupts the tests unless one calls
    // Meet again.
    Meet(R"("warlordsFought":["LORD"])");
    // Comes last because Model reads battle_ as it is at this moment.
    services_.models = Return(Model());
  }

  void TearDown() override {
    // The view goes first, then the binding, then the state, because the binding points into
    // state_.
    Object("start").Destroy();
    bound_.Dispose();
    state_.reset();
    StageTest::TearDown();
  }

  // The player's profile has these members.
  void Meet(const std::string& members) { state_->repository.SetPlayerProfile(ProfileWith(members)); }

  // The names come from the plates made here, not from the teams, which is why the tests look for
  // Mara and Kolt.
  Shared<VersusSequenceModel> Model() const {
    const auto model = std::make_shared<VersusSequenceModel>(*battle_, 0, 1);
    model->player_name_plate_model = std::make_shared<NamePlateModel>("Mara", std::nullopt, "Keeper of the Arena");
    model->enemy_name_plate_model = std::make_shared<NamePlateModel>("Kolt", std::nullopt);
    return model;
  }

  void Begin(bool skip_warlord = false, bool hide_trophies = false) {
    auto& start = The<BattleStartViewModel>("start");
    showing_ = start.Routines().Start(start.ShowStates(battle_, 1, skip_warlord, hide_trophies));
    Client().Step();
  }
  // Counts from this call, not from Begin, in steps of 50 ms. A sequence that never ends gives 20s
  // instead of hanging, which then breaks the bound in the test.
  Duration UntilEnd() {
    Duration time{};
    for (; !showing_.HasEnded() && time < 20s; time += 50ms) Client().StepFor(50ms);
    return time;
  }

  StartServices services_{diary_};
  FakeCustomisations customisations_;
  ErrorDesk errors_;
  std::optional<GameState> state_;
  Subscription bound_;
  const Shared<BattleState> battle_ = std::make_shared<BattleState>(TwoTeams());
  RoutineHandle showing_;
};

TEST_F(BattleStartTest, BothPlayersMeetAndTheMeanOfTheirCardsTellsWhoBegins) {
  // The context is copied, changed and put back as a whole, so the one shared with the original
  // teams stays as it was.
  auto context = std::make_shared<BattleContext>(*battle_->battle_context);
  context->team_data[0].trophy_count = 1200;
  context->team_data[0].faction = Faction::Vharn;
  battle_->battle_context = context;
  battle_->initiative_team = 1;
  // Leaves the enemy with the warlord alone, so no bodyguard's card may appear on that side.
  battle_->teams[1].player_deck.resize(1);
  services_.models = Return(Model());
  Begin();
  // After a single step the loading screen must still cover everything. It may go only once there
  // is something to see.
  EXPECT_EQ(diary_.Take(), "");
  Client().StepFor(800ms);
  EXPECT_EQ(diary_.Take(), "uncover Battle");
  EXPECT_EQ(Client().TextOf("playerSide/nameText"), "Mara");
  EXPECT_EQ(Client().TextOf("playerSide/trophyCount"), "1,200");
  EXPECT_EQ(Client().SpriteOf("playerSide/trophyFactionIcon"), "art/factions/vharn");
  EXPECT_FALSE(Client().IsShown("enemySide/trophyLayout") || Client().IsShown("enemySide/trophyFactionIcon"));
  Client().StepFor(900ms);
  EXPECT_TRUE(Client().IsShown("playerSide/card2"));
  EXPECT_FALSE(Client().IsShown("playerSide/card3") || Client().IsShown("enemySide/card1"));
  EXPECT_EQ(Client().TextOf("playerSide/initiativeText"), "3") << "11 / 3";
  EXPECT_EQ(Client().TextOf("initiativeResultText"), "Kolt goes first");
  EXPECT_LT(UntilEnd(), 4s);
  EXPECT_FALSE(Client().IsShown("versus"));
}

TEST_F(BattleStartTest, TheLoadingScreenGoesOnEveryWay) {
  using Models = Observable<Shared<VersusSequenceModel>>;
  // A source that never answers is the hardest of these, since neither a value nor an end arrives:
  // the wait needs a limit of its own.
  const std::pair<const char*, Models> ways[] = {
      {"nothing comes", Never<Shared<VersusSequenceModel>>()},
      {"it ends", Empty<Shared<VersusSequenceModel>>()},
      {"it fails", Fail<Shared<VersusSequenceModel>>(std::runtime_error("lost"))},
  };
  for (const auto& [way, models] : ways) {
    services_.models = models;
    Begin();
    EXPECT_LE(UntilEnd(), 4s) << way;
    EXPECT_EQ(diary_.Take(), "uncover Battle") << way;
    EXPECT_FALSE(Client().IsShown("versus")) << way;
  }
  services_.models = Return(Model());
  // The model is a good one again, so the empty card data is the only reason to give up. That has
  // to happen within the single step of Begin, and still uncover the screen.
  state_->repository.SetCardData(std::make_shared<CardData>());
  Begin();
  EXPECT_TRUE(showing_.HasEnded()) << "no cards";
  EXPECT_EQ(diary_.Take(), "uncover Battle");
}

TEST_F(BattleStartTest, ItGoesOnWhateverBecomesOfTheSequence) {
  Begin();
  Client().StepFor(1s);
  Object("versus").SetActive(false);
  EXPECT_LE(UntilEnd(), 100ms);

  Begin();
  Client().StepFor(1s);
  // Stopping from outside skips the rest of the routine, yet the sequence must not stay on the
  // screen.
  showing_.Stop();
  Client().Step();
  EXPECT_FALSE(Client().IsShown("versus"));

  Begin();
  Client().StepFor(1s);
  // Stands last because no sequence is left to begin again with.
  Object("versus").Destroy();
  EXPECT_LE(UntilEnd(), 100ms);
}

TEST_F(BattleStartTest, ADeckMayLackItsWarlordAndATeamItsData) {
  // Removes the enemy's lord, who is the first card, while the next line makes one of the player's
  // two guards unknown.
  battle_->teams[1].player_deck.erase(battle_->teams[1].player_deck.begin());
  battle_->teams[0].player_deck[1].id = "UNKNOWN";
  battle_->battle_context = nullptr;
  const VersusSequenceModel model(*battle_, 0, 1), nobody(*battle_, -1, 7);
  EXPECT_EQ(model.player_deck.warlord.id, "LORD");
  // The unknown card is dropped, which leaves one guard of two. On the enemy's side the two guards
  // stay guards and neither moves up to warlord.
  EXPECT_EQ(model.player_deck.bodyguards.size(), 1u);
  EXPECT_EQ(model.enemy_deck.warlord.id, "");
  EXPECT_EQ(model.enemy_deck.bodyguards.size(), 2u);
  // Teams -1 and 7 do not exist and must give empty decks instead of reading outside the list.
  EXPECT_TRUE(nobody.player_deck.bodyguards.empty());
  services_.models = Return(Model());
  Begin();
  EXPECT_LT(UntilEnd(), 5s);
}

TEST_F(BattleStartTest, AWarlordWhomThePlayerMeetsForTheFirstTimeIsIntroduced) {
  // Replaces the profile, so the lord is no longer among those fought and has to be introduced.
  Meet(R"("valueTrackers":{"battlesWon":1})");
  Begin();
  Client().StepFor(5s);
  EXPECT_EQ(Client().TextOf("WarlordIntro/dialogTitle"), "Jarl Skorrin");
  EXPECT_EQ(Client().TextOf("introText"), "Bring oil.");
  // Even after 5 seconds it waits for the button; without the click it would not go on.
  EXPECT_FALSE(showing_.HasEnded());
  Client().Click("continueButton");
  UntilEnd();
  // With an introduction the loading screen is uncovered twice, on the other ways once.
  EXPECT_EQ(diary_.Take(), "uncover Battle, uncover Battle, complete SecondWarlordIntro");

  // The profile is unchanged, so the introduction would still be due. Skipping it needs no click
  // and is noted as "skip" instead of "complete".
  Begin(/*skip_warlord=*/true);
  EXPECT_LT(UntilEnd(), 5s);
  EXPECT_EQ(diary_.Take(), "uncover Battle, uncover Battle, skip SecondWarlordIntro");
}

// Pictures are left in battleStart/ beside the test's program.
TEST_F(BattleStartTest, ThereIsRoomForAllOfItInEveryWindowAndLanguage) {
  auto context = std::make_shared<BattleContext>(*battle_->battle_context);
  for (TeamData& team : context->team_data) {
    team.name = "Sigrun the Unforgiving";
    team.trophy_count = 12500;
    team.faction = Faction::Vharn;
  }
  battle_->battle_context = context;
  battle_->initiative_team = 1;
  services_.models = Return(Model());
  for (const char* const language : {"German", "English"}) {
    Client().SetLanguage(language);
    for (const Vec2 size : {Vec2{540, 1080}, {540, 720}, {960, 540}}) {
      Client().SetWindowSize(size / 6);  // until the picture is taken, smaller ones do, and take far less time
      Begin();
      Client().StepFor(2500ms);
      Client().SetWindowSize(size);
      // The layout needs a step to follow the new size before the picture is taken and the texts
      // are measured.
      Client().Step();
      Client().Screenshot(Format("battleStart/{0}-{1}x{2}.png", language, size.x, size.y));
      EXPECT_THAT(Client().CrampedTexts(), testing::IsEmpty()) << language << ' ' << size.x;
      // Ends the sequence midway so that the next size starts from the beginning.
      showing_.Stop();
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
