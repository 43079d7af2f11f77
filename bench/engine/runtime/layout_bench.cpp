#include <array>
#include <string>

#include "engine/scene/scene_object.h"
#include "engine/ui/canvases.h"
#include "engine/ui/text.h"
#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

// Laying out a page of 500 nested elements after one of its texts has changed, against measuring that text alone.
void LayOutPage(benchmark::State& state) {
  constexpr const char* column = R"(
    <object size="900 0"><VerticalLayoutGroup controlWidth="true" controlHeight="true"/>
      <ContentSizeFitter vertical="PreferredSize"/>{0}</object>)";
  std::string page;
  for (int i = 0; i < 50; ++i) {
    std::string rows = i == 25 ? "<label name='changing' text='Now'/>" : "<label text='Other'/>";
    for (int j = 0; j < 8; ++j) rows += Format("<label text='Member {0} of clan {1}'/>", j, i);
    page += Format(column, rows);
  }
  BenchStage stage(Format(column, page));
  Engine& engine = stage.GetEngine();
  Text& text = *stage.GetScenes().LoadAtOnce("Bench").Top().Find("changing")->GetComponent<Text>();
  Canvases& canvases = *engine.Services().Resolve<Canvases>();
  engine.RunFrame();

  const std::array texts = {std::string("A short one"),
                            std::string("One that was written by a player who takes his time, and so takes two lines")};
  std::size_t round = 0;
  const auto lay_out = [&] {
    text.SetText(texts[++round % 2]);
    canvases.LayOut();
  };
  const auto measure = [&] { benchmark::DoNotOptimize(text.HeightOf(texts[round % 2], 900)); };
  // Some ten microseconds, in a frame of thousands.
  Compare(state, lay_out, measure, [] {}, {.aim = 3});
}
BENCHMARK(LayOutPage);

}  // namespace
}  // namespace OrvikGames::Tamsic
