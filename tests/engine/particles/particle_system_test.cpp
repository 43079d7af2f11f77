/*
 * Plays particle systems on a stage and judges them by what is drawn: the number of triangles, or
 * the colour of single pixels. Each stage test builds its object from markup, lets a chosen time
 * pass in one or more frames, and then looks. The expected numbers follow from rate, bursts,
 * lifetime and motion. The last test needs no stage and checks how a start value is read from
 * text.
 */
#include "engine/particles/particle_system.h"

#include <stdexcept>

#include "engine/loop/main_loop.h"
#include "engine/ui/canvas.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

// Plain squares, so that the drawn triangles tell how many fly.
class ParticleSystemTest : public StageTest {
 protected:
  // The fields must close the opening tag themselves, since the format adds only the end tag; that
  // lets a test put bursts inside the element. What is passed as below becomes a child object.
  void Make(std::string_view fields, std::string_view below = "") {
    Show(Format("<object name='system'><ParticleSystem {0}</ParticleSystem>{1}</object>", fields, below));
  }

  ParticleSystem& System() { return The<ParticleSystem>("system"); }
  // A square is drawn as two triangles.
  int Count() { return Client().GetEngine().DrawStatistics().triangles / 2; }
  // Splits the span evenly over the frames, so the same time can pass in one long step or in many
  // short ones.
  int CountAfter(Duration span, int frames = 1) {
    Client().Step(frames, span / frames);
    return Count();
  }
};

TEST_F(ParticleSystemTest, SendsByRateAndInBurstsAfterItsDelayWhateverTheFrames) {
  for (const int frames : {1, 7, 50}) {
    Make(R"(startDelay="0.5" duration="2" rate="10" lifetime="100"><burst time="1" count="30"/><burst count="4"/>)");
    EXPECT_EQ(CountAfter(470ms, frames), 0);
    // The delay has just passed: the burst without a time comes at once, and the rate has not yet
    // reached its first particle.
    EXPECT_EQ(CountAfter(60ms, frames), 4);
    // Just short of a second into the round, the rate has added nine to the four.
    EXPECT_EQ(CountAfter(900ms, frames), 13);
    // The second mark brings the tenth by rate and the burst of thirty: 4 + 10 + 30 = 44.
    EXPECT_EQ(CountAfter(100ms, frames), 44);
    // The next round has no delay.
    EXPECT_EQ(CountAfter(1000ms, frames), 58);
    // The name must be free again before the next pass builds its own system.
    Object("system").Destroy();
  }
}

TEST_F(ParticleSystemTest, ASingleRoundEndsAndThenCostsNothing) {
  Make(R"(playOnShow="false" loop="false" duration="0.4" lifetime="1"><burst count="5"/>)");
  // Taken before the first Play, to show later that a finished system leaves nothing waiting in
  // the loop.
  const std::size_t waiting = Get<MainLoop>().WaitingCount();
  EXPECT_EQ(CountAfter(1s), 0);
  System().Play();
  EXPECT_EQ(CountAfter(100ms), 5);  // in the same frame
  // Playing again during a round starts nothing anew, or there would be ten.
  System().Play();
  EXPECT_EQ(CountAfter(200ms), 5);
  EXPECT_TRUE(System().IsPlaying());
  // At 0.6 s the round of 0.4 s is over, but its particles live for a full second: no longer
  // playing, still alive.
  EXPECT_EQ(CountAfter(300ms), 5);
  EXPECT_FALSE(System().IsPlaying());
  EXPECT_TRUE(System().IsAlive());
  EXPECT_EQ(CountAfter(600ms), 0);
  EXPECT_FALSE(System().IsAlive());
  EXPECT_EQ(Get<MainLoop>().WaitingCount(), waiting);
  const int drawn = Client().GetEngine().DrawStatistics().frames;
  Client().Step(5);
  EXPECT_EQ(Client().GetEngine().DrawStatistics().frames, drawn);

  System().Play();
  EXPECT_EQ(CountAfter(100ms), 5);
}

TEST_F(ParticleSystemTest, RestsOutOfSightUnlessItHasAnEnd) {
  Make(R"(rate="10" lifetime="100">)", R"(<object name="once"><ParticleSystem loop="false" lifetime="1">
      <burst count="5"/></ParticleSystem></object>)");
  // Four by rate and five from the burst of the child.
  EXPECT_EQ(CountAfter(450ms), 9);
  Object("system").SetOutOfSight(true);
  EXPECT_EQ(CountAfter(2s), 0);
  EXPECT_FALSE(The<ParticleSystem>("once").IsAlive());
  Object("system").SetOutOfSight(false);
  // Four from before and one new: the looping system stood still for the two seconds. The child
  // has an end, so it ran on unseen and its five are gone.
  EXPECT_EQ(CountAfter(100ms), 5);
}

TEST_F(ParticleSystemTest, AnEffectOfSeveralIsPlayedStoppedAndClearedAsOne) {
  Make(R"(lifetime="1"><burst count="2"/>)",
       R"(<object name="below"><ParticleSystem lifetime="3" rate="10"/></object>)");
  EXPECT_EQ(CountAfter(550ms), 7);
  System().Stop();
  EXPECT_FALSE(The<ParticleSystem>("below").IsPlaying());
  // The two of the parent have outlived their second; the five of the child last for three, and
  // they keep the whole effect alive.
  EXPECT_EQ(CountAfter(1s), 5);
  EXPECT_TRUE(System().IsAlive());
  System().Clear();
  EXPECT_FALSE(System().IsAlive());
  EXPECT_EQ(CountAfter(20ms), 0);

  System().Emit(3);
  EXPECT_EQ(CountAfter(20ms), 3);
  EXPECT_FALSE(System().IsPlaying());
  Object("system").SetActive(false);
  System().Emit(3);
  System().Play();
  Object("system").SetActive(true);
  // What was emitted while inactive does not show, nor do the three from before; becoming active
  // starts a fresh round with its burst of two.
  EXPECT_EQ(CountAfter(20ms), 2);
}

TEST_F(ParticleSystemTest, AParticleFliesOutwardsAgainstItsDragAndFallsAndDrifts) {
  Make(
      R"(loop="false" lifetime="9" startSize="40" shapeScale="0.01 0" startSpeed="400" drag="2" drift="0 100" gravity="0 -200">
       <burst count="40"/>)");
  Client().Step(1, 980ms);
  // After a second: 400 · (1 - e^-2) / 2 to either side, and 100 - 200 / 2 up; a pixel is four units.
  for (const int x : {135 - 43, 135 + 43}) EXPECT_EQ(Client().PixelAt(x, 240), Pixel::Of(255, 255, 255));
  // A square of 40 units is ten pixels wide, so it reaches five beyond its centre at 43 and leaves
  // 50 dark.
  for (const int x : {135 - 50, 135, 135 + 50}) EXPECT_EQ(Client().PixelAt(x, 240), Pixel::Of(0, 0, 0));
}

TEST_F(ParticleSystemTest, ColoursComeFromTheStartTheAgeTheGroupAndTheMaterial) {
  Make(
      R"(loop="false" startSize="100" lifetime="2" startColour="#FF8000" colours="0: #FFFFFF; 1: #00FFFF"><burst count="1"/>)");
  Client().Step(1, 980ms);
  // Halfway through its life the colour over age is half red with full green and blue; times the
  // start colour 255, 128, 0 that gives 128, 128, 0.
  EXPECT_EQ(Client().PixelAt(135, 240), Pixel::Of(128, 128, 0));
  Object("canvas").AddComponent<CanvasGroup>().SetAlpha(0.5f);
  // A step of no time draws again without ageing the particle, so the change comes from the group
  // alone.
  Client().Step(1, 0s);
  EXPECT_EQ(Client().PixelAt(135, 240), Pixel::Of(64, 64, 0));

  System().Clear();
  System().SetStartColours({{1, 0, 0, 1}, {0, 0, 1, 1}});
  System().SetColours({});
  System().Emit(1);
  Client().Step();
  const Pixel between = Client().PixelAt(135, 240);
  // A mix of red and blue always adds up to 255, which the half transparent group brings to about
  // 128.
  EXPECT_NEAR(between.red + between.blue, 128, 1);
  EXPECT_GT(between.red * between.blue, 0);

  Pixels two_rows(2, 2);
  for (const int x : {0, 1}) {
    two_rows.At(x, 0) = Pixel::Of(255, 255, 255);
    two_rows.At(x, 1) = Pixel::Of(0, 255, 0);
  }
  const auto material = std::make_shared<Material>();
  material->main_texture = std::make_shared<Texture>(two_rows);
  System().SetStartColours({});
  System().SetMaterial(material);
  System().Clear();
  System().Emit(1);
  Client().Step();
  // The square is 25 pixels wide, so ten pixels off its centre lies well within one row of the
  // texture.
  EXPECT_EQ(Client().PixelAt(135, 230), Pixel::Of(0, 128, 0));
  System().SetFlip({0, 1, 0});
  Client().Step(1, 0s);
  EXPECT_EQ(Client().PixelAt(135, 230), Pixel::Of(128, 128, 128));
}

TEST_F(ParticleSystemTest, InTheWorldParticlesStayBehindWhenTheirObjectMoves) {
  for (const bool in_world : {false, true}) {
    Make(Format(R"(startSize="100" lifetime="9" loop="false" inWorld="{0}"><burst count="1"/>)",
                in_world ? "true" : "false"));
    Client().Step();
    Object("system").Set(&Placement::anchored_position, {400, 0});
    Client().Step();
    // The move by 400 units is 100 pixels, from 135 to 235.
    EXPECT_EQ(Client().PixelAt(135, 240).red, in_world ? 255 : 0);
    EXPECT_EQ(Client().PixelAt(235, 240).red, in_world ? 0 : 255);
    Object("system").Destroy();
  }
}

TEST(StartValue, IsAConstantARangeOrACurve) {
  struct {
    const char* text;
    bool is_constant, is_curve;
    float greatest, at;
  } const cases[] = {{"3", true, false, 3, 3}, {"2 6", false, false, 6, 5}, {"0: 2; 1: 6", false, true, 6, 3}};
  for (const auto& [text, is_constant, is_curve, greatest, at] : cases) {
    const auto value = TextForm<StartValue>::Parse(text);
    EXPECT_EQ(value.IsConstant(), is_constant) << text;
    EXPECT_EQ(value.IsCurve(), is_curve) << text;
    EXPECT_EQ(value.Greatest(), greatest) << text;
    // The first argument is the age, which a curve follows: 2 + 4 · 0.25 = 3. The second places
    // the value in a range: 2 + 4 · 0.75 = 5.
    EXPECT_EQ(value.At(0.25f, 0.75f), at) << text;
    EXPECT_EQ(TextForm<StartValue>::ToText(value), text);
  }
  EXPECT_THROW(TextForm<StartValue>::Parse("1 2 3"), std::invalid_argument);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
