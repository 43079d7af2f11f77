/*
 * Exercises memory pools with plain items, with scene components and with lists of rows bound to
 * models. Spawn makes an item active, and Despawn only queues it: the return itself comes during
 * the frame, between LateUpdate and Layout. The tests therefore note callbacks in a diary, run
 * frames by hand and take the diary's text between steps, so that a check sees only what came
 * since.
 */
#include "foundation/pools/memory_pool.h"

#include "engine/ui/text.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

// Its items are numbers, in the order in which they were made.
class NumberPool final : public CustomMemoryPool<int, std::string> {
 public:
  explicit NumberPool(const PoolSettings& settings = {}) {
    // The factory reads fails at each call, so a test can break a pool that worked before. A null
    // result uses up no number.
    Construct([this] { return fails ? nullptr : std::make_shared<int>(++made_); }, settings);
  }

  Diary diary;
  bool fails = false;

 private:
  void OnCreated(const Shared<int>& item) override { diary.Note(Format("create {0}", *item)); }
  void OnSpawned(const Shared<int>& item) override { diary.Note(Format("spawn {0}", *item)); }
  void OnDespawned(const Shared<int>& item) override { diary.Note(Format("despawn {0}", *item)); }
  void OnDestroyed(const Shared<int>& item) override { diary.Note(Format("destroy {0}", *item)); }
  void Reinitialize(std::string use, int& item) override { diary.Note(Format("{0} is {1}", item, use)); }

  int made_ = 0;
};

class MemoryPoolTest : public testing::Test {
 protected:
  MainLoop loop_;
};

TEST_F(MemoryPoolTest, WarmsUpOneItemAFrameAndCountsThoseThatHadToBeMadeEarlier) {
  std::vector<std::string> log;
  const Subscription listening = Log::Listen([&](const LogMessage& message) { log.push_back(message.text); });
  const std::size_t waiting = loop_.WaitingCount();
  NumberPool pool({.initial_size = 4});
  EXPECT_EQ(pool.NumTotal(), 0);
  pool.Spawn("a");
  pool.Spawn("b");
  EXPECT_EQ(pool.diary.Take(), "create 1, spawn 1, 1 is a, create 2, spawn 2, 2 is b");
  EXPECT_EQ(log.at(1), "CustomMemoryPoolBase::GetInternal: int - Inactive (0) + Active (1) = Total (1)");
  // Warming up aims at a total of 4, not at 4 more: the two items that Spawn made early count, so
  // two frames make 3 and 4 and the third makes nothing.
  for (const auto made : {"create 3", "create 4", ""}) {
    loop_.RunFrame();
    EXPECT_EQ(pool.diary.Take(), made);
  }
  // Once warm, the pool leaves nothing waiting in the loop.
  EXPECT_EQ(loop_.WaitingCount(), waiting);
}

TEST_F(MemoryPoolTest, AQueuedItemIsReusedUntouchedOrReturnsOnceBetweenUpdatesAndLayout) {
  NumberPool pool;
  const auto first = pool.Spawn("a"), second = pool.Spawn("b");
  pool.diary.Take();
  const Subscription update = loop_.On(FramePhase::LateUpdate, [&] {
    // Queued items still count as active, and queueing the first one twice must not return it
    // twice.
    for (const auto& item : {first, first, second}) pool.Despawn(item);
    EXPECT_EQ(pool.NumActive(), 2);
    // Spawn takes the item queued last: item 2 is only reinitialized, without a despawn or spawn
    // callback, while item 1 goes back.
    pool.Spawn("c");
  });
  const Subscription layout = loop_.On(FramePhase::Layout, [&] { pool.diary.Note("layout"); });
  loop_.RunFrame();
  EXPECT_EQ(pool.diary.Take(), "2 is c, despawn 1, layout");
  EXPECT_THAT(pool.InactiveItems(), ElementsAre(first));
}

TEST_F(MemoryPoolTest, AnItemThatReturnsAtOnceLeavesTheQueueAndSoHasOneOwnerAtATime) {
  NumberPool pool;
  const auto item = pool.Spawn("a");
  pool.diary.Take();
  pool.Despawn(item);
  // With true the item returns now and leaves the queue, and the second call finds nothing to do.
  // Were it still queued, the frame would take item 1 away from its new owner.
  pool.QueueDespawn(item, true);
  pool.QueueDespawn(item, true);
  pool.Spawn("b");
  pool.Spawn("c");
  loop_.RunFrame();
  EXPECT_EQ(pool.diary.Take(), "despawn 1, spawn 1, 1 is b, create 2, spawn 2, 2 is c");
}

TEST_F(MemoryPoolTest, GrowsAndShrinksAsItsSettingsSay) {
  NumberPool pool({.max_size = 2, .expand_method = PoolExpandMethod::Double});
  std::vector<Shared<int>> items;
  // With no idle item left, Double adds as many as there are: 1, 2, then 4, whose last idle item
  // serves the fourth spawn, then 8.
  for (const int total : {1, 2, 4, 4, 8}) {
    items.push_back(pool.Spawn(""));
    EXPECT_EQ(pool.NumTotal(), total);
  }
  pool.Clear();
  pool.diary.Take();
  for (const std::size_t i : {0, 1, 2}) pool.Despawn(items[i]);
  loop_.RunFrame();
  // Items go back in the reverse order of queueing. The third spawn got item 4, because the newest
  // idle item is handed out first. With max_size 2, the third return is one idle item too many, so
  // item 1 is destroyed.
  EXPECT_EQ(pool.diary.Take(), "despawn 4, despawn 2, despawn 1, destroy 1");
  // Only two items are idle, so three cannot be removed.
  EXPECT_THROW(pool.ShrinkBy(3), std::invalid_argument);
}

TEST_F(MemoryPoolTest, OneOfFixedSizeRefusesAndAFactoryThatFailsIsNamed) {
  NumberPool fixed({.initial_size = 1, .expand_method = PoolExpandMethod::Disabled});
  loop_.RunFrame();
  // Clearing would change the fixed size, so it is refused, and the item survives for the next
  // spawn.
  EXPECT_THAT(MessageOf<PoolSizeError>([&] { fixed.Clear(); }), HasSubstr("but pool set to fixed size of '1'!"));
  fixed.Spawn("a");
  // The quoted number follows the idle items: 1 before the spawn, 0 now that the item is out.
  EXPECT_THAT(MessageOf<PoolSizeError>([&] { fixed.Spawn("b"); }), HasSubstr("exceeded its fixed size of '0'!"));

  NumberPool broken;
  broken.Validate();
  broken.fails = true;
  EXPECT_THAT(MessageOf<std::runtime_error>([&] { broken.Spawn("a"); }),
              AllOf(HasSubstr("Error during construction of type 'int'"), HasSubstr("returned null value")));
  EXPECT_EQ(broken.NumTotal(), 0);
}

class RowPool final : public CustomComponentMemoryPool<Probe> {
  // The callback has to come before the row is switched off, and the noted text tells whether it
  // did.
  void OnDespawned(Probe& row) override { row.Note(row.Object().IsActive() ? "release" : "release too late"); }
};

class ComponentPoolTest : public StageTest {
 protected:
  ComponentPoolTest() {
    install_ = [](Installation& game) { BindPool<RowPool>(game, "items/Row", {.initial_size = 2}); };
    Write("items/Row.xml", "<label name='row' text='A row'><Probe/></label>");
  }

  RowPool& MakePool() {
    Show("<object name='list'/>");
    // Two rows warm up at one a frame, so three steps are enough.
    Client().Step(3);
    return Get<RowPool>();
  }

  Ref<Probe> AddRow(RowPool& pool) {
    Probe& row = pool.Spawn();
    row.Object().SetParent(Object("list"));
    return row;
  }
};

TEST_F(ComponentPoolTest, RowsSleepUntilTheyAreListedAndGoBackWhereTheyCameFrom) {
  RowPool& pool = MakePool();
  EXPECT_EQ(pool.NumInactive(), 2);
  EXPECT_EQ(diary_.Take(), "");
  const SceneObject* const home = pool.InactiveItems()[0]->Object().Parent();

  const Ref<Probe> row = AddRow(pool);
  Client().Step();
  EXPECT_THAT(Client().Texts(), ElementsAre("A row"));
  EXPECT_EQ(diary_.Take(), "awake row, enable row, start row");

  // While it waits for its return it is still seen, but the list closes up.
  pool.Despawn(row);
  EXPECT_TRUE(row->IsActiveAndEnabled());
  EXPECT_FALSE(row->Object().CountsInLayout());
  // A spawn before the frame's return takes the queued row back, so it is neither disabled nor
  // enabled again and the diary stays empty.
  EXPECT_EQ(AddRow(pool), row);
  EXPECT_TRUE(row->Object().CountsInLayout());
  Client().Step();
  EXPECT_EQ(diary_.Take(), "");

  pool.Despawn(row);
  Client().Step();
  EXPECT_THAT(Client().Texts(), ElementsAre());
  EXPECT_EQ(row->Object().Parent(), home);
  pool.Clear();
  // Release and disable stem from the return. Clear then destroys both idle rows, including the
  // one that was never used.
  EXPECT_EQ(diary_.Take(), "release row, disable row, destroy row, destroy row");
}

TEST_F(ComponentPoolTest, RowsThatWentWithTheirListAreNeverHandedOut) {
  RowPool& pool = MakePool();
  const Ref<Probe> queued = AddRow(pool), listed = AddRow(pool);
  pool.Despawn(queued);
  // Both rows die with their parent, one already queued and one still active. Neither may be
  // handed out or counted afterwards, which leaves only the fresh row in the total.
  Object("list").Destroy();
  pool.Despawn(listed);
  const Ref<Probe> fresh = pool.Spawn();
  Client().Step();
  EXPECT_TRUE(fresh && fresh->IsActiveAndEnabled());
  EXPECT_EQ(pool.NumTotal(), 1);
}

TEST_F(ComponentPoolTest, ATemplateWithoutItsViewIsRefused) {
  Write("items/Row.xml", "<label/>");
  EXPECT_EQ(MessageOf<std::invalid_argument>([&] { Client(); }), "The pool needs a template with a Probe on its root.");
}

struct NameModel {
  std::string name;
};
class NameRow final : public ViewModelOf<NameModel> {
  void OnModelChanged() override { Object().GetComponent<Text>()->SetText(Model()->name); }
};
class NamePool final : public CustomComponentMemoryPool<NameRow> {};

class PooledRowsTest : public StageTest {
 protected:
  PooledRowsTest() {
    install_ = [](Installation& game) {
      game.Components<NameRow>();
      BindPool<NamePool>(game, "items/Name");
    };
    Write("items/Name.xml", "<label><NameRow/></label>");
    Show("<object name='list'/>");
  }

  // Shows one model per name, then steps a frame so that surplus rows return, and gives back the
  // texts on screen.
  std::vector<std::string> Names(const std::vector<std::string>& names) {
    std::vector<Shared<NameModel>> models;
    for (const std::string& name : names) models.push_back(std::make_shared<NameModel>(name));
    rows_.Show(Get<NamePool>(), Object("list"), models);
    Client().Step();
    return Client().Texts();
  }

  PooledRows<NamePool> rows_;
};

TEST_F(PooledRowsTest, AListGrowsShrinksAndOutlivesRowsThatWent) {
  EXPECT_THAT(Names({"a", "b", "c"}), ElementsAre("a", "b", "c"));
  const Ref<NameRow> first = rows_.All()[0];
  EXPECT_THAT(Names({"d", "e"}), ElementsAre("d", "e"));
  EXPECT_EQ(rows_.All()[0], first);
  // This bypasses the pool, so the next Show has to replace the dead row and still keep the order
  // of the names.
  first->Object().Destroy();
  EXPECT_THAT(Names({"f", "g", "h"}), ElementsAre("f", "g", "h"));
  rows_.Clear(Get<NamePool>());
  EXPECT_THAT(Names({}), ElementsAre());
  EXPECT_EQ(Get<NamePool>().NumActive(), 0);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
