#include <functional>
#include <map>
#include <string>

#include <gmock/gmock.h>

#include "engine/container/bindings.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

struct Service {
  std::string name;
};
enum class Kind { Generic, Dialog };

TEST(Injection, GivesEachFormOfParameterWhatItNames) {
  struct Screen {
    void Initialise(Service& reference, const Service& constant, Service* pointer, int* missing,
                    Named<Service, "battle"> by_text, Named<const Service, Kind::Dialog> by_enum,
                    const Shared<Service>& owned, std::vector<Shared<Service>> all, Container& container) {
      EXPECT_EQ(&reference, container.Resolve<Service>().get());
      EXPECT_EQ(&constant, &reference);
      EXPECT_EQ(pointer, &reference);
      EXPECT_EQ(missing, nullptr);
      EXPECT_EQ(by_text->name, "battle");
      EXPECT_EQ(by_enum.Get().name, "dialog");
      EXPECT_EQ(owned.get(), &reference);
      EXPECT_EQ(all.size(), 3u);
      initialised = true;
    }
    bool initialised = false;
  };
  Bindings bindings;
  bindings.Instance(Service{"plain"});
  bindings.Instance(Service{"battle"}).WithId("battle");
  bindings.Instance(Service{"dialog"}).WithId(Kind::Dialog);
  Container container(std::move(bindings));
  EXPECT_TRUE(container.Create<Screen>()->initialised);
}

TEST(Injection, LeavesInitialiseToOthersWhereTheClassHasInject) {
  struct Cache {
    explicit Cache(std::string folder) : folder(std::move(folder)) {}
    void Inject(Service& injected) { service = &injected; }
    void Initialise() { FAIL() << "an operation that others call"; }
    std::string folder;
    Service* service = nullptr;
  };
  Bindings bindings;
  bindings.Instance(Service{"log"});
  Container container(std::move(bindings));
  const auto cache = container.Create<Cache>("Update");
  EXPECT_EQ(cache->folder, "Update");
  EXPECT_EQ(cache->service->name, "log");
}

// Others can only name the class, as here a scene file does.
TEST(Injection, ReachesObjectsWhoseTypeIsKnownOnlyAtRunTime) {
  struct Component {
    virtual ~Component() = default;
  };
  struct ClanWidget final : Component {
    void Initialise(Service& injected) { service = &injected; }
    Service* service = nullptr;
  };
  struct ComponentType {
    std::function<Shared<Component>()> make;
    std::function<void(Container&, Component&)> inject;
  };
  const std::map<std::string, ComponentType> types = {
      {"ClanWidget",
       {[] { return std::make_shared<ClanWidget>(); },
        [](Container& container, Component& component) { container.Inject(static_cast<ClanWidget&>(component)); }}}};

  Bindings bindings;
  bindings.Instance(Service{"clans"});
  Container container(std::move(bindings));
  const auto component = types.at("ClanWidget").make();
  types.at("ClanWidget").inject(container, *component);
  EXPECT_EQ(dynamic_cast<ClanWidget&>(*component).service->name, "clans");
}

TEST(Injection, CallsFunctionsWithWhatTheyNeed) {
  Bindings bindings;
  bindings.Instance(Service{"api"});
  Container container(std::move(bindings));
  EXPECT_EQ(container.Call([](Service& service, int* missing) { return service.name + (missing ? "?" : "!"); }),
            "api!");
}

// What was initialised, in order, and whether its own needs were initialised by then.
std::vector<std::string> journal;

struct Deck;
struct Profile;
struct Store {
  void Initialise(Deck& deck);
  bool ready = false;
};
struct Deck {
  void Initialise(Profile& profile, Store& store);
  bool ready = false;
};
struct Profile {
  void Initialise() {
    journal.push_back("profile");
    ready = true;
  }
  bool ready = false;
};
void Store::Initialise(Deck& deck) {
  journal.push_back(deck.ready ? "store with deck" : "store with half a deck");
  ready = true;
}
void Deck::Initialise(Profile& profile, Store& store) {
  journal.push_back(profile.ready && store.ready ? "deck with all" : "deck with half");
  ready = true;
}

TEST(Injection, InitialisesNeedsFirstExceptInACircle) {
  for (const bool deck_first : {true, false}) {
    journal.clear();
    Bindings bindings;
    bindings.Single<Store>();
    bindings.Single<Deck>();
    bindings.Single<Profile>();
    Container container(std::move(bindings));
    if (deck_first) {
      container.Resolve<Deck>();
      EXPECT_THAT(journal, ElementsAre("profile", "store with half a deck", "deck with all"));
    } else {
      container.Resolve<Store>();
      EXPECT_THAT(journal, ElementsAre("profile", "deck with half", "store with deck"));
    }
  }
}

struct Provider;
struct Config {
  explicit Config(std::string base) : layers({std::move(base)}) {}
  void AddLayers(const std::vector<Shared<Provider>>& providers);
  std::vector<std::string> layers;
};
struct Provider {
  void Initialise(Config& injected) { config = &injected; }
  Config* config = nullptr;
};
void Config::AddLayers(const std::vector<Shared<Provider>>& providers) {
  for (const auto& provider : providers) layers.push_back(provider->config == this ? "layer" : "stray");
}

TEST(Injection, LetsASecondFunctionNeedWhatNeedsTheObject) {
  Bindings bindings;
  bindings.Single<Provider>();
  bindings.Single<Provider>().WithId("tutorial");
  bindings.Single([] { return std::make_shared<Config>("base"); }, &Config::AddLayers);
  bindings
      .Single([] { return Config("lambda"); },
              [](Config& config, Provider& provider) { config.layers.push_back(provider.config->layers.front()); })
      .WithId("lambda");
  Container container(std::move(bindings));
  EXPECT_THAT(container.Resolve<Config>()->layers, ElementsAre("base", "layer", "layer"));
  EXPECT_THAT(container.Resolve<Config>("lambda")->layers, ElementsAre("lambda", "base"));
}

// Objects that are made for each request belong to the one that got them.
struct Part {
  Part() { ++alive; }
  ~Part() { --alive; }
  static inline int alive = 0;
};

TEST(Injection, KeepsWhatWasMadeForAnObjectAsLongAsTheObject) {
  struct ByReference {
    void Initialise(Part& part, Part*) { EXPECT_NE(&part, nullptr); }
  };
  struct Owner {
    void Initialise(Shared<Part> injected) { part = std::move(injected); }
    Shared<Part> part;
  };
  Bindings bindings;
  bindings.PerRequest<Part>();
  Container container(std::move(bindings));

  auto user = container.Create<ByReference>();
  EXPECT_EQ(Part::alive, 2);
  const std::weak_ptr observer = user;
  user.reset();
  EXPECT_EQ(Part::alive, 0);

  const auto owner = container.Create<Owner>();
  EXPECT_EQ(Part::alive, 1);
  owner->part.reset();
  EXPECT_EQ(Part::alive, 0);

  {
    Bindings scene_bindings;
    Container scene(container, std::move(scene_bindings));
    ByReference hand_made;
    scene.Inject(hand_made);
    EXPECT_EQ(Part::alive, 2) << "nobody says when the object ends, so the container keeps its parts";
  }
  EXPECT_EQ(Part::alive, 0);
}

struct Request : std::enable_shared_from_this<Request> {};

TEST(Injection, MakesObjectsThatCanShareThemselves) {
  Container container{Bindings()};
  const auto request = container.Create<Request>();
  EXPECT_EQ(request->shared_from_this(), request);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
