#include "foundation/pools/memory_pool.h"

#include "engine/scene/links.h"
#include "engine/scene/template.h"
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
  for (const auto made : {"create 3", "create 4", ""}) {
    loop_.RunFrame();
    EXPECT_EQ(pool.diary.Take(), made);
  }
  EXPECT_EQ(loop_.WaitingCount(), waiting);
}

TEST_F(MemoryPoolTest, AQueuedItemIsReusedUntouchedOrReturnsOnceBetweenUpdatesAndLayout) {
  NumberPool pool;
  const auto first = pool.Spawn("a"), second = pool.Spawn("b");
  pool.diary.Take();
  const Subscription update = loop_.On(FramePhase::LateUpdate, [&] {
    for (const auto& item : {first, first, second}) pool.Despawn(item);
    EXPECT_EQ(pool.NumActive(), 2);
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
  for (const int total : {1, 2, 4, 4, 8}) {
    items.push_back(pool.Spawn(""));
    EXPECT_EQ(pool.NumTotal(), total);
  }
  pool.Clear();
  pool.diary.Take();
  for (const std::size_t i : {0, 1, 2}) pool.Despawn(items[i]);
  loop_.RunFrame();
  EXPECT_EQ(pool.diary.Take(), "despawn 4, despawn 2, despawn 1, destroy 1");
  EXPECT_THROW(pool.ShrinkBy(3), std::invalid_argument);
}

TEST_F(MemoryPoolTest, OneOfFixedSizeRefusesAndAFactoryThatFailsIsNamed) {
  NumberPool fixed({.initial_size = 1, .expand_method = PoolExpandMethod::Disabled});
  loop_.RunFrame();
  EXPECT_THAT(MessageOf<PoolSizeError>([&] { fixed.Clear(); }), HasSubstr("but pool set to fixed size of '1'!"));
  fixed.Spawn("a");
  EXPECT_THAT(MessageOf<PoolSizeError>([&] { fixed.Spawn("b"); }), HasSubstr("exceeded its fixed size of '0'!"));

  NumberPool broken;
  broken.Validate();
  broken.fails = true;
  EXPECT_THAT(MessageOf<std::runtime_error>([&] { broken.Spawn("a"); }),
              AllOf(HasSubstr("Error during construction of type 'int'"), HasSubstr("returned null value")));
  EXPECT_EQ(broken.NumTotal(), 0);
}

class RowPool final : public CustomComponentMemoryPool<Probe> {};

class RowInstaller final : public Component, public IInstaller {
 public:
  static void Describe(Fields<RowInstaller>& fields) { fields("row", &RowInstaller::row_); }
  void InstallBindings(Bindings& bindings) override { BindPool<RowPool>(bindings, row_, {.initial_size = 2}); }

 private:
  Shared<const Template> row_;
};

class ComponentPoolTest : public StageTest {
 protected:
  ComponentPoolTest() {
    install_ = [](Installation& game) { game.Components<RowInstaller>(); };
    Write("items/Row.xml", "<label name='row' text='A row'><Probe/></label>");
  }

  RowPool& MakePool() {
    Show("<RowInstaller row='items/Row'/><object name='list'/>");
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

  pool.Despawn(row);
  EXPECT_EQ(AddRow(pool), row);
  Client().Step();
  EXPECT_EQ(diary_.Take(), "");

  pool.Despawn(row);
  Client().Step();
  EXPECT_THAT(Client().Texts(), ElementsAre());
  EXPECT_EQ(row->Object().Parent(), home);
  pool.Clear();
  EXPECT_EQ(diary_.Take(), "disable row, destroy row, destroy row");
}

TEST_F(ComponentPoolTest, RowsThatWentWithTheirListAreNeverHandedOut) {
  RowPool& pool = MakePool();
  const Ref<Probe> queued = AddRow(pool), listed = AddRow(pool);
  pool.Despawn(queued);
  Object("list").Destroy();
  pool.Despawn(listed);
  const Ref<Probe> fresh = pool.Spawn();
  Client().Step();
  EXPECT_TRUE(fresh && fresh->IsActiveAndEnabled());
  EXPECT_EQ(pool.NumTotal(), 1);
}

TEST_F(ComponentPoolTest, ATemplateWithoutItsViewIsRefusedWithTheScene) {
  EXPECT_EQ(MessageOf<std::invalid_argument>([&] { Show("<RowInstaller row='widgets/label'/>"); }),
            "The pool needs a template with a Probe on its root.");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
