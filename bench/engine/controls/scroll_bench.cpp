/*
 * Checks that the cost of scrolling depends on the rows in view and not on the length of the list.
 * Two lists of the same rows share one scene, one with 500 rows and one with just enough to fill
 * the screen. Their canvases are switched on in turn, so each frame draws only one of them.
 */
#include <cmath>
#include <string>

#include "engine/controls/scroll_view.h"
#include "engine/ui/canvas.h"
#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

// A row is a plate of 130 and a spacing of 10. On a height of 1920 that gives 13 whole rows, and
// two more cover the gap when the list is shifted by part of a row: 1920 / 140 + 2 = 15.
constexpr int row_height = 140, row_count = 500, visible_count = 1920 / row_height + 2;

std::string List(std::string_view name, int count) {
  std::string rows;
  for (int i = 0; i < count; ++i) {
    rows += Format(R"(
      <plate size="1000 130" colour="$dusk">
        <image anchor="left" x="20" size="100 100" sprite="art/emblem"/>
        <label x="60" y="24" width="700" align="Left" text="Clan of the herald {0}"/>
        <label x="60" y="-24" width="700" size="$caption" colour="$mist" align="Left" text="{0} members"/>
      </plate>)",
                   i % 20);
  }
  return Format(R"(
    <object name="{0}" anchor="fill"><Canvas/><Mask/><ScrollView horizontal="false"/>
      <object name="content" anchors="0 1 1 1" pivot="0.5 1">
        <VerticalLayoutGroup spacing="10" alignment="UpperCentre"/><ContentSizeFitter vertical="PreferredSize"/>{1}
      </object></object>)",
                name, rows);
}

// A frame of a fling through 500 rows, against one that moves and draws only as many as can be seen.
void FlingList(benchmark::State& state) {
  BenchStage stage(List("long", row_count) + List("short", visible_count));
  const SceneObject& top = stage.GetScenes().LoadAtOnce("Bench").Top();
  ScrollView& all = *top.Find("long")->GetComponent<ScrollView>();
  ScrollView& visible = *top.Find("short")->GetComponent<ScrollView>();
  const auto show = [&](ScrollView& view, bool shown) { view.Object().GetComponent<Canvas>()->SetEnabled(shown); };
  const auto draw_at = [&](ScrollView& view, float position) {
    show(view, true);
    view.SetContentPosition({0, position});
    stage.GetEngine().RunFrame();
    show(view, false);
  };
  float way = 0;
  // Wraps at 28,000, well before the end of the 70,000 units that 500 rows take up.
  const auto step = [&] { way = std::fmod(way + 37.3f, 200.f * row_height); };
  const auto fling = [&] { draw_at(all, way); };
  // Shifts the short list by the same part of a row: at 373 the long one has passed two rows, and
  // both are 93 into the next.
  const auto draw_visible = [&] { draw_at(visible, std::fmod(way, static_cast<float>(row_height))); };
  show(all, false);
  show(visible, false);
  for (int i = 0; i < Rounds(50); ++i) {
    fling();
    draw_visible();
    step();
  }
  Compare(state, fling, draw_visible, step);
}
BENCHMARK(FlingList);

}  // namespace
}  // namespace OrvikGames::Tamsic
