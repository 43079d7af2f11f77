/*
 * Checks how needs reach functions through their parameters and objects through their members, and
 * in which order objects are initialised. The container first finds an object's needs and then
 * calls OnInitialise. Circles, two-step functions and the lifetime of parts made for one owner are
 * followed through a journal, lists of layers and a count of living objects.
 */
#include <string>

#include <gmock/gmock.h>

#include "engine/container/bindings.h"
#include "support/message_of.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::EndsWith;

struct Service {
  std::string name;
};
enum class Kind { Generic, Dialog };

TEST(Injection, GivesEachFormOfParameterWhatItNames) {
  Bindings bindings;
  bindings.Instance(Service{"plain"});
  bindings.Instance(Service{"battle"}).WithId("battle");
  bindings.Instance(Service{"dialog"}).WithId(Kind::Dialog);
  Container container(std::move(bindings));
  // The form of a parameter says what is wanted: a reference must be bound, a pointer may be null,
  // Named adds an id, and a vector collects all bindings, with and without id. That makes three
  // services here.
  container.Call([&](Service& reference, const Service& constant, Service* pointer, int* missing,
                     Named<Service, "battle"> by_text, Named<const Service, Kind::Dialog> by_enum,
                     const Shared<Service>& owned, std::vector<Shared<Service>> all, Container& itself) {
    EXPECT_EQ(&reference, container.Resolve<Service>().get());
    EXPECT_EQ(&constant, &reference);
    EXPECT_EQ(pointer, &reference);
    EXPECT_EQ(missing, nullptr);
    EXPECT_EQ(by_text->name, "battle");
    EXPECT_EQ(by_enum.Get().name, "dialog");
    EXPECT_EQ(owned.get(), &reference);
    EXPECT_EQ(all.size(), 3u);
    EXPECT_EQ(&itself, &container);
  });
}

struct Cache : HasNeeds {
  explicit Cache(std::string folder) : folder(std::move(folder)) {}
  // Reads the needs without a check because they are found before this runs. Only the optional one
  // can be missing.
  void OnInitialise() override { names = log->name + ' ' + battle_log->name + (missing ? "" : " and nothing else"); }

  std::string folder, names;
  Need<const Service> log{this};
  Need<Service, "battle"> battle_log{this};
  OptionalNeed<int> missing{this};
};

TEST(Injection, FindsTheMembersOfAnObjectBeforeItIsInitialised) {
  Bindings bindings;
  bindings.Instance(Service{"log"});
  Container container(std::move(bindings));
  // The argument goes to the constructor, but the object still cannot be finished while one need
  // is unbound.
  EXPECT_THAT(MessageOf<std::logic_error>([&] { container.Create<Cache>("Update"); }),
              EndsWith("Cache needs Service 'battle', which is not bound."));
  const Subscription bound = container.Bind(std::make_shared<Service>(Service{"wars"}), "battle");
  EXPECT_EQ(container.Create<Cache>("Update")->names, "log wars and nothing else");
  EXPECT_EQ(container.Create<Cache>("Update")->folder, "Update");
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
struct Store : HasNeeds {
  void OnInitialise() override;
  Need<Deck> deck{this};
  // Set at the end of OnInitialise, so whoever is initialised in between can see that this object
  // is not finished.
  bool ready = false;
};
struct Deck : HasNeeds {
  void OnInitialise() override;
  Need<Profile> profile{this};
  Need<Store> store{this};
  bool ready = false;
};
struct Profile : HasNeeds {
  void OnInitialise() override {
    journal.push_back("profile");
    ready = true;
  }
  bool ready = false;
};
void Store::OnInitialise() {
  journal.push_back(deck->ready ? "store with deck" : "store with half a deck");
  ready = true;
}
void Deck::OnInitialise() {
  journal.push_back(profile->ready && store->ready ? "deck with all" : "deck with half");
  ready = true;
}

// Store and Deck need each other, so one has to be initialised while the other is unfinished. It
// is the one requested second: starting from Deck, the store sees half a deck; starting from
// Store, the deck sees an unfinished store. Profile is outside the circle and comes first both
// times.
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
struct Provider : HasNeeds {
  Need<Config> config{this};
};
void Config::AddLayers(const std::vector<Shared<Provider>>& providers) {
  // Compares addresses, so "layer" proves that the provider got this very object and not a second
  // Config.
  for (const auto& provider : providers) layers.push_back(provider->config == this ? "layer" : "stray");
}

TEST(Injection, LetsASecondFunctionNeedWhatNeedsTheObject) {
  Bindings bindings;
  bindings.Single<Provider>();
  bindings.Single<Provider>().WithId("tutorial");
  // The first function makes the object without needs; the second runs when it exists and can be
  // given to others. Thus the providers, which need the Config, can add to it. There are two of
  // them, one with an id, hence two layers.
  bindings.Single([] { return std::make_shared<Config>("base"); }, &Config::AddLayers);
  bindings
      .Single([] { return Config("lambda"); },
              [](Config& config, Provider& provider) { config.layers.push_back(provider.config->layers.front()); })
      .WithId("lambda");
  Container container(std::move(bindings));
  EXPECT_THAT(container.Resolve<Config>()->layers, ElementsAre("base", "layer", "layer"));
  // The provider holds the Config without id, so the layer that is added here is "base" from the
  // other object.
  EXPECT_THAT(container.Resolve<Config>("lambda")->layers, ElementsAre("lambda", "base"));
}

// Objects that are made for each request belong to the one that got them.
struct Part {
  Part() { ++alive; }
  ~Part() { --alive; }
  static inline int alive = 0;
};

// Each member is a request of its own, so one user gets two parts.
struct PartUser : HasNeeds {
  Need<Part> part{this};
  OptionalNeed<Part> another{this};
};

TEST(Injection, KeepsWhatWasMadeForAnObjectAsLongAsTheObject) {
  Bindings bindings;
  bindings.PerRequest<Part>();
  bindings.PerRequest([](Shared<Part> part) { return std::vector{part}; });
  Container container(std::move(bindings));

  auto user = container.Create<PartUser>();
  EXPECT_EQ(Part::alive, 2);
  user.reset();
  EXPECT_EQ(Part::alive, 0);

  const auto owner = container.Resolve<std::vector<Shared<Part>>>();
  EXPECT_EQ(Part::alive, 1);
  // The count falls to 0 although the container lives on, so it kept no hold on the part it had
  // made.
  owner->clear();
  EXPECT_EQ(Part::alive, 0);

  {
    // Part is bound in the parent, but the scene does the injecting and keeps the parts. They are
    // gone once the scene ends, while the parent is still there.
    Container scene(container, Bindings());
    PartUser hand_made;
    scene.Inject(hand_made);
    EXPECT_EQ(Part::alive, 2) << "nobody says when the object ends, so the container keeps its parts";
  }
  EXPECT_EQ(Part::alive, 0);
}

struct Request : std::enable_shared_from_this<Request> {};

// shared_from_this works only for an object that a shared pointer already owns, so Create has to
// make it that way.
TEST(Injection, MakesObjectsThatCanShareThemselves) {
  Container container{Bindings()};
  const auto request = container.Create<Request>();
  EXPECT_EQ(request->shared_from_this(), request);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
