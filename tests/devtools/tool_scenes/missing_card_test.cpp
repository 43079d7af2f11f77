/*
 * Checks the text shown for a missing card against a table of ids, clusters and admin states, each
 * with the full text expected.
 */
#include "devtools/tool_scenes/missing_card.h"

#include <gtest/gtest.h>

namespace OrvikGames::Tamsic {
namespace {

TEST(MissingCardTest, ItsReasonsAskForWhatMayBeWrong) {
  // A proper id is "CHAR_" and four digits; the cases have too few, too many and a letter among
  // them. The question about the upload appears only when id, cluster and admin are all in order,
  // since otherwise one of these is the likelier cause.
  const struct {
    const char *id, *cluster;
    bool is_admin;
    const char* reasons;
  } cases[] = {
      {"CHAR_0001", "dev", true,
       "\nId: CHAR_0001\nCluster: dev\nAdmin: Enabled\nHas the character data been uploaded?"},
      {"CHAR_01", "dev", true, "\nId: CHAR_01, is the format correct?\nCluster: dev\nAdmin: Enabled"},
      {"CHAR_00010", "dev", true, "\nId: CHAR_00010, is the format correct?\nCluster: dev\nAdmin: Enabled"},
      {"CHAR_00x1", "dev", false,
       "\nId: CHAR_00x1, is the format correct?\nCluster: dev\nAdmin: Disabled, should it be enabled?"},
      {"CHAR_0001", "live", true, "\nId: CHAR_0001\nCluster: live, should it be dev?\nAdmin: Enabled"},
      {"", "", false,
       "\nId: , is the format correct?\nCluster: , should it be dev?\nAdmin: Disabled, should it be enabled?"},
  };
  for (const auto& test : cases) {
    EXPECT_EQ(ReasonsOfMissingCard(test.id, test.cluster, test.is_admin), test.reasons);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
