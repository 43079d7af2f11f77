/*
 * Plays the end of a battle on a stage with the template battle/end, while EndServices stands in
 * for sound, tutorial, live events and scene loading. Ending makes a state, Play starts the view's
 * routine with it and lets a second pass, and showing_ tells whether the routine still runs. The
 * player's profile decides whether the warlord speaks first; PlayResult sets one in which he has
 * been met, so the result comes at once. The diary collects what the view asks of the services.
 * The two skull counters are tested on small templates written by the tests.
 */
#include "api/records/live_events.h"
#include "assets/install.h"
#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/routines/routines.h"
#include "engine/scene/template.h"
#include "engine/ui/image.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/battle/sequences/battle_end_sequence_view_model.h"
#include "frontend/battle/sequences/battle_end_view_model.h"
#include "frontend/battle/sequences/install.h"
#include "frontend/battle/sequences/skull_counters.h"
#include "frontend/battle/sequences/warlord_intro.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "game/state/battle_start_options.h"
#include "game/state/i_game_state_service.h"
#include "support/fake_live_events.h"
#include "support/fake_scene_loader.h"
#include "support/game_state.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/controls/ui_path_follower.h"
#include "ui/dialogs/install.h"
#include "ui/layouts/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// What the end of a battle calls. Each notes it.
struct EndServices final : IAudioService, IFtueService, FakeLiveEvents, FakeSceneLoader {
  explicit EndServices(Diary& diary) : diary(diary) {}

  // Sounds are counted and not noted, so they do not get between the diary entries that tests
  // compare exactly.
  void TriggerEvent(int) override { ++sounds; }
  void CompleteFtueStage(const std::string& stage, bool skipped) override {
    diary.Note((skipped ? "skip " : "complete ") + stage);
  }

  // The id of the event becomes the description, so the diary tells whose victory points were
  // explained.
  std::optional<ClientScoring> GetVictoryPointScores(const VictoryPoints&, const LiveEvent& event) const override {
    return ClientScoring{.description = event.id};
  }
  void ShowVictoryPointInfoScreen(const std::optional<ClientScoring>& scoring) override {
    // Throws if there is no scoring, so a press on the info button without an event cannot pass
    // unnoticed.
    diary.Note("explain " + scoring.value().description);
  }

  Routine StartLoadingScene(std::string name, bool, CancelAction, std::string, std::string) override {
    diary.Note("load " + name);
    // Loading never finishes. The view must not depend on its end, and the tests look at what
    // happens after the request.
    co_await Until([] { return false; });
  }
  void ShowLoadingScreen(std::string_view name, CancelAction) override { diary.Note("cover " + std::string(name)); }

  Diary& diary;
  int sounds = 0;
};

class BattleEndTest : public StageTest {
 protected:
  BattleEndTest() {
    // Has to be set before Load, which builds the stage with it.
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallDialogs(game);
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallControls);
      game.ComponentsOf(InstallLayouts);
      InstallBattleSequences(game);
      // One object serves all four interfaces, so their notes share one diary and keep their
      // order.
      game.Instance(&services_).As<IAudioService, IFtueService, ILiveEventService, ISceneLoader>();
      game.Instance(&errors_).As<IErrorService>();
    };
    Load(R"(<canvas name="canvas">
              <BackButtonProvider/>
              <image name="board" anchor="fill" kind="Solid" active="false"/>
            </canvas>
            <dialogHost/>)");
    Get<IDialogService>().Init({});
    state_.emplace().Bind<ISceneLoader>(services_);
    Container& container = Object("canvas").GetContainer();
    // Bound before the template is copied into the canvas, so its parts can find the repository
    // and the game state. The bindings are kept in order to be released in TearDown.
    bound_.Add(container.Bind(&state_->repository));
    bound_.Add(container.Bind(state_->services.Resolve<IGameStateService>()));
    Object("canvas").AddCopy(*Get<Assets>().Get<Template>("battle/end"), {.active = true}).SetName("end");

    for (const std::string id : {"CHAR_1", "CHAR_2", "CHAR_3", "CHAR_4", "CHAR_5", "CHAR_6", "CHAR_7"}) AddCard({id});
    AddCard({.id = "CHAR_W",
             .name = "Jarl Skorrin",
             .faction = "Vharn",
             .warlord = true,
             .warlord_outro = "Build the pyre."});
    // A copy of the map: a card added after this line does not reach the battle.
    battle_->character_data = std::make_shared<Characters>(records_);
    // The warlord's last words need him in this deck, at index 1, the enemy's. The cards in the
    // end state alone are not enough for them.
    battle_->teams = {{}, {.player_deck = {{.id = "CHAR_1"}, {.id = "CHAR_W"}}}};
    Meet("");
  }

  void TearDown() override {
    // The order matters. The view goes first because it uses what is bound, then the bindings,
    // then the state they refer to, and the stage at the very end.
    Object("end").Destroy();
    bound_.Clear();
    state_.reset();
    StageTest::TearDown();
  }

  void AddCard(const Character& card) { records_[card.id] = std::make_shared<Character>(card); }
  // The player's profile has these members.
  void Meet(const std::string& members) { state_->repository.SetPlayerProfile(ProfileWith(members)); }

  // The enemy's deck: so many bodyguards, of whom so many are dead, and the warlord.
  static BattleEndState Ending(bool won, int bodyguards, int dead) {
    BattleEndState end = {.winning_team = won ? 0 : 1, .teams = {{}, {}}};
    // The first cards are the dead ones: with 4 bodyguards and 2 dead, CHAR_1 and CHAR_2 are
    // marked.
    for (int i = 1; i <= bodyguards; ++i) end.teams[1].cards.push_back({"CHAR_" + ToText(i), i <= dead});
    // The warlord falls exactly when the player wins.
    end.teams[1].cards.push_back({"CHAR_W", won});
    return end;
  }

  // Terms that a test passes replace the default as a whole, so the skulls are gone unless it asks
  // for them again.
  void Play(const BattleEndState& end, BattleEndViewModel::Terms terms = {.show_skulls = true}) {
    auto& view = The<BattleEndViewModel>("end");
    showing_ = view.Routines().Start(view.ShowVisualisation(std::make_shared<BattleEndState>(end), {battle_}, terms));
    Client().StepFor(1s);
  }
  // Without the warlord's last words.
  void PlayResult(const BattleEndState& end) {
    Meet(R"("warlordsFought":["CHAR_W"])");
    Play(end);
  }
  // The cards that have turned over, and the skulls that have arrived.
  int CardsShown() {
    return static_cast<int>(
        std::ranges::count_if(Object("cardLayout").Children(), std::mem_fn(&SceneObject::IsActive)));
  }
  int SkullsTaken() {
    // A skull counts when its animator has reached the state Taken, not when it sets out.
    return static_cast<int>(std::ranges::count_if(
        Object("bodyguardSkullLayout").Children(),
        [](const SceneObject* skull) { return skull->GetComponent<Animator>()->StateName() == "Taken"; }));
  }

  // Declared before state_, which holds a binding to it, and therefore destroyed after it.
  EndServices services_{diary_};
  ErrorDesk errors_;
  // Optional, so that TearDown can end it before the stage is taken down.
  std::optional<GameState> state_;
  Subscriptions bound_;
  Characters records_;
  const Shared<BattleState> battle_ = std::make_shared<BattleState>();
  RoutineHandle showing_;
};

TEST_F(BattleEndTest, TheCardsTurnOverOneAfterTheOtherAndEachSkullFliesToAPlaceOfItsOwn) {
  PlayResult(Ending(false, 4, 2));
  EXPECT_EQ(Client().TextOf("resultText"), "Defeat");
  EXPECT_EQ(Client().TextOf("resultSubtitle"), "Bodyguards defeated: 2");
  int most_at_once = 0, shown = CardsShown();
  for (int frame = 0; frame < 200; ++frame) {
    Client().Step();
    // No frame may turn over more than one card.
    EXPECT_LE(CardsShown(), shown + 1);
    shown = CardsShown();
    // A skull in flight has a path follower, so their number is the number of skulls on their way.
    most_at_once = std::max(most_at_once, static_cast<int>(Object("result").FindAllBelow<UIPathFollower>().size()));
  }
  // Four bodyguards and the warlord.
  EXPECT_EQ(shown, 5);
  EXPECT_EQ(most_at_once, 2) << "The second one starts before the first one has landed.";
  EXPECT_EQ(SkullsTaken(), 2);
  // The battle is lost, so the warlord's skull never comes and its place stays empty.
  EXPECT_EQ(The<Animator>("warlordSkull/skull").StateName(), "Empty");
  EXPECT_FALSE(showing_.HasEnded());
}

TEST_F(BattleEndTest, TheResultTellsWhatThereIsAndHidesTheRest) {
  // An end without bodyguards and without a payload: the rows that have nothing to tell must go,
  // not show zeros.
  BattleEndState end = Ending(true, 0, 0);
  PlayResult(end);
  EXPECT_EQ(Client().TextOf("resultSubtitle"), "Their warlord has fallen");
  for (const char* const part : {"bodyguardSkullLayout", "trophyLayout", "vpLayout", "cardDeathLayout"}) {
    EXPECT_FALSE(Client().IsShown(part)) << part;
  }
  Client().Click("onwardsButton");

  const auto context = std::make_shared<BattleContext>();
  context->card_death = true;
  battle_->battle_context = context;
  // No bodyguard is marked as dead, yet the subtitle counts all five, because a victory takes the
  // whole guard.
  end = Ending(true, 5, 0);
  // A trophy change of zero is still news and reads +0. It is the missing payload above that hides
  // the row.
  end.payload = {{{{.trophy_delta = 0, .trophy_faction = Faction::Kessai, .campaign_score_delta = -1200}}}, {"CHAR_3"}};
  Play(end);
  EXPECT_EQ(Client().TextOf("resultText"), "Victory");
  EXPECT_EQ(Client().TextOf("resultSubtitle"), "Their whole guard has fallen: 5");
  EXPECT_EQ(Client().TextOf("trophyCount"), "+0");
  EXPECT_EQ(Client().SpriteOf("trophyFactionIcon"), "art/factions/kessai");
  EXPECT_EQ(Client().TextOf("vpCount"), "-1,200");
  EXPECT_TRUE(Client().IsShown("cardDeathLayout/allyStrike"));
  EXPECT_FALSE(Client().IsShown("vpInfoButton"));
  Client().Click("onwardsButton");

  // The battle holds this same object, so the change reaches it without another assignment.
  context->card_death = false;
  // These terms do not ask for skulls, so their row is hidden along with the trophies.
  Play(end, {.hide_trophies = true});
  EXPECT_TRUE(Client().IsShown("vpLayout"));
  for (const char* const part : {"skullLayout", "trophyLayout", "cardDeathLayout"}) {
    EXPECT_FALSE(Client().IsShown(part)) << part;
  }
}

TEST_F(BattleEndTest, TheCardsAreAsLargeAsThereIsRoomFor) {
  PlayResult(Ending(true, 6, 6));
  for (const Vec2 window : {Vec2{540, 960}, {432, 960}, {960, 540}}) {
    Client().SetWindowSize(window);
    Client().Step(5);
    const SceneObject& room = Object("cardLayout");
    Vec2 reach;
    for (const SceneObject* const card : room.Children()) {
      for (const Vec2 corner : {Vec2{0, 0}, {0, 1}, {1, 0}, {1, 1}}) {
        // Each corner goes through world space into that of the room, so a card's turn and scale
        // are part of its reach.
        const Vec3 place = room.WorldToLocal(card->LocalToWorld(Vec3(card->GetRect().At(corner), 0)));
        reach = {std::max(reach.x, std::abs(place.x)), std::max(reach.y, std::abs(place.y))};
      }
    }
    // Reach is measured from the room's origin to one side, hence the factor 2. A reach of 200 in
    // a room 400 wide gives a share of 1, which means the cards touch the edge.
    const Vec2 share = {2 * reach.x / room.GetRect().size.x, 2 * reach.y / room.GetRect().size.y};
    // The tighter direction must be filled to within two percent, neither spilling over nor
    // wasting room. The other still has to use more than 0.6.
    EXPECT_NEAR(std::max(share.x, share.y), 1, 0.02) << window.x;
    EXPECT_GT(std::min(share.x, share.y), 0.6) << window.x;
  }
}

TEST_F(BattleEndTest, NothingOfTheBoardShinesThroughTheResult) {
  PlayResult(Ending(true, 1, 1));
  // A spot near the corner of the window is compared before and after the board is switched on
  // behind the result.
  const Pixel ground = Client().PixelAt(2, 2);
  Object("board").SetActive(true);
  Client().Step();
  EXPECT_EQ(Client().PixelAt(2, 2), ground);
}

TEST_F(BattleEndTest, AWarlordHasHisLastWordsOnceAndTheTutorialHearsOfIt) {
  Play(Ending(true, 1, 1));
  EXPECT_EQ(Client().TextOf("WarlordIntro/dialogTitle"), "Jarl Skorrin");
  EXPECT_EQ(Client().TextOf("introText"), "Build the pyre.");
  EXPECT_EQ(Client().TextOf("factionText"), "Warlord of the Vharn");
  // Strength and weakness belong to the intro; at the end he has just his words.
  EXPECT_FALSE(Client().IsShown("warlordStrengthPanel"));
  EXPECT_FALSE(Client().IsShown("result"));
  // Meanwhile this victory is counted.
  Meet(R"("valueTrackers":{"battlesWon":1},"warlordsFought":["CHAR_W"])");
  // The profile by now has a victory and this warlord in it. The stage reported must still be the
  // first one, so it has to be settled before the words are shown and not when they are closed.
  Client().Click("continueButton");
  Client().Step(30);
  EXPECT_EQ(diary_.Take(), "complete FirstWarlordOutro");
  EXPECT_TRUE(Client().IsShown("result"));
}

TEST_F(BattleEndTest, TheLastWordsAreSkippedWhereTheyHaveNoPlace) {
  // Skipping is reported when one battle has been won before, and no longer at three. A completed
  // first stage also keeps the diary empty. In the last row nothing asks for a skip, but the
  // warlord has been met already, so his words are left out.
  const struct {
    const char* profile;
    bool skip;
    const char* events;
  } cases[] = {
      {R"("valueTrackers":{"battlesWon":1})", true, "skip SecondWarlordOutro"},
      {R"("valueTrackers":{"battlesWon":3})", true, ""},
      {R"("ftueStagesComplete":["FirstWarlordOutro"])", true, ""},
      {R"("warlordsFought":["CHAR_W"])", false, ""},
  };
  for (const auto& [profile, skip, events] : cases) {
    Meet(profile);
    Play(Ending(true, 1, 1), {.skip_warlord_outro = skip});
    EXPECT_TRUE(Client().IsShown("result"));
    EXPECT_EQ(diary_.Take(), events) << profile;
    // Ends this showing before the next profile is set, so that two do not run at once.
    showing_.Stop();
  }
  Meet("");
  // The warlord is the last card of the deck.
  battle_->teams[1].player_deck.pop_back();
  Play(Ending(true, 1, 1));
  EXPECT_TRUE(Client().IsShown("result")) << "Their deck has no warlord.";
  showing_.Stop();
  // There is no team 7. The view must go on to the result as if there were no warlord.
  Play(Ending(true, 1, 1), {.enemy_team_index = 7});
  EXPECT_TRUE(Client().IsShown("result"));
}

TEST_F(BattleEndTest, ThePlayerCanGoOnAtAnyTimeAndNothingHoldsHimUp) {
  PlayResult(Ending(true, 7, 7));
  // One second in, the cards are still turning over, and the button works already.
  Client().Click("onwardsButton");
  EXPECT_EQ(diary_.Take(), "load GameMain, cover GameMain");
  // The menu is asked for, but the view still waits for a fresh profile.
  EXPECT_FALSE(showing_.HasEnded());
  Client().Click("onwardsButton");
  // The profile does not come.
  Client().Step(51, 100ms);
  // 51 steps of 100 ms make 5.1 seconds. Without an answer the view gives up waiting by then.
  EXPECT_TRUE(showing_.HasEnded());
  EXPECT_FALSE(Client().IsShown("result"));
  // The second click must not have asked for the menu again.
  EXPECT_EQ(diary_.Take(), "");

  PlayResult(Ending(true, 7, 7));
  // With the profile answered beforehand, a single frame after going back is enough to end it.
  state_->Last().Answer(ProfileText());
  Client().Back();
  Client().Step();
  EXPECT_TRUE(showing_.HasEnded());
}

TEST_F(BattleEndTest, ABattleWithoutAnEndLeadsToTheMenu) {
  auto& view = The<BattleEndViewModel>("end");
  // There is no state to show, so the routine goes straight to loading the menu.
  showing_ = view.Routines().Start(view.ShowVisualisation(nullptr, {}, {}));
  Client().Step(2);
  EXPECT_EQ(diary_.Take(), "load GameMain, cover GameMain");
}

TEST_F(BattleEndTest, TheBattlesOfAnEventExplainTheirVictoryPoints) {
  LiveEvent plain, journey;
  plain.id = "SIEGE";
  journey.id = "JOURNEY";
  journey.exploration.emplace().stages = {{.id = "STAGE_1"}, {.id = "STAGE_2"}};
  state_->repository.SetLiveEvents({.live_events = {{"a", plain}, {"b", journey}}}, false);
  BattleEndState end = Ending(true, 1, 1);
  end.payload = {{{{.campaign_score_delta = 10}}}};
  IGameStateService& game_state = *state_->services.Resolve<IGameStateService>();
  // The deck's name leads to the event, either by the event's own id or by that of a stage:
  // STAGE_2 belongs to JOURNEY. A ranked battle has no explanation even under the name of an
  // event, and an unknown name has none either.
  const std::tuple<const char*, GameMode, const char*> cases[] = {
      {"SIEGE", GameMode::Campaign, "explain SIEGE"},
      {"STAGE_2", GameMode::Campaign, "explain JOURNEY"},
      {"SIEGE", GameMode::Ranked, ""},
      {"GONE", GameMode::Campaign, ""},
  };
  for (const auto& [deck, mode, explanation] : cases) {
    // The battle is started before the result is played, because the view takes deck and mode from
    // the game state.
    game_state.StartBattleScene(std::make_shared<BattleStartOptions>(deck, FindMatchResponse(), mode, false, false));
    PlayResult(end);
    // An empty text stands for no explanation, and then the button must be hidden too.
    const bool is_explained = *explanation != 0;
    EXPECT_EQ(Client().IsShown("vpInfoButton"), is_explained) << deck;
    if (is_explained) Client().Click("vpInfoButton");
    EXPECT_EQ(diary_.Take(), explanation);
    showing_.Stop();
  }
}

// Pictures are left in battleEnd/ beside the test's program.
TEST_F(BattleEndTest, ThereIsRoomForAllOfItInEveryWindow) {
  const auto context = std::make_shared<BattleContext>();
  context->card_death = true;
  battle_->battle_context = context;
  BattleEndState full = Ending(true, 7, 7), lost = Ending(false, 3, 2);
  full.payload = {{{{.trophy_delta = 32, .trophy_faction = Faction::Vharn, .campaign_score_delta = 12500}}},
                  {"CHAR_1", "CHAR_2", "CHAR_3", "CHAR_4", "CHAR_5", "CHAR_6", "CHAR_7"}};
  lost.payload = {{{{.trophy_delta = -18, .trophy_faction = Faction::Sylith}}}, {"CHAR_1"}};
  const std::tuple<const char*, BattleEndState> ends[] = {{"full", full}, {"lost", lost}, {"bare", Ending(true, 0, 0)}};
  for (const auto& [name, end] : ends) {
    for (const Vec2 size : {Vec2{540, 1080}, {540, 720}, {960, 540}}) {
      // The full size comes back for one last frame, so that texts are checked and pictures taken
      // at the size that is meant.
      const auto play = [&](int frames) {  // small pictures take far less time
        Client().SetWindowSize(size / 6);
        Client().Step(frames, 100ms);
        Client().SetWindowSize(size);
        Client().Step();
      };
      PlayResult(end);
      // Eight steps are 0.8 seconds, while things still move. The forty that follow add four
      // seconds for the rest.
      play(8);
      Client().Screenshot(Format("battleEnd/{0}-{1}x{2}-early.png", name, size.x, size.y));
      play(40);
      // English comes last and so remains set for the next round.
      for (const char* const language : {"German", "English"}) {
        Client().SetLanguage(language);
        Client().Step(2);
        Client().Screenshot(Format("battleEnd/{0}-{1}x{2}-{3}.png", name, size.x, size.y, language));
        EXPECT_THAT(Client().CrampedTexts(), IsEmpty());
      }
      showing_.Stop();
    }
  }
}

TEST_F(BattleEndTest, TheWordsOfAWarlordHaveRoomInEveryWindow) {
  // Works on a copy, so the record that the battle shares stays as it is.
  Character warlord = *records_["CHAR_W"];
  warlord.warlord_intro = "I have moved bigger things than you before breakfast, and have not yet had to ask for help.";
  warlord.warlord_strength = "Grows as it loses";
  warlord.warlord_weakness = "Helpless against mystics";
  for (const bool is_intro : {true, false}) {
    // The dialog is opened by itself, without the end of a battle around it.
    const Shared<IDialog> dialog = Get<IDialogService>().ShowDialog(WarlordIntroDialog(warlord, is_intro));
    Client().Step(30);
    EXPECT_EQ(Client().IsShown("warlordStrengthPanel"), is_intro);
    for (const Vec2 size : {Vec2{540, 1080}, {540, 720}, {960, 540}}) {
      Client().SetWindowSize(size);
      Client().Step(5);
      Client().Screenshot(Format("battleEnd/warlord-{0}-{1}x{2}.png", is_intro, size.x, size.y));
      EXPECT_THAT(Client().CrampedTexts(), IsEmpty());
    }
    // Closed before the next round, or the intro would still lie under the outro.
    dialog->Close(DialogResult::Abort, true);
    Client().Step(5);
  }
}

class SkullCountersTest : public BattleEndTest {};

TEST_F(SkullCountersTest, CountUpToEightSmallSkulls) {
  Write("skulls.xml", R"(<AnimatorStates><state name="Off"/><state name="On" clip="count"/>
                           <transition on="TriggerBattleEndSkullAnim" to="On"/></AnimatorStates>)");
  std::string events;
  for (int i = 1; i <= 12; ++i) {
    // Twelve events, one every 0.1 seconds up to 1.2, each with its own number. That is more than
    // the counter may use.
    events += Format("<event time='{0}' call='AnimEventSkullAnimSequenceCounter' argument='{1}'/>", i * 0.1, i);
  }
  Write("count.xml", Format("<Clip>{0}</Clip>", events));
  Write("counter.xml", "<object name='counter'><AnimateSmallSkulls/><Animator states='skulls'/></object>");
  // The template names skulls, and skulls names count, so all three files have to be written
  // before this.
  auto& counter = *Object("canvas").AddCopy(*Get<Assets>().Get<Template>("counter")).GetComponent<AnimateSmallSkulls>();
  // Three wanted skulls give three sounds, and twelve stop at eight. The second round also shows
  // that the same counter can begin again.
  for (const auto& [wanted, counted] : {std::pair(3, 3), {12, 8}}) {
    services_.sounds = 0;
    counter.BeginAnimation(wanted);
    EXPECT_FALSE(counter.AnimComplete());
    // Two seconds are longer than the whole clip, so no event is still to come.
    Client().StepFor(2s);
    EXPECT_TRUE(counter.AnimComplete());
    EXPECT_EQ(services_.sounds, counted);
  }
}

TEST_F(SkullCountersTest, TheLargeSkullBringsThePackThatWasWon) {
  Write("packs.xml", R"(<IdToIconMapping><objectiveIdToIcon id="GOLD" sprite="art/icons/coin"/></IdToIconMapping>)");
  Write("counter.xml", R"(<object name="counter"><Animator/>
                            <AnimateGachaSkull gachaSpriteGameObject="pack" gachaPackToIconMapping="packs"/>
                            <image name="pack" size="100 100"/></object>)");
  auto& counter = *Object("canvas").AddCopy(*Get<Assets>().Get<Template>("counter")).GetComponent<AnimateGachaSkull>();
  EXPECT_FALSE(The<Image>("pack").IsEnabled());
  // The id is looked up in the mapping written above, and the picture found there appears at once.
  counter.BeginAnimation("GOLD");
  EXPECT_TRUE(The<Image>("pack").IsEnabled());
  EXPECT_EQ(Client().SpriteOf("pack"), "art/icons/coin");
  EXPECT_FALSE(counter.AnimComplete());
  // The animator has no states here, so the event that a clip would send at its end is called by
  // hand.
  counter.AnimEventGachSkullAnimComplete();
  EXPECT_TRUE(counter.AnimComplete());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
