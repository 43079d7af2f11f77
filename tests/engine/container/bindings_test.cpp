/*
 * Checks how bindings, once moved into a container, decide which object a request gets: one made
 * once, one made anew, the result of a function, an existing instance or a factory. Most checks
 * compare the identity of the resolved pointers. Contracts and ids select the binding, and the
 * container is built after the bindings are complete.
 */
#include "engine/container/bindings.h"

#include <functional>
#include <stdexcept>
#include <string>

#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

class IConfigProvider {
 public:
  virtual ~IConfigProvider() = default;
  virtual int Weight() const = 0;
};

class IBattleService {
 public:
  virtual ~IBattleService() = default;
  virtual std::string CreateModel() = 0;
};

class BattleService final : public IBattleService, public IConfigProvider {
 public:
  BattleService() { ++made; }
  int Weight() const override { return 50; }
  std::string CreateModel() override { return "model " + std::to_string(++models_); }

  // Shared by all tests in the program, so a test that reads it sets it to 0 first.
  static inline int made = 0;

 private:
  // Counts per object, so the number in a model's text shows how often this one service was asked.
  int models_ = 0;
};

class FtueService final : public IConfigProvider {
 public:
  int Weight() const override { return 100; }
};

TEST(Bindings, MakeASingleOnceAtItsFirstRequest) {
  BattleService::made = 0;
  Bindings bindings;
  bindings.Single<BattleService>();
  Container container(std::move(bindings));
  EXPECT_EQ(BattleService::made, 0);
  EXPECT_EQ(container.Resolve<BattleService>(), container.Resolve<BattleService>());
  EXPECT_EQ(BattleService::made, 1);
}

TEST(Bindings, MakeAnEagerSingleWithTheContainer) {
  BattleService::made = 0;
  Bindings bindings;
  bindings.Single<BattleService>().Eager();
  // Eager is refused for a per-request binding as soon as it is called, before there is a
  // container.
  EXPECT_THROW(bindings.PerRequest<FtueService>().Eager(), std::logic_error);
  Container container(std::move(bindings));
  EXPECT_EQ(BattleService::made, 1);
}

TEST(Bindings, LeadFromSeveralContractsToOneObject) {
  Bindings bindings;
  bindings.Single<BattleService>().As<IBattleService, IConfigProvider>();
  bindings.Single<FtueService>().As<IConfigProvider>().WithId("tutorial");
  Container container(std::move(bindings));

  const auto providers = container.All<IConfigProvider>();
  ASSERT_EQ(providers.size(), 2u);
  // The two contracts are separate bases of one object, so their pointers have to be cast to the
  // same type before they can be compared. All gives the providers in the order of binding,
  // including those with an id.
  EXPECT_EQ(providers[0], std::dynamic_pointer_cast<IConfigProvider>(container.Resolve<IBattleService>()));
  EXPECT_EQ(providers[1], container.Resolve<IConfigProvider>("tutorial"));
  EXPECT_FALSE(container.IsBound<BattleService>()) << "only what As names leads to the object";
}

TEST(Bindings, MakeANewObjectForEachRequest) {
  Bindings bindings;
  bindings.PerRequest<BattleService>().As<IBattleService>();
  Container container(std::move(bindings));
  EXPECT_NE(container.Resolve<IBattleService>(), container.Resolve<IBattleService>());
}

TEST(Bindings, RunAFunctionOnceOrForEachRequest) {
  Bindings bindings;
  bindings.Single<BattleService>().As<IBattleService>();
  bindings.PerRequest(&IBattleService::CreateModel).WithId("each");
  bindings.Single([](IBattleService& battles) { return battles.CreateModel(); }).WithId("once");
  Container container(std::move(bindings));
  // All three functions' calls reach the same single service. "each" runs twice and uses up models
  // 1 and 2; "once" first runs when it is requested, gets model 3 and keeps that result.
  EXPECT_EQ(*container.Resolve<std::string>("each"), "model 1");
  EXPECT_EQ(*container.Resolve<std::string>("each"), "model 2");
  EXPECT_EQ(*container.Resolve<std::string>("once"), "model 3");
  EXPECT_EQ(*container.Resolve<std::string>("once"), "model 3");
}

TEST(Bindings, HandOutInstances) {
  // Handed over as a plain pointer below, which the container does not own. It is declared first
  // so that it outlives the container.
  BattleService battles;
  const auto mapping = std::make_shared<const std::string>("mapping");
  Bindings bindings;
  bindings.Instance(std::string("value")).WithId("value");
  bindings.Instance(mapping).WithId("shared");
  bindings.Instance(&battles).As<IBattleService>();
  Container container(std::move(bindings));
  EXPECT_EQ(*container.Resolve<std::string>("value"), "value");
  EXPECT_EQ(container.Resolve<const std::string>("shared"), mapping);
  EXPECT_EQ(container.Resolve<IBattleService>().get(), &battles);
}

// Two enumerations with the same names and values, to show that the type of an id counts as well
// as its value.
enum class InboxType { Player, Clan };
enum class OtherType { Player, Clan };

TEST(Bindings, AreToldApartByTheirIds) {
  struct Definition {};
  // Two objects of the same type serve as ids by their identity, not by what they contain.
  const auto shop = std::make_shared<Definition>();
  const auto shop_again = std::make_shared<const Definition>();
  const std::vector<BindingId> ids = {{},   "Player",  "Clan", InboxType::Player, InboxType::Clan, OtherType::Clan,
                                      shop, shop_again};

  Bindings bindings;
  // Binds each id to its own index, so two ids taken for the same one would show as a wrong number
  // below.
  for (int i = 0; i < static_cast<int>(ids.size()); ++i) bindings.Instance(i).WithId(ids[i]);
  Container container(std::move(bindings));
  for (int i = 0; i < static_cast<int>(ids.size()); ++i) EXPECT_EQ(*container.Resolve<int>(ids[i]), i);

  // The id is the object itself: a pointer to const still finds the binding made with the pointer
  // to non-const, at index 6.
  EXPECT_EQ(*container.Resolve<int>(Shared<const Definition>(shop)), 6);
  EXPECT_EQ(*container.Resolve<int>(""), 0) << "an empty text is no id";
  EXPECT_EQ(*container.Resolve<int>(Shared<Definition>()), 0) << "nor is a missing object";
  // Text ids are compared with regard to case.
  EXPECT_FALSE(container.IsBound<int>("player"));
}

TEST(Bindings, GiveTheNewestOfSeveral) {
  Bindings bindings;
  bindings.Instance(1);
  bindings.Instance(2);
  Container container(std::move(bindings));
  EXPECT_EQ(*container.Resolve<int>(), 2);
}

class ILogger {
 public:
  virtual ~ILogger() = default;
};
class Logger final : public ILogger {};

struct StoreItemModel : HasNeeds {
  using Factory = std::function<Shared<StoreItemModel>(std::string, int)>;

  // Takes the arguments of the factory's caller; the logger is no parameter, because the container
  // supplies it.
  StoreItemModel(std::string item, int price) : item(std::move(item)), price(price) {}

  std::string item;
  int price;
  Need<ILogger> logger{this};
};

TEST(Bindings, GiveFactoriesThatMixArguments) {
  Bindings bindings;
  bindings.Single<Logger>().As<ILogger>();
  bindings.Factory<StoreItemModel::Factory>();
  // The function promises the contract, and the second type names the class that is made for it.
  bindings.Factory<std::function<Shared<ILogger>()>, Logger>();
  Container container(std::move(bindings));

  const auto model = (*container.Resolve<StoreItemModel::Factory>())("pack", 30);
  EXPECT_EQ(model->item, "pack");
  EXPECT_EQ(model->price, 30);
  EXPECT_EQ(model->logger, container.Resolve<ILogger>().get());

  const auto create_logger = container.Resolve<std::function<Shared<ILogger>()>>();
  // ILogger itself is bound as a single, yet the factory makes a new logger at each call.
  EXPECT_NE((*create_logger)(), (*create_logger)());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
