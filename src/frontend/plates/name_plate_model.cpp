/*
 * Builds a name plate's model from any of several records: a profile, a profile summary, a name
 * plate response or a clan ban. Each constructor passes through the first one, which takes the
 * names and the customisation, and then adds what its own record knows. EqualNamePlates tells
 * whether two profiles would give the same name plate response.
 */
#include "frontend/plates/name_plate_model.h"

#include "api/records/player_profile.h"
#include "api/records/profile_summary.h"

namespace OrvikGames::Tamsic {
namespace {

// No save means no count, which the view shows as a dash, whereas a count of 0 is shown as a
// number.
std::optional<int> TrophiesOf(const std::optional<LiveEventSeasonSaveData>& save) {
  return save ? std::optional(save->total_trophy_count) : std::nullopt;
}

void SetClan(NamePlateModel& plate, const std::optional<ClanWidget>& clan) {
  // A clan with an empty id counts as no clan.
  if (!clan || clan->clan_id.empty()) return;
  plate.clan_name = clan->name;
  plate.power = clan->Power();
}

}  // namespace

NamePlateModel::NamePlateModel(std::string display_name, const std::optional<PlayerCustomisations>& customisations,
                               std::string custom_title)
    : display_name(std::move(display_name)), custom_title(std::move(custom_title)), profile_view_unlocked(true) {
  if (!customisations) return;
  player_title = customisations->title;
  avatar_id = customisations->avatar;
  border_id = customisations->border;
  banner_id = customisations->banner;
}

NamePlateModel::NamePlateModel(const PlayerProfile& profile)
    : NamePlateModel(profile, profile.customisation.value_or(PlayerCustomisations())) {}

NamePlateModel::NamePlateModel(const PlayerProfile& profile, const PlayerCustomisations& customisations)
    : NamePlateModel(profile.display_name.value_or(""), customisations) {
  // Of these records only the profile brings a text for a missing name; for the others the view
  // hides the name.
  if (display_name.empty()) nameless_key = "PLAYER_NAMELESS";
  total_trophy_count = TrophiesOf(profile.season_save);
  if (profile.clan) SetClan(*this, profile.clan->clan);
}

NamePlateModel::NamePlateModel(const GetProfileSummaryResponse& profile)
    : NamePlateModel(profile.display_name, profile.customisation) {
  total_trophy_count = TrophiesOf(profile.season_save);
  SetClan(*this, profile.clan);
}

NamePlateModel::NamePlateModel(const GetNamePlateResponse& name_plate)
    : NamePlateModel(name_plate.display_name, name_plate.customisation) {
  total_trophy_count = name_plate.total_trophy_count;
  if (!name_plate.clan) return;
  clan_name = name_plate.clan->name;
  power = name_plate.clan->Power();
}

// A ban carries no customisation, so the title and image ids are not filled in. A ban without a
// deadline is shown as one for good.
NamePlateModel::NamePlateModel(const ClanBan& ban) : NamePlateModel(ban.display_name, std::nullopt) {
  banned_at = ban.banned_at;
  deadline = ban.deadline;
}

bool EqualNamePlates::operator()(const Shared<const PlayerProfile>& left,
                                 const Shared<const PlayerProfile>& right) const {
  // The same pointer, or two null ones, needs no comparison. Two different pointers must both be
  // set, as both are dereferenced.
  return left == right || GetNamePlateResponse::Of(*left) == GetNamePlateResponse::Of(*right);
}

}  // namespace OrvikGames::Tamsic
