/*
 * Builds a text about a missing card from three checks: the form of its id, the cluster and the
 * admin flag.
 */
#include "missing_card.h"

#include <algorithm>
#include <string_view>

namespace OrvikGames::Tamsic {
namespace {

constexpr std::string_view id_format = "CHAR_0000";

// Each 0 in the format stands for any digit, and the lengths must match too: CHAR_0100 fits,
// CHAR_100 does not.
bool IsWellFormed(std::string_view id) {
  const auto fits = [](char letter, char expected) {
    return expected == '0' ? letter >= '0' && letter <= '9' : letter == expected;
  };
  return std::ranges::equal(id, id_format, fits);
}

}  // namespace

std::string ReasonsOfMissingCard(const std::string& character_id, const std::string& cluster, bool is_admin) {
  const bool is_well_formed = IsWellFormed(character_id), is_on_dev = cluster == "dev";
  std::string reasons = "\nId: " + character_id;
  if (!is_well_formed) reasons += ", is the format correct?";
  reasons += "\nCluster: " + cluster;
  if (!is_on_dev) reasons += ", should it be dev?";
  reasons += is_admin ? "\nAdmin: Enabled" : "\nAdmin: Disabled, should it be enabled?";
  // The upload is asked about only when the other three checks give no reason.
  if (is_admin && is_well_formed && is_on_dev) reasons += "\nHas the character data been uploaded?";
  return reasons;
}

}  // namespace OrvikGames::Tamsic
