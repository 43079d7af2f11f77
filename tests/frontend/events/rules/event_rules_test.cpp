/*
 * Events are parsed from short JSON texts and put to the rules: whether battles are special, which
 * modifiers are listed, and how victories are scored. EventWith adds the outer braces, so a case
 * holds just the members of an event. The optional index counts stages or arenas from 0, and one
 * out of range finds nothing instead of failing.
 */
#include "frontend/events/rules/event_rules.h"

#include <gmock/gmock.h>

#include "engine/records/json.h"
#include "frontend/events/rules/event_modifier_models.h"

namespace OrvikGames::Tamsic {
namespace {

Shared<const LiveEvent> EventWith(const std::string& members) {
  return FromJsonText<Shared<const LiveEvent>>('{' + members + '}');
}

std::string Campaigning(const std::string& members) {
  return R"("campaign":{)" + members + '}';
}

// A road whose second stage has rules of its own.
const std::string road = R"("exploration":{"stages":[
    {"id":"a","campaign":{"scoringTemplate":"hard"}},{"id":"b","campaign":{"gameplayModifiers":["FOG","MOON"]}}]})";
// "FOG", the one the table of traits knows, stands in the second arena, so a list read from the
// first would show an empty title.
const std::string season = R"("season":{"arenas":[{"gameplayModifiers":["MOON"]},{"gameplayModifiers":["FOG"]}]})";

TEST(EventRulesTest, KnowsWhetherBattlesAreSpecial) {
  // Limits count when they bind the player; those of the opponent alone do not. An index asks for
  // a stage, so the modifiers of a plain campaign are not found at 0, and those of a season's
  // arena do not make its battles special here.
  const struct {
    std::string event;
    std::optional<int> stage;
    bool is_special;
  } cases[] = {
      {Campaigning(""), {}, false},
      {Campaigning(R"("decks":{"player":{},"opponent":{"pointsLimit":9}})"), {}, false},
      {Campaigning(R"("decks":{"player":{"slotsLimit":6}})"), {}, true},
      {Campaigning(R"("decks":{"player":{"pointsLimit":90}})"), {}, true},
      {Campaigning(R"("decks":{"player":{"cardDeath":true}})"), {}, true},
      {Campaigning(R"("decks":{"cardLevelOverrides":{"Common":1}})"), {}, true},
      {Campaigning(R"("gameplayModifiers":["FOG"])"), {}, true},
      {Campaigning(R"("gameplayModifiers":["FOG"])"), 0, false},
      {road, {}, false},
      {road, 0, false},
      {road, 1, true},
      {road, 2, false},
      {road, -1, false},
      {season, 1, false},
  };
  for (const auto& [event, stage, is_special] : cases) {
    // -9 marks a missing index in the failure text and keeps it apart from the case of -1.
    EXPECT_EQ(EventRules().HasEventModifiers(EventWith(event), stage), is_special) << event << stage.value_or(-9);
  }
  EXPECT_FALSE(EventRules().HasEventModifiers(nullptr, {}));
}

TEST(EventRulesTest, ListsTheModifiersOfAStageAndOfAnArena) {
  const TraitTable traits = {{"FOG", {.title = "Fog", .description = "It is thick.", .battle_description = "-25%"}}};
  const struct {
    std::string event;
    std::optional<int> index;
    std::vector<std::string> titles;
  } cases[] = {
      {road, 1, {"Fog", ""}},  // the second one is not known
      {road, {}, {}},
      {road, 7, {}},
      {season, 1, {"Fog"}},
      {season, 2, {}},
      {Campaigning(R"("gameplayModifiers":["FOG"])"), {}, {"Fog"}},
  };
  for (const auto& [event, index, titles] : cases) {
    std::vector<std::string> listed;
    for (const auto& modifier : EventModifierScreenModel(*EventWith(event), index, traits).modifiers) {
      listed.push_back(modifier->title);
    }
    EXPECT_EQ(listed, titles) << event << index.value_or(-9);
  }
}

TEST(EventRulesTest, ChoosesHowVictoriesAreScored) {
  // The first member names the template for a campaign that names none. It does not help
  // elsewhere: the unknown "gone" gives no scoring, nor does a stage whose campaign names no
  // template. The road takes "hard" from its first stage.
  VictoryPoints points = {"usual", {{"usual", {"Usually"}}, {"hard", {"Hardly"}}}};
  const struct {
    std::string event;
    const char* description;
  } cases[] = {
      {Campaigning(""), "Usually"},
      {Campaigning(R"("scoringTemplate":"hard")"), "Hardly"},
      {Campaigning(R"("scoringTemplate":"gone")"), nullptr},
      {road, "Hardly"},
      {R"("exploration":{"stages":[{"campaign":{}}]})", nullptr},
      {R"("exploration":{"stages":[]})", nullptr},
      {season, nullptr},
  };
  for (const auto& [event, description] : cases) {
    const auto scoring = EventRules::GetVictoryPointScores(points, *EventWith(event));
    EXPECT_EQ(scoring ? scoring->description : "none", description ? description : "none") << event;
  }
  // With the templates emptied even the road, which found "Hardly" above, gets no scoring.
  points.client_scoring = {};
  EXPECT_FALSE(EventRules::GetVictoryPointScores(points, *EventWith(road)));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
