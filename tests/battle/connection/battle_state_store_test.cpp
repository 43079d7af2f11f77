/*
 * Holds the delta rules against small JSON documents, then against a store that turns numbered
 * batches of deltas into published snapshots. The first two tests change a bare document and look
 * at the resulting text, the log or the exception. The rest go through a fixture whose recording
 * subscribes before any batch is applied, so it sees the starting state first and then one
 * snapshot for each accepted batch.
 */
#include "battle/connection/battle_state_store.h"

#include <gmock/gmock.h>

#include "battle/connection/apply_delta.h"
#include "support/log_book.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

TEST(ApplyDeltaTest, ChangesTheDocumentOrSaysWhyNot) {
  // The results pin the order of steps. Removing [3,1] from [0,1,2,3] gives [0,2], but [1,3] takes
  // out 1 first, and then index 3 is past the end of [0,2,3]. Inserts follow removals: [0,1,9]
  // loses 9, gains 2 at the end, skips index 5 with a complaint and takes 7 in front. In an
  // object, deletes come before sets, and a key that is set moves to the end.
  const struct {
    const char *before, *delta, *after, *complaint = nullptr;
  } cases[] = {
      {R"({"k":1,"m":2})", R"({"path":["k"],"value":[3]})", R"({"k":[3],"m":2})"},
      {R"({"k":1})", R"({"path":[7]})", R"({"k":1,"7":null})"},
      {R"({"k":1})", R"({"value":{"m":2}})", R"({"m":2})"},
      {R"({"t":[{"h":1}]})", R"({"path":["t","0","h"],"value":2})", R"({"t":[{"h":2}]})"},
      {R"({"t":[1,2]})", R"({"path":["t",2],"value":3})", R"({"t":[1,2]})",
       "Unable to set [2] on [1,2], because the array only has 2 elements"},
      {R"({"k":"s"})", R"({"path":["k","x"],"value":3})", R"({"k":"s"})",
       R"(nor an object./nfield: {"k":"s"}/ntype: String/nvalue: 3)"},

      {R"({"k":1,"m":2,"n":3})", R"({"DeltaType":"object","set":{"k":4},"delete":["n","x","k"]})", R"({"m":2,"k":4})"},
      {R"({"k":1,"m":2})", R"({"DeltaType":"object","set":{"z":0,"k":4}})", R"({"m":2,"z":0,"k":4})"},

      {R"({"l":[0,1,2,3]})", R"({"DeltaType":"array","path":["l"],"remove":[3,1]})", R"({"l":[0,2]})"},
      {R"({"t":[[0,1,2,3]]})", R"({"DeltaType":"array","path":["t",0],"remove":[1,3]})", R"({"t":[[0,2,3]]})",
       "Failed to remove item at [3] from an array of [3] elements. Path: t/0"},
      {R"({"l":[0,1,9]})",
       R"({"DeltaType":"array","path":["l"],"remove":[2],"insert":[{"at":2,"value":2},{"at":5},{"at":0,"value":7}]})",
       R"({"l":[7,0,1,2]})", "Applying delta - array insert failed 5, index out of range"},
      {R"({"t":[{}]})", R"({"DeltaType":"array","path":["t",0,"hand"],"insert":[{"value":4}]})",
       R"({"t":[{"hand":[4]}]})"},
      {R"({"k":1})", R"({"DeltaType":"array","path":["k"],"remove":[0]})", R"({"k":1})"},
  };
  for (const auto& [before, delta, after, complaint] : cases) {
    SCOPED_TRACE(delta);
    LogBook log;
    Json document = Json::Parse(before);
    ApplyDelta(FromJsonText<Delta>(delta), document, &log);
    EXPECT_EQ(ToText(document), after);
    // Take empties the log, so the check after this branch serves both kinds of case: no second
    // complaint, or none at all.
    if (complaint) {
      EXPECT_THAT(log.Take(), ElementsAre(HasSubstr(complaint)));
    }
    EXPECT_THAT(log.Take(), IsEmpty());
  }
}

TEST(ApplyDeltaTest, WhatLeadsNowhereFails) {
  for (const char* const delta :
       {R"({"value":5})", R"({"DeltaType":"object","path":["k"]})", R"({"DeltaType":"object","path":["missing"]})",
        R"({"path":["k",0,"x"]})", R"({"path":["l",1,"x"]})", R"({"path":["l",-1,"x"]})", R"({"path":["l",0.5]})",
        R"({"path":["l","first"]})", R"({"DeltaType":9})"}) {
    Json document = Json::Parse(R"({"k":1,"l":[{}]})");
    EXPECT_THROW(ApplyDelta(FromJsonText<Delta>(delta), document, nullptr), JsonError) << delta;
    // A delta that fails must leave the document as it was, even the one that aims 5 at the root.
    EXPECT_EQ(document["k"], Json(1));
  }
}

class BattleStateStoreTest : public testing::Test {
 protected:
  void Apply(int index, const std::string& deltas) {
    // The brackets make the argument a list, so a test passes one delta, several with commas
    // between them, or none.
    store_.ApplyDelta(index, FromJsonText<std::vector<Delta>>('[' + deltas + ']'));
  }
  const BattleState& Last() const { return *snapshots_.values.back(); }
  std::vector<int> Indexes() const {
    std::vector<int> indexes;
    for (const auto& snapshot : snapshots_.values) indexes.push_back(snapshot->update_index);
    return indexes;
  }

  LogBook log_;
  BattleStateStore store_{log_};
  // Declared last because its initializer subscribes to store_, which is itself built with log_;
  // members are initialized in this order.
  Recording<Shared<const BattleState>> snapshots_{store_.BattleState()};
};

TEST_F(BattleStateStoreTest, EachNewBatchBringsOneSnapshotUntilItIsCleanedUp) {
  // An index of -1 asks for the one after the last accepted. So 0 and 1 count, the second 1 and
  // the late 0 are dropped, 4 may skip ahead, and -1 becomes 5. The leading -1 in the result
  // belongs to the starting state.
  for (const int index : {0, 1, 1, 0, 4, -1})
    Apply(index, Format(R"({{"path":["initiativeTeam"],"value":{0}}})", index));
  EXPECT_THAT(Indexes(), ElementsAre(-1, 0, 1, 4, 5));
  EXPECT_TRUE(*snapshots_.values[0] == BattleState());
  EXPECT_EQ(snapshots_.values[2]->initiative_team, 1);
  // After the largest int there is no next index for -1 to take, and six snapshots in total mean
  // that just one of these two calls published.
  Apply(std::numeric_limits<int>::max(), "");
  Apply(-1, "");
  EXPECT_EQ(Indexes().size(), 6u);

  store_.Cleanup();
  EXPECT_TRUE(snapshots_.is_completed);
  // Index 0 counts again because the cleanup starts the numbering over. The recording made
  // afterwards still receives two snapshots, so the stream replays them to a late subscriber.
  Apply(0, "");
  const Recording anew(store_.BattleState());
  ASSERT_EQ(anew.values.size(), 2u);
  EXPECT_TRUE(*anew.values[1] == BattleState());
}

TEST_F(BattleStateStoreTest, ABatchThatFailsLeavesNoTraceTheFirstTimeAndCountsTheSecond) {
  // The insert works while the removal of index 9 is logged, so each run of this delta adds one
  // team and one complaint.
  const std::string add = R"({"DeltaType":"array","path":["teams"],"insert":[{"value":{}}],"remove":[9]})";
  const std::string bad = add + R"(,{"path":["teams",7,"x"]},)" + add;
  Apply(0, add);
  EXPECT_THROW(Apply(1, bad), JsonError);
  EXPECT_EQ(log_.Take().size(), 2u) << "going back complains of nothing again";
  Apply(1, add);
  EXPECT_EQ(Last().teams.size(), 2u);

  // The first failure is rolled back; the second uses up index 2 and keeps what was applied before
  // the throw. Two teams become three without a snapshot, the following call with 2 is dropped,
  // and index 3, rolled back once and then sent with no deltas, publishes the three.
  for (int time = 0; time < 2; ++time) EXPECT_THROW(Apply(2, bad), JsonError);
  Apply(2, add);
  EXPECT_THROW(Apply(3, bad), JsonError);
  Apply(3, "");
  EXPECT_EQ(Last().teams.size(), 3u);
  EXPECT_THAT(Indexes(), ElementsAre(-1, 0, 1, 3));
}

TEST_F(BattleStateStoreTest, WhatDoesNotFitKeepsItsDefaultAndIsToldOnce) {
  Apply(0, R"({"value":{"setupFinished":"yes","moveSelected":{"id":"m","team":1.5,"attack":"Sideways"},"battleEnd":7,
      "teams":[null,{"strikes":"two","hand":[1,"x",3],"maxTokens":4}],"initiativeTeam":1}})");
  EXPECT_THAT(log_.Take(),
              ElementsAre(HasSubstr("setupFinished: expected true or false"), HasSubstr("moveSelected.team"),
                          HasSubstr("moveSelected.attack"), HasSubstr("battleEnd"), HasSubstr("teams[1].strikes"),
                          HasSubstr("teams[1].hand[1]")));
  // A null team becomes a default one without a complaint, and a bad element of a list turns into
  // 0 in its place, so the elements after it keep their positions.
  EXPECT_TRUE(Last() == FromJsonText<BattleState>(R"({"moveSelected":{"id":"m"},"initiativeTeam":1,
      "teams":[{},{"hand":[1,0,3],"maxTokens":4}]})"));

  // The values that did not fit are still in the document, but a later batch that leaves them
  // alone does not report them again.
  Apply(1, R"({"path":["teams",1,"maxTokens"],"value":5})");
  EXPECT_EQ(Last().teams[1].max_tokens, 5);
  EXPECT_THAT(log_.Take(), IsEmpty());
}

TEST_F(BattleStateStoreTest, CardDefinitionsAreSharedUntilADeltaReachesThemByAnyWay) {
  Apply(0, R"({"value":{"characterData":{"A":{"melee":1}},"teams":[{"strikes":1}]}})");
  Apply(1, R"({"path":["teams",0,"strikes"],"value":2},{"DeltaType":"object","set":{"news":1}})");
  EXPECT_EQ(Last().character_data, snapshots_.values[1]->character_data);
  EXPECT_EQ(snapshots_.values[1]->teams[0].strikes, 1);

  // Each way builds on the one before. The third adds a second key that differs only in case and
  // wins when read; deleting exactly that key brings back the 3 set under the first spelling.
  const std::pair<const char*, int> ways[] = {
      {R"({"path":["characterData","A","melee"],"value":2})", 2},
      {R"({"DeltaType":"object","set":{"characterData":{"A":{"melee":3}}}})", 3},
      {R"({"path":["CHARACTERDATA"],"value":{"A":{"melee":4}}})", 4},
      {R"({"DeltaType":"object","delete":["CHARACTERDATA"]})", 3},
      {R"({"value":{"characterData":{"A":{"melee":5}}}})", 5}};
  for (const auto& [delta, melee] : ways) {
    Apply(-1, delta);
    EXPECT_EQ((*Last().character_data->Find("A"))->melee, melee) << delta;
  }
  // The last way replaced the whole document, so the teams went with it.
  EXPECT_THAT(Last().teams, IsEmpty());
  EXPECT_EQ((*snapshots_.values[1]->character_data->Find("A"))->melee, 1);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
