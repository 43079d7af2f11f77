/*
 * Times one software-drawn frame of a battle board against BarePictures filling the same places. A
 * scene with two boards is written over the stage's empty one, loaded beneath the running game's
 * "Entry" scene, and each side is given three cards. The pictures must have arrived before
 * BarePictures is made, because it collects what is shown once, in its constructor.
 */
#include "api/records/card_data.h"
#include "frontend/battle/board/battle_team_view_model.h"
#include "support/bare_pictures.h"
#include "support/bench_stage.h"
#include "support/quiet_game.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr std::string_view board_file = R"(
  <scene>
    <include file="battle/camera"/>
    <object><BattleInstaller/><Canvas mode="World"/>
      <include file="battle/table"/>
      <include file="battle/board" name="enemy" position="0 0 1"/>
      <include file="battle/board" name="player" position="0 0 -0.8"/>
    </object>
  </scene>)";

Shared<const TeamModel> ThreeCards(int first) {
  const auto team = std::make_shared<TeamModel>();
  for (int i = first; i < first + 3; ++i) {
    const auto card = std::make_shared<CardModel>();
    // Starting from 1 and from 4 the two teams get CHAR_0001 to CHAR_0003 and CHAR_0004 to
    // CHAR_0006, so no card stands on both sides.
    card->uid = card->id = Format("CHAR_000{0}", i);
    card->rarity = Rarity::Common;
    card->wounds = card->base_wounds = 12;
    card->melee = card->ranged = card->psychic = 7;
    team->active_cards.push_back(card);
  }
  return team;
}

// A whole frame of a battle in software, with six cards on the board, against SDL filling the same pictures with one
// colour.
void DrawFullBoard(benchmark::State& state) {
  BenchStage stage("", QuietGame());
  Engine& engine = stage.GetEngine();
  Scenes& scenes = stage.GetScenes();
  WriteFile(stage.SceneFile(), board_file);
  scenes.LoadAtOnce("Splash");
  RunUntil([&] { engine.RunFrame(); }, [&] { return HasMenu(scenes); });
  // The menu stays loaded but inactive, so that the frames measured are those of the board.
  scenes.Find("GameMain")->Top().SetActive(false);
  const SceneObject& board = scenes.LoadAtOnce("Bench", {.parent = scenes.Find("Entry")}).Top();
  board.Find("enemy")->GetComponent<BattleTeamViewModel>()->SetModel(ThreeCards(1));
  board.Find("player")->GetComponent<BattleTeamViewModel>()->SetModel(ThreeCards(4));
  engine.Run(100);  // until all pictures are there

  BarePictures bare(engine);
  Compare(
      state, [&] { DrawAnew(engine, *board.Find("player/slot1")); }, [&] { bare.Fill(); }, [] {});
  state.counters["triangles"] = engine.DrawStatistics().triangles;
}
BENCHMARK(DrawFullBoard)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
