/*
 * Checks how the records of a battle state are read from JSON and written back, and the small
 * rules built on them. One large document goes through the records and must come out as the same
 * text. The other tests cover when two events count as the same, which overlay a status effect
 * shows, and how a first-generation end of battle becomes a state.
 */
#include "battle/connection/state/battle_state.h"

#include <gmock/gmock.h>

#include "battle/connection/state/status_effect.h"
#include "engine/log/log.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

// The local server writes with these same records, so only a document written by hand shows that the keys are right.
TEST(BattleStateTest, KnowsEveryKeyOfTheDocument) {
  // Maps such as payload and battleEffects list z before a on purpose, so a reader that sorted the
  // keys would change the text. Values like 0, false and the empty targets list must survive as
  // well. The document holds no null, because the comparison strips them from the output.
  const Json document = Json::Parse(R"({
    "battleContext": {"themeId": "t", "spawnKillSkulls": false, "teamData": [
      {"playerId": "p", "name": "n", "trophies": 0, "faction": "Grukk", "customisations":
        {"avatar": "a", "banner": "b", "border": "c", "title": "d", "cardSleeve": "e", "warlordFrame": "f"},
       "customTitle": "c", "showTurnBanner": true, "showDeployingBanner": true, "showDeployingHand": true}],
      "cardDeath": true},
    "setupFinished": true, "initiativeTeam": 1,
    "inputRequired": {"id": "i", "teamIndex": 1, "type": "pick_move", "payload": {"z": 1, "a": 2},
                      "deadline": 1800000000, "duration": 30, "showAfter": 10},
    "battleEnd": {"winningTeam": 1, "deadMembers": [2], "teams": [{"cards": [{"id": "C", "dead": true}]}], "payload": {
      "teamPayloads": [{"currency": {"KL": 3}, "inventory": {"P": {"quantity": 1, "slot": 2}}, "playerTrophyDelta": -4,
                        "trophyFaction": "Vharn", "playerCampaignScoreDelta": 5}], "defeatedCharacters": ["C"]}},
    "moveSelected": {"id": "m", "team": 1, "attack": "Ranged"},
    "teamSurrendered": {"id": "s", "team": 1},
    "endOfTurnBoost": {"id": "e", "teamIndex": 1, "attackTypes": ["Melee", "Psychic"]},
    "characterData": {},
    "teams": [{
      "playerDeck": [{"uid": "u", "id": "C", "upgradeLevel": 2, "melee": {"value": 1, "baseValue": 2},
        "ranged": {"value": 3, "baseValue": 4}, "psychic": {"value": 5, "baseValue": 6},
        "wounds": {"value": 7, "baseValue": 8},
        "lastAttack": {"id": "a", "type": "Melee", "targetId": "v", "damage": 3, "targetArray": ["v"],
                       "damageArray": [3], "attackVisualId": {"traitId": "T", "statusEffectId": "S"}},
        "lastReady": {"id": "r", "teamIndex": 1, "type": "Psychic", "amount": 0.25},
        "activeTraits": ["T"],
        "activeEffect": {"uid": "f", "traitId": "T", "tokenId": "K", "statusEffectId": "S", "targets": [],
                         "statusEffectAnimationTrigger": "Go"},
        "statusEffects": {"S": {"active": true, "counter": 2, "traitId": "T", "localisationParameters": {"n": "2"}}}}],
      "activeCards": [3, -1, 5], "hand": [1],
      "activeAttackMultipliers": {"Melee": 1, "Ranged": 1.5, "Psychic": 2},
      "attackMultipliers": {"Melee": 3, "Ranged": 4, "Psychic": 5},
      "attackMultiplierModifications": {"id": "x", "modifications": [
        {"delta": {"Melee": 0.5}, "intendedDelta": {"Ranged": 1, "Psychic": 0},
         "source": {"cardId": "u", "teamIndex": 0, "traitId": "T"}}]},
      "strikes": 1, "strikeLimit": 3, "tokenTraitId": "K", "currentTokens": 1, "maxTokens": 2,
      "currentTokenProbability": 35,
      "attackBarStatusEffects": {"Melee": {"B": {"Active": true}}, "Ranged": {}, "Psychic": {}}}],
    "battleEffects": {"Z": {"active": true, "traitId": "T"}, "A": {"active": false, "traitId": ""}}})");
  // A key that the records do not know is lost on reading, and one they spell differently comes
  // out changed, so either shows up as a difference in the text. Fields left out of the document,
  // such as Ranged in a partial delta, are written as null and have to be stripped first.
  EXPECT_EQ(ToText(WithoutNulls(ToJson(FromJson<BattleState>(document)))), ToText(document));
}

TEST(BattleStateTest, EventsAreToldApartByTheirIdsAlone) {
  const auto attack = [](const char* id, int damage) {
    return std::make_shared<const LastAttack>(LastAttack{.id = id, .damage = damage});
  };
  // The damage differs but the id is equal, so this is still the same event. Ids are compared with
  // regard to case, and a null event counts as one whose id is empty.
  EXPECT_TRUE(HaveSameId(attack("a", 1), attack("a", 2)));
  EXPECT_FALSE(HaveSameId(attack("a", 1), attack("A", 1)));
  EXPECT_FALSE(HaveSameId(attack("a", 1), {}));
  EXPECT_TRUE(HaveSameId(attack("", 1), {}));
}

TEST(BattleStateTest, AStatusEffectWearsTheOverlayThatTheDatabaseNamesOrElseItsOwn) {
  // One entry names another overlay and one leaves it out; effects missing from the table are
  // looked up by their own id.
  const OrderedMap<std::string, StatusEffectData> table = {{"burning", {.overlay_id = "poison"}}, {"taunt", {}}};
  EXPECT_EQ(OverlayOf("burning", table), StatusEffect::poison);
  EXPECT_EQ(OverlayOf("taunt", table), StatusEffect::taunt);
  // Pins the number behind the enumerator, so a change that shifts it fails here.
  EXPECT_EQ(static_cast<int>(OverlayOf("poisedPerfection", table)), 41);
  // An id that matches no enumerator exactly as spelled gives invalid.
  EXPECT_EQ(OverlayOf("Shielded", table), StatusEffect::invalid);
}

TEST(BattleStateTest, ALegacyEndKeepsWhatCanBeReadOfItsPayload) {
  int warnings = 0;
  // Counts every message whatever its level. The lambda refers to the counter, which is declared
  // first and so outlives the subscription.
  const Subscription listening = Log::Listen([&](const LogMessage&) { ++warnings; });
  const auto convert = [](const char* payload) {
    // The payload is the one argument that varies. The float that leads each card has no place in
    // the state, where a card keeps its id and whether it is dead.
    return BattleEndState::FromMessage({1, {4}, {{{{0.5f, "A", true}, {0, "B"}}}, {}}, payload});
  };
  EXPECT_EQ(ToJsonText(convert("")),
            R"({"winningTeam":1,"deadMembers":[4],"teams":[{"cards":[{"id":"A","dead":true},{"id":"B","dead":false}]},)"
            R"({"cards":[]}],"payload":null})");
  EXPECT_EQ(warnings, 0);
  EXPECT_FALSE(convert("<html>").payload);
  EXPECT_FALSE(convert("[1]").payload);
  // A bad teamPayloads costs only that field; the defeated characters beside it are still read.
  // The two payloads above are not JSON objects and yield no payload at all.
  EXPECT_THAT(convert(R"({"teamPayloads":5,"defeatedCharacters":["A"]})").payload->defeated_characters,
              ElementsAre("A"));
  // Three bad payloads, three messages in total; the first conversion added none.
  EXPECT_EQ(warnings, 3);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
