/*
 * Covers what a container does over its whole life: the errors it reports, bindings that come and
 * go at run time, lookup through a parent, and the order in which it ends its objects. Small types
 * with needs stand for the objects to be made. The later tests write to a shared list when an
 * object is disposed or freed and compare that list after the container's scope has closed, so
 * each of them clears it first.
 */
#include "engine/container/container.h"

#include <functional>
#include <stdexcept>
#include <string>

#include <gmock/gmock.h>

#include "engine/container/bindings.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class IClansService {
 public:
  virtual ~IClansService() = default;
};
class ClansService final : public IClansService {};
enum class ErrorHandlerType { Generic, Dialog };

struct ClanChatService : HasNeeds {
  Need<IClansService, "x"> clans{this};
};
struct ErrorService : HasNeeds {
  Need<IClansService, ErrorHandlerType::Dialog> clans{this};
};
// Bound per request, this would need a new object of its own type without end, so the container
// has to notice the circle.
struct Endless : HasNeeds {
  Need<Endless> another{this};
};
struct Changer : HasNeeds {
  Need<std::string> text{this};
};
struct Options {};
struct ConfigReader : HasNeeds {
  Need<Options> config{this};
};

// All cases run against one container, so a request that fails must leave it fit for the next. An
// id is named by its text, by enumeration type and number, or by the type of the object that
// serves as id.
TEST(Container, SaysWhatIsWrong) {
  struct ScrollTargetDefinition {};
  const struct {
    std::function<void(Container&)> action;
    std::string message;
  } cases[] = {
      {[](Container& c) { c.Create<ClanChatService>(); },
       "ClanChatService needs IClansService 'x', which is not bound."},
      {[](Container& c) { c.Create<ErrorService>(); },
       "ErrorService needs IClansService 'ErrorHandlerType 1', which is not bound."},
      {[](Container& c) { c.Resolve<IClansService>(); }, "IClansService is not bound."},
      {[](Container& c) { c.Resolve<std::string>(std::make_shared<int>()); }, "std::string 'int' is not bound."},
      {[](Container& c) { c.Resolve<Endless>(); },
       "Endless needs Endless, which is made anew for each request and needs itself."},
      {[](Container& c) { c.Create<Changer>(); }, "Changer needs std::string, which is bound as a constant."},
      {[](Container& c) { c.Resolve<Options>(); },
       "ConfigReader needs Options, which is still being made. Let a second function initialise it."},
      {[](Container& c) { c.Resolve<ClansService>(); }, "The function for ClansService returned nothing."},
  };
  Bindings bindings;
  bindings.PerRequest<Endless>();
  bindings.Instance(std::make_shared<const std::string>("mapping"));
  bindings.Single<ConfigReader>();
  // Making Options requires a ConfigReader, which in turn needs the Options that do not exist yet.
  // A single function cannot resolve this circle.
  bindings.Single([](ConfigReader&) { return Options(); });
  bindings.Single([] { return Shared<ClansService>(); });
  Container container(std::move(bindings));
  for (const auto& [action, message] : cases) {
    try {
      action(container);
      ADD_FAILURE() << "no error: " << message;
    } catch (const std::logic_error& error) {
      EXPECT_EQ(error.what(), message);
    }
  }
}

TEST(Container, InitialisesAgainWhatFailed) {
  struct Chat : HasNeeds {
    Need<IClansService> clans{this};
  };
  Bindings bindings;
  bindings.Single<Chat>();
  Container container(std::move(bindings));
  EXPECT_THROW(container.Resolve<Chat>(), std::logic_error);
  // The second request must fail like the first instead of handing out the object whose needs were
  // not found.
  EXPECT_THROW(container.Resolve<Chat>(), std::logic_error);

  const auto clans = std::make_shared<ClansService>();
  const auto binding = container.Bind<IClansService>(clans);
  EXPECT_EQ(container.Resolve<Chat>()->clans, clans.get());
}

struct ScrollTarget {};

TEST(Container, BindsAndUnbindsAtRunTime) {
  const auto definition = std::make_shared<int>();
  // With round brackets this line would declare a function instead of a container.
  Container container{Bindings()};
  ScrollTarget other, first, second;
  const auto bound = [&] { return container.Find<ScrollTarget>(definition).get(); };
  const auto other_binding = container.Bind(&other);

  auto first_binding = container.Bind(&first, definition);
  EXPECT_EQ(bound(), &first);
  auto second_binding = container.Bind(&second, definition);
  EXPECT_EQ(bound(), &second) << "the newest wins";
  // The definition has belonged to the second target since the line above, so disposing the first
  // binding must change nothing.
  first_binding.Dispose();
  EXPECT_EQ(bound(), &second) << "its former owner has no say any more";

  // This replaces the second target. Disposing the binding then leaves the definition without a
  // target, although the second binding was never disposed.
  first_binding = container.Bind(&first, definition);
  first_binding.Dispose();
  EXPECT_EQ(bound(), nullptr) << "who was replaced does not come back";
  EXPECT_EQ(container.Find<ScrollTarget>().get(), &other);
}

TEST(Container, FindsTypesThatAreKnownOnlyAtRunTime) {
  Bindings bindings;
  bindings.Single<ClansService>().As<IClansService>().WithId("x");
  Container container(std::move(bindings));
  // At run time a contract is named by the type of a pointer to it.
  const std::type_index contract = typeid(IClansService*);
  EXPECT_TRUE(container.IsBound(contract, "x"));
  EXPECT_EQ(container.Find(contract, "x"), container.Resolve<IClansService>("x"));
  EXPECT_EQ(container.Find(contract), nullptr);
}

// Requests go from the scene up to the app, not down. The app's Screen finds no text even when the
// scene asks for it, because it is made where it is bound. The scene's own 3 hides the app's 1,
// while All lists 3, 1 and 2.
TEST(Container, AnswersForItsChildrenButNeverSeesThem) {
  struct Screen : HasNeeds {
    OptionalNeed<std::string> text{this};
  };
  Bindings app_bindings;
  app_bindings.Single<Screen>().WithId("app");
  app_bindings.Instance(1);
  app_bindings.Instance(2).WithId("two");
  Container app(std::move(app_bindings));

  Bindings scene_bindings;
  scene_bindings.Single<Screen>();
  scene_bindings.Instance(std::string("scene"));
  scene_bindings.Instance(3);
  Container scene(app, std::move(scene_bindings));

  EXPECT_EQ(*scene.Resolve<Screen>()->text, "scene");
  EXPECT_EQ(scene.Resolve<Screen>("app")->text, nullptr);
  EXPECT_EQ(scene.Resolve<Screen>("app"), app.Resolve<Screen>("app"));
  EXPECT_EQ(*scene.Resolve<int>(), 3);
  EXPECT_EQ(*scene.Resolve<int>("two"), 2);
  EXPECT_EQ(scene.All<int>().size(), 3u);
  EXPECT_EQ(*app.Resolve<int>(), 1);
  EXPECT_EQ(scene.Resolve<Container>().get(), &scene);
}

// Ends of objects, in order.
std::vector<std::string> endings;

// The letter marks the entries: Recorder<'A'> writes "dispose A" and then "free A".
template <char name>
struct Recorder : IDisposable {
  ~Recorder() override { endings.push_back(std::string("free ") + name); }
  void Dispose() override { endings.push_back(std::string("dispose ") + name); }
};
struct Api final : Recorder<'A'> {};
struct Repository final : Recorder<'R'>, HasNeeds {
  Need<Api> api{this};
};
struct Screen final : Recorder<'S'>, HasNeeds {
  Need<Repository> repository{this};
  Need<Api> api{this};
};

// Screen needs Repository and Api, and Repository needs Api, so they end in the order S, R, A. All
// are disposed before the first is freed, which lets Dispose still use what the object needs.
// Bound under two contracts, the screen is nevertheless disposed once.
TEST(Container, EndsUsersBeforeWhatTheyNeed) {
  endings.clear();
  {
    Bindings bindings;
    bindings.Single<Screen>().As<Screen, IDisposable>();
    bindings.Single<Repository>();
    bindings.Single<Api>();
    Container container(std::move(bindings));
    container.Resolve<Screen>();
    container.All<IDisposable>();
  }
  EXPECT_THAT(endings, ElementsAre("dispose S", "dispose R", "dispose A", "free S", "free R", "free A"));
}

TEST(Container, DisposesOnlyThoseInstancesThatWereHandedOverForIt) {
  // Both instances live outside the container's block, so they are freed after the check and add
  // no entries to it.
  Api lent;
  Repository handed_over;
  endings.clear();
  {
    Bindings bindings;
    bindings.Instance(&lent);
    bindings.Instance(&handed_over).As<IDisposable>();
    Container container(std::move(bindings));
  }
  EXPECT_THAT(endings, ElementsAre("dispose R"));
}

TEST(Container, EndsEverythingWhenItCannotBeBuilt) {
  endings.clear();
  Bindings bindings;
  // Made before the next binding fails, so the constructor that throws has an object to dispose
  // and free.
  bindings.Single<Api>().Eager();
  bindings.Single<ClanChatService>().Eager();
  EXPECT_THROW(Container(std::move(bindings)), std::logic_error);
  EXPECT_THAT(endings, ElementsAre("dispose A", "free A"));
}

// Asks for others to the very end.
struct Clinging : HasNeeds {
  ~Clinging() { EXPECT_EQ(container->Find<Api>(), nullptr); }
  Need<Container> container{this};
};
struct Late final : IDisposable, HasNeeds {
  // Nothing has asked for Api before, so it is first made here, while the container is already
  // ending.
  void Dispose() override { container->Resolve<Api>(); }
  Need<Container> container{this};
};

TEST(Container, LeavesNothingBehindWhenObjectsAskForOthersAtTheEnd) {
  endings.clear();
  Subscription binding;
  {
    Bindings bindings;
    bindings.Single<Api>();
    bindings.Single<Clinging>().Eager();
    bindings.Single<Late>().Eager();
    Container container(std::move(bindings));
    binding = container.Bind(std::make_shared<Repository>());
  }
  // The Api made so late is still disposed and freed, and Clinging then finds none instead of
  // making another. The repository was not bound as IDisposable, so it is only freed.
  EXPECT_THAT(endings, ElementsAre("dispose A", "free A", "free R"));
  // The subscription outlives its container, and disposing it then must do no harm.
  binding.Dispose();
}

}  // namespace
}  // namespace OrvikGames::Tamsic
