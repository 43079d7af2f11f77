/*
 * Drives pooled lists and grids through scenes built from markup and checks which rows can be
 * seen, where they lie and how many objects were made for them. A test fills entries_ and calls
 * Open or Refresh, which hands the models to EntriesScreen and steps the client once so that the
 * layout can act. Rows are named after their model's id, and Seen, TopOf and paths such as
 * "content/7" rely on those names. Ids run on through next_id_ even when entries_ is cleared, so
 * models of different fillings never share a name within a test.
 */
#include "ui/lists/pooled_list.h"

#include "engine/controls/scroll_view.h"
#include "engine/random/random.h"
#include "engine/reactive/reactive.h"
#include "support/near.h"
#include "support/stage_test.h"
#include "ui/lists/grid_layout_group_optimised.h"
#include "ui/lists/growing_cells.h"
#include "ui/lists/layout_group_pooler.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

struct EntryModel {
  // Heights go from 60 to 340 in steps of 40. As 37 is odd, eight consecutive ids take eight
  // different heights: id 0 gives 60, id 1 gives 60 + 5 * 40 = 260, id 2 gives 140.
  explicit EntryModel(int id) : id(id), height(60 + static_cast<float>(id * 37 % 8) * 40) {}
  // Makes the type polymorphic, so that a NoteModel can be recognised through a pointer to
  // EntryModel.
  virtual ~EntryModel() = default;

  int id;
  float height;
};
struct NoteModel : EntryModel {
  using EntryModel::EntryModel;
};
using Entries = std::vector<Shared<EntryModel>>;

class EntryRow final : public ViewModelOf<EntryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<EntryRow> {};

 private:
  void OnModelChanged() override {
    Object().SetName(ToText(Model()->id));
    // A height of 0 switches the row off, which is how tests hide a model's row.
    Object().SetActive(Model()->height > 0);
    Object().SetSize({100, Model()->height});
  }
};
class NoteRow final : public ViewModelOf<NoteModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<NoteRow> {};

 private:
  // The size is left to the markup of items/Note, so a test changes it by writing that file anew.
  void OnModelChanged() override { Object().SetName(Format("note {0}", Model()->id)); }
};

class EntriesScreen final : public Component {
 public:
  void Show(const Entries& entries) { entries_.Show(Layout(), entries); }
  // Hidden::Include reaches a layout whose object is inactive, which tests need when they fill or
  // scroll a list before switching it on.
  PooledLayout& Layout() const { return *Object().FindBelow<PooledLayout>(Hidden::Include); }

 private:
  MixedList<EntryModel, NoteRow::Pool, EntryRow::Pool> entries_{this};
};

class PooledListTest : public StageTest {
 protected:
  PooledListTest() {
    install_ = [](Installation& game) {
      game.Components<EntriesScreen, EntryRow, GridLayoutGroupOptimised, GrowingCells, LayoutGroupPooler, NoteRow>();
      BindPool<EntryRow::Pool>(game, "items/Entry", {.initial_size = 40});
      BindPool<NoteRow::Pool>(game, "items/Note", {.initial_size = 2});
    };
    Write("items/Entry.xml", "<object><EntryRow/></object>");
    Write("items/Note.xml", "<object size='100 50'><NoteRow/></object>");
  }

  // 1920 units high.
  void Open(std::string_view list, int count) {
    Show(Format("<object name='screen' anchor='fill'><EntriesScreen/>{0}</object>", list));
    // What entries_ already holds stays and is shown too, so a test can fill it first and pass a
    // count of 0.
    Add(entries_.end(), count);
    Refresh();
  }
  void Refresh() {
    Screen().Show(entries_);
    Client().Step();
  }
  // The new models are gathered apart, so place stays valid up to the insert. Afterwards old
  // iterators into entries_ may dangle, and callers take a fresh one for each call.
  void Add(Entries::const_iterator place, int count) {
    Entries added;
    for (int i = 0; i < count; ++i) added.push_back(std::make_shared<EntryModel>(next_id_++));
    entries_.insert(place, added.begin(), added.end());
  }

  EntriesScreen& Screen() { return The<EntriesScreen>("screen"); }
  ScrollView& View() { return The<ScrollView>("list"); }
  // From the lower edge of the view.
  float TopOf(const SceneObject& row) {
    // Max is the upper right corner. Going through world space takes in scrolling and scale; a row
    // flush with the top of a full-height view gives 1920.
    const SceneObject& view = View().Viewport();
    return view.WorldToLocal(row.LocalToWorld(Vec3(row.GetRect().Max()))).y - view.GetRect().min.y;
  }
  float TopOf(int id) { return TopOf(Object(Format("content/{0}", id))); }

  // What can be seen, from the top to the bottom: without holes, and nothing lies on something else.
  std::vector<std::string> Seen(float spacing = 10) {
    std::vector<const SceneObject*> rows;
    for (const SceneObject* const row : Object("content").Children()) {
      const float top = TopOf(*row);
      // A row counts if some part of it lies between 0 and 1920, so this suits only views of the
      // full height.
      if (row->IsActive() && top > 0 && top - row->GetRect().size.y < 1920) rows.push_back(row);
    }
    std::ranges::sort(rows, std::greater(), [this](const SceneObject* row) { return TopOf(*row); });
    std::vector<std::string> names;
    const SceneObject* above = nullptr;
    for (const SceneObject* const row : rows) {
      if (above) {
        // The bottom of one row less the spacing must be the top of the next, so each call also
        // checks the layout. Cells in one line of a grid share their top and would fail here.
        EXPECT_NEAR(TopOf(*above) - above->GetRect().size.y - spacing, TopOf(*row), 0.5);
      }
      above = row;
      names.push_back(row->Name());
    }
    return names;
  }

  static constexpr std::string_view list = "<list name='list' anchor='fill' spacing='10'/>";
  // Backwards puts entry 0 at the bottom, where Seen names it last.
  static constexpr std::string_view chat = "<list name='list' anchor='fill' spacing='10' backwards='true'/>";

  Entries entries_;
  int next_id_ = 0;
};

TEST_F(PooledListTest, AFlingThroughThousandsMakesOnlyTheRowsInSight) {
  Open(list, 10'000);
  int next = 0;
  for (int i = 0; i < 200; ++i) {
    // Set again before each step, so that the fling does not die down.
    View().SetVelocity({0, 30'000});
    Client().Step();
    const std::vector<std::string> seen = Seen();
    // Eight consecutive rows are 1600 high, 1680 with their gaps, so more than eight fit into
    // 1920; six is a loose lower bound.
    ASSERT_GE(seen.size(), 6u);
    for (std::size_t row = 1; row < seen.size(); ++row) EXPECT_EQ(std::stoi(seen[row]), std::stoi(seen[0]) + row);
    EXPECT_GE(std::stoi(seen[0]), next);
    next = std::stoi(seen[0]);
  }
  EXPECT_GT(next, 400);
  EXPECT_LT(Get<EntryRow::Pool>().NumActive(), 20);
  // 0 is the end of the list here; the 3 seconds let it settle there.
  View().SetNormalisedPosition(Axis::Vertical, 0);
  Client().StepFor(3s);
  EXPECT_EQ(Seen().back(), "9999");
}

TEST_F(PooledListTest, RowsOnTheScreenStayInPlaceWhenThoseBeforeThemAreMeasured) {
  Open(list, 1000);
  Screen().Layout().ScrollTo(500);
  Client().Step();
  // The margin of 11 covers a gap of 10 above the row and 1 for rounding.
  EXPECT_NEAR(TopOf(500), 1920, 11);
  for (int i = 0; i < 100; ++i) {
    const int first = std::stoi(Seen()[0]);
    const float top = TopOf(first);
    // Moves towards the beginning, bringing in rows from before 500. The 100 passes cover 5000
    // units, about 24 rows at 210 each with the gap, and whatever their heights, the row in sight
    // must move by just 50.
    View().SetContentPosition(View().ContentPosition() - Vec2{0, 50});
    Client().Step();
    EXPECT_NEAR(TopOf(first), top - 50, 0.5);
  }
}

TEST_F(PooledListTest, ARowThatIsSoughtIsTheFirstInSight) {
  Open(list, 1000);
  // The last id tried is 895, which leaves enough rows below it to let it reach the top.
  for (int id = 7; id < 900; id += 37) {
    Screen().Layout().ScrollTo(id);
    Client().Step();
    EXPECT_NEAR(TopOf(id), 1920, 11);
  }
}

TEST_F(PooledListTest, GrowsAtBothEndsAndShrinksWithoutAJump) {
  for (const auto shape : {list, chat}) {
    entries_.clear();
    Open(shape, 100);
    Screen().Layout().ScrollTo(50);
    Client().Step();
    // Read from the screen because ids differ between the passes: the first uses 0 to 169, so the
    // second starts at 170.
    const int id = std::stoi(Seen()[2]);
    const float top = TopOf(id);
    Add(entries_.end(), 50);
    Refresh();
    EXPECT_NEAR(TopOf(id), top, 0.5);
    Add(entries_.begin(), 20);
    Refresh();
    EXPECT_NEAR(TopOf(id), top, 0.5);
    // Removes 15 of the 20 rows just put in front and the first 10 of the older ones, all of them
    // before the row being watched.
    entries_.erase(entries_.begin() + 5, entries_.begin() + 30);
    Refresh();
    EXPECT_NEAR(TopOf(id), top, 0.5);
    // Called for its check of the gaps alone.
    Seen();
    // Clears the scene, so that the next Open does not meet a second "screen" or "list".
    Object("canvas").Destroy();
  }
}

TEST_F(PooledListTest, WhoeverSeesTheBeginningSeesWhatIsNew) {
  for (const auto shape : {list, chat}) {
    entries_.clear();
    Open(shape, 100);
    Add(entries_.begin(), 1);
    Refresh();
    EXPECT_EQ(shape == list ? Seen().front() : Seen().back(), ToText(entries_[0]->id));
    Object("canvas").Destroy();
  }
}

TEST_F(PooledListTest, RowsThatChangeTheirSizesPushTheOthers) {
  Open(list, 4);
  entries_[1]->height = 500;
  entries_[2]->height = 0;
  // The pointers are the same as before, so the list must read the models again regardless. Row 2
  // may take neither height nor spacing, as Seen accepts a single gap of 10 between 1 and 3.
  Refresh();
  EXPECT_THAT(Seen(), ElementsAre("0", "1", "3"));
  // Changes the object directly, without the model or Show, so the layout must notice by itself.
  // The rows still fit: 300 + 500 + 340 + 2 * 10 = 1160.
  Object("content/0").SetSize({100, 300});
  Client().Step();
  EXPECT_THAT(Seen(), ElementsAre("0", "1", "3"));
}

TEST_F(PooledListTest, EachModelGoesToARowOfItsKindAndKeepsIt) {
  Open(list, 3);
  entries_.insert(entries_.begin() + 1, std::make_shared<NoteModel>(7));
  // Held as an object, not looked up again, to prove that model 2 keeps the very same row while
  // others come and go before it.
  const Ref<SceneObject> last = Object("content/2");
  Refresh();
  EXPECT_THAT(Seen(), ElementsAre("0", "note 7", "1", "2"));
  entries_.erase(entries_.begin());
  Refresh();
  EXPECT_THAT(Seen(), ElementsAre("note 7", "1", "2"));
  EXPECT_EQ(last->Name(), "2");
}

TEST_F(PooledListTest, AsksForMoreOnceForEachModel) {
  Open(list, 100);
  int asked = 0;
  const Subscription asking = Screen().Layout().EndReached().Subscribe([&](Unit) { ++asked; });
  Client().Step(3);
  EXPECT_EQ(asked, 0);
  for (int i = 1; i <= 3; ++i) {
    // An index past the last row (there are 100, 200, then 300) goes to the end. Staying there for
    // five steps may ask just once; the rows added afterwards make the next request possible.
    Screen().Layout().ScrollTo(1000);
    Client().Step(5);
    EXPECT_EQ(asked, i);
    Add(entries_.end(), 100);
    Refresh();
  }
}

TEST_F(PooledListTest, RowsOutliveTheirListAndAListOutlivesItsOwner) {
  Open(list, 100);
  const int made = Get<EntryRow::Pool>().NumTotal();
  Object("list").Destroy();
  // Destroying the list must give its rows back to the pool instead of taking them along.
  EXPECT_EQ(Get<EntryRow::Pool>().NumInactive(), made);
  Object("canvas").Destroy();
  Client().Step();

  // entries_ still holds the first 100 models, so this list is not empty.
  Open(list, 0);
  Screen().Destroy();
  Client().Step(2);
  // Scrolls the layout after the component that owned its MixedList has gone.
  View().SetContentPosition({0, 500});
  Client().Step(2);
}

TEST_F(PooledListTest, AnEmptyListShowsNothingAndOneThatWasHiddenIsUpToDate) {
  Open(list, 0);
  EXPECT_THAT(Seen(), IsEmpty());
  Object("list").SetActive(false);
  Add(entries_.end(), 2);
  Refresh();
  Object("list").SetActive(true);
  Client().Step();
  EXPECT_THAT(Seen(), ElementsAre("0", "1"));
}

TEST_F(PooledListTest, AListThatGetsShortOrOtherwiseFilledIsNeverSeenEmpty) {
  Open(list, 1000);
  Screen().Layout().ScrollTo(900);
  Client().Step();
  // The position near row 900 now lies far beyond the end, so the list has to come back to its
  // last rows.
  entries_.resize(30);
  Refresh();
  EXPECT_EQ(Seen().back(), "29");
  entries_.clear();
  Refresh();
  Add(entries_.end(), 100);
  Refresh();
  // The first 1000 models used ids 0 to 999, so the new filling starts at 1000.
  EXPECT_EQ(Seen().front(), "1000");
}

TEST_F(PooledListTest, WhoeverAsksForMoreMayGetItAtOnce) {
  Open(list, 3);
  const Subscription asking = Screen().Layout().EndReached().Subscribe([&](Unit) {
    // Three rows come to 480 with their gaps, too short for the view, so the end is in sight from
    // the start. Show then runs inside the layout's own notification. Growth stops at 3 + 10 * 5 =
    // 53 entries.
    if (entries_.size() < 50) Add(entries_.begin(), 5);
    Screen().Show(entries_);
  });
  Refresh();
  Client().Step(30);
  EXPECT_THAT(Seen(), SizeIs(testing::Ge(6)));
}

// As a section of a page, it scrolls with what stands above and below.
TEST_F(PooledListTest, CanStandAmongOthersInAPage) {
  Open(
      R"(<scrollView name="list" anchor="fill" content="page"><column name="page" anchors="0 1 1 1" pivot="0.5 1" width="0">
            <object height="500"/><object name="content"><LayoutGroupPooler spacing="10"/></object>
            <object height="700"/></column></scrollView>)",
      1000);
  Client().Step();
  // Row 0 starts below the 500 high object, at 1394 from the lower edge.
  EXPECT_NEAR(TopOf(0), 1920 - 500 - 16 - 10, 1);
  EXPECT_LT(Seen().size(), 20u);
  View().SetNormalisedPosition(Axis::Vertical, 0);
  Client().StepFor(1s);
  EXPECT_EQ(Seen().back(), "999");
  EXPECT_NEAR(TopOf(999) - entries_[999]->height, 700 + 16, 1);
  // Showing the same models again must not move a page that is scrolled to its end.
  Refresh();
  EXPECT_NEAR(TopOf(999) - entries_[999]->height, 700 + 16, 1);
}

TEST_F(PooledListTest, CanGoFromLeftToRight) {
  Write("items/Note.xml", "<object size='300 50'><NoteRow/></object>");
  for (int i = 0; i < 50; ++i) entries_.push_back(std::make_shared<NoteModel>(i));
  Open(R"(<object name="list" size="1000 200"><ScrollView vertical="false"/>
            <LayoutGroupPooler direction="Horizontal" spacing="10"/><object name="content" anchor="tall"/></object>)",
       0);
  const auto left_of = [&](int id) {
    const SceneObject& note = Object(Format("content/note {0}", id));
    // World distances are in pixels of four units each, hence the factor 4 in the checks.
    return note.LocalToWorld(Vec3(note.GetRect().min)).x - Object("list").WorldCorners()[0].x;
  };
  // Notes are 310 apart after 10 at the start: 10 + 2 * 310 = 630. Their height is stretched from
  // 50 to the list's 200.
  EXPECT_NEAR(left_of(2) * 4, 630, 1);
  EXPECT_EQ(Object("content/note 2").GetRect().size, Vec2(300, 200));
  Screen().Layout().ScrollTo(40);
  Client().Step();
  // Note 40 stands at 10 after the scroll, so note 41 is at 10 + 310.
  EXPECT_NEAR(left_of(41) * 4, 320, 1);
}

TEST_F(PooledListTest, AGridFitsItsColumnsToTheWindowAndStaysWhereItWas) {
  Open(
      "<cardGrid name='list' anchor='fill' cellSize='200 300' padding='0 0 0 0' spacing='10 10' spacingLandscape='20 "
      "20'/>",
      1000);
  const auto& grid = static_cast<const GridLayoutGroupOptimised&>(Screen().Layout());
  // Five columns take 5 * 200 + 4 * 10 = 1040 of 1080, leaving 20 on each side. Cell 6 is the
  // second in the second line.
  EXPECT_EQ(grid.ColumnCount(), 5);
  EXPECT_THAT(grid.InsetOf(6), IsNear(Vec2(20 + 210, 310)));
  Screen().Layout().ScrollTo(500);
  Client().Step();
  EXPECT_NEAR(TopOf(500), 1920, 1);
  Client().SetWindowSize({480, 270});
  Client().Step(2);
  // The window is now 1920 / 270 * 480 = 3413 units wide with gaps of 20; 15 columns take 3280 and
  // a 16th would not fit.
  EXPECT_EQ(grid.ColumnCount(), 15);
  EXPECT_EQ(Object("content/500").GetRect().size, Vec2(200, 300));
  EXPECT_NEAR(TopOf(500), 1920, 1);
  // With 15 columns, 500 is no longer first in its line, which runs from 495 to 509.
  EXPECT_NEAR(TopOf(509), TopOf(500), 1);
  EXPECT_LT(Get<EntryRow::Pool>().NumActive(), 15 * 10);

  entries_.resize(2);
  Refresh();
  Client().StepFor(1s);
  // Two cells do not fill a line, so the pair, 2 * 200 + 20 = 420 wide, is centred.
  EXPECT_THAT(grid.InsetOf(0), IsNear(Vec2((1920 / 270.f * 480 - 420) / 2, 0)));
}

TEST_F(PooledListTest, WhatIsLeftForTheLastLineOfAGridCanStandInItsMiddle) {
  Open(
      "<cardGrid name='list' anchor='fill' cellSize='200 300' padding='0 0 0 0' spacing='10 10' "
      "centresLastLine='true'/>",
      7);
  const auto& grid = static_cast<const GridLayoutGroupOptimised&>(Screen().Layout());
  EXPECT_THAT(grid.InsetOf(0), IsNear(Vec2(20, 0)));
  // Cells 5 and 6 are left over; together they are 410 wide and start at 335 instead of 20.
  EXPECT_THAT(grid.InsetOf(5), IsNear(Vec2((1080 - 410) / 2, 310)));
}

TEST_F(PooledListTest, StaysWhereItIsReadHoweverManyRowsComeBeforeItIsDrawn) {
  Open(list, 100);
  Screen().Layout().ScrollTo(50);
  Client().Step();
  const std::string read = Seen()[2];
  for (const bool hidden : {false, true}) {
    Object("screen").SetActive(!hidden);
    for (int i = 0; i < 3; ++i) {
      Add(entries_.begin(), 20);
      Screen().Show(entries_);
      // While visible, three changes pile up before one step; while hidden, each gets a step of
      // its own. The row being read must survive both.
      if (hidden) Client().Step();
    }
    Object("screen").SetActive(true);
    Client().Step();
    EXPECT_EQ(Seen()[2], read);
  }
}

TEST_F(PooledListTest, BeginsWhereItWasSentBeforeItWasEverShown) {
  Show(
      "<object name='screen' anchor='fill'><EntriesScreen/><list name='list' anchor='fill' spacing='10' "
      "active='false'/></object>");
  Add(entries_.end(), 100);
  Screen().Show(entries_);
  Screen().Layout().ScrollTo(50);
  Client().Step(2);
  Object("list").SetActive(true);
  Client().Step(2);
  EXPECT_EQ(Seen()[0], "50");
}

TEST_F(PooledListTest, MakesNoMoreRowsThanItNeedsIfTheFirstOnesHideOrAListenerDestroysIt) {
  Add(entries_.end(), 3000);
  // Rows of height 0 fill no space, so a layout that adds rows until the view is full could run on
  // through the models.
  for (int i = 0; i < 20; ++i) entries_[i]->height = 0;
  Open(list, 0);
  Client().Step(3);
  const auto destroy = [this](ItemRange) { Object("list").Destroy(); };
  const Subscription listener = Screen().Layout().VisibleItemsChanged().Subscribe(destroy);
  Add(entries_.end(), 1);
  Screen().Show(entries_);
  Client().Step();
  EXPECT_LT(Get<EntryRow::Pool>().NumTotal(), 100);
}

TEST_F(PooledListTest, FewCellsGrowUntilThePageIsFull) {
  Open("<cardGrid name='list' cellSize='200 300' padding='0 0 0 0' spacing='10 10'><GrowingCells/></cardGrid>", 0);
  const auto& grid = static_cast<const GridLayoutGroupOptimised&>(Screen().Layout());
  // One cell is doubled, leaving 540 units for 2 columns. Twelve cells in 3 columns make 4 lines,
  // 4 * 300 + 3 * 10 = 1230 high, and are scaled to fill 1920. A hundred overflow the page and
  // keep scale 1.
  const struct {
    int cells;
    float scale;
    int columns;
  } cases[] = {{1, 2, 2}, {12, 1920 / 1230.f, 3}, {100, 1, 5}};
  for (const auto& [cells, scale, columns] : cases) {
    entries_.clear();
    Add(entries_.end(), cells);
    Refresh();
    Client().Step(2);
    EXPECT_NEAR(Object("list").GetPlacement().scale.x, scale, 0.01) << cells;
    EXPECT_EQ(grid.ColumnCount(), columns) << cells;
  }
}

TEST_F(PooledListTest, AGridThatIsFilledAnewInAnotherWindowStaysWhereItWas) {
  Open("<cardGrid name='list' anchor='fill' cellSize='200 300'/>", 1000);
  Screen().Layout().ScrollTo(500);
  Client().Step();
  Client().SetWindowSize({480, 270});
  // Comes before any step in the new window, so the layout meets new width and new models at once.
  Screen().Show(entries_);
  Client().Step(2);
  EXPECT_TRUE(Screen().Layout().VisibleItems().Contains(500));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
