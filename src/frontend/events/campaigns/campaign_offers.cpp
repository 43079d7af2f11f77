/*
 * Decides which packs to offer beside a campaign. HasWarlordFor tells whether the player can field
 * a warlord there, lent or his own, and its answer can be passed to CampaignOffers::In, which
 * leaves out what he has bought.
 */
#include "campaign_offers.h"

#include <algorithm>

#include "api/records/live_events.h"
#include "foundation/types/element_at.h"
#include "frontend/events/campaigns/event_campaign.h"
#include "frontend/store/shop/store_item_model.h"

namespace OrvikGames::Tamsic {
namespace {

// Names that nobody knows forbid nothing.
bool IsAllowed(Faction faction, const std::vector<std::string>& names) {
  // Becomes true at the first known name. An empty list, or one of unknown names only, lets every
  // faction in; one known name among unknown ones is enough to shut out the others.
  bool is_restricted = false;
  for (const std::string& name : names) {
    const Faction allowed = ParseOrDefault(name, Faction::Invalid);
    if (allowed != Faction::Invalid && allowed == faction) return true;
    is_restricted |= allowed != Faction::Invalid;
  }
  return !is_restricted;
}

// Null if the player comes with his own, or if there is no such card.
const Character* LentWarlord(const Campaign& campaign, int difficulty, const CardData& card_data) {
  if (!campaign.decks || !campaign.decks->player) return nullptr;
  const DeckConfig& rules = *campaign.decks->player;
  // An override for all difficulties goes before the one for this difficulty.
  const DeckOverride* const lent = rules.global_override ? &*rules.global_override : rules.overrides.Find(difficulty);
  const auto* const card = lent && lent->warlord ? card_data.characters.Find(lent->warlord->id) : nullptr;
  return card ? card->get() : nullptr;
}

}  // namespace

bool HasWarlordFor(const Campaign& campaign, int difficulty, const CharacterModels& cards, const CardData& card_data) {
  const std::vector<std::string>& factions = PlayerFactionsIn(campaign);
  // A lent warlord settles it alone: if his faction is not allowed, the player's own cards are not
  // looked at.
  if (const Character* const lent = LentWarlord(campaign, difficulty, card_data)) {
    return IsAllowed(ParseOrDefault(lent->faction, Faction::Invalid), factions);
  }
  return std::ranges::any_of(cards, [&](const Shared<CharacterModel>& card) {
    // Cards that the player has none of are in the list too, hence the test of the quantity.
    return card->IsWarlord() && card->quantity > 0 && IsAllowed(card->faction, factions);
  });
}

CampaignOffers CampaignOffers::In(const StoreItemModels& store, const Amounts& items_bought, const Campaign& campaign,
                                  bool has_warlord) {
  const auto find = [&](const std::string& id) -> Shared<const StoreItemModel> {
    return id.empty() || items_bought.Contains(id) ? nullptr : WithId(store, id);
  };
  const Shared<const StoreItemModel> starter = find(campaign.upsell_starter_pack);
  // The first place is for those without a warlord. The second holds the starter pack as long as
  // it can be had, then the other pack. With a warlord and the starter unbought this gives none
  // and the starter; once that is bought, none and the other pack.
  return {has_warlord ? nullptr : starter, starter ? starter : find(campaign.upsell_pack)};
}

}  // namespace OrvikGames::Tamsic
