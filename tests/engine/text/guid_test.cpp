/*
 * Checks the form of new GUIDs and that a hundred of them are all different.
 */
#include "engine/text/guid.h"

#include <set>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

TEST(Guid, IsRandomTextOfVersion4) {
  std::set<std::string> guids;
  for (int i = 0; i < 100; ++i) {
    const std::string guid = NewGuid();
    // The third group starts with the version, 4; the fourth starts with 8 to b, because its top
    // two bits are fixed.
    EXPECT_THAT(guid, testing::MatchesRegex("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}"));
    EXPECT_TRUE(guids.insert(guid).second);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
