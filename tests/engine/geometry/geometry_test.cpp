/*
 * Checks the arithmetic beneath the engine with numbers that can be worked out by hand: matrices
 * and poses, projection, rays, number parsing, keyed curves and damped movement. The tests share
 * no state. Where several answers are right, as with the angles of a pose, they compare what the
 * result does to a point instead of its parts.
 */
#include <stdexcept>

#include <gtest/gtest.h>

#include "engine/geometry/curve.h"
#include "engine/geometry/damping.h"
#include "engine/geometry/matrix.h"
#include "engine/geometry/ray.h"
#include "support/near.h"

namespace OrvikGames::Tamsic {
namespace {

TEST(Matrix, ScalesThenTurnsAgainstTheClockThenMoves) {
  // The point is scaled to (2, 3, 4), turned to (-3, 2, 4) and moved to (7, 22, 34); another order
  // of steps would give another point. A scale of 0 flattens an axis, so there is no inverse.
  const Matrix matrix = Matrix::Of({{10, 20, 30}, {0, 0, 90}, {2, 3, 4}});
  EXPECT_THAT(matrix.Point({1, 1, 1}), IsNear(Vec3(7, 22, 34)));
  EXPECT_THAT(matrix.Inverse()->Point({7, 22, 34}), IsNear(Vec3(1, 1, 1)));
  EXPECT_FALSE(Matrix::Of({{}, {}, {1, 0, 1}}).Inverse());
}

TEST(Matrix, GivesAPoseThatMakesItAgain) {
  // Mirrored scales and a turn of 90 degrees about x can be described by more than one pose. That
  // is why the matrices are compared by where they take a point, and not the poses themselves.
  const Pose poses[] = {{{1, 2, 3}, {20, -140, 75}, {2, 0.5f, 3}},
                        {{}, {0, 0, 30}, {-1, 1, 1}},
                        {{}, {10, 20, 30}, {1, -2, 1}},
                        {{}, {90, 40, 25}},
                        {{}, {-90, 40, 25}}};
  for (const Pose& pose : poses) {
    const Matrix matrix = Matrix::Of(pose);
    EXPECT_THAT(Matrix::Of(matrix.ToPose()).Point({3, 5, 7}), IsNear(matrix.Point({3, 5, 7})));
  }
}

TEST(Projection, FindsThePointOfATiltedPlaneAndNothingBehindTheViewer) {
  // The plane's middle lies 10 ahead and the plane is tilted by 60 degrees. Its point at y = -20
  // has the depth 10 - 20 sin 60, about -7.3, which is behind the viewer.
  const Projection view = Projection{Matrix()} * Matrix::Of({{0, 0, 10}, {60, 0, 0}});
  EXPECT_THAT(*view.ToPlane(*view.ToScreen({3, 4, 0})), IsNear(Vec2{3, 4}));
  EXPECT_FALSE(view.ToScreen({0, -20, 0}));
  EXPECT_FALSE(view.ToPlane({0, 5}));  // above the horizon
}

TEST(Matrix, LooksForwardWithItsHeadUp) {
  const std::pair<Vec3, Vec3> cases[] = {{{0, 0, 5}, {0, 0, 0}}, {{3, 0, 0}, {0, 90, 0}}, {{0, -1, 1}, {45, 0, 0}}};
  for (const auto& [forward, rotation] : cases) {
    EXPECT_THAT(Matrix::Looking(forward).ToPose().rotation, IsNear(rotation));
  }
  EXPECT_THAT(Matrix::Looking({0, 0, 1}, {1, 0, 0}).y, IsNear(Vec3(1, 0, 0)));
  // Straight up, the direction and the usual head-up direction coincide, and without any direction
  // there is nothing to turn to. Both must still give a usable forward axis.
  EXPECT_THAT(Matrix::Looking({0, 2, 0}).z, IsNear(Vec3(0, 1, 0)));
  EXPECT_THAT(Matrix::Looking({}).z, IsNear(Vec3(0, 0, 1)));
}

TEST(Ray, MeetsPlanesAndBoxes) {
  const Ray down = {{1, 10, 1}, {0, -1, 0}};
  EXPECT_EQ(Plane().Meet(down), 10);
  // This plane lies at y = 12, above the start at 10, so a plane reports -2 for what is behind. A
  // cuboid reports nothing there, and 0 from inside.
  EXPECT_EQ((Plane{{0, 1, 0}, -12}.Meet(down)), -2);
  EXPECT_FALSE(Plane().Meet({{1, 10, 1}, {1, 0, 0}}));

  const Cuboid cube = Cuboid::Between({0, 0, 0}, {2, 4, 2});
  EXPECT_EQ(cube.Meet(down), 6);
  EXPECT_EQ(cube.Meet({{1, 1, 1}, {0, -1, 0}}), 0);
  EXPECT_FALSE(cube.Meet({{1, -1, 1}, {0, -1, 0}}));
  EXPECT_FALSE(cube.Meet({{3, 10, 1}, {0, -1, 0}}));
  // The centre (1, 2, 1) turns to (-2, 1, 1) and moves by 10 to (8, 1, 1), while the extents swap
  // x and y.
  const Cuboid turned = cube.Through(Matrix::Of({{10, 0, 0}, {0, 0, 90}}));
  EXPECT_THAT(turned.centre, IsNear(Vec3(8, 1, 1)));
  EXPECT_THAT(turned.extents, IsNear(Vec3(2, 1, 1)));
}

TEST(Numbers, ReadVectorsColoursAndBorders) {
  EXPECT_EQ(Numbers::Parse(" -1.5  2e2 ").As<Vec2>(), (Vec2{-1.5f, 200}));
  // Hex 33 is 51 of 255, which is 0.2. Without a fourth pair, alpha is 1.
  EXPECT_EQ(Numbers::Parse("#FF0033").As<Colour>(), (Colour{1, 0, 0.2f, 1}));
  EXPECT_EQ(Numbers::Parse("#00ff0033").As<Colour>(), (Colour{0, 1, 0, 0.2f}));
  EXPECT_EQ(Numbers::Parse("1 2").As<Borders>(), (Borders{1, 2, 1, 2}));
  for (const char* text : {"", "1,2", "1x", "1-2", "nan", "1e99", "1 2 3 4 5", "#FFF", "#GG0000", "#-10000"}) {
    EXPECT_THROW(Numbers::Parse(text), std::invalid_argument) << text;
  }
  // Three numbers parse well; it is the conversion that refuses them, since it needs the exact
  // count.
  EXPECT_THROW(Numbers::Parse("1 2 3").As<Vec2>(), std::invalid_argument);
}

TEST(Keys, PaceTheWayToEachKeyAndStandStillOutside) {
  const Curve curve = TextForm<Curve>::Parse("1: 0; 2: 8; 3: 16 in; 4: 24 out; 5: 32 jump; 6: 40 spring");
  // A word paces the way to its own key. Halfway "in" has covered 0.125 of 8 and gives 9, halfway
  // "out" 0.875 and gives 23. "Jump" keeps 24 until its time has come.
  const std::pair<float, float> cases[] = {{0, 0}, {1.25f, 2}, {2.5f, 9}, {3.5f, 23}, {4.99f, 24}, {5, 32}, {9, 40}};
  for (const auto& [time, value] : cases) EXPECT_FLOAT_EQ(curve.At(time), value) << time;
  EXPECT_GT(curve.At(5.6f), 40);
  EXPECT_EQ(Keys::Parse(curve.keys.ToText()), curve.keys);
  EXPECT_EQ(TextForm<Gradient>::Parse("0: #000000; 1: #FFFFFF00").At(0.5f), (Colour{0.5f, 0.5f, 0.5f, 0.5f}));
}

TEST(Keys, GoOnBeyondTheirEndsAsTold) {
  const Curve curve = TextForm<Curve>::Parse("1: 10; 3: 30");
  struct {
    // The keys span times 1 to 3. Time 3.5 is 0.5 beyond: looping reads it at 1.5 for 15, going
    // back reads it at 2.5 for 25. Time 3 itself still belongs to the end and does not wrap to 10.
    float time, held, looped, back_and_forth;
  } const cases[] = {{2, 20, 20, 20}, {3, 30, 30, 30},    {3.5f, 30, 15, 25},
                     {6, 30, 20, 20}, {0.5f, 10, 25, 15}, {-2.5f, 10, 15, 15}};
  for (const auto& [time, held, looped, back_and_forth] : cases) {
    EXPECT_FLOAT_EQ(curve.At(time), held) << time;
    EXPECT_FLOAT_EQ(curve.At(time, Keys::Ends::Loop), looped) << time;
    EXPECT_FLOAT_EQ(curve.At(time, Keys::Ends::BackAndForth), back_and_forth) << time;
  }
  // A single key spans no time, so there is nothing to divide by when looping.
  EXPECT_EQ(TextForm<Curve>::Parse("1: 10").At(7, Keys::Ends::Loop), 10);
}

TEST(Keys, RefuseWhatCannotBeBlended) {
  // In turn: no time, times that run backwards, unequal counts, an unknown pace, and a colour
  // where a curve needs one number.
  for (const char* text : {"1", "1: 0; 0: 1", "0: 1; 1: 1 2", "0: 1 fast", "0: #FFFFFF"}) {
    EXPECT_THROW(TextForm<Curve>::Parse(text), std::invalid_argument) << text;
  }
}

// Carries the speed from step to step, as DampedStep needs it back, and records the farthest place
// so that a brief overshoot cannot go unnoticed.
struct Motion {
  float place = 0, speed = 0, farthest = 0;

  Motion& GoTo(float to, int steps, float seconds, float greatest_speed = 1e9f) {
    for (int i = 0; i < steps; ++i) {
      place = DampedStep(place, to, speed, 0.2f, seconds / static_cast<float>(steps), greatest_speed);
      farthest = std::max(farthest, place);
    }
    return *this;
  }
};

TEST(DampedStep, ArrivesWithoutPassingTheTargetInStepsOfAnyLength) {
  const Motion fine = Motion().GoTo(100, 60, 0.2f), coarse = Motion().GoTo(100, 3, 0.2f);
  // A critically damped move at the rate 2 / 0.2 covers 1 - 3e^-2 of its way in 0.2 seconds, 59.4
  // of 100. Three steps must land where sixty do.
  EXPECT_NEAR(fine.place, 59.4f, 0.1f);
  EXPECT_NEAR(coarse.place, fine.place, 0.01f);
  EXPECT_NEAR(coarse.speed, fine.speed, 0.1f);
  const Motion flung = Motion{.speed = 9000}.GoTo(100, 60, 2);
  EXPECT_EQ(flung.farthest, 100);
  EXPECT_EQ(flung.speed, 0);
  // At most 30 units are possible in one second at this speed limit; getting up to speed costs
  // some of them.
  EXPECT_NEAR(Motion().GoTo(100, 100, 1, 30).place, 27, 3);
}

TEST(DampedStep, TakesVectorsStraightToTheTarget) {
  Vec2 velocity;
  const Vec2 place = DampedStep(Vec2{0, 0}, Vec2{30, 40}, velocity, 0.2f, 0.1f, 100);
  // 30 to 40 is 0.75. Limiting the speed of each axis by itself would bend the path, so the limit
  // must hold for the whole length.
  EXPECT_FLOAT_EQ(place.x / place.y, 0.75f);
  EXPECT_FLOAT_EQ(velocity.x / velocity.y, 0.75f);
  EXPECT_LT(velocity.Length(), 100);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
