/*
 * Measures what it costs to move, scale and tint a thousand particles, beyond the cost of drawing
 * that many pictures. One scene holds a particle system and a StillPictures component with the
 * same sprite, count and base size. Each frame shows one of them and sets the other's alpha to 0.
 */
#include <vector>

#include "engine/scene/component_type.h"
#include "engine/scene/installation.h"
#include "engine/scene/links.h"
#include "engine/scene/stage.h"
#include "engine/ui/graphic.h"
#include "support/bench_stage.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr int count = 1000;
constexpr float size = 24;

// As many pictures of the same size that stand still, ready to be drawn.
class StillPictures final : public Graphic {
 public:
  static void Describe(Fields<StillPictures>& fields) { fields.Inherit<Graphic>()("sprite", &StillPictures::sprite_); }

  void Draw(Painter& painter, Colour) override {
    painter.Quads(sprite_->GetTexture(), corners_, appearance_, {size, size});
  }

 private:
  void OnAwake() override {
    // Lays the pictures out in 25 columns and 40 rows over 1000 by 1800 units, the same area as
    // the particles' box. Picture 26 has its corner at -460, -855. Each one adds four corners in
    // order around its square.
    for (int i = 0; i < count; ++i) {
      const Vec2 corner = {static_cast<float>(i % 25) * 40 - 500, static_cast<float>(i / 25) * 45 - 900};
      for (const Vec2 uv : {Vec2{0, 0}, Vec2{1, 0}, Vec2{1, 1}, Vec2{0, 1}}) {
        corners_.push_back({Vec3(corner + uv * size), uv});
      }
    }
  }

  Shared<const Sprite> sprite_;
  std::vector<Corner> corners_;
};

// A frame in which a thousand particles fly, grow and fade, against one with pictures that are ready.
void FlyingParticles(benchmark::State& state) {
  // The burst comes once and is not repeated, so the comparison holds only while the particles
  // live; hence the long lifetimes. StillPictures is registered in the install step because the
  // scene text refers to it by name.
  BenchStage stage(Format(R"(
      <object name="flying"><ParticleSystem sprite="art/shapes/glow" loop="false" lifetime="90 100" shape="Box"
        shapeScale="1000 1800" startSpeed="1 2" startSize="{1}" sizes="0: 1; 0.5: 1.1; 1: 1"
        colours="0: #FFFFFF; 0.5: #FFF0F0; 1: #FFFFFF00"><burst count="{0}"/></ParticleSystem></object>
      <object name="still"><StillPictures sprite="art/shapes/glow"/></object>)",
                          count, size),
                   {.title = "Bench", .install = [](Installation& game) { game.Components<StillPictures>(); }});
  Engine& engine = stage.GetEngine();
  const SceneObject& top = stage.GetScenes().LoadAtOnce("Bench").Top();
  Graphic& flying = *top.Find("flying")->GetComponent<Graphic>();
  Graphic& still = *top.Find("still")->GetComponent<Graphic>();
  const auto draw = [&](Graphic& shown, Graphic& other) {
    other.SetAlpha(0);
    shown.SetAlpha(1);
    engine.RunFrame();
  };
  // Both sides are drawn a few times first, so that neither pays for its first use while being
  // timed.
  for (int i = 0; i < 5; ++i) draw(flying, still), draw(still, flying);
  Compare(
      state, [&] { draw(flying, still); }, [&] { draw(still, flying); }, [] {});
  state.counters["calls"] = engine.DrawStatistics().calls;
}
BENCHMARK(FlyingParticles);

}  // namespace
}  // namespace OrvikGames::Tamsic
