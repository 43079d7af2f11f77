/*
 * Checks by tables which actions a clan's page offers to an outsider and to a member, and which
 * obstacle it names otherwise. Offers puts the answers of a ClanPageModel into one text, so a case
 * fails for an action too many as well as for one that is missing. The model is filled in by hand,
 * without a client or a backend.
 */
#include "frontend/clans/page/clan_page_model.h"

#include <gtest/gtest.h>

#include "frontend/plates/name_plate_model.h"

namespace OrvikGames::Tamsic {
namespace {

using enum ClanPower;
using enum ClanType;

// What the page has for the player, or why it has nothing.
std::string Offers(const ClanPageModel& page) {
  // The order and the space after each word are part of what the cases expect.
  std::string offers;
  if (page.CanJoin()) offers += "join ";
  if (page.CanRequest()) offers += "ask ";
  if (page.CanChange()) offers += "settings ";
  if (page.CanSeeBans()) offers += "bans ";
  if (page.HasInbox()) offers += "inbox ";
  return offers + page.Obstacle();
}

TEST(ClanPageModel, ToldToOutsidersIsWhetherTheyCanJoinOrWhyNot) {
  // A ban outweighs an invitation. An invitation in turn outweighs the type of the clan, a rank of
  // 4 where 5 is needed, and a clan that is full.
  const struct {
    const char* situation;
    ClanType type;
    int rank, members;
    bool is_invited, is_banned;
    const char* offers;
  } cases[] = {{"open", Public, 5, 9, false, false, "join "},
               {"open, but full", Public, 5, 10, false, false, "CLANS_FULL"},
               {"open to others", Public, 4, 9, false, false, "CLANS_RANK_NEEDED"},
               {"open, but not to him", Public, 5, 9, false, true, "CLANS_BANNED"},
               {"on request", Requests, 5, 9, false, false, "ask "},
               {"on request, but full", Requests, 5, 10, false, false, "CLANS_FULL"},
               {"on request, invited", Requests, 5, 9, true, false, "join "},
               {"on request, banned", Requests, 5, 9, false, true, "CLANS_BANNED"},
               {"closed", Private, 5, 9, false, false, "CLANS_CLOSED"},
               {"closed, invited", Private, 5, 9, true, false, "join "},
               {"invited in spite of his rank", Private, 4, 9, true, false, "join "},
               {"invited, and full since", Public, 5, 10, true, false, "join "},
               {"invited, and banned since", Public, 5, 9, true, true, "CLANS_BANNED"}};
  for (const auto& [situation, type, rank, members, is_invited, is_banned, offers] : cases) {
    ClanPageModel page;
    // Rank 5 is just enough, and the tenth member fills the clan.
    page.clan = {.display_info = {.min_rank = 5}, .type = type, .num_members = members, .max_members = 10};
    page.player_rank = rank;
    page.has_pending_invite = is_invited;
    page.inbox_enabled = true;
    if (is_banned) page.banned = std::make_shared<NamePlateModel>();
    EXPECT_EQ(Offers(page), offers) << situation;
  }
}

TEST(ClanPageModel, NobodyCanAskAClanThatHearsNoRequests) {
  ClanPageModel page;
  // Unlike in the table above, inbox_enabled is not set, and then a clan on request counts as
  // closed.
  page.clan = {.type = Requests, .max_members = 10};
  EXPECT_EQ(Offers(page), "CLANS_CLOSED");
}

TEST(ClanPageModel, MembersCanDoWhatTheirRoleAllows) {
  const struct {
    ClanPower power;
    const char* offers;
  } cases[] = {{Member, ""}, {Elder, "bans "}, {Admin, "bans inbox "}, {Owner, "settings bans inbox "}};
  for (const auto& [power, offers] : cases) {
    ClanPageModel page;
    page.clan = {.type = Public, .max_members = 10};
    // Each right begins at its own role: bans at Elder, the inbox at Admin and the settings at
    // Coowner, which an Owner is above. A plain Member gets no obstacle either, though he has
    // nothing to join.
    page.permissions = {.min_ban_power = Elder, .min_update_info_power = Coowner, .min_requests_power = Admin};
    page.power = power;
    page.inbox_enabled = true;
    EXPECT_EQ(Offers(page), offers) << static_cast<int>(power);
    page.inbox_enabled = false;
    EXPECT_FALSE(page.HasInbox());
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
