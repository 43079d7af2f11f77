/*
 * Checks the lines and effects that show a change of attack multipliers or the act of a warlord.
 * The fixture writes tiny assets that identify themselves: a line by its number of points, an
 * effect by a Sign that notes its name and place in the diary. It then loads two boards with their
 * panels and gives each a team. Play runs one routine and compares first the lines being drawn,
 * then the diary, and last makes sure that no line stays behind.
 */
#include "engine/routines/routines.h"
#include "engine/scene/stage.h"
#include "engine/space/ribbon.h"
#include "frontend/battle/board/battle_team_view_model.h"
#include "frontend/battle/board/install.h"
#include "frontend/battle/hud/install.h"
#include "frontend/battle/install.h"
#include "frontend/battle/ready_renderer.h"
#include "frontend/battle/visuals/install.h"
#include "frontend/battle/visuals/trait_visual_line.h"
#include "support/fake_dialogs.h"
#include "ui/controls/controls_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The card and the panels lie beside the boards.
const std::pair<const char*, Vec3> places[] = {
    {"card", {0, 0, 9}},
    {"melee", {1, 0, 9}},
    {"ranged", {2, 0, 9}},
    {"psychic", {3, 0, 9}},
    {"all", {4, 0, 9}},
    {"rule", {5, 0, 9}},
    {"tokens", {6, 0, 9}},
    {"enemyMelee", {7, 0, 9}},
    {"enemyRanged", {8, 0, 9}},
    {"enemyRule", {9, 0, 9}},
    {"slot 0", {-1.15f, 0, 0}},
    {"slot 2", {1.15f, 0, 0}},
    {"enemy slot 0", {-1.15f, 0, 2}},
};

std::string PlaceAt(Vec3 position) {
  // The places lie at least 1 apart, so the tolerance of 0.01 can't match two of them; it only
  // absorbs rounding.
  for (const auto& [name, place] : places) {
    if ((place - position).Length() < 0.01f) return name;
  }
  return "nowhere";
}

// Notes where it is seen: "raised melee".
class Sign final : public Component {
 public:
  static void Describe(Fields<Sign>& fields) { fields("says", &Sign::says_); }

 private:
  // Noted on enabling, not on creation, so an object that is shown again is noted again. The
  // position is read at this moment, so an effect has to be in its place before it is enabled.
  void OnEnable() override { diary_->Note(says_ + ' ' + PlaceAt(Object().WorldPosition())); }

  Need<Diary> diary_{this};
  std::string says_;
};

// A line tells by the number of its points which it is.
class TeamEffectsTest : public ControlsTest, public ICardViewModelLocator {
 protected:
  TeamEffectsTest() {
    install_more_ = [this](Installation& game) {
      game.Instance<IDialogService*>(&dialogs_);
      game.ComponentsOf(InstallBattleScreen);
      game.Components<Sign>();
      InstallBattleVisualPools(game);
      InstallBattleBoardTemplates(game);
    };
    Write("battle/card.xml", R"(<object size="280 400"><CardViewModel/></object>)");
    // The number becomes the count of points of the ribbon, which Lines uses as an index: 3 points
    // read as "nerf". Two definitions with the same number could not be told apart.
    for (const auto& [name, points] : {std::pair("buff", 2), {"nerf", 3}, {"own", 4}, {"trait", 5}}) {
      Write(Format("{0}.xml", name), Format(R"(<LineEffectDefinition lineFidelity="{0}"/>)", points));
    }
    for (const char* const says : {"raised", "lowered", "fired"}) {
      Write(Format("{0}.xml", says), Format(R"(<object><Sign says="{0}"/><LinePointEffect/></object>)", says));
    }
    Write("omen.xml", R"(<object><Sign says="omen"/><CanvasGroup/><Animator states="omenStates"/></object>)");
    Write("omenStates.xml", R"(<AnimatorStates><state name="Animate" clip="clips/popIn"/></AnimatorStates>)");
    // The ids differ in what they change: ALL merges the lines, OWN swaps the buff line, RULE adds
    // an effect at the icon and DRAIN turns the line round. RULE and DRAIN share one line, so only
    // its direction and the diary separate them.
    Write("traits.xml", R"(<TraitVisualDatabase>
        <traitVisualConfigs id="ALL" combineReadyBuffLines="true"/>
        <traitVisualConfigs id="OWN" readyBuffLineOverride="own"/>
        <traitVisualConfigs id="RULE" lineEffect="trait" specialRuleIconEffect="fired"/>
        <traitVisualConfigs id="DRAIN" lineEffect="trait" reverseLine="true"/>
      </TraitVisualDatabase>)");
    Write("tokens.xml", R"(<TokenVisualDatabase>
        <tokenVisualConfigs id="OMEN" lineEffect="trait" tokenIconEffect="omen" tokenEffectAttach="false"/>
      </TokenVisualDatabase>)");
    std::string points;
    for (const auto& [name, place] : places) {
      points += Format(
          R"(<object name="{0}" position="{1} 0 {2}"><BoostBarVisualController/><TeamTokensViewModel/></object>)", name,
          place.x, place.z);
    }
    // The enemy board stands 2 further along z, where the table of places expects the enemy slots.
    // The enemy panel has neither a psychic bar nor a combined position nor tokens, so tests that
    // need those aim at the player.
    Load(points + R"(
      <object name="playerPanel"><TeamPanelViewModel meleeBoostBar="melee" rangedBoostBar="ranged"
          psychicBoostBar="psychic" combinedBarPosition="all" warlordTraitPanel="rule" tokensViewModel="tokens"/></object>
      <object name="enemyPanel"><TeamPanelViewModel meleeBoostBar="enemyMelee" rangedBoostBar="enemyRanged"
          warlordTraitPanel="enemyRule"/></object>
      <include file="battle/board" name="player"><BattleTeamViewModel uiPanelViewModel="playerPanel"
          traitVisualDatabase="traits" tokenVisualDatabase="tokens"/></include>
      <include file="battle/board" name="enemy" position="0 0 2"><BattleTeamViewModel uiPanelViewModel="enemyPanel"/></include>
      <object name="rounds"><ReadyEffectViewModel buffLineDef="buff" nerfLineDef="nerf" buffVFX="raised" nerfVFX="lowered"
                                                  traitVisualDatabase="traits"/>
        <ReadyRenderer playerTeamViewModel="player" enemyTeamViewModel="enemy" readyEffectViewModel="."
                       traitVisualDatabase="traits"/></object>)");
    Client().Step();
    for (const int team : {0, 1}) {
      // Kept because LocateCard is const and can't call Board, which is not.
      boards_[team] = Board(team);
      Board(team).SetModel(Team(team));
    }
  }

  // The player's board is asked first; the enemy's answer counts when that one is null.
  CardViewModel* LocateCard(std::string_view uid) const override {
    return boards_[0]->LocateCard(uid) ? boards_[0]->LocateCard(uid) : boards_[1]->LocateCard(uid);
  }
  BattleTeamViewModel& Board(int team) { return The<BattleTeamViewModel>(team == 0 ? "player" : "enemy"); }
  ReadyRenderer& Renderer() { return The<ReadyRenderer>("rounds"); }

  // With the cards "0" and "2", or "10" and "12".
  static Shared<TeamModel> Team(int index) {
    const auto team = std::make_shared<TeamModel>();
    team->team_index = index;
    for (const int slot : {0, 1, 2}) {
      const auto card = std::make_shared<CardModel>();
      card->uid = Format("{0}", index * 10 + slot);
      // The empty middle slot still takes up an entry, so the last card keeps index 2 and lies at
      // "slot 2".
      team->active_cards.push_back(slot == 1 ? nullptr : card);
    }
    return team;
  }
  static TraitModel Trait(std::string id) {
    TraitModel trait;
    trait.id = trait.effect_id = std::move(id);
    return trait;
  }

  // Those that are being drawn.
  std::string Lines() {
    // Indexed by the number of points. The table ends at 5, the highest number the fixture writes,
    // so a line definition with more points needs an entry here too.
    static constexpr const char* names[] = {"", "", "buff", "nerf", "own", "trait"};
    std::vector<std::string> lines;
    for (const Ribbon* const line : Get<Stage>().FindAll<Ribbon>()) {
      if (!line->Object().IsActiveInHierarchy()) continue;
      // First point, then last: the text also fixes the direction in which a line runs.
      lines.push_back(Format("{0} {1} > {2}", names[line->Points().size()], PlaceAt(line->Points().front()),
                             PlaceAt(line->Points().back())));
    }
    // Sorting makes the result independent of the order in which ribbons are found. Expected texts
    // must therefore list their lines alphabetically, whatever the order of drawing.
    std::ranges::sort(lines);
    // A diary of its own joins the lines in the same form as the noted events.
    Diary sorted;
    for (const std::string& line : lines) sorted.Note(line);
    return sorted.Take();
  }
  // Until then, what was drawn first; afterwards, what the diary has heard.
  void Play(Routine routine, const std::string& lines, const std::string& events) {
    const RoutineHandle handle = Renderer().Routines().Start(std::move(routine));
    // Stops at the first step that shows a line, so lines expected together must appear together.
    // A routine that draws none has to end by itself within the time limit.
    Client().StepUntil([&] { return handle.HasEnded() || !Lines().empty(); }, 10s);
    EXPECT_EQ(Lines(), lines);
    Client().StepUntil([&] { return handle.HasEnded(); }, 10s);
    EXPECT_EQ(diary_.Take(), events);
    // Lines may outlast the routine for a moment, but after two seconds none may be left.
    Client().StepFor(2s);
    EXPECT_EQ(Lines(), "");
  }

  FakeDialogs dialogs_;
  Ref<BattleTeamViewModel> boards_[2];
};

TEST_F(TeamEffectsTest, LinesRunFromWhatHasChangedTheMultipliersToTheBars) {
  const Ref<SceneObject> card = Object("card");
  // A rise gives a buff line and "raised", a fall a nerf line and "lowered".
  const MultiplierChanges mixed = {{AttackType::Melee, 0.2f}, {AttackType::Ranged, -0.1f}};
  Play(Renderer().ShowReady(mixed, 0, card, std::nullopt), "buff card > melee, nerf card > ranged",
       "raised melee, lowered ranged");
  Play(Renderer().ShowReady(mixed, 0, card, Trait("")), "buff card > melee, nerf card > ranged",
       "raised melee, lowered ranged");
  // The two changes share one line to the combined position, drawn as a buff although ranged
  // falls; the effects still appear at their own bars.
  Play(Renderer().ShowReady(mixed, 0, card, Trait("ALL")), "buff card > all", "raised melee, lowered ranged");
  // The override replaces the buff line only; the nerf line stays as it was.
  Play(Renderer().ShowReady(mixed, 0, card, Trait("OWN")), "nerf card > ranged, own card > melee",
       "raised melee, lowered ranged");
  Play(Renderer().ShowReady(MultiplierChanges(), 0, card, std::nullopt), "", "");
  // A change of zero that is listed counts as a rise, unlike an empty list, which shows nothing.
  Play(Renderer().ShowReady({{AttackType::Psychic, 0.f}}, 0, card, std::nullopt), "buff card > psychic",
       "raised psychic");

  const AttackMultipliersDelta delta = {.melee = -1, .ranged = 1};
  // Here the source is a team: lines run from the bars of team 1 to the same bars of team 0. With
  // the same team on both sides, as in the next call, nothing is drawn.
  Play(Renderer().ShowReady(delta, 0, 1, std::nullopt), "buff enemyRanged > ranged, nerf enemyMelee > melee",
       "lowered melee, raised ranged");
  Play(Renderer().ShowReady(delta, 0, 0, std::nullopt), "", "");
  Play(Renderer().ShowSpecialRuleReady(delta, 0, 1, Trait("ALL")), "buff enemyRule > all",
       "lowered melee, raised ranged");
}

TEST_F(TeamEffectsTest, NobodyWaitsForWhatIsNotThere) {
  const AttackMultipliersDelta delta = {.melee = 1};
  // The teams are 0 and 1, so 7 and -1 name nobody, whether as target or as source. The routine
  // has to end without a line instead of waiting for one.
  Play(Renderer().ShowReady(delta, 7, 0, std::nullopt), "", "");
  Play(Renderer().ShowReady(delta, 0, 7, std::nullopt), "", "");
  Play(Renderer().ShowSpecialRuleReady(delta, 0, -1, Trait("ALL")), "", "");
  Play(Renderer().ShowEndOfRoundReady(delta, 7), "", "");
  Play(Renderer().ShowReady(delta, 0, Ref<CardViewModel>(), std::nullopt), "", "");
  // Without an object to start from there is no line, yet the bar still gets its effect.
  Play(Renderer().ShowReady({{AttackType::Melee, 1.f}}, 0, Ref<SceneObject>(), std::nullopt), "", "raised melee");
}

// The effect of a warlord, and what is seen of it.
TEST_F(TeamEffectsTest, TheRuleOfAWarlordAndTheTokensOfHisTeamReachTheCards) {
  // The fixture looks on both boards, so an effect of team 0 can reach card "10" of the enemy.
  Board(0).SetCardLocator(this);
  const auto act = [&](std::string uid, const char* trait, const char* token, std::vector<std::string> targets) {
    const auto effect = std::make_shared<ActiveEffectModel>();
    effect->uid = std::move(uid);
    if (trait) effect->trait = Trait(trait);
    effect->token_effect = token;
    effect->targets = std::move(targets);
    const auto warlord = std::make_shared<CardModel>();
    // The rule normally carries the trait of the effect. For "OWN" it becomes "ELSE", so the
    // effect's trait is not the warlord's own rule.
    warlord->special_rule = Trait(trait && trait == std::string("OWN") ? "ELSE" : trait ? trait : "");
    warlord->active_effect = effect;
    const auto team = Team(0);
    team->warlord = warlord;
    return team;
  };
  // "gone" is on neither board and is passed over without holding up the targets around it.
  Play(Board(0).ShowBattleActions(act("1", "RULE", "", {"10", "gone", "2"})),
       "trait rule > enemy slot 0, trait rule > slot 2", "fired rule");
  // The reversed line starts at the card and ends at the rule; this trait has no icon effect, so
  // the diary stays empty.
  Play(Board(0).ShowBattleActions(act("1", "DRAIN", "", {"10"})), "trait enemy slot 0 > rule", "");
  Play(Board(0).ShowBattleActions(act("1", "RULE", "", {})), "", "fired rule");
  Play(Board(0).ShowBattleActions(act("1", "OWN", "", {"10"})), "", "");  // it is the trait of a card
  Play(Board(0).ShowBattleActions(act("1", nullptr, "OMEN", {"0"})), "trait tokens > slot 0", "omen tokens");
  Play(Board(0).ShowBattleActions(act("", "RULE", "OMEN", {"10"})), "", "");

  const auto seen = act("1", "RULE", "OMEN", {"10"});
  // Showing an action does not mark it as seen: uid "1" has played repeatedly above. Once the
  // board's model carries that uid, it stays silent even with another target, while "2" plays.
  Board(0).SetModel(seen);
  Play(Board(0).ShowBattleActions(act("1", "RULE", "OMEN", {"12"})), "", "");
  // The rule comes first.
  Play(Board(0).ShowBattleActions(act("2", "RULE", "OMEN", {"10"})), "trait rule > enemy slot 0",
       "fired rule, omen tokens");
  // Takes the pointer to the fixture back before the fixture is destroyed.
  Board(0).SetCardLocator(nullptr);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
