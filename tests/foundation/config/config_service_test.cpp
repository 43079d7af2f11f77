/*
 * Feeds JSON layers into ConfigLayers and checks the records that ConfigService reads from the
 * merged documents. A layer comes from the file text, from two providers of different weight or
 * from overrides; each change makes a new document, from which the readers get the section at
 * their path. Recordings keep what each reader was told, and the log keeps what could not be read.
 */
#include "foundation/config/config_service.h"

#include <gmock/gmock.h>

#include "foundation/config/config_layers.h"
#include "foundation/config/i_config_provider.h"
#include "foundation/config/switches.h"
#include "support/log_book.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

// The default of 7 differs from the rank of 1 in the file, so a test can tell a missing section
// from one that was read.
struct Plain {
  int rank = 7;

  static void Describe(Fields<Plain>& fields) { fields("rank", &Plain::rank); }
};

struct ByValue : Plain {
  using ComparedByValue = void;

  static void Describe(Fields<ByValue>& fields) { fields.Inherit<Plain>(); }
};

// Inherits the ComparedByValue mark as well, but its list rules the comparison out, so repeats
// still reach the reader.
struct WithList : ByValue {
  std::vector<int> list;

  static void Describe(Fields<WithList>& fields) { fields.Inherit<Plain>()("list", &WithList::list); }
};

class Provider final : public IConfigProvider {
 public:
  explicit Provider(int weight) : weight_(weight) {}
  int ConfigurationWeight() const override { return weight_; }
  Observable<Shared<const Json>> Configuration() override { return layers; }
  void Say(std::string_view layer) { layers.OnNext(std::make_shared<const Json>(Json::Parse(layer))); }

  Subject<Shared<const Json>> layers;

 private:
  const int weight_;
};

class ConfigTest : public testing::Test {
 protected:
  // The heavy provider is named first, so laying the layers over each other in this order would
  // let the light one win; the weight has to decide.
  ConfigTest() { layers_.Follow({heavy_, light_}); }

  template <class Record>
  Observable<int> Ranks(std::string_view path) {
    return config_.GetConfig<Record>(path) | Map(&Plain::rank);
  }

  LogBook log_;
  const Shared<Provider> light_ = std::make_shared<Provider>(25), heavy_ = std::make_shared<Provider>(110);
  ConfigLayers layers_{log_, Json::Parse(R"({"rank":1,"clans":{"rank":1,"list":[]}})")};
  // Members are initialised in the order of their declaration, so log_ and layers_ must stay above
  // this one.
  ConfigService config_{log_, layers_.Documents()};
};

TEST_F(ConfigTest, TheFileIsThereAtOnceAndHeavierLayersAndThenOverridesWin) {
  const Recording ranks(Ranks<ByValue>("/"));
  heavy_->Say(R"({"rank":3})");
  light_->Say(R"({"rank":2})");
  // Among the overrides the last one wins, so the readers go straight from 3 to 5 and never see 4.
  layers_.SetOverrides({R"({"rank":4})", R"({"rank":5})"});
  layers_.SetOverrides({});
  // A null pointer withdraws a layer just as the JSON null in the next line does: the rank falls
  // from 3 to the light layer's 2 and then to the file's 1.
  heavy_->layers.OnNext(nullptr);
  light_->Say("null");
  EXPECT_THAT(ranks.values, ElementsAre(1, 3, 5, 3, 2, 1));
  EXPECT_THAT(log_.Take(), IsEmpty());
}

TEST_F(ConfigTest, WhatIsBrokenIsLoggedAndLeftOutAndTheRestGoesOn) {
  const Recording ranks(Ranks<ByValue>("/"));
  layers_.SetOverrides({R"({"rank":2})"});
  // One broken text spoils the whole set: 8 is not seen, and the readers stay at 2 instead of
  // falling back to 1.
  layers_.SetOverrides({R"({"rank":8})", "{oops"});
  layers_.SetOverrides({"[]"});
  heavy_->Say(R"({"rank":3})");
  layers_.SetOverrides({});
  // A provider that sends something other than an object, or fails, loses its layer instead of
  // keeping the last good one: 3 falls to 1 here, and 4 falls to 1 after the error below. The
  // light provider is still heard afterwards.
  heavy_->Say("5");
  heavy_->Say(R"({"rank":4})");
  heavy_->layers.OnError(std::make_exception_ptr(std::runtime_error("gone")));
  light_->Say(R"({"rank":6})");
  EXPECT_THAT(ranks.values, ElementsAre(1, 2, 3, 1, 4, 1, 6));
  EXPECT_FALSE(ranks.HasEnded());
  EXPECT_THAT(log_.Take(), AllOf(SizeIs(4), Each(StartsWith("Error parsing overrides: "))));
}

TEST_F(ConfigTest, OnlyRecordsThatAreComparedByValueAndHoldNoListDropRepeats) {
  const Recording plain(Ranks<Plain>("/clans")), by_value(Ranks<ByValue>("/clans")), list(Ranks<WithList>("/clans"));
  // Neither this layer nor the next changes a field that the records read. Plain and WithList are
  // told 1 again each time, while ByValue waits for the 2.
  light_->Say(R"({"elsewhere":1})");
  light_->Say(R"({"clans":{"unread":1}})");
  light_->Say(R"({"clans":{"rank":2}})");
  EXPECT_THAT(plain.values, ElementsAre(1, 1, 1, 2));
  EXPECT_THAT(list.values, ElementsAre(1, 1, 1, 2));
  EXPECT_THAT(by_value.values, ElementsAre(1, 2));
}

TEST_F(ConfigTest, AMissingSectionIsOneRecordWithItsDefaults) {
  const Recording ranks(Ranks<Plain>("/shop"));
  // The first two layers leave the section missing, so the 7 from the start is not repeated, even
  // though Plain is not compared by value. RANK is read as rank, because the case of field names
  // does not count.
  for (const auto layer : {"{}", R"({"shop":null})", R"({"shop":{"RANK":2}})", "{}", "{}"}) light_->Say(layer);
  EXPECT_THAT(ranks.values, ElementsAre(7, 2, 7));
}

TEST_F(ConfigTest, ASwitchThatIsMissingIsOffAndOnlyItsChangesAreTold) {
  const Recording is_on(IsSwitchedOn(config_, "/clans/isOpen"));
  for (const char* const layer :
       {R"({"clans":{"isOpen":false}})", R"({"clans":{"isOpen":true}})", R"({"rank":2,"clans":{"isOpen":true}})", "{}",
        R"({"clans":{"isOpen":1}})", R"({"clans":{"isOpen":"ja"}})"}) {
    heavy_->Say(layer);
  }
  // A number counts as a switch, so 1 turns it on; the text is logged and read as off.
  EXPECT_THAT(is_on.values, ElementsAre(false, true, false, true, false));
  EXPECT_THAT(log_.Take(), ElementsAre("Error fetching config: in '/clans/isOpen', expected true or false"));
}

struct Screen {
  std::string id;
  bool is_enabled = false;

  static void Describe(Fields<Screen>& fields) { fields("id", &Screen::id)("enabled", &Screen::is_enabled); }
};

struct Menu {
  std::vector<Screen> screens;
  std::string first = "home";
  std::optional<int> limit;

  static void Describe(Fields<Menu>& fields) {
    fields("screens", &Menu::screens)("first", &Menu::first)("limit", &Menu::limit);
  }
};

TEST_F(ConfigTest, WhatDoesNotFitIsLoggedOnceAndCostsNoMoreThanItself) {
  const Recording menus(config_.GetConfig<Menu>("/menu") | Map([](const Menu& menu) { return ToJsonText(menu); }));
  const Recording also(Ranks<Plain>("/menu"));
  // A bad field keeps its default and a bad list element is dropped, both with a message, while a
  // null element goes silently. Numbers become texts (3 gives "3"), but the text "9" does not
  // become a number. Both readers stumble over "shut", yet it is logged once.
  const std::string_view layers[] = {
      R"({"menu":{"screens":[{"id":3,"enabled":1},"no",null,{"id":"shop","enabled":"no"}],"first":[],"limit":"9"}})",
      R"({"menu":{"screens":7,"first":2.5,"limit":9}})", R"({"menu":"shut"})"};
  for (const std::string_view layer : layers) light_->Say(layer);
  const std::string usual = R"({"screens":[],"first":"home","limit":null})";
  EXPECT_THAT(menus.values, ElementsAre(usual,
                                        R"({"screens":[{"id":"3","enabled":true},{"id":"shop","enabled":false}],)"
                                        R"("first":"home","limit":null})",
                                        R"({"screens":[],"first":"2.5","limit":9})", usual));
  EXPECT_THAT(also.values, Each(7));
  const std::string error = "Error fetching config: in '/menu', ";
  EXPECT_THAT(log_.Take(), ElementsAre(error + "screens[1]: expected an object",
                                       error + "screens[3].enabled: expected true or false",
                                       error + "first: expected a text", error + "limit: expected a number",
                                       error + "screens: expected a list", error + "expected an object"));
}

TEST_F(ConfigTest, AMalformedPathYieldsNothingAndIsLoggedForEachDocument) {
  const Recording lost(Ranks<Plain>("/a~"));
  // An empty object changes nothing but still makes a second document, hence the second message.
  heavy_->Say("{}");
  EXPECT_THAT(lost.values, IsEmpty());
  EXPECT_THAT(log_.Take(), AllOf(SizeIs(2), Each(StartsWith("Error fetching config: "))));
}

TEST_F(ConfigTest, ReadersThatChangeTheConfigurationOrComeMeanwhileAllEndUpWithTheNewest) {
  std::optional<Recording<int>> latecomer;
  // Runs in the middle of a delivery, before the bystander has been told 2. The nested change must
  // not overtake it, so the bystander sees 2 and then 3, while the latecomer starts with 3. The
  // check for 2 keeps the nested delivery from starting another.
  const Subscription meddler = Ranks<ByValue>("/clans").Subscribe([&](int rank) {
    if (rank != 2) return;
    heavy_->Say(R"({"clans":{"rank":3}})");
    latecomer.emplace(Ranks<ByValue>("/clans"));
  });
  const Recording bystander(Ranks<ByValue>("/clans"));
  light_->Say(R"({"clans":{"rank":2}})");
  EXPECT_THAT(bystander.values, ElementsAre(1, 2, 3));
  EXPECT_THAT(latecomer->values, ElementsAre(3));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
