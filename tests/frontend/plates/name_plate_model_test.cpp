/*
 * Checks what a NamePlateModel takes from each record it can be made of, and when two profiles
 * count as the same plate. Told flattens a model into one line, in which a value that is not known
 * leaves an empty place while a known zero is written as 0. The table compares such lines, and the
 * last test puts profiles through EqualNamePlates.
 */
#include "frontend/plates/name_plate_model.h"

#include <gtest/gtest.h>

#include "api/records/player_profile.h"
#include "api/records/profile_summary.h"
#include "engine/text/format.h"

namespace OrvikGames::Tamsic {
namespace {

const Instant banned_at = Instant() + 100h, ban_ends_at = Instant() + 124h;

const PlayerCustomisations worn = {.avatar = "FOX", .banner = "SAILS", .border = "IRON", .title = "BOLD"};

// What is not known leaves a gap.
std::string Told(const NamePlateModel& plate) {
  // The role in the clan is told as its number, so an owner reads 4.
  const auto number = [](const auto& value) { return value ? ToText(static_cast<int>(*value)) : ""; };
  // No source sets these: a new plate lets the profile be viewed, but has no call to action and
  // nothing to run on a click.
  EXPECT_TRUE(plate.profile_view_unlocked && plate.cta_text.empty() && !plate.on_view_profile_clicked);
  // A ban has both times or neither.
  EXPECT_EQ(plate.banned_at.has_value(), plate.deadline.has_value());
  const std::string clan = plate.clan_name + ':' + number(plate.power);
  const std::string looks = plate.avatar_id + ' ' + plate.banner_id + ' ' + plate.border_id;
  // The two titles stand side by side without a separator, so a plate that held both would show
  // them run together.
  return Format("{0}, {1}, {2}, {3}{4}, {5}", plate.display_name, clan, number(plate.total_trophy_count),
                plate.player_title, plate.custom_title, looks);
}

PlayerProfile MemberOf(const ClanWidget& clan) {
  PlayerProfile profile;
  profile.display_name = "Ilva";
  profile.customisation = worn;
  // The count is present and zero, so it is told as "0". Without a season save the place would
  // stay empty.
  profile.season_save = {.total_trophy_count = 0};
  profile.clan = {.clan = clan};
  return profile;
}

TEST(NamePlateModelTest, EachSourceTellsWhatItKnows) {
  // Ownership goes before the role: this Elder is told as 4, the same as the plate that has
  // nothing but is_owner.
  const ClanWidget owned = {.clan_id = "1", .name = "Owls", .power = ClanPower::Elder, .is_owner = true};
  // No role is given, and the profile and the summary tell it as 0. A name plate response without
  // a role leaves a gap instead, "Owls:".
  const ClanWidget joined = {.clan_id = "1", .name = "Owls"};
  // What is tried on replaces the worn set as a whole. The result is "OWL" with no banner, border
  // or title, although the profile has them.
  const PlayerCustomisations tried_on = {.avatar = "OWL"};
  const struct {
    const char* source;
    NamePlateModel plate;
    const char* told;
  } cases[] = {
      {"nobody", NamePlateModel(PlayerProfile()), ", :, , ,   "},
      {"an owner", NamePlateModel(MemberOf(owned)), "Ilva, Owls:4, 0, BOLD, FOX SAILS IRON"},
      {"a member", NamePlateModel(MemberOf(joined)), "Ilva, Owls:0, 0, BOLD, FOX SAILS IRON"},
      {"who tries something on", NamePlateModel(MemberOf(joined), tried_on), "Ilva, Owls:0, 0, , OWL  "},
      {"a summary", NamePlateModel(GetProfileSummaryResponse{.display_name = "Ilva", .clan = joined}),
       "Ilva, Owls:0, , ,   "},
      {"a full summary",
       NamePlateModel(GetProfileSummaryResponse{
           .display_name = "Ilva", .customisation = worn, .season_save = {{.total_trophy_count = 7}}, .clan = owned}),
       "Ilva, Owls:4, 7, BOLD, FOX SAILS IRON"},
      {"a plate", NamePlateModel(GetNamePlateResponse{.display_name = "Ilva", .clan = {{.name = "Owls"}}}),
       "Ilva, Owls:, , ,   "},
      {"the plate of an owner",
       NamePlateModel(GetNamePlateResponse{.display_name = "Ilva",
                                           .customisation = worn,
                                           .total_trophy_count = 7,
                                           .clan = {{.name = "Owls", .is_owner = true}}}),
       "Ilva, Owls:4, 7, BOLD, FOX SAILS IRON"},
      {"a team", NamePlateModel("Ilva", worn), "Ilva, :, , BOLD, FOX SAILS IRON"},
      {"a team with a title of its own", NamePlateModel("Ilva", std::nullopt, "Keeper"), "Ilva, :, , Keeper,   "},
      {"a ban", NamePlateModel(ClanBan{.display_name = "Ilva", .banned_at = banned_at, .deadline = ban_ends_at}),
       "Ilva, :, , ,   "},
  };
  for (const auto& [source, plate, told] : cases) {
    SCOPED_TRACE(source);
    EXPECT_EQ(Told(plate), told);
    // The name is compared as a std::string, since comparing two literals would compare their
    // addresses. All sources but the ban must leave the time unset.
    EXPECT_EQ(plate.banned_at, source == std::string("a ban") ? std::optional(banned_at) : std::nullopt);
  }
}

// The plate in the menu is drawn anew only then.
TEST(NamePlateModelTest, AnotherRoleInTheClanMakesAnotherPlate) {
  // Each call makes a new profile, so equality has to come from the contents and not from a shared
  // pointer.
  const auto member = [](ClanPower power, int trophies) {
    PlayerProfile profile = MemberOf({.clan_id = "1", .name = "Owls", .power = power});
    profile.season_save->total_trophy_count = trophies;
    // The wallet changes along with the trophies, so the case with 4 trophies differs in both.
    profile.wallet["coins"] = trophies;
    return std::make_shared<const PlayerProfile>(profile);
  };
  const auto before = member(ClanPower::Member, 3);
  EXPECT_TRUE(EqualNamePlates()(before, member(ClanPower::Member, 3)));
  EXPECT_FALSE(EqualNamePlates()(before, member(ClanPower::Elder, 3)));
  EXPECT_FALSE(EqualNamePlates()(before, member(ClanPower::Member, 4)));
  // An empty profile has no clan and no season save, and the comparison has to cope with that.
  EXPECT_FALSE(EqualNamePlates()(before, std::make_shared<const PlayerProfile>()));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
