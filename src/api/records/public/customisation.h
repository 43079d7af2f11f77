/*
 * Holds the cosmetics a player wears and the list of those he can get. Choosing items and marking
 * them as seen both send pairs of id and type, while the chosen set has one id for each place.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

// The cosmetics that a player has chosen.
struct PlayerCustomisations {
  std::string avatar, banner, border, title, card_sleeve, warlord_frame;

  static void Describe(Fields<PlayerCustomisations>& fields);
};

struct CustomisationItemId {
  std::string id;
  std::string type;  // the name of a CustomisationType

  static void Describe(Fields<CustomisationItemId>& fields);
};

struct CustomisationItem {
  std::string id, type, description;
  int rank_unlock = 0;
  std::string warlord_unlock;
  // Already a moment and not an offset, so this list needs no CalculateTimes.
  Instant live_date;
  // Two separate flags: an item can be unlocked while the player has yet to look at it.
  bool unlocked = false, seen = false;

  static void Describe(Fields<CustomisationItem>& fields);
};

struct GetCustomisationResponse {
  std::vector<CustomisationItem> customisation;

  static void Describe(Fields<GetCustomisationResponse>& fields);
};

struct SelectCustomisationsRequest {
  std::vector<CustomisationItemId> items;

  static void Describe(Fields<SelectCustomisationsRequest>& fields);
};

struct SeenCustomisationsRequest {
  std::vector<CustomisationItemId> items_seen;

  static void Describe(Fields<SeenCustomisationsRequest>& fields);
};

}  // namespace OrvikGames::Tamsic
