#include <string>

#include <pugixml.hpp>

#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

// A scene of 2,000 objects, from its file until all is enabled, against reading and parsing that file.
void LoadScene(benchmark::State& state) {
  std::string rows;
  for (int i = 0; i < 400; ++i) {
    rows += Format(R"(
    <object name="row{0}" anchor="top" position="0 -{0}" size="960 180">
      <Image sprite="art/shapes/plate" kind="Sliced" colour="$dusk"/>
      <Button interactable="true"/>
      <image name="icon" anchor="left" position="20 0" size="140 140" sprite="art/emblem"/>
      <label name="nameText" position="60 30" width="600" size="44" align="Left" text="Clan number {0}"/>
      <label name="membersText" position="60 -30" width="600" colour="$mist" align="Left" text="{0} members"/>
      <image name="badge" anchor="right" position="-20 0" size="84 84" sprite="art/shapes/gem" colour="$gold"/>
    </object>)",
                   i);
  }
  BenchStage stage(rows);
  const auto load = [&] { stage.GetScenes().LoadAtOnce("Bench"); };
  const auto unload = [&] {
    stage.GetScenes().Find("Bench")->Top().SetActive(false);  // or the frame would draw it
    stage.GetScenes().Unload("Bench");
    stage.GetEngine().RunFrame();
  };
  const auto parse = [file = stage.SceneFile()] {
    pugi::xml_document document;
    benchmark::DoNotOptimize(document.load_file(file.c_str()));
  };
  load();  // the widgets, pictures and fonts are there, as in a running game
  unload();
  // To parse makes no objects. With a microsecond for each, the largest screen is there within a frame.
  Compare(state, load, parse, unload, {.aim = 15});
}
BENCHMARK(LoadScene);

}  // namespace
}  // namespace OrvikGames::Tamsic
