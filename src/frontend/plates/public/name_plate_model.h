#pragma once

#include <optional>
#include <string>

#include "api/records/customisation.h"
#include "engine/lifetime/delegate.h"
#include "engine/time/time.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct ClanBan;
struct GetNamePlateResponse;
struct GetProfileSummaryResponse;
struct PlayerProfile;

// Who a player is, wherever players are shown. What nobody knows about him stays empty.
struct NamePlateModel {
  NamePlateModel() = default;
  NamePlateModel(std::string display_name, const std::optional<PlayerCustomisations>& customisations,
                 std::string custom_title = {});
  explicit NamePlateModel(const PlayerProfile& profile);
  // As it would look with these.
  NamePlateModel(const PlayerProfile& profile, const PlayerCustomisations& customisations);
  explicit NamePlateModel(const GetProfileSummaryResponse& profile);
  explicit NamePlateModel(const GetNamePlateResponse& name_plate);
  // Somebody who was banned from a clan.
  explicit NamePlateModel(const ClanBan& ban);

  std::string display_name;
  // A text in its place, for the player himself until he has chosen one.
  std::string nameless_key;
  std::string clan_name;
  std::optional<ClanPower> power;
  std::optional<int> total_trophy_count;
  // The ids of cosmetics, of which the last three are pictures. The custom title is a text, and goes before the other.
  std::string player_title, custom_title;
  std::string avatar_id, border_id, banner_id;
  std::optional<Instant> banned_at, deadline;

  // Where a press leads to the profile of the player, and what a badge says about that. It may say nothing.
  bool profile_view_unlocked = false;
  std::string cta_text;
  Delegate<> on_view_profile_clicked;
};

// For Distinct(): whether two profiles have the same name plate.
struct EqualNamePlates {
  bool operator()(const Shared<const PlayerProfile>& left, const Shared<const PlayerProfile>& right) const;
};

}  // namespace OrvikGames::Tamsic
