/*
 * Measures the frame in which 500 localised texts change their language, against a frame in which
 * 500 plain texts are set to the same strings. Each group has a canvas of its own that is enabled
 * only for its own frame. The strings of both languages are recorded beforehand, and after each
 * round the two lists swap, so that both sides show the same words.
 */
#include <string>
#include <vector>

#include "engine/localisation/text_tables.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/localise.h"
#include "engine/ui/text.h"
#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int text_count = 500;

std::string Labels(std::string_view name, std::string_view source) {
  std::string labels;
  for (int i = 0; i < text_count; ++i) {
    // Five columns and 100 rows: label 7 is in column 2 of row 1, so x is 2 * 210 - 420 = 0 and y
    // is 18 - 900 = -882.
    const int x = i % 5 * 210 - 420, y = i / 5 * 18 - 900;
    labels += Format(R"(<label x="{0}" y="{1}" width="200" height="18" {2}/>)", x, y, source);
  }
  return Format(R"(<object name="{0}" anchor="fill"><Canvas enabled="false"/>{1}</object>)", name, labels);
}

// The frame in which 500 texts change their language, against one in which the same texts are set as they stand.
void ChangeLanguage(benchmark::State& state) {
  BenchStage stage(Labels("localised", "key='GAME_TITLE'") + Labels("plain", ""));
  const SceneObject& top = stage.GetScenes().LoadAtOnce("Bench").Top();
  const std::vector<Localise*> localised = top.Find("localised")->FindAllBelow<Localise>();
  const std::vector<Text*> plain = top.Find("plain")->FindAllBelow<Text>();

  TextTables& tables = *stage.GetEngine().Services().Resolve<TextTables>();
  const std::vector<std::string_view> keys = tables.Keys();
  // Keys repeat from the start when there are fewer of them than texts.
  for (std::size_t i = 0; i < localised.size(); ++i) localised[i]->SetKey(keys[i % keys.size()]);
  std::vector<std::string> current, next;
  const auto turn = [&] { std::swap(current, next); };

  // Switching the canvas on and off is part of both sides, so it weighs on them alike.
  const auto draw = [&](const char* name, auto change) {
    Canvas& canvas = *top.Find(name)->GetComponent<Canvas>();
    canvas.SetEnabled(true);
    change();
    stage.GetEngine().RunFrame();
    canvas.SetEnabled(false);
  };
  const auto change = [&] {
    draw("localised", [&] { tables.SetLanguage(tables.CurrentLanguage() == "German" ? "English" : "German"); });
  };
  const auto set = [&] {
    draw("plain", [&] {
      for (std::size_t i = 0; i < plain.size(); ++i) plain[i]->SetText(next[i]);
    });
  };
  // Two changes lead through both languages: current receives the texts of the first, next those
  // of the second, which is then the one in use.
  for (std::vector<std::string>* const texts : {&current, &next}) {
    change();
    for (const Localise* const one : localised) texts->push_back(one->Object().GetComponent<Text>()->GetText());
  }
  // After this swap, next holds the language that the coming change switches to. Compare calls
  // turn after each round, which keeps it so.
  turn();
  Compare(state, change, set, turn);
}
BENCHMARK(ChangeLanguage);

}  // namespace
}  // namespace OrvikGames::Tamsic
