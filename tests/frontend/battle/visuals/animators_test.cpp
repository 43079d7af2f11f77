/*
 * Checks small components that move, hide, scroll or delay parts of a battle's visuals. Each test
 * builds a scene from inline markup, with clips or materials written beforehand where it needs
 * them, then lets time run or calls the component and reads the result back from placements,
 * materials or particle systems.
 */
#include "engine/particles/particle_system.h"
#include "engine/space/mesh_renderer.h"
#include "engine/ui/image.h"
#include "frontend/battle/visuals/face_enemy_effect.h"
#include "frontend/battle/visuals/install.h"
#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class SmallAnimatorsTest : public StageTest {
 protected:
  SmallAnimatorsTest() { install_ = InstallBattleVisuals; }
};

TEST_F(SmallAnimatorsTest, AnEffectTurnsRoundForTheEnemysCards) {
  // As on a card, which lies flat.
  Load(R"(<object name="card" position="1 0 2" rotation="90 0 0" scale="0.5">
            <object name="effect" position="0 20">
              <FaceEnemyEffect flipRoot="true" flippedParticleSystems="sparks, embers"/>
              <object name="sparks"><ParticleSystem/></object>
              <object name="embers"><ParticleSystem flip="0.5 1 0"/></object>
            </object>
          </object>)");
  SceneObject& effect = Object("effect");
  auto& facing = The<FaceEnemyEffect>("effect");
  // Taken in world space, because the card above is itself turned and scaled; the local offset of
  // 20 would not show where the effect really lies.
  const Vec3 place = effect.WorldPosition(), ahead = effect.ToWorld().Direction({0, 1, 0});
  facing.SetTeam(false);
  EXPECT_EQ(effect.ToWorld().Direction({0, 1, 0}), ahead);
  facing.SetTeam(true);
  EXPECT_THAT(effect.WorldPosition(), IsNear(place));
  // The effect points the other way without leaving its place, and its depth is mirrored as well.
  EXPECT_THAT(effect.ToWorld().Direction({0, 1, 0}), IsNear(ahead * -1));
  EXPECT_LT(effect.GetPlacement().scale.z, 0);
  // Only y is turned over, as 1 - y: sparks go from 0 to 1, embers from 1 to 0, and the 0.5 in x
  // is kept.
  EXPECT_EQ(The<ParticleSystem>("sparks").Flip(), Vec3(0, 1, 0));
  EXPECT_EQ(The<ParticleSystem>("embers").Flip(), Vec3(0.5f, 0, 0));
}

TEST_F(SmallAnimatorsTest, AClipHidesItsObjectAtItsEnd) {
  // The event reaches the component by the name of the call, halfway through the second that is
  // stepped below.
  Write("clips/vanish.xml", R"(<Clip><event time="0.5" call="HideGameObject"/></Clip>)");
  Show(R"(<object name="effect">
            <HideGameObjectOnAnimEnd/><Animation clip="clips/vanish" playOnShow="true"/>
          </object>)");
  EXPECT_TRUE(Object("effect").IsActive());
  Client().StepFor(1s);
  EXPECT_FALSE(Object("effect").IsActive());
}

TEST_F(SmallAnimatorsTest, TheSignsOfACardCloseUp) {
  Show(R"(<object name="card">
            <object name="a"><EffectSign sign="sign"/><object name="sign"/></object>
            <object name="b"><EffectSign sign="sign"/><object name="sign"/></object>
            <object name="c"><EffectSign sign="sign"/><object name="sign"/></object>
            <object name="d"><EffectSign sign="sign"/><object name="sign"/></object>
          </object>)");
  const auto place = [this](const char* sign) { return Object(sign).LocalPosition().Flat(); };
  const Vec2 first = place("a/sign"), second = place("b/sign"), third = place("c/sign");
  EXPECT_LT(second.y, first.y);
  EXPECT_LT(third.y, second.y);
  // Three signs run down one column, and the fourth begins another to the left.
  EXPECT_LT(place("d/sign").x, first.x);
  // The rest move up by one: b takes the place of a, and d goes back into the first column where c
  // was.
  Object("a").SetActive(false);
  Client().StepFor(1s);
  EXPECT_EQ(place("b/sign"), first);
  EXPECT_EQ(place("d/sign"), third);
}

TEST_F(SmallAnimatorsTest, ATextureRunsOverItsMesh) {
  Write("runs.xml", R"(<Material mainTextureOffset="0.5 0"/>)");
  // The second animator has no mesh and must get through the steps all the same.
  Show(R"(<object name="mesh"><MeshRenderer material="runs"/>
            <MaterialUvOffsetAnimator meshRenderer="." uSpeed="2" vSpeed="-1"/></object>
          <object name="nothing"><MaterialUvOffsetAnimator uSpeed="1"/></object>)");
  const auto offset = [this] { return The<MeshRenderer>("mesh").SharedMaterial()->main_texture_offset; };
  const Vec2 before = offset();
  Client().StepFor(1s);
  // Speeds are per second: 2 and -1 after one second, give or take a step. The offset is not
  // wrapped into 0 to 1, or the difference would vanish.
  EXPECT_NEAR(offset().x - before.x, 2, 0.1);
  EXPECT_NEAR(offset().y - before.y, -1, 0.1);
}

TEST_F(SmallAnimatorsTest, AnArrowIsUncoveredAgainAndAgain) {
  Show(R"(<image name="arrow"><MaskOffset animLength="1"/></image>)");
  const auto covered = [this](Duration after) {
    Client().StepFor(after);
    return The<Image>("arrow").OwnMaterial().Number("_MaskOffset");
  };
  // The readings fit a value that falls from 1 to 0 in each second: about 0.77 at 230 ms, 0.27 at
  // 730 ms, and 0.77 again at 1230 ms.
  EXPECT_NEAR(covered(230ms), 0.75, 0.05);
  EXPECT_NEAR(covered(500ms), 0.25, 0.05);
  EXPECT_NEAR(covered(500ms), 0.75, 0.05);
}

TEST_F(SmallAnimatorsTest, TheFloorBreaksWhereAClipSaysSo) {
  Write("cracks.xml", R"(<object name="cracks" scale="2 2 2"/>)");
  Write("comes.xml", R"(<Clip><event time="0.2" call="MakeCracks"/><event time="0.6" call="DestroySelf"/></Clip>)");
  Load(R"(<object name="floor" position="1 2 3" rotation="90 0 0">
            <object name="warlord" position="4 5">
              <WarlordFloorCracks cracks="cracks"/><SelfDestruct/><Animation clip="comes" playOnShow="true"/>
            </object>
          </object>)");
  // 400 ms lies between the cracks at 0.2 s and the removal at 0.6 s; the second wait passes the
  // latter.
  Client().StepFor(400ms);
  // The cracks belong to the floor, not to the warlord, so they don't go with him. They lie at the
  // floor's origin rather than at his offset, unturned in the world, with the scale of their own
  // file.
  const Pose pose = Object("floor/cracks").ToWorld().ToPose();
  EXPECT_THAT(pose.position, IsNear(Vec3(1, 2, 3)));
  EXPECT_THAT(pose.rotation, IsNear(Vec3()));
  EXPECT_THAT(pose.scale, IsNear(Vec3(2, 2, 2)));
  Client().StepFor(400ms);
  EXPECT_EQ(Object("floor").Find("warlord"), nullptr);
}

TEST_F(SmallAnimatorsTest, ParticlesAreHeldBackUnlessTheirDelayVaries) {
  Load(R"(<object name="effect"><ParticleSystemAdjuster startDelay="0.5"/>
            <object name="sparks"><ParticleSystem startDelay="0.25"/></object>
            <object name="embers" active="false"><ParticleSystem startDelay="0.25 1"/></object>
          </object>)");
  // The fixed delays add up, 0.25 + 0.5 = 0.75, while a delay given as a range keeps its bounds.
  EXPECT_EQ(The<ParticleSystem>("sparks").StartDelay(), StartValue(0.75f));
  EXPECT_EQ(The<ParticleSystem>("embers").StartDelay(), StartValue(0.25f, 1));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
