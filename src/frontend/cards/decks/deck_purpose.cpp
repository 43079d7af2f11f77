/*
 * Derives the mode, the ids and the rules of a deck from its purpose, without keeping any state.
 * The type of the live event decides first: it picks the game mode, and the mode picks the deck
 * id. A training battle sets the mode only where there is no event. The rules come from whichever
 * decks config DecksFor finds first.
 */
#include "deck_purpose.h"

#include <algorithm>

#include "engine/text/format.h"
#include "foundation/types/constants.h"

namespace OrvikGames::Tamsic {
namespace {

const ExplorationStage* StageOf(const DeckPurpose& purpose) {
  return purpose.live_event ? purpose.live_event->StageAt(purpose.stage_index) : nullptr;
}

LiveEventType EventTypeOf(const DeckPurpose& purpose) {
  return purpose.live_event ? purpose.live_event->GetEventType() : LiveEventType::Unknown;
}

const DecksConfig* Get(const std::optional<DecksConfig>& decks) {
  return decks ? &*decks : nullptr;
}

// A campaign or season decides even if it has no decks config: the result is then null, and the
// later sources are not asked. A friendly config without decks is passed over instead.
const DecksConfig* DecksFor(const DeckPurpose& purpose) {
  if (const Campaign* const campaign = CampaignOf(purpose)) return Get(campaign->decks);
  if (purpose.live_event && purpose.live_event->season) return Get(purpose.live_event->season->decks);
  if (purpose.friendly_pvp_config && purpose.friendly_pvp_config->decks) return Get(purpose.friendly_pvp_config->decks);
  return purpose.training_battle ? Get(purpose.training_battle->decks) : nullptr;
}

}  // namespace

const Campaign* CampaignOf(const DeckPurpose& purpose) {
  // The stage goes before the event, so a stage without a campaign gives null even if the event
  // has one.
  if (const ExplorationStage* const stage = StageOf(purpose)) return stage->campaign.get();
  return purpose.live_event ? purpose.live_event->campaign.get() : nullptr;
}

GameMode GameModeOf(const DeckPurpose& purpose) {
  switch (EventTypeOf(purpose)) {
    case LiveEventType::Campaign:
    case LiveEventType::Exploration:
      return GameMode::Campaign;
    case LiveEventType::Season:
      return purpose.live_event->season->is_tamsic ? GameMode::Tamsic : GameMode::Ranked;
    // Events of other types, such as missions, end up here too and count as War unless the purpose
    // is friendly.
    default:
      if (!purpose.live_event && purpose.training_battle) return GameMode::TrainingCage;
      return purpose.friendly_pvp ? GameMode::FriendlyPvP : GameMode::War;
  }
}

std::string DeckIdOf(const DeckPurpose& purpose) {
  switch (GameModeOf(purpose)) {
    case GameMode::War:
      return DeckType::war;
    case GameMode::FriendlyPvP:
      return DeckType::friendly_pvp;
    case GameMode::TrainingCage:
      // Each battle of a cage has its own deck: cage "A" and battle 2 give "A_BATTLE_2".
      return Format("{0}_BATTLE_{1}", purpose.training_battle->cage_id, purpose.training_battle->battle_index);
    default:
      // The modes left over come only from the type of an event, so there is one here.
      return purpose.live_event->IdAt(purpose.stage_index);
  }
}

std::string LiveEventIdOf(const DeckPurpose& purpose) {
  if (!purpose.live_event || EventTypeOf(purpose) == LiveEventType::Mission) return {};
  return purpose.live_event->IdAt(purpose.stage_index);
}

bool IsPvp(const DeckPurpose& purpose) {
  const GameMode mode = GameModeOf(purpose);
  const Campaign* const campaign = CampaignOf(purpose);
  return mode == GameMode::FriendlyPvP || (mode == GameMode::Campaign && campaign && campaign->matchmaking &&
                                           campaign->matchmaking->type == CampaignMatchmakingType::syncPvP);
}

const DeckOverride* DeckRules::LentDeck(int difficulty) const {
  if (!player) return nullptr;
  // Found first, it hides the override for the level. The pointer leads into the shared config and
  // is good only as long as that lives.
  if (player->global_override && !is_season) return &*player->global_override;
  return player->overrides.Find(difficulty);
}

bool IsFixed(const DeckOverride* lent) {
  return lent && lent->warlord && !lent->allow_editing;
}

bool IsLent(const DeckOverride* lent, const std::string& card_id) {
  return lent && ((lent->warlord && lent->warlord->id == card_id) ||
                  std::ranges::find(lent->bodyguard_deck, card_id, &CardOverride::id) != lent->bodyguard_deck.end());
}

DeckRules RulesFor(const DeckPurpose& purpose) {
  const DecksConfig* const decks = DecksFor(purpose);
  if (!decks) return {};
  DeckRules rules = {.is_season = EventTypeOf(purpose) == LiveEventType::Season};
  // A copy, so the rules may outlive the purpose.
  if (decks->player) rules.player = std::make_shared<const DeckConfig>(*decks->player);
  if (!rules.is_season) rules.card_levels = decks->card_level_overrides;
  return rules;
}

}  // namespace OrvikGames::Tamsic
