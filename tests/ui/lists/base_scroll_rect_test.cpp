/*
 * Nests a vertical scroll view in one that moves freely and checks which of the two answers drags
 * and wheel turns, and what an opening dialog does to a drag. ShowNested builds the pair with
 * settings for the inner view; Moved reads a view's content position, which shows who took the
 * input. A listener beside the inner view notes the start and end of drags in the diary, and the
 * fixture's fake dialogs are what the views are given as their dialog service.
 */
#include "ui/lists/base_scroll_rect.h"

#include "support/fake_dialogs.h"
#include "support/near.h"
#include "support/stage_test.h"
#include "ui/lists/scrolling_listeners.h"

namespace OrvikGames::Tamsic {
namespace {

class Listener final : public Component, public IDragListener {
 public:
  void OnBeginDrag() override { diary_->Note("begin"); }
  void OnEndDrag() override { diary_->Note("end"); }

 private:
  Need<Diary> diary_{this};
};

class BaseScrollRectTest : public StageTest {
 protected:
  BaseScrollRectTest() {
    install_ = [this](Installation& game) {
      game.Components<BaseScrollRect, Listener>();
      game.Single([this]() -> IDialogService* { return &dialogs_; });
    };
  }

  // A column of 1600 units in a view of 800, within one like it.
  void ShowNested(std::string_view settings) {
    // The outer view is unrestricted, so whatever is passed on to it shows as movement in either
    // direction. Its content starts at zero, which the tests rely on.
    Show(Format(R"(<object name="outer" size="600 800"><BaseScrollRect content="page" movement="Unrestricted"/>
                     <object name="page" size="2000 2000">
                       <object name="inner" size="600 800">
                         <BaseScrollRect content="column" horizontal="false" {0}/><Listener/>
                         <object name="column" anchors="0 1 1 1" pivot="0.5 1" size="0 1600"/></object></object></object>)",
                settings));
  }
  Vec2 Moved(std::string_view name) { return The<ScrollView>(name).ContentPosition(); }

  FakeDialogs dialogs_;
};

TEST_F(BaseScrollRectTest, AtAnEndItLeavesToTheViewAroundWhatWouldGoFurther) {
  const struct {
    const char* settings;
    float position;
    Vec2 drag;
    bool moves_outer;
  } cases[] = {
      {"forwardUnusedEventsToContainer='true'", 1, {0, -30}, true},
      {"forwardUnusedEventsToContainer='true'", 1, {0, 30}, false},
      {"forwardUnusedEventsToContainer='true'", 0, {0, 30}, true},
      {"forwardUnusedEventsToContainer='true'", 0, {0, -30}, false},
      {"forwardUnusedEventsToContainer='true'", 0.5, {0, 30}, false},
      {"forwardUnusedEventsToContainer='true'", 0.5, {30, 5}, true},
      {"forwardUnusedEventsToContainer='true'", 1, {-30, -30}, false},
      {"", 1, {0, -30}, false},
  };
  for (const auto& [settings, position, drag, moves_outer] : cases) {
    ShowNested(settings);
    The<ScrollView>("inner").SetNormalisedPosition(Axis::Vertical, position);
    // Read after the position is set, so that only the drag counts as movement.
    const Vec2 before = Moved("inner");
    Client().Drag("inner", drag);
    EXPECT_EQ(Moved("outer") != Vec2(), moves_outer) << position << ", " << drag.y;
    EXPECT_EQ(Moved("inner") != before, !moves_outer) << position << ", " << drag.y;
    Object("canvas").Destroy();
  }
}

TEST_F(BaseScrollRectTest, AWheelGoesOnWithTheViewAroundWhereTheInnerOneEnds) {
  ShowNested("forwardUnusedEventsToContainer='true' movement='Clamped'");
  Client().TurnWheel("inner", -4);
  EXPECT_EQ(Moved("outer"), Vec2());
  // The column can travel 1600 - 800 = 800 units, which eight turns use up; one more then moves
  // the outer view by 100.
  Client().TurnWheel("inner", -4);
  EXPECT_THAT(Moved("inner"), IsNear(Vec2(0, 800)));
  Client().TurnWheel("inner", -1);
  EXPECT_THAT(Moved("outer"), IsNear(Vec2(0, 100)));
}

TEST_F(BaseScrollRectTest, ADialogThatOpensDuringADragEndsIt) {
  ShowNested("");
  Input& input = Get<Input>();
  const Vec2 place = Client().PlaceOf("inner");
  input.PressPointer(place);
  input.MovePointer(place + Vec2{0, 30});
  Client().Step();
  EXPECT_EQ(diary_.Take(), "begin");
  dialogs_.is_visible.OnNext(true);
  // The end is noted as soon as the dialog becomes visible, with no frame in between.
  EXPECT_EQ(diary_.Take(), "end");
  EXPECT_FALSE(The<ScrollView>("inner").IsDragging());
  const Vec2 moved = Moved("inner");
  // The pointer is still down and goes on moving. Neither that nor its release may note a second
  // end.
  input.MovePointer(place + Vec2{0, 60});
  input.ReleasePointer(place + Vec2{0, 60});
  Client().StepFor(1s);
  EXPECT_EQ(diary_.Take(), "");
  // The dialog is still open here: it ends the drag in progress but does not block later drags or
  // the wheel.
  Client().Drag("inner", {0, 30});
  EXPECT_GE(Moved("inner").y, moved.y);
  Client().TurnWheel("inner", -1);
  EXPECT_GT(Moved("inner").y, moved.y);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
