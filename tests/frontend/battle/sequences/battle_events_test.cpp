/*
 * Plays the announcements of a battle on a simulated clock and checks which texts and icons can be
 * read, for how long, and when each routine ends. The fixture builds a screen named "rounds" and
 * keeps one context and one state that its helpers and tests alter in place. A test puts an event
 * into that state, gets a routine from BattleEvents, and Start runs it and advances the clock
 * before anything is read. Strikes and EndOpponentsTurn are plain calls without a routine, so
 * those tests step the clock themselves. What one event leaves on the screen is still there for
 * the next, which several tests rely on.
 */
#include "frontend/battle/battle_events.h"

#include "assets/install.h"
#include "engine/ui/canvas.h"
#include "frontend/battle/hud/install.h"
#include "frontend/battle/install.h"
#include "frontend/battle/sequences/turn_indicator_view_model.h"
#include "frontend/battle/visuals/install.h"
#include "frontend/plates/install.h"
#include "support/fake_customisations.h"
#include "ui/controls/controls_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using enum AttackType;

// Both are indices into team_data. The tests also pass 7 and -1, which belong to neither side.
constexpr int player = 0, enemy = 1;

class BattleEventsTest : public ControlsTest {
 protected:
  // The default of 3 lies between the 2 and 5 seconds for which the thinking test lets the
  // opponent wait; changing it means changing those too.
  explicit BattleEventsTest(int opponents_turn_time_seconds = 3) {
    install_more_ = [this](Installation& game) {
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallPlates);
      game.Instance<ICustomisationService*>(&customisations_);
      game.ComponentsOf(InstallBattleScreen);
      InstallBattleHudPools(game);
      InstallBattleVisualPools(game);
    };
    // Doubled braces come out as single ones, so 3 gives {"battle": {"opponentsTurnTimeSeconds":
    // 3}}. It is written before Show so that it is in place when the screen is created.
    Write("config.json", Format(R"({{"battle": {{"opponentsTurnTimeSeconds": {0}}}}})", opponents_turn_time_seconds));
    Show(R"(<object name="rounds" anchor="fill">
              <ReadyEffectViewModel/><BattleEvents/><TeamPanelViewModel/>
              <include file="battle/banners" name="banners" readyEffects="rounds"/>
            </object>)");
    Events().Begin(player, enemy);
    context_->team_data = {{.name = "Rowan"}, {.name = "Gudrun", .show_turn_banner = true}};
    // Has to follow the assignment above, which replaces both teams as a whole. Only the enemy
    // gets this flag.
    context_->team_data[enemy].show_deploying_banner = true;
    // The state points to the same context, so a test that changes context_ later changes what the
    // routines see.
    state_->battle_context = context_;
  }

  BattleEvents& Events() { return The<BattleEvents>("rounds"); }
  RoutineHandle Start(Routine routine) {
    const RoutineHandle handle = Events().Routines().Start(std::move(routine));
    // Long enough for a banner to be readable. Times that a test steps afterwards come on top of
    // these 200 ms.
    Client().StepFor(200ms);
    return handle;
  }
  // What can be read once it has begun. It does not keep the battle waiting for longer than that.
  std::vector<std::string> TextsOf(Routine routine, Duration limit) {
    const RoutineHandle handle = Start(std::move(routine));
    const std::vector<std::string> texts = Client().Texts();
    // The limit counts from the start of the routine: 800ms leaves 600 ms to step here, and 200ms
    // leaves none, so such a routine must already have ended within Start.
    Client().StepFor(limit - 200ms);
    EXPECT_TRUE(handle.HasEnded());
    return texts;
  }

  Shared<const BattleState> WithMove(int team, AttackType attack) {
    // Changes the shared state and returns that same object, not a copy. A new move replaces the
    // last one, while a surrender set earlier stays in it.
    state_->move_selected = std::make_shared<MoveSelected>(MoveSelected{"1", team, attack});
    return state_;
  }
  Shared<const BattleState> WithSurrender(int team) {
    state_->team_surrendered = std::make_shared<TeamSurrendered>(TeamSurrendered{"1", team});
    return state_;
  }
  Routine Boost(MultiplierChanges boosts) {
    return Events().HandleEndOfTurnBoost(std::move(boosts), The<TeamPanelViewModel>("rounds"));
  }

  FakeCustomisations customisations_;
  // The pointers are fixed but what they point to is not: tests change fields, never the object,
  // so the link made in the constructor holds.
  const Shared<BattleContext> context_ = std::make_shared<BattleContext>();
  const Shared<BattleState> state_ = std::make_shared<BattleState>();
};

TEST_F(BattleEventsTest, TheTurnOfEitherSideIsAnnouncedInABlink) {
  EXPECT_THAT(TextsOf(Events().TriggerYourTurnBanner(state_, player), 800ms), ElementsAre("Your turn"));
  EXPECT_THAT(Client().Texts(), IsEmpty());
  EXPECT_THAT(TextsOf(Events().TriggerYourTurnBanner(state_, enemy), 800ms), ElementsAre("Enemy's turn"));
  // With the flag off, the routine has to end within Start instead of waiting for a banner that is
  // not shown.
  context_->team_data[enemy].show_turn_banner = false;
  EXPECT_THAT(TextsOf(Events().TriggerYourTurnBanner(state_, enemy), 200ms), IsEmpty());
  EXPECT_THAT(TextsOf(Events().TriggerYourTurnBanner(state_, 7), 200ms), IsEmpty()) << "There is no such team.";
}

TEST_F(BattleEventsTest, AnOpponentWhoTakesHisTimeIsThinkingUntilSomethingHappens) {
  // None of these four shows a text of its own: the move is Invalid, the surrender is the player's
  // and team 7 does not exist. Any text left afterwards would therefore be the note that the
  // opponent is thinking.
  const std::function<void()> endings[] = {
      [&] { Events().EndOpponentsTurn(); },
      [&] { Start(Events().HandleMoveSelected(WithMove(enemy, Invalid))); },
      [&] { Start(Events().HandleTeamSurrender(WithSurrender(player))); },
      [&] { Events().HandleTeamStrike(*state_, 7); },
  };
  for (const auto& end : endings) {
    // One time ends before the configured 3 seconds and one after. With 2s the clock stands at 2.9
    // s when the note is looked for, with 5s at 5.9 s.
    for (const Duration thinking : {2s, 5s}) {
      Start(Events().TriggerYourTurnBanner(state_, enemy));
      Client().StepFor(thinking + 700ms);
      EXPECT_EQ(Client().IsShown("opponentsTurnViewModel"), thinking > 3s);
      end();
      Events().EndOpponentsTurn();  // each state that follows says so again
      Client().StepFor(300ms);
      EXPECT_THAT(Client().Texts(), IsEmpty());
      // Matters most for 2s, where the note was still to come: the clock passes 7 s here, so a
      // wait that had not been cancelled would show it.
      Client().StepFor(4s);
      EXPECT_THAT(Client().Texts(), IsEmpty()) << "It does not come back.";
    }
  }
}

class HastyBattleEventsTest : public BattleEventsTest {
 protected:
  // Hands -1 to the base, because the value must be in the config before the screen is built.
  HastyBattleEventsTest() : BattleEventsTest(-1) {}
};

TEST_F(HastyBattleEventsTest, ABattleCanLeaveOutThatTheOpponentIsThinking) {
  Start(Events().TriggerYourTurnBanner(state_, enemy));
  Client().StepFor(10s);
  EXPECT_THAT(Client().Texts(), IsEmpty());
}

TEST_F(BattleEventsTest, TheAttackOfTheOpponentIsToldWithItsSign) {
  const std::tuple<AttackType, const char*, const char*> attacks[] = {
      {Melee, "Gudrun attacks: melee", "art/icons/melee"},
      {Ranged, "Gudrun attacks: ranged", "art/icons/ranged"},
      {Psychic, "Gudrun attacks: psychic", "art/icons/psychic"},
  };
  for (const auto& [attack, text, sign] : attacks) {
    const RoutineHandle telling = Start(Events().HandleMoveSelected(WithMove(enemy, attack)));
    EXPECT_THAT(Client().Texts(), ElementsAre(text));
    EXPECT_EQ(Client().SpriteOf("attackTypeImage"), sign);
    // Start has already used 200 ms, so the routine must still run at 1.9 s and be over at 2.1 s.
    Client().StepFor(1700ms);
    EXPECT_FALSE(telling.HasEnded());
    Client().StepFor(200ms);
    EXPECT_TRUE(telling.HasEnded());
  }
  // An Invalid attack and the player's own move are not told, and neither may hold up the battle.
  EXPECT_THAT(TextsOf(Events().HandleMoveSelected(WithMove(enemy, Invalid)), 200ms), IsEmpty());
  EXPECT_THAT(TextsOf(Events().HandleMoveSelected(WithMove(player, Melee)), 200ms), IsEmpty());
}

TEST_F(BattleEventsTest, OnlyTheOpponentsSurrenderIsNews) {
  EXPECT_THAT(TextsOf(Events().HandleTeamSurrender(WithSurrender(enemy)), 2100ms), ElementsAre("Gudrun gives up"));
  EXPECT_THAT(TextsOf(Events().HandleTeamSurrender(WithSurrender(player)), 200ms), IsEmpty());
}

TEST_F(BattleEventsTest, ThatTheOpponentDeploysIsToldForAsLongAsHeDoes) {
  // The routine ends at once while its banner stays. The second round stands for a further state
  // of the same deployment, which must leave the banner fully opaque rather than fade it in again.
  for (int state = 0; state < 2; ++state) {
    EXPECT_THAT(TextsOf(Events().HandleTeamDeploying(state_, enemy), 200ms), ElementsAre("Gudrun is placing cards"));
    EXPECT_EQ(The<CanvasGroup>("teamDeployingViewModel").Alpha(), 1);
  }
  // A team of -1 means that nobody deploys, which takes the banner down.
  TextsOf(Events().HandleTeamDeploying(state_, -1), 200ms);
  EXPECT_THAT(Client().Texts(), IsEmpty());
  context_->team_data[enemy].show_deploying_banner = false;
  for (const int team : {enemy, player, 7}) {
    EXPECT_THAT(TextsOf(Events().HandleTeamDeploying(state_, team), 200ms), IsEmpty());
  }
}

TEST_F(BattleEventsTest, AStrikeTellsWhoseTimeRanOutAndTheNextOneTakesItsPlace) {
  Events().HandleTeamStrike(*state_, enemy);
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), ElementsAre("Gudrun ran out of time"));
  // Comes while the first text can still be read. Only the new one may be left a second later, and
  // it must be gone after 1.6 s.
  Events().HandleTeamStrike(*state_, player);
  Client().StepFor(1s);
  EXPECT_THAT(Client().Texts(), ElementsAre("Your time is up"));
  Client().StepFor(600ms);
  EXPECT_THAT(Client().Texts(), IsEmpty());
}

TEST_F(BattleEventsTest, WhoseTimeRanOutCanBeReadWhileTheNextThingIsTold) {
  const std::pair<const char*, std::function<Routine()>> events[] = {
      {"yourTurnViewModel", [&] { return Events().TriggerYourTurnBanner(state_, enemy); }},
      {"moveSelectedViewModel", [&] { return Events().HandleMoveSelected(WithMove(enemy, Melee)); }},
      {"teamDeployingViewModel", [&] { return Events().HandleTeamDeploying(state_, enemy); }},
  };
  // Gives the world height of a point halfway across the banner. World coordinates are needed
  // because the rectangles are each measured in their own object's space.
  const auto edge = [this](const char* banner, float height) {
    const SceneObject& object = Object(banner);
    return object.LocalToWorld(Vec3(object.GetRect().At({0.5f, height}))).y;
  };
  for (const auto& [banner, event] : events) {
    Events().HandleTeamStrike(*state_, player);
    Start(event());
    EXPECT_TRUE(Client().IsShown("moveTimeoutViewModel") && Client().IsShown(banner)) << banner;
    // Height 1 of the strike's banner has to lie below height 0 of the other, so the two cannot
    // overlap.
    EXPECT_LT(edge("moveTimeoutViewModel", 1), edge(banner, 0)) << banner;
    // Lets the strike's text and the timed banners run out before the next round.
    Client().StepFor(2s);
  }
}

TEST_F(BattleEventsTest, ABoostShowsWhatGrowsAndIsNotHiddenByTheLastOne) {
  // Lists the icons in slot order, each followed by a space. The first 10 characters cut off are
  // "art/icons/", so "art/icons/ranged" becomes "ranged ".
  const auto shown = [&] {
    std::string icons;
    for (const std::string slot : {"first", "second", "third"}) {
      if (Client().IsShown(slot)) icons += Client().SpriteOf(slot + "/icon").substr(10) + " ";
    }
    return icons;
  };
  const RoutineHandle first = Start(Boost({{Ranged, 1.f}, {Psychic, 1.f}}));
  EXPECT_EQ(shown(), "ranged psychic ");
  Client().StepUntil([&] { return first.HasEnded(); }, 2s);
  // Icons outlast their routine by more than 200 ms and less than 400 ms, as the end of this test
  // shows. The second boost thus begins while the first is still leaving, and is read just when a
  // late hiding of the first would take it away.
  Client().StepFor(200ms);
  const RoutineHandle second = Start(Boost({{Melee, 1.f}}));
  EXPECT_EQ(shown(), "melee ");
  Client().StepUntil([&] { return second.HasEnded(); }, 2s);
  Client().StepFor(200ms);
  EXPECT_EQ(shown(), "melee ");
  Client().StepFor(200ms);
  EXPECT_EQ(shown(), "");
  // Four changes, two of them for the same attack, meet three slots. The routine must still end in
  // time.
  EXPECT_THAT(TextsOf(Boost({{Ranged, 1.f}, {Psychic, 1.f}, {Melee, 1.f}, {Melee, 1.f}}), 2s), IsEmpty());
}

TEST_F(BattleEventsTest, ABannerThatIsHiddenOrGoneHoldsNothingUp) {
  const std::function<Routine()> events[] = {
      [&] { return Events().TriggerYourTurnBanner(state_, player); },
      [&] { return Events().HandleTeamSurrender(WithSurrender(enemy)); },
      [&] { return Events().HandleTeamDeploying(state_, enemy); },
  };
  for (const auto& event : events) {
    // Started directly, without the 200 ms of Start, so that the banner is taken away right at the
    // beginning.
    const RoutineHandle running = Events().Routines().Start(event());
    Object("banners").SetActive(false);
    Client().Step(2);
    EXPECT_TRUE(running.HasEnded());
    Object("banners").SetActive(true);
  }
  for (const auto& event : events) {
    const RoutineHandle running = Events().Routines().Start(event());
    for (const char* const banner : {"yourTurnViewModel", "teamSurrenderedViewModel", "teamDeployingViewModel"}) {
      // Removes just the banners that are active, since later rounds need theirs. Find gives null
      // for one destroyed in an earlier round.
      if (SceneObject* const object = Object("rounds").Find(banner); object && object->IsActive()) object->Destroy();
    }
    Client().Step(2);
    EXPECT_TRUE(running.HasEnded());
    // Without its banner a new routine has to end inside Start, before the clock moves at all.
    EXPECT_TRUE(Events().Routines().Start(event()).HasEnded()) << "There is none any more.";
  }
}

TEST_F(BattleEventsTest, AClipThatNeverSaysThatItIsOverIsAMistake) {
  // The clip has a length but no calls. A routine waiting for one would never end, so the mistake
  // has to be reported when the markup is loaded.
  Write("clips/endless.xml", "<Clip length='1'/>");
  EXPECT_THAT(
      MistakesOf("<object><YourTurnViewModel animationComponent='.'/><Animation clip='clips/endless'/></object>"),
      HasSubstr("The clip 'clips/endless' never calls 'YourTurnFinished', which is waited for."));
}

TEST_F(BattleEventsTest, WhoseTurnItIsCanAlwaysBeSeen) {
  // Joins the names of the marked sides, so two marks at once would give "playerenemy" and fail
  // the comparison. A mark counts from just above 0.4 opacity and need not be solid.
  const auto marked = [&] {
    std::string sides;
    for (const std::string side : {"player", "enemy"}) {
      const std::string mark = side + "TurnIndicator";
      if (Object(mark).IsActive() && The<CanvasGroup>(mark).Alpha() > 0.4f) sides += side;
    }
    return sides;
  };
  const auto& indicator = The<TurnIndicatorViewModel>("turnIndicatorViewModel");
  EXPECT_EQ(marked(), "");
  for (const bool is_player_turn : {true, false, true}) {
    indicator.SetTurnIndicator(is_player_turn);
    // A mark that faded away after a while would be missed here.
    Client().StepFor(5s);
    EXPECT_EQ(marked(), is_player_turn ? "player" : "enemy");
  }
  indicator.DisableAllTurnIndicators();
  EXPECT_EQ(marked(), "");
}

// Leaves a picture of each, too.
TEST_F(BattleEventsTest, AllTextsFitInEveryWindowAndLanguage) {
  // A long name in both teams makes the texts that contain it as wide as they are likely to get.
  for (TeamData& team : context_->team_data) team.name = "Wilhelmina the Unforgiving";
  const std::pair<const char*, std::function<Routine()>> events[] = {
      {"yourTurn", [&] { return Events().TriggerYourTurnBanner(state_, player); }},
      {"enemysTurn", [&] { return Events().TriggerYourTurnBanner(state_, enemy); }},
      {"deploying", [&] { return Events().HandleTeamDeploying(state_, enemy); }},
      {"move", [&] { return Events().HandleMoveSelected(WithMove(enemy, Psychic)); }},
      {"boost",
       [&] {
         return Boost({{Melee, 1.f}, {Psychic, 1.f}});
       }},
      {"surrender", [&] { return Events().HandleTeamSurrender(WithSurrender(enemy)); }},
  };
  for (const Vec2 size : {Vec2{540, 1080}, Vec2{900, 1200}, Vec2{1280, 720}}) {
    Client().SetWindowSize(size);
    for (const char* const language : {"English", "German"}) {
      Client().SetLanguage(language);
      for (const auto& [name, event] : events) {
        const RoutineHandle running = Start(event());
        Client().StepFor(200ms);
        EXPECT_THAT(Client().CrampedTexts(), IsEmpty()) << name << ' ' << language;
        Client().Screenshot(Format("banners/{0}-{1}x{2}-{3}.png", language, size.x, size.y, name));
        Client().StepUntil([&] { return running.HasEnded(); }, 3s);
        // The deploying banner does not leave when its routine ends, so it is taken down here
        // before the next picture.
        Start(Events().HandleTeamDeploying(state_, -1));
      }
      for (const int team : {player, enemy}) {
        Events().HandleTeamStrike(*state_, team);
        Client().StepFor(500ms);
        EXPECT_THAT(Client().CrampedTexts(), IsEmpty()) << language;
      }
      // The last strike must be gone before the next language or window size begins.
      Client().StepFor(2s);
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
