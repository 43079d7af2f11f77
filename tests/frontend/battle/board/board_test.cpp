/*
 * Tests the board of one team and the camera that frames two of them. Models go in either at once
 * through SetModel or through TransitionToModel, a routine that runs while the client steps.
 * Cards, the audio service and a fake renderer write what happens into one shared diary, so a
 * single string checks events, their order and the deck count shown at the time. Taking the diary
 * empties it, which is why tests take it once after setting up. The camera tests change window
 * size and borders and measure where the slots land on the screen.
 */
#include "engine/routines/routines.h"
#include "engine/ui/camera.h"
#include "foundation/audio/i_audio_service.h"
#include "frontend/battle/board/battle_team_view_model.h"
#include "frontend/battle/board/install.h"
#include "frontend/battle/hud/install.h"
#include "frontend/battle/visuals/install.h"
#include "support/fake_dialogs.h"
#include "support/recording.h"
#include "support/stage_test.h"
#include "ui/controls/controls_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// What only the scene of a battle has.
class BoardInstaller final : public Component, public IInstaller {
  void InstallBindings(Bindings& bindings) override {
    InstallBattleBoardTemplates(bindings);
    InstallBattleVisualPools(bindings);
  }
};

// Notes what becomes of its card, and how many the deck then counts: "a arrives 5".
class Witness final : public Component {
  void OnEnable() override { Note("arrives"); }
  void OnParentChanged() override { Note("moves"); }
  void OnDestroy() override { Note("leaves"); }
  void Note(std::string_view event) {
    // A card without a uid, or one that is not below a board, leaves no note. The count is read
    // from the panel and not from the team that was passed in, so it shows how far the panel has
    // got.
    const std::string& uid = Object().GetComponent<CardViewModel>()->Model()->uid;
    const auto* const board = Object().FindAbove<BattleTeamViewModel>();
    if (uid.empty() || !board) return;
    diary_->Note(Format("{0} {1} {2}", uid, event, board->UiPanelViewModel()->Model()->num_cards_in_deck));
  }

  Need<Diary> diary_{this};
};

// Notes what the panel shows, what is added to that, and where it comes from. Takes a frame for each.
class FakeReadyRenderer final : public IReadyRenderer {
 public:
  FakeReadyRenderer(Diary& diary, const TeamPanelViewModel& panel) : diary_(diary), panel_(panel) {}

  Routine ShowReady(MultiplierChanges, int, Ref<SceneObject>, std::optional<TraitModel>) override { return {}; }
  // The card is null when the board cannot find the source, which the notes call "nowhere".
  Routine ShowReady(AttackMultipliersDelta change, int, Ref<CardViewModel> card, std::optional<TraitModel>) override {
    return Show(change, card ? card->Model()->uid : "nowhere");
  }
  Routine ShowReady(AttackMultipliersDelta change, int, int source_team, std::optional<TraitModel>) override {
    return Show(change, Format("team {0}", source_team));
  }
  Routine ShowSpecialRuleReady(AttackMultipliersDelta change, int, int source_team, TraitModel trait) override {
    return Show(change, Format("{0} of team {1}", trait.id, source_team));
  }
  Routine ShowEndOfRoundReady(AttackMultipliersDelta change, int) override { return Show(change, "the round"); }

 private:
  // Both parameters are taken by value, so they live in the coroutine's frame; a reference to the
  // caller's formatted text could dangle. The melee change must hold a value, as it is
  // dereferenced unchecked.
  Routine Show(AttackMultipliersDelta change, std::string source) {
    diary_.Note(Format("{0} + {1} from {2}", panel_.Model()->attack_multipliers.melee, *change.melee, source));
    co_await NextFrame();
  }

  Diary& diary_;
  const TeamPanelViewModel& panel_;
};

class TeamBoardTest : public ControlsTest, public ICardViewModelLocator, public IAudioService {
 protected:
  TeamBoardTest() {
    install_more_ = [this](Installation& game) {
      InstallBattleVisuals(game);
      InstallBattleHud(game);
      InstallBattleBoard(game);
      game.Components<BoardInstaller, Witness>();
      game.Instance<IAudioService*>(this);
      game.Instance<IDialogService*>(&dialogs_);
    };
    // Replaces the real card by a bare one that carries the Witness. Its killed effect waits a
    // second, which gives a transition a stretch of time in which it can be interrupted.
    Write("battle/card.xml", R"(
      <object size="280 400">
        <Animator/><CardViewModel/><Witness/>
        <CardInteractionVisualiser><playerCardKilledEffect waitForSeconds="1"/></CardInteractionVisualiser>
      </object>)");
    Load(R"(<object><BoardInstaller/></object>
            <object name="panel"><TeamPanelViewModel/></object>
            <object><Canvas mode="World"/>
              <include file="battle/board" name="board"><BattleTeamViewModel uiPanelViewModel="panel"/></include>
            </object>)");
    Client().Step();
    // Kept because LocateCard is const and cannot call Board().
    board_ = Board();
  }

  // The sound event does not say whose death it is, so the note names no card.
  void TriggerEvent(int event_id) override {
    if (event_id == HashAudioEventId("battle_death_bodyguard")) diary_.Note("one dies");
  }

  BattleTeamViewModel& Board() { return The<BattleTeamViewModel>("board"); }
  CardViewModel* LocateCard(std::string_view uid) const override { return board_->LocateCard(uid); }

  // One card for each letter; a dot is an empty place.
  static std::vector<Shared<const CardModel>> Cards(std::string_view uids) {
    // Models are new at each call, so two teams with the same letters share uids but no pointers,
    // and a view can be kept only by its uid. A dot becomes null and holds its index free.
    std::vector<Shared<const CardModel>> cards;
    for (const char uid : uids) {
      const auto card = std::make_shared<CardModel>();
      card->uid = uid;
      card->rarity = Rarity::Common;
      card->is_player_team = true;
      cards.push_back(uid == '.' ? nullptr : card);
    }
    return cards;
  }
  static TeamModel Team(std::string_view cards) {
    TeamModel team;
    team.active_cards = Cards(cards);
    // The final count in all teams made here. During a transition the panel shows more, one for
    // each card yet to arrive: with two arrivals it notes 6 and then 5.
    team.num_cards_in_deck = 5;
    return team;
  }
  static Shared<const TeamModel> Share(TeamModel team) { return std::make_shared<TeamModel>(std::move(team)); }

  // Until it is there, unless it takes for ever.
  void MoveTo(TeamModel team, Shared<const TeamModel> enemy = nullptr) {
    const auto model = Share(std::move(team));
    // The enemy stands at index 0 and may be null; the 1 picks the board's own team from the list.
    // The routine only advances while the client steps, and the check below then wants the very
    // model that was passed.
    const RoutineHandle transition = Board().Routines().Start(Board().TransitionToModel({enemy, model}, 1, false));
    Client().StepUntil([&] { return transition.HasEnded(); }, 10s);
    EXPECT_EQ(Board().Model(), model);
  }
  std::string Shown() {
    std::string uids;
    for (int i = 0; const CardSlot* const slot = Board().GetSlot(i); ++i) {
      // Hidden cards are included, so that one left behind in a slot is counted too, though it is
      // written as a dot.
      const auto cards = slot->Object().FindAllBelow<CardViewModel>(Hidden::Include);
      EXPECT_LE(cards.size(), 1u);
      if (!cards.empty()) {
        EXPECT_EQ(cards[0]->Object().LocalPosition(), Vec3());
      }
      uids += cards.empty() || !cards[0]->Object().IsActiveInHierarchy() ? "." : cards[0]->Model()->uid;
    }
    return uids;
  }

 private:
  FakeDialogs dialogs_;
  Ref<BattleTeamViewModel> board_;
};

TEST_F(TeamBoardTest, CardsLeaveThenMoveThenArriveAndKeepTheirViews) {
  // From "abc" to "b.a", c is gone and dies, then b and a move in the order of their new slots.
  // With c in the hand it leaves without dying. From "ab." to "aab" the first a keeps its view, b
  // moves while the panel shows 6, and the second a arrives as a new view at 5. Of "abcde" only
  // three cards fit the slots, so nothing happens.
  const struct {
    const char *before, *after, *hand, *events, *shown;
  } cases[] = {
      {"abc", "abc", "", "", "abc"},
      {"a..", "..a", "", "a moves 5", "..a"},
      {"abc", "b.a", "", "one dies, c leaves 5, b moves 5, a moves 5", "b.a"},
      {"abc", "b.a", "c", "c leaves 5, b moves 5, a moves 5", "b.a"},
      {"...", "a.b", "", "a arrives 6, b arrives 5", "a.b"},
      {"ab.", "dae", "", "one dies, b leaves 7, a moves 7, d arrives 6, e arrives 5", "dae"},
      {"abc", "", "", "one dies, a leaves 5, one dies, b leaves 5, one dies, c leaves 5", "..."},
      {"abc", "abcde", "", "", "abc"},
      {"ab.", "aab", "", "b moves 6, a arrives 5", "aab"},
  };
  for (const auto& [before, after, hand, events, shown] : cases) {
    SCOPED_TRACE(Format("{0} to {1}", before, after));
    TeamModel team = Team(after);
    team.hand = Cards(hand);

    Board().SetModel(Share(Team(before)));
    diary_.Take();
    MoveTo(team);
    EXPECT_EQ(diary_.Take(), events);
    EXPECT_EQ(Shown(), shown);

    // The same change without a transition must end in the same picture.
    Board().SetModel(Share(Team(before)));
    Board().SetModel(Share(team));
    EXPECT_EQ(Shown(), shown);
    Board().SetModel(Share(Team("")));
  }
}

TEST_F(TeamBoardTest, ShowsWhereEachChangeOfTheMultipliersComesFrom) {
  TraitModel rule, other;
  rule.id = "RULE";
  other.id = "OTHER";
  TeamModel enemy, team = Team("ab");
  const auto warlord = std::make_shared<CardModel>();
  warlord->uid = "w";
  warlord->special_rule = rule;
  enemy.warlord = warlord;

  using Source = AttackModificationSourceModel;
  // The uid of a source wins if its card is found, as with b; without a uid the team index is
  // used. The warlord w is on no slot: with his own special rule the change comes from that rule,
  // with another trait from nowhere. A change without a source belongs to the end of the round,
  // and is not shown at any other time.
  const struct {
    std::optional<Source> source;
    bool end_of_turn;
    const char* events;
  } cases[] = {
      {Source{"w", {}, rule}, false, "1 + 2 from RULE of team 0"},
      {Source{"w", {}, other}, true, "1 + 2 from nowhere"},
      {Source{"b", 0, {}}, true, "1 + 2 from b"},
      {Source{"", 0, {}}, true, "1 + 2 from team 0"},
      {{}, true, "1 + 2 from the round"},
      {{}, false, ""},
  };
  FakeReadyRenderer renderer(diary_, The<TeamPanelViewModel>("panel"));
  Board().SetReadyRenderer(&renderer);
  Board().SetCardLocator(this);
  team.attack_multipliers.melee = 1;
  for (int id = 0; const auto& [source, end_of_turn, events] : cases) {
    team.attack_multiplier_modifications = nullptr;
    Board().SetModel(Share(team));
    diary_.Take();

    // A fresh id makes each turn's batch a new one; the second move below repeats the id and must
    // add no note.
    AttackMultiplierModificationsModel batch({.id = Format("{0}", ++id)}, {});
    // The two amounts differ so that the note proves which one is drawn: the intended 2, not the
    // 3.
    batch.modifications = {{.delta = {.melee = 3}, .intended_delta = {.melee = 2}, .source = source}};
    team.attack_multiplier_modifications = std::make_shared<AttackMultiplierModificationsModel>(batch);
    team.end_of_turn = end_of_turn;
    MoveTo(team, Share(enemy));
    MoveTo(team, Share(enemy));  // it is the same batch
    EXPECT_EQ(diary_.Take(), events);
  }

  // The panel follows each of them.
  AttackMultiplierModificationsModel batch({.id = "last"}, {});
  // The panel stands at 1 and the first line shows the intended 2, but the delta of 3 is what is
  // added, so the second line starts at 4.
  batch.modifications = {{.delta = {.melee = 3}, .intended_delta = {.melee = 2}, .source = Source{"a"}},
                         {.delta = {}, .intended_delta = {.melee = 5}, .source = Source{"b"}}};
  team.attack_multiplier_modifications = std::make_shared<AttackMultiplierModificationsModel>(batch);
  MoveTo(team);
  EXPECT_EQ(diary_.Take(), "1 + 2 from a, 4 + 5 from b");
  // The renderer is a local of this test and the board outlives it, so the pointer must be
  // withdrawn.
  Board().SetReadyRenderer(nullptr);
  Board().SetCardLocator(nullptr);
}

// Otherwise the panel from which it comes could be hidden.
TEST_F(TeamBoardTest, TheRuleOfAWarlordInTheDeckIsAnAction) {
  TeamModel next = Team("ab");
  const auto warlord = std::make_shared<CardModel>();
  const auto effect = std::make_shared<ActiveEffectModel>();
  effect->uid = "1";
  warlord->active_effect = effect;
  next.warlord = warlord;
  // Both teams have the same cards, so only the warlord's effect can make the difference.
  Board().SetModel(Share(Team("ab")));
  EXPECT_TRUE(Board().HasPendingBattleActions(next));
  Board().SetModel(Share(next));
  EXPECT_FALSE(Board().HasPendingBattleActions(next));
}

TEST_F(TeamBoardTest, CardsActWithTheirOldFigures) {
  TeamModel team = Team("ab"), next = Team("ac");
  Board().SetModel(Share(team));
  // Cards that merely come or go are no action.
  EXPECT_FALSE(Board().HasPendingBattleActions(Team("abc")));
  EXPECT_FALSE(Board().HasPendingBattleActions(Team("")));

  const auto attack = std::make_shared<CardAttack>();
  attack->id = "1";
  // The models are shared as const, so each is copied, changed and put back in its place.
  for (auto& card : next.active_cards) {
    const auto attacker = std::make_shared<CardModel>(*card);
    attacker->last_attack = attack;
    attacker->melee = 7;
    card = attacker;
  }
  EXPECT_TRUE(Board().HasPendingBattleActions(next));
  const RoutineHandle actions = Board().Routines().Start(Board().ShowBattleActions(Share(next)));
  Client().StepUntil([&] { return actions.HasEnded(); }, 10s);
  const auto seen = [&](const char* uid) {
    const CardModel& card = *Board().LocateCard(uid)->Model();
    return std::pair(card.last_attack != nullptr, card.melee);
  };
  // The attack is taken over at once, but melee stays 0 until the move brings the 7.
  EXPECT_EQ(seen("a"), std::pair(true, 0));
  EXPECT_EQ(seen("b"), std::pair(false, 0));  // what takes its place has yet to arrive
  MoveTo(next);
  EXPECT_EQ(seen("a"), std::pair(true, 7));
}

TEST_F(TeamBoardTest, WhateverHappensToItsCardsItShowsTheNextModel) {
  Board().SetModel(Share(Team("abc")));
  // The view goes while the model still names the card, so the next move has to make another.
  Board().LocateCard("a")->Object().Destroy();
  MoveTo(Team("abd"));
  EXPECT_EQ(Shown(), "abd");
  EXPECT_EQ(Board().LocateCard(""), nullptr);

  // Stopped while one dies, and another waits for its arrival.
  const RoutineHandle stopped = Board().Routines().Start(Board().TransitionToModel({Share(Team("cb."))}, 0, false));
  // One step is not enough for a and d to die, so the routine is stopped halfway. The next model
  // must show no remains of it, and later transitions must still work.
  Client().Step();
  EXPECT_FALSE(stopped.HasEnded());
  stopped.Stop();
  Board().SetModel(Share(Team("ebc")));
  EXPECT_EQ(Shown(), "ebc");
  MoveTo(Team("abd"));

  // Cards and slots go while the lines are still drawn.
  FakeReadyRenderer renderer(diary_, The<TeamPanelViewModel>("panel"));
  Board().SetReadyRenderer(&renderer);
  TeamModel team = Team("dba");
  AttackMultiplierModificationsModel batch({.id = "1"}, {});
  batch.modifications = {{.intended_delta = {.melee = 2}, .source = AttackModificationSourceModel{"b"}}};
  team.attack_multiplier_modifications = std::make_shared<AttackMultiplierModificationsModel>(batch);
  const RoutineHandle transition = Board().Routines().Start(Board().TransitionToModel({Share(team)}, 0, false));
  EXPECT_FALSE(transition.HasEnded());
  // With slot0 gone, d has no place and gets no view. The others keep their indices: b is made
  // anew in slot1, and a still reaches slot2.
  Board().LocateCard("b")->Object().Destroy();
  Object("slot0").Destroy();
  Client().StepUntil([&] { return transition.HasEnded(); }, 10s);
  EXPECT_EQ(Board().GetSlot(0), nullptr);
  EXPECT_EQ(Board().LocateCard("d"), nullptr);
  EXPECT_EQ(Board().LocateCard("b")->Object().Parent(), &Object("slot1"));
  EXPECT_EQ(Board().LocateCard("a")->Object().Parent(), &Object("slot2"));
  Board().SetReadyRenderer(nullptr);

  // Nor does it wait for what nobody can see.
  RoutineRunner runner;
  Object("board").SetActive(false);
  // Started on a runner that does not belong to the hidden board. Nothing is said of slot0, which
  // is gone, and b moves from slot1 to slot2.
  const RoutineHandle hidden = runner.Start(Board().TransitionToModel({Share(Team(".cb"))}, 0, true));
  Client().StepUntil([&] { return hidden.HasEnded(); }, 10s);
  EXPECT_EQ(Board().LocateCard("b")->Object().Parent(), &Object("slot2"));
}

TEST_F(TeamBoardTest, TellsWhichCardWasPressed) {
  const Recording clicks(Board().OnCardClick());
  Board().SetModel(Share(Team("ab")));
  MoveTo(Team("ca"));
  Board().LocateCard("a")->Click();
  Board().LocateCard("c")->Click();
  ASSERT_EQ(clicks.values.size(), 2u);
  // The view of a was made for the first model and then moved, yet its click must give the model
  // now at index 1.
  EXPECT_EQ(clicks.values[0], Board().Model()->active_cards[1]);
  EXPECT_EQ(clicks.values[1], Board().Model()->active_cards[0]);
}

class BattleCameraTest : public ControlsTest {
 protected:
  BattleCameraTest() {
    install_more_ = [](Installation& game) {
      InstallBattleBoard(game);
      InstallBattleVisuals(game);
      InstallBattleVisualPools(game);
    };
    // The two boards are offset in depth by different amounts, so the rows do not lie evenly
    // around the origin.
    Load(R"(<include file="battle/camera"/>
            <include file="battle/board" name="enemy" position="0 0 1"/>
            <include file="battle/board" name="player" position="0 0 -0.8"/>)");
    Client().Step();
  }

  // Of the rows, on the screen.
  Rect Seen() {
    // Starts inside out, so that the first corner sets all four bounds.
    Vec2 min = {1e6f, 1e6f}, max = {-1e6f, -1e6f};
    for (const char* const slot : {"enemy/slot0", "enemy/slot2", "player/slot0", "player/slot2"}) {
      for (const Vec3 corner : Object(slot).WorldCorners()) {
        const Vec2 point = The<Camera>("worldCamera").WorldToScreen(corner).value();
        min = {std::min(min.x, point.x), std::min(min.y, point.y)};
        max = {std::max(max.x, point.x), std::max(max.y, point.y)};
      }
    }
    return Rect::Between(min, max);
  }
};

TEST_F(BattleCameraTest, BothRowsFillWhatTheDisplayLeavesFreeInAllWindows) {
  // The first size returns at the end, after wider and narrower ones, so the result must not
  // depend on the sizes before.
  for (const Vec2 size : {Vec2{540, 960}, Vec2{540, 1200}, Vec2{540, 1170}, Vec2{540, 1080}, Vec2{900, 1200},
                          Vec2{960, 960}, Vec2{1280, 720}, Vec2{1680, 720}, Vec2{300, 1200}, Vec2{540, 960}}) {
    SCOPED_TRACE(Format("{0} x {1}", size.x, size.y));
    Client().SetWindowSize(size);
    const Rect rows = Seen();
    // Margins are given for a display of 1080 by 1920 and shrink with the tighter side. At 540 x
    // 960 the unit is 0.5, so the rows must lie between 210 and 835 in height; at 1280 x 720 it is
    // 0.375.
    const float unit = std::min(size.x / 1080, size.y / 1920);
    EXPECT_GE(rows.min.x, 10 * unit);
    EXPECT_LE(rows.Max().x, size.x - 10 * unit);
    EXPECT_GE(rows.min.y, 420 * unit);
    EXPECT_LE(rows.Max().y, size.y - 250 * unit);
    // One direction is enough, as the rows cannot fill both in every window. The 670 is the sum of
    // the margins 420 and 250: at 540 x 960 this asks for more than 459 in width or 562.5 in
    // height.
    EXPECT_TRUE(rows.size.x > size.x * 0.85f || rows.size.y > (size.y - 670 * unit) * 0.9f) << rows.size.x;
  }
}

TEST_F(BattleCameraTest, StepsBackForNotchesAndComesCloserAgain) {
  Client().SetWindowSize({540, 960});
  const Vec3 near = Object("stand").WorldPosition();
  Client().SetUnsafeBorders({.left = 60});
  EXPECT_GE(Seen().min.x, 60);
  const Vec3 far = Object("stand").WorldPosition();
  EXPECT_GT(far.y, near.y + 0.9f);
  // The border is wider than the window of 540, so no view could fit, and the camera keeps its
  // last place.
  Client().SetUnsafeBorders({.left = 600});  // nothing is left
  EXPECT_EQ(Object("stand").WorldPosition(), far);
  Client().SetUnsafeBorders({});
  // Compared exactly: the place must follow from the present borders alone, without drift from the
  // steps before.
  EXPECT_EQ(Object("stand").WorldPosition(), near);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
