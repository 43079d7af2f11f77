/*
 * Checks which object a pointer position hits and where its events go. HitAt is asked about the
 * middle of the window: a canvas image that takes the pointer comes first, then the collider
 * nearest to the camera. Handle writes the presses, drags and releases that reach it into the
 * diary, so that a gesture sent through Input can be followed while a collider is switched off.
 */
#include "engine/space/collider.h"

#include "engine/ui/camera.h"
#include "engine/ui/image.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

struct Handle final : Probe, IPointerHandler {
  bool Handles(PointerEvent::Kind kind) const override { return kind != PointerEvent::Kind::Wheel; }
  void OnPointer(const PointerEvent& event) override {
    if (event.kind == PointerEvent::Kind::Down) Note("down");
    if (event.kind == PointerEvent::Kind::Drag) Note("drag");
    if (event.kind == PointerEvent::Kind::Up) Note("up");
  }
};

class ColliderTest : public StageTest {
 protected:
  ColliderTest() {
    install_ = [](Installation& game) { game.Components<Handle>(); };
  }
  std::string HitInTheMiddle() {
    const SceneObject* const hit = Get<Input>().HitAt({135, 240});
    return hit ? hit->Name() : "";
  }
};

TEST_F(ColliderTest, TheNearestIsHitWhereNoCanvasTakesThePointer) {
  Load(R"(<object name="camera" position="0 8 0" rotation="90 0 0"><Camera seesWorld="true"/></object>
          <object name="high" position="0 2 0" size="1 1" rotation="90 0 0"><Collider/></object>
          <object name="box"><Collider size="3 2 3"/></object>
          <canvas name="canvas"><image name="veil" kind="Solid"/></canvas>)");
  Client().Step();
  EXPECT_EQ(HitInTheMiddle(), "veil");
  The<Image>("veil").SetTakesPointer(false);
  EXPECT_EQ(HitInTheMiddle(), "high");
  The<Collider>("high").SetEnabled(false);
  EXPECT_EQ(HitInTheMiddle(), "box");
  The<Collider>("high").SetEnabled(true);
  // Hits follow the moved object without a step in between. At 1.5 the top of the box, 2 high, is
  // at 2.5 and so above high at 2; moved to x = 2 it spans 0.5 to 3.5 and misses the middle.
  Object("box").SetWorldPosition({0, 1.5f, 0});
  EXPECT_EQ(HitInTheMiddle(), "box");
  Object("box").SetWorldPosition({2, 1.5f, 0});
  EXPECT_EQ(HitInTheMiddle(), "high");
  The<Camera>("camera").SetEnabled(false);
  EXPECT_EQ(HitInTheMiddle(), "");
}

TEST_F(ColliderTest, APressKeepsItsDragAndItsReleaseWhenItsColliderIsSwitchedOff) {
  Load(R"(<object name="camera" position="0 0 -5"><Camera seesWorld="true"/></object>
          <object name="card" size="2 2"><Collider/><Handle/></object>
          <object name="slot" position="0 0 1" size="4 4"><Collider/></object>)");
  Client().Step();
  diary_.Take();
  Get<Input>().PressPointer({135, 240});
  Client().Step();
  // The middle now hits slot, yet the drag and the release still go to card, because the press
  // went there.
  The<Collider>("card").SetEnabled(false);
  Get<Input>().MovePointer({160, 240});
  Client().Step();
  EXPECT_EQ(HitInTheMiddle(), "slot");
  Get<Input>().ReleasePointer({160, 240});
  Client().Step();
  EXPECT_EQ(diary_.Take(), "down card, drag card, up card");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
