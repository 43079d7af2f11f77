/*
 * Adds pages of numbered messages to a message list and checks which ids remain, in which order,
 * and whether older ones are still to be fetched. A message is as many seconds old as its number,
 * so a smaller number is newer and stands nearer the front. Fifty messages make a full page.
 */
#include "frontend/clans/chat/clan_message_list.h"

#include <gmock/gmock.h>

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

constexpr Instant now = Instant() + 1h;

// Its number is its id, and how many seconds old it is.
ClanMessage Line(int number) {
  return {.message_id = std::to_string(number),
          .contents = {.client_id = "client of " + std::to_string(number), .message = R"({"type":"text"})"},
          .created_at = now - std::chrono::seconds(number)};
}

ClanMessageList::Page PageOf(int first, int count) {
  ClanMessageList::Page lines;
  for (int i = first; i < first + count; ++i) lines.push_back(Line(i));
  return lines;
}

class ClanMessageListTest : public testing::Test {
 protected:
  std::vector<std::string> Ids() const {
    std::vector<std::string> ids;
    for (const auto& model : list_.Models()) ids.push_back(model->message.message_id);
    return ids;
  }
  // Has not come back from the backend yet, and so has no id.
  void Write(int age) {
    const auto own = std::make_shared<ClanTextMessageModel>();
    own->message.contents.client_id = "own";
    list_.Write(own, now - std::chrono::seconds(age));
  }

  int prepared_ = 0;
  ClanMessageList list_{[this](const ClanMessageList::Model&) { ++prepared_; }};
};

TEST_F(ClanMessageListTest, OnlyAPageThatReachesBackToWhatWasFetchedContinuesTheList) {
  // The list holds 60, which was fetched, and 10, which was pushed. Messages 11 to 60 reach the 60
  // and make 51 with the 10. Messages 10 to 59 stop one short, so the page replaces the list.
  // Messages 10 to 58 are not a full page, so the 60 stays as the fiftieth.
  const struct {
    const char* page;
    ClanMessageList::Page newest;
    bool begins_anew;
    std::size_t count;
  } cases[] = {
      {"full, and just reaches back", PageOf(11, 50), false, 51},
      {"full, and holds only what was pushed", PageOf(10, 50), true, 50},
      {"not full, so that there are no others", PageOf(10, 49), false, 50},
      {"empty", {}, false, 2},
  };
  for (const auto& [page, newest, begins_anew, count] : cases) {
    SCOPED_TRACE(page);
    list_.Clear();
    EXPECT_FALSE(list_.AddNewest({Line(60)}, ""));
    list_.Add(Line(10));
    EXPECT_EQ(list_.AddNewest(newest, "60"), begins_anew);
    EXPECT_THAT(Ids(), SizeIs(count));
    EXPECT_EQ(list_.HasOlder(), begins_anew);
  }
}

TEST_F(ClanMessageListTest, WhatThePlayerCouldNotSendDoesNotExtendTheList) {
  // At 90 seconds this is older than the whole page, so it stands last. A message of 70 seconds is
  // newer than it but lies beyond 50, the oldest one fetched, and is not taken in.
  Write(90);
  EXPECT_TRUE(list_.AddNewest(PageOf(1, 50), ""));
  EXPECT_EQ(Ids().back(), "");
  list_.Add(Line(70));
  EXPECT_THAT(Ids(), SizeIs(51));
  EXPECT_EQ(list_.OldestId(), "50");
}

TEST_F(ClanMessageListTest, AMessageKeepsItsPlaceWhateverTimeIsToldLater) {
  for (const int number : {3, 1, 2}) list_.Add(Line(number));
  ClanMessage late = Line(3);
  late.created_at = now;
  late.contents.message = R"({"type":"text","message":"edited"})";
  const ClanMessageList::Model model = list_.Find("3");
  list_.Add(late);
  EXPECT_THAT(Ids(), ElementsAre("1", "2", "3"));
  EXPECT_EQ(list_.Models().back(), model);
  EXPECT_EQ(dynamic_cast<ClanTextMessageModel&>(*model).text, "edited");
  // Three new messages and one edit make four. The edit goes into the model that is already there,
  // so whoever holds its pointer sees the new text.
  EXPECT_EQ(prepared_, 4);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
