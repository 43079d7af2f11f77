/*
 * Checks that an event trigger takes the kinds of pointer event that have a subscriber and leaves
 * the others to the objects around it. The scene nests a trigger in a button, in a list that
 * scrolls and has a trigger too, so one gesture can concern several of them. The diary shows who
 * heard what, and in which order.
 */
#include "engine/controls/event_trigger.h"

#include "engine/controls/button.h"
#include "engine/controls/scroll_view.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using Kind = PointerEvent::Kind;

// A row with a tooltip, in a list that scrolls.
class EventTriggerTest : public StageTest {
 protected:
  EventTriggerTest() {
    Show(R"x(<Probe/>
             <image name="list" size="800 800">
               <ScrollView content="rows"/><EventTrigger/>
               <object name="rows" size="800 2000">
                 <button name="row" onClick="Note(click)"><image name="tip"><EventTrigger/></image></button>
               </object>
             </image>)x");
    diary_.Take();
  }

  // The listener lasts as long as the returned subscription, so the caller must keep it. The note
  // is held as a pointer, which suits the string literals passed here.
  Subscription Note(std::string_view object, Kind kind, const char* note) {
    return The<EventTrigger>(object).On(kind).Subscribe([this, note] { diary_.Note(note); });
  }
};

TEST_F(EventTriggerTest, HearsTheKindsThatSomebodySubscribesToAndPassesOnTheOthers) {
  const Subscription down = Note("tip", Kind::Down, "down");
  Subscription up = Note("tip", Kind::Up, "up");
  Client().Click("tip");
  // Nobody subscribed to the click on "tip", so it goes on to the button around it.
  EXPECT_EQ(diary_.Take(), "down, up, click canvas");
  up.Dispose();
  Client().Click("tip");
  EXPECT_EQ(diary_.Take(), "down, click canvas");
}

TEST_F(EventTriggerTest, AListStillScrollsBeneathItAndTellsTheEndOfThat) {
  // The array keeps the three subscriptions alive through the drag.
  const Subscription subscriptions[] = {Note("tip", Kind::Down, "down"), Note("tip", Kind::Up, "up"),
                                        Note("list", Kind::EndDrag, "end of drag")};
  const float start = Object("rows").LocalPosition().y;
  Client().Drag("tip", {0, 60});
  // 60 pixels are 240 units, so more than 100 must remain even if the drag takes a while to begin.
  // The row is not clicked.
  EXPECT_GT(Object("rows").LocalPosition().y, start + 100);
  EXPECT_EQ(diary_.Take(), "down, up, end of drag");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
