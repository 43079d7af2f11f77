/*
 * Checks which clan actions a profile offers to the person looking at it. A table row gives the
 * powers of both players and three flags, which go into a fresh model: the viewer's power through
 * SetViewer, the other one's through the clan widget. Offers then joins the answers of the four
 * queries into one string, which is compared with the row.
 */
#include "frontend/plates/player_profile_clan_model.h"

#include <gtest/gtest.h>

#include "frontend/plates/clan_widget_model.h"

namespace OrvikGames::Tamsic {
namespace {

using enum ClanPower;

// What is offered: another role, an invitation, a ban, its end.
std::string Offers(const PlayerProfileClanModel& model) {
  // The words come in a fixed order and each ends with a space, so an expected value reads "role
  // ban " with the space at its end.
  std::string offers;
  if (model.CanChangeRole()) offers += "role ";
  if (model.CanInvite()) offers += "invite ";
  if (model.CanBan()) offers += "ban ";
  if (model.CanUnban()) offers += "unban ";
  return offers;
}

TEST(PlayerProfileClanModel, OffersWhatTheViewersRoleAllows) {
  // An Elder who looks at a Member reaches the minimum for a ban but not Admin for a promotion,
  // hence only "ban ". Two Admins reach every minimum and still get nothing, because the viewer
  // has to stand above the other.
  const ClanPermissions rules = {.min_invite_power = Elder, .min_promote_power = Admin, .min_ban_power = Elder};
  const struct {
    const char* situation;
    ClanPower viewer, other;
    bool same_clan, is_banned, is_player;
    const char* offers;
  } cases[] = {{"an elder and a member", Elder, Member, true, false, false, "ban "},
               {"an officer and an elder", Admin, Elder, true, false, false, "role ban "},
               {"equals", Admin, Admin, true, false, false, ""},
               {"a member and a member", Member, Member, true, false, false, ""},
               {"the player himself", Owner, Member, true, false, true, ""},
               {"the member of another clan", Elder, Owner, false, false, false, "invite "},
               {"somebody who is banned", Elder, Member, false, true, false, "unban "},
               {"too low a role to invite", Member, Member, false, false, false, ""}};
  for (const auto& [situation, viewer, other, same_clan, is_banned, is_player, offers] : cases) {
    PlayerProfileClanModel model;
    model.SetViewer(rules, {.power = viewer});
    model.clan_widget = std::make_shared<ClanWidgetModel>(ClanWidget{.power = other});
    model.same_clan = same_clan;
    model.is_banned = is_banned;
    model.is_player = is_player;
    model.inbox_enabled = true;
    EXPECT_EQ(Offers(model), offers) << situation;
  }
  // Neither SetViewer nor a clan widget here: the queries must cope without them. The inbox is on,
  // so that it can't be the cause of an empty answer.
  PlayerProfileClanModel without_clan;
  without_clan.inbox_enabled = true;
  EXPECT_EQ(Offers(without_clan), "");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
