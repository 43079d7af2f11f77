#include <string>

#include "engine/layout/layouts.h"
#include "engine/ui/text.h"
#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr const char* controlled = "controlWidth='true' controlHeight='true' expandWidth='true'";

// 20 sections of 6 rows with 3 texts each, all as large as they ask to be: 501 elements.
std::string Page() {
  std::string sections;
  for (int i = 0; i < 20; ++i) {
    std::string rows;
    for (int row = 0; row < 6; ++row) {
      rows +=
          Format("<object><HorizontalLayoutGroup {0}/><label text='Aurelan'/><label text='Herald {1}'/>{2}</object>",
                 controlled, row, "<label text='of the dawn'/>");
    }
    sections += Format("<object name='section{0}'><VerticalLayoutGroup {1}/>{2}</object>", i, controlled, rows);
  }
  return Format(R"(<object name="page" size="1000 0" pivot="0.5 1"><VerticalLayoutGroup {0}/>
                     <ContentSizeFitter vertical="PreferredSize"/>{1}</object><label name="alone" width="300"/>)",
                controlled, sections);
}

// One text deep in the page changes and all that depends on it is laid out, against measuring such a text alone.
void LayOutPage(benchmark::State& state) {
  BenchStage stage(Page());
  const SceneObject& top = stage.GetScenes().LoadAtOnce("Bench").Top();
  Layouts& layouts = *stage.GetEngine().Services().Resolve<Layouts>();
  stage.GetEngine().RunFrame();
  Text& text = *top.Find("section10")->FindBelow<Text>();
  Text& alone = *top.Find("alone")->GetComponent<Text>();
  int turn = 0;
  const auto lay_out = [&] {
    text.SetText(Format("Aurelan, {0}", turn));
    layouts.Run();
  };
  const auto measure = [&] {
    alone.SetText(Format("Aurelan, {0}", turn));
    alone.MeasureLayout(Axis::Horizontal);
    alone.MeasureLayout(Axis::Vertical);
  };
  Compare(state, lay_out, measure, [&] {
    layouts.BeginFrame();
    ++turn;
  });
}
BENCHMARK(LayOutPage);

}  // namespace
}  // namespace OrvikGames::Tamsic
