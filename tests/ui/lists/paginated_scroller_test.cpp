/*
 * Shows a carousel of pages and checks where it comes to rest after drags, wheel turns, clicks on
 * dots and direct calls, and while its pages or the window change. ShowCarousel builds it and lets
 * a frame pass; Focused names the page it is on or heading for, Rest waits until movement is over
 * and also checks that this page is centred, and Dots draws the indicators as text. One test
 * places the carousel inside a list inside a strip to see which of them gets each input.
 */
#include "ui/lists/paginated_scroller.h"

#include "engine/ui/image.h"
#include "support/near.h"
#include "support/stage_test.h"
#include "ui/lists/page_strip.h"

namespace OrvikGames::Tamsic {
namespace {

// Pages of 600 units, which are 150 pixels.
class PaginatedScrollerTest : public StageTest {
 protected:
  PaginatedScrollerTest() {
    install_ = [](Installation& game) {
      game.Components<PageIndicatorViewModel, PageStrip, PaginatedScroller>();
      BindPool<PageIndicatorViewModel::Pool>(game, "widgets/pageDot");
    };
  }

  PaginatedScroller& ShowCarousel(std::string_view pages, std::string_view settings = "") {
    Show(Format("<carousel name='carousel' size='600 400' {0}>{1}</carousel>", settings, pages));
    // A frame has to pass before the pages are laid out and the focus and dots can be read.
    Client().Step();
    return Carousel();
  }
  PaginatedScroller& Carousel() { return The<PaginatedScroller>("carousel"); }

  std::string Focused() {
    // With no pages the reference is empty, and the name is then given as "none".
    const Ref<SceneObject> page = Carousel().FocusedChild().Value();
    return page ? page->Name() : "none";
  }
  // Which page has come to rest in the window.
  std::string Rest() {
    Client().StepFor(4s);
    const std::string page = Focused();
    // Without a page there is no object to compare with the window.
    if (page == "none") return page;
    EXPECT_NEAR((Object(page).WorldPosition() - Object("carouselWindow").WorldPosition()).x, 0, 0.1f);
    return page;
  }
  // A sign for each: the focused one's is larger.
  std::string Dots() {
    std::string dots;
    for (const SceneObject* const dot : Object("carouselDots").Children()) {
      // Inactive dots are skipped. The focused one is recognised by a scale of exactly 1, so focus
      // on the first of four reads "Oooo".
      if (dot->IsActive()) dots += dot->Find("pageIcon")->GetPlacement().scale.x == 1 ? 'O' : 'o';
    }
    return dots;
  }
};

constexpr const char* four_pages = "<plate name='a'/><plate name='b'/><plate name='c'/><plate name='d'/>";

TEST_F(PaginatedScrollerTest, ADragEndsOnThePageNearestToWhereItsSpeedLeads) {
  const struct {
    float pixels;
    // A drag of 10 pixels is 40 of 600 units and falls back to b. One of 140 is just short of a
    // page, but its speed carries it past c to d. To the right there is only a, however fast the
    // drag.
    const char* page;
  } cases[] = {{-10, "b"}, {-140, "d"}, {90, "a"}, {140, "a"}};
  for (const auto& [pixels, page] : cases) {
    PaginatedScroller& carousel = ShowCarousel(four_pages, "startingChild='carouselPages/b'");
    EXPECT_EQ(Focused(), "b");
    Client().Drag("carousel", {pixels, 5});
    EXPECT_EQ(Rest(), page) << pixels;
    EXPECT_EQ(carousel.Velocity(), Vec2());
    Object("carousel").Destroy();
    Client().Step();
  }
}

TEST_F(PaginatedScrollerTest, EachPageHasADotThatLeadsThere) {
  const PaginatedScroller& carousel = ShowCarousel(four_pages);
  EXPECT_EQ(Dots(), "Oooo");
  EXPECT_TRUE(carousel.MinPage().Value());
  EXPECT_FALSE(carousel.MaxPage().Value());
  const Vec2 place = Object("carouselDots").Children()[3]->WorldPosition().Flat();
  Client().ClickAt(place);
  // The focus changes with the click, before the page has arrived, so the end is reported at once.
  EXPECT_TRUE(carousel.MaxPage().Value());
  EXPECT_EQ(Rest(), "d");
  EXPECT_EQ(Dots(), "oooO");
  // Losing the focused last page moves the focus to the one before it and takes away a dot.
  Object("d").SetActive(false);
  EXPECT_EQ(Rest(), "c");
  EXPECT_EQ(Dots(), "ooO");
  EXPECT_TRUE(carousel.MaxPage().Value());
}

TEST_F(PaginatedScrollerTest, TheNextPageIsFoundWithoutDots) {
  PaginatedScroller& carousel = ShowCarousel(four_pages, "pageIndicatorLayout=''");
  // On the first page there is nothing before it, and the call changes nothing.
  carousel.ScrollToPrevious();
  EXPECT_EQ(Rest(), "a");
  carousel.ScrollToNext();
  // The second call counts from b, the page on its way, and not from what is still in view;
  // otherwise it would end at b.
  carousel.ScrollToNext();  // before it has come far
  EXPECT_EQ(Rest(), "c");
  carousel.ScrollTo(Object("a"));
  Client().Step();
  // An instant scroll replaces the one still running, and no frame is needed before the focus is
  // read.
  carousel.ScrollTo(Object("d"), /*instant=*/true);
  EXPECT_EQ(Focused(), "d");
  carousel.ScrollToNext();
  EXPECT_EQ(Rest(), "d");
}

TEST_F(PaginatedScrollerTest, TheWheelTurnsOnePageAtATime) {
  ShowCarousel(four_pages);
  // Three partial turns in a row, 0.9 together, make one page and not three.
  for (int i = 0; i < 3; ++i) Client().TurnWheel("carousel", -0.3f);
  EXPECT_EQ(Rest(), "b");
  Client().TurnWheel("carousel", 1);
  EXPECT_EQ(Rest(), "a");
}

TEST_F(PaginatedScrollerTest, ItStaysOnItsPageWhateverHappensAroundIt) {
  ShowCarousel(four_pages, "anchor='wide'");
  Carousel().ScrollTo(Object("c"), /*instant=*/true);
  // The carousel is as wide as the window allows, so its pages change width and the position of c
  // has to be worked out again.
  Client().SetWindowSize({960, 540});
  Client().Step();
  EXPECT_EQ(Object("c").GetRect().size.x, Object("carouselWindow").GetRect().size.x);
  EXPECT_NEAR((Object("c").WorldPosition() - Object("carouselWindow").WorldPosition()).x, 0, 0.1f);
  EXPECT_EQ(Dots(), "ooOo");
  // Removing a page before the focused one shifts its index from 2 to 1; the focus follows the
  // page, not the number.
  Object("a").Destroy();
  Client().Step();
  EXPECT_EQ(Focused(), "c");
  EXPECT_EQ(Dots(), "oOo");
  Carousel().ScrollToNext();
  Client().Step();
  // Switched off in the middle of a scroll, the carousel must still come back on the page it was
  // heading for.
  Object("carousel").SetActive(false);
  Object("carousel").SetActive(true);
  Client().Step();
  EXPECT_EQ(Focused(), "d");
}

TEST_F(PaginatedScrollerTest, AloneAPageHasNoDotAndWithoutAnyThereIsNothingToDo) {
  ShowCarousel("<plate name='a'/>");
  EXPECT_EQ(Dots(), "");
  EXPECT_EQ(Focused(), "a");
  Object("a").Destroy();
  // Neither a drag nor a call may fail when no page is left.
  Client().Drag("carousel", {-50, 0});
  Carousel().ScrollToNext();
  EXPECT_EQ(Rest(), "none");
}

TEST_F(PaginatedScrollerTest, WithinAListInAStripEachGetsItsOwnDrags) {
  Show(Format(
      R"(<object name="strip" size="1000 1200"><ScrollView content="screens" vertical="false" movement="Clamped"/>
                   <object name="screens" size="2000 1200" anchor="left">
                     <scrollView name="list" anchor="left" content="rows"><column name="rows" anchor="top">
                       <carousel name="carousel" size="600 400">{0}</carousel><plate size="600 1600"/>
                     </column></scrollView></object></object>)",
      four_pages));
  const auto moved = [&](std::string_view view) { return The<ScrollView>(view).ContentPosition(); };
  const Vec2 screens = moved("strip"), rows = moved("list");
  // Mostly sideways, so the carousel takes it and the views around it stay where they are.
  Client().Drag("carousel", {-80, 5});
  EXPECT_EQ(Rest(), "b");
  EXPECT_EQ(moved("strip"), screens);
  EXPECT_EQ(moved("list"), rows);
  // Inside a list the wheel belongs to the list: the rows move and the page remains b.
  Client().TurnWheel("carousel", -1);
  EXPECT_NE(moved("list"), rows);
  Client().Drag("carousel", {5, -60});
  EXPECT_EQ(Rest(), "b");
  // No frame passes before the next drag, so the carousel still shows b while d is already its
  // target. The target decides, and the drag goes on to the strip.
  Carousel().ScrollTo(Object("d"));
  Client().Drag("carousel", {-80, 5});
  EXPECT_NE(moved("strip"), screens) << "There is no page beyond the one that is on its way.";
  // The strip is put back so that the last check again starts from its first position.
  The<ScrollView>("strip").StopMovement();
  The<ScrollView>("strip").SetContentPosition(screens);
  EXPECT_EQ(Rest(), "d");
  // A single page leaves nowhere to turn to, so sideways drags go to the strip again.
  for (const char* const page : {"b", "c", "d"}) Object(page).SetActive(false);
  EXPECT_EQ(Rest(), "a");
  Client().Drag("carousel", {-80, 5});
  EXPECT_NE(moved("strip"), screens);
}

TEST_F(PaginatedScrollerTest, NoticesThatOnePageHasTakenThePlaceOfAnother) {
  ShowCarousel("<plate name='a'/><plate name='b'/><plate name='c'/><plate name='d' active='false'/>");
  // One page goes as another comes, so the number of active pages stays at three and a comparison
  // of counts would miss the change. The focus passes from a to b, and the next page is c.
  Object("a").SetActive(false);
  Object("d").SetActive(true);
  Client().Step(3);
  EXPECT_EQ(Focused(), "b");
  Carousel().ScrollToNext();
  EXPECT_EQ(Rest(), "c");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
