/*
 * Measures a list of 50 labels that is given back to a pool and taken out again, against writing
 * new texts and places into rows that stay. Both sides end in the same touch function, so the
 * difference between them is the cost of despawning, spawning and placing in the hierarchy.
 */
#include <vector>

#include "engine/content/assets.h"
#include "engine/scene/template.h"
#include "engine/ui/text.h"
#include "foundation/pools/memory_pool.h"
#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int row_count = 50;

// A list of 50 is cleared and refilled within one frame; against giving 50 rows that are there their new text and
// place.
void RefillPooledList(benchmark::State& state) {
  BenchStage stage("<object name='list'/>");
  Scene& scene = stage.GetScenes().LoadAtOnce("Bench");
  SceneObject& list = *scene.Top().Find("list");
  CustomComponentMemoryPool<Text> pool;
  pool.ConstructIn(scene, scene.GetContainer().Resolve<Assets>()->Get<Template>("widgets/label"),
                   [](const SceneObject& copy) -> Component* { return copy.GetComponent<Text>(); }, {});
  pool.Resize(row_count);

  std::vector<Ref<Text>> rows;
  // Both sides share this one counter, so no row is given the text it had before. Place 3 lies at
  // 3 * -60 = -180.
  auto touch = [turn = 0](Text& row, std::size_t place) mutable {
    row.SetText(ToText(++turn));
    row.Object().Set(&Placement::anchored_position, {0, static_cast<float>(place) * -60});
  };
  const auto refill = [&] {
    for (const Ref<Text>& row : rows) pool.Despawn(row);
    rows.clear();
    while (rows.size() < row_count) {
      Text& row = pool.Spawn();
      row.Object().SetParent(list);
      row.Object().SetSiblingIndex(rows.size());
      // Until the row is pushed, rows.size() is its own place, so push_back has to come last.
      touch(row, rows.size());
      rows.push_back(row);
    }
  };
  const auto touch_all = [&] {
    for (std::size_t i = 0; i < rows.size(); ++i) touch(*rows[i], i);
  };
  // Compare runs the floor first, which would find no rows to touch without this.
  refill();
  // Some microseconds for the whole list.
  Compare(state, refill, touch_all, [] {}, {.aim = 3});
}
BENCHMARK(RefillPooledList);

}  // namespace
}  // namespace OrvikGames::Tamsic
