/*
 * Draws battle lines on a stage with one camera and one line, then reads the outcome from the
 * points of the ribbon, from the _UVDriver number of its material and from a diary of the signals
 * that a draw hands back. Notes in the diary carry the fixture's own clock, which moves along with
 * the client in Pass, so a timed line has to be run through Pass. Watch sets the clock to zero and
 * belongs right after the draw.
 */
#include <cmath>

#include "engine/content/assets.h"
#include "engine/space/ribbon.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "frontend/battle/visuals/install.h"
#include "frontend/battle/visuals/line_effect_definition.h"
#include "frontend/battle/visuals/trait_visual_line.h"
#include "support/log_book.h"
#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class LinesTest : public StageTest {
 protected:
  LinesTest() {
    install_ = [this](Installation& game) {
      InstallBattleVisuals(game);
      InstallBattleVisualPools(game);
      game.Instance<IGameLogger*>(&log_);
    };
    // Half a second until the last particle is gone.
    Write("battle/flash.xml", R"(<object name="flash"><LinePointEffect effectsParticles="., late"/>
      <ParticleSystem playOnShow="false" loop="false" duration="0.1" lifetime="0.1 0.3"><burst count="1"/></ParticleSystem>
      <object name="late"><ParticleSystem playOnShow="false" loop="false" duration="0.25" lifetime="0: 1; 1: 2"/></object>
    </object>)");
    Load(R"(<object name="camera" position="0 10 0" rotation="90 0 0"><Camera seesWorld="true"/></object>
            <include file="battle/line" name="line"/>)");
    Client().Step();
  }

  Shared<const Template> Flash() { return Get<Assets>().Get<Template>("battle/flash"); }
  static Shared<LineEffectDefinition> Make() { return std::make_shared<LineEffectDefinition>(); }
  TraitVisualLine& Line() { return The<TraitVisualLine>("line"); }
  Ribbon& Band() { return The<Ribbon>("line/lineRenderer"); }
  float Drive() { return Band().SharedMaterial()->Number("_UVDriver"); }

  const std::vector<Vec3>& PointsOf(const Shared<LineEffectDefinition>& line, Vec3 start, Vec3 end) {
    Line().DrawLine(start, end, line);
    return Band().Points();
  }
  // A signal that the line does not offer leaves no note. Times are rounded to tenths, so 0.26 is
  // noted as 0.3. The subscription hangs on the fixture's own line, even when a pooled line gave
  // the signal.
  void Listen(const char* name, const std::optional<Observable<Unit>>& signal) {
    if (!signal) return;
    signal->Subscribe([=, this] { diary_.Note(Format("{0} {1}", name, std::round(seconds_ * 10) / 10)); })
        .AddTo(Line().Lifetime());
  }
  void Watch(const TraitVisualLine::TraitLineObservables& signals) {
    seconds_ = 0;
    Listen("start", signals.on_start_vfx);
    Listen("end", signals.on_end_vfx);
    Listen("complete", signals.on_line_complete);
  }
  void Pass(double seconds) {
    // The 0.01 is half a step and absorbs rounding errors in the sum. Pass(0.5) from zero stops
    // after 25 steps; with a limit of exactly 0.5, a sum just below it would bring a 26th.
    for (const double until = seconds_ + seconds - 0.01; seconds_ < until;) {
      seconds_ += 0.02;
      Client().Step();
    }
  }

  LogBook log_;
  double seconds_ = 0;
};

TEST_F(LinesTest, AStraightLineWavesInWholeWavesBetweenItsEnds) {
  const auto line = Make();
  // The points lie a fifth of the way apart, at 0, 2, 4 and 6 in x, and the last one goes to the
  // end at 10 instead of to 8.
  EXPECT_THAT(PointsOf(line, {0, 0, 0}, {10, 5, 0}),
              ElementsAre(IsNear(Vec3(0, 0, 0)), IsNear(Vec3(2, 1, 0)), IsNear(Vec3(4, 2, 0)), IsNear(Vec3(6, 3, 0)),
                          IsNear(Vec3(10, 5, 0))));
  line->line_wave = {Keys::Parse("0: 0; 0.5: 1; 1: 0")};
  line->line_fidelity = 8;
  line->wave_amplitude = {2, 2};
  // The frequency is rounded to whole waves, halves to the even number: 2.5 gives 2 waves and 3.5
  // gives 4.
  for (const auto& [frequency, waves] : {std::pair(2.5f, 2), {3.5f, 4}}) {
    line->wave_frequency = {frequency, frequency};
    const std::vector<Vec3> points = PointsOf(line, {0, 0, 0}, {0, 0, 8});
    for (int i = 0; i < 7; ++i) {
      // The place within the current wave. With 2 waves, point 1 is at 0.25, where the curve gives
      // 0.5 and the amplitude makes it 1; point 2 is at the crest of 2.
      const float place = std::fmod(static_cast<float>(i * waves) / 8, 1.f);
      EXPECT_THAT(points[i], IsNear(Vec3(2 * (1 - std::abs(place * 2 - 1)), 0, static_cast<float>(i)))) << waves << i;
    }
    EXPECT_EQ(points.back(), Vec3(0, 0, 8));
  }
}

TEST_F(LinesTest, AnArcBendsAwayFromTheMiddleOfTheScreenOnTheWayUp) {
  const auto line = Make();
  line->is_arc = line->use_smart_pivot = true;
  line->random_offset = 0.5f;
  // The camera looks straight down at the origin, so the lines run on either side of the middle.
  // Multiplying x by the side lets one pair of limits serve both.
  for (const float side : {-1.f, 1.f}) {
    const std::vector<Vec3> points = PointsOf(line, {side, 0, -1}, {side, 0, 1});
    EXPECT_THAT(points[3], IsNear(Vec3(points[1].x, 0, -points[1].z)));
    EXPECT_GT(points[2].x * side, 1.2f);
    EXPECT_LT(points[2].x * side, 1.5f);
  }
  // Without that, it goes around the middle between its ends.
  line->use_smart_pivot = false;
  for (const Vec3 point : PointsOf(line, {-1, 0, 0}, {1, 0, 0})) EXPECT_NEAR(point.Length(), 1, 0.01f);
}

TEST_F(LinesTest, WhatCannotBeDividedIsAShortStraightLine) {
  for (const bool is_arc : {false, true}) {
    const auto line = Make();
    line->is_arc = line->use_smart_pivot = is_arc;
    line->line_wave = {Keys::Parse("0: 1; 1: 1")};
    for (const Vec3 point : PointsOf(line, {1, 2, 3}, {1, 2, 3})) EXPECT_EQ(point, Vec3(1, 2, 3));
    line->line_fidelity = 0;
    line->animation_timing = 0;
    EXPECT_THAT(PointsOf(line, {1, 2, 3}, {4, 5, 6}), ElementsAre(Vec3(1, 2, 3), Vec3(4, 5, 6)));
    EXPECT_EQ(Drive(), 1);
  }
}

TEST_F(LinesTest, TheEffectsAtItsEndsTakeTheirTimeFromTheLine) {
  // Line and effects share one second. An end effect lasts half a second, so it starts at 0.5 and
  // the line is cut to that time, half done at 0.25. Started at 0.3 by a delay of -0.7, it is over
  // at 0.8 and the line keeps its full second. A start delay of -0.2 holds the line back instead:
  // it runs from 0.2 to 1, with its middle at 0.6.
  const struct {
    bool has_start, has_end;
    float start_delay, end_delay;
    const char* signals;
    float half;  // when all of the line is seen
  } cases[] = {
      {false, false, 0, 0, "complete 1", 0.5f},
      {true, false, -0.2f, 0, "start 0, complete 1", 0.6f},
      {true, false, 0.3f, 0, "start 0.3, complete 1", 0.5f},
      {false, true, 0, 0, "end 0.5, complete 1", 0.25f},
      {false, true, 0, -0.7f, "end 0.3, complete 1", 0.5f},
      {false, false, 0, -0.3f, "end 0.7, complete 1", 0.5f},
  };
  for (const auto& [has_start, has_end, start_delay, end_delay, signals, half] : cases) {
    const auto line = Make();
    if (has_start) line->start_effect = Flash();
    if (has_end) line->end_effect = Flash();
    line->start_effect_delay = start_delay;
    line->end_effect_delay = end_delay;
    Watch(Line().DrawLine({}, {1, 0, 0}, line));
    EXPECT_EQ(Drive(), 0) << signals;
    Pass(half);
    EXPECT_NEAR(Drive(), 0.5f, 0.05f) << signals;
    Pass(1.1 - half);
    EXPECT_EQ(diary_.Take(), signals);
    EXPECT_FALSE(Band().Object().IsActive());
  }
}

TEST_F(LinesTest, WithoutTimeForTheLineOnlyItsEffectsAreSeen) {
  const auto line = Make();
  line->name = "lines/short";
  line->end_effect = Flash();
  line->animation_timing = 0.2f;
  Watch(Line().DrawLine({}, {1, 0, 0}, line));
  EXPECT_THAT(log_.Take(), ElementsAre("TraitVisualLine: lines/short start and end vfx are longer than the total time, "
                                       "no time for line render"));
  EXPECT_FALSE(Band().Object().IsActive());
  // The effect needs more than the 0.2 seconds given, so it starts at once and its own length sets
  // the end.
  Pass(0.6);
  EXPECT_EQ(diary_.Take(), "end 0, complete 0.5");
}

TEST_F(LinesTest, AnEffectRidesAlongAndACancelledLineLeavesNothingAndNobodyWaiting) {
  const auto line = Make();
  line->follow_effect = line->end_effect = Flash();
  line->end_effect_delay = -0.5f;
  Watch(Line().DrawLine({}, {10, 0, 0}, line));
  const Ref<SceneObject> rider = Line().Object().Children().back();
  Pass(0.26);
  EXPECT_NEAR(rider->WorldPosition().x, 5.2f, 0.5f);
  EXPECT_EQ(diary_.Take(), "");
  // Cancelling fires the outstanding signals at once; the last check shows that they do not come a
  // second time.
  Line().CancelLine();
  EXPECT_EQ(diary_.Take(), "end 0.3, complete 0.3");
  EXPECT_FALSE(rider);
  EXPECT_EQ(Line().Object().Children().size(), 1);
  Pass(1);
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(LinesTest, ThePoolTakesALineBackWhenItIsOverAndTellsWhenItArrives) {
  TraitVisualLine::Pool& pool = Get<TraitVisualLine::Pool>();
  Client().Step(3);
  EXPECT_EQ(pool.NumInactive(), 3);
  const auto line = Make();
  line->end_effect = Flash();
  // With an end effect the signal comes when that effect starts, at 0.5, but the line stays out
  // until it is complete at 1. Hence none is back at 0.6.
  for (int i = 0; i < 3; ++i) Listen("arrived", pool.DrawLine({}, {1, 0, 0}, line));
  EXPECT_EQ(pool.NumInactive(), 0);
  Pass(0.6);
  EXPECT_EQ(diary_.Take(), "arrived 0.5, arrived 0.5, arrived 0.5");
  EXPECT_EQ(pool.NumInactive(), 0);
  Pass(0.5);
  EXPECT_EQ(pool.NumInactive(), 3);
  line->end_effect = nullptr;
  seconds_ = 0;
  Listen("over", pool.DrawLine({}, {1, 0, 0}, line));
  Pass(1.1);
  EXPECT_EQ(diary_.Take(), "over 1");
  // It may also go with its scene.
  pool.DrawLine({}, {1, 0, 0}, line);
}

TEST_F(LinesTest, WhatLiesOnTheInterfaceStandsForThePointOfTheTableBehindIt) {
  Load(R"(<object name="eye" position="0 10 0" rotation="90 0 0"><Camera seesWorld="true"/></object>
          <object name="card" position="1 2 3"/><object name="figure" pivot="0 0" position="1 2 3" size="2 4"/><canvas><object name="counter" position="200 300"/></canvas>)");
  Client().Step();
  const Camera& eye = The<Camera>("eye");
  EXPECT_EQ(TraitVisualLine::GetPosition(Object("card"), false, eye), Vec3(1, 2, 3));
  // The middle of the object counts, not its pivot: from a corner at (1, 2, 3), a size of 2 by 4
  // leads to (2, 4, 3).
  EXPECT_EQ(TraitVisualLine::GetPosition(Object("figure"), false, eye), Vec3(2, 4, 3));
  const Vec3 point = TraitVisualLine::GetPosition(Object("counter"), true, eye);
  EXPECT_NEAR(point.y, 0, 1e-4f);
  EXPECT_THAT(*eye.WorldToScreen(point), IsNear(Client().PlaceOf("counter")));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
