/*
 * Draws a panel of inputs and trigger buttons, and puts made-up player events into the game state
 * repository. The functions above CheatGUI fill one kind of event each, partly from the numbers
 * entered. CheatGUI builds these events on each pass, but add_trigger hands one over only when its
 * button is pressed. The entered values are static, so they carry over from one pass to the next.
 */
#include "synthetic_events_cheats.h"

#include <memory>

#include "api/records/player_events.h"
#include "engine/devgui/dev_gui.h"
#include "engine/text/format.h"
#include "engine/text/parse_number.h"
#include "foundation/types/constants.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// These are all known to the local server.
constexpr char card[] = "CHAR_0007", other_card[] = "CHAR_0014", pack[] = "PACK_SIEGE";
constexpr char avatar[] = "AVATAR_VHARN", banner[] = "BANNER_VHARN", title[] = "TITLE_LEGEND";

// Only the rank follows the input. The reward is the same for any rank, and has something in each
// of its parts, so that one trigger shows them all.
RankUpEvent RankUpTo(int rank) {
  RankUpEvent event;
  event.rank = rank;
  event.reward = {.deck_points = 3,
                  .deck_slots = 1,
                  .unlocked_characters = {card, other_card},
                  .currency_awarded = {{CurrencyIds::coins, 100}},
                  .unlocked_customisation = {{avatar, "avatar"}, {banner, "banner"}, {title, "title"}}};
  return event;
}

HonourRankUpEvent HonourRankUpTo(int rank) {
  HonourRankUpEvent event;
  event.honour_rank = rank;
  event.rewards.awarded_currency = {{CurrencyIds::coins, 100}};
  return event;
}

XPAwardedEvent Xp(int amount) {
  XPAwardedEvent event;
  event.awarded_currency = {{CurrencyIds::xp, amount}};
  return event;
}

TrophiesAwardedEvent Trophies(int count, const std::string& faction) {
  TrophiesAwardedEvent event;
  // One number serves for both: with 10 entered, the trophies and the score each change by 10.
  event.trophy_delta = event.trophy_score_delta = count;
  event.trophy_faction = faction;
  return event;
}

ReceiveBattleRewardsEvent BattleRewards() {
  ReceiveBattleRewardsEvent event;
  event.awarded_currency = {{CurrencyIds::kills, 3}};
  // The item is paired with its id here, so the pack is named twice. The events of Items and
  // Prizes list their items without such a key.
  event.awarded_items = {{pack, {.id = pack, .quantity = 1}}};
  event.warlords_killed = 1;
  event.battlepass_xp_awarded = 20;
  return event;
}

AwardItemsEvent Items() {
  AwardItemsEvent event;
  event.awarded_currency = {{CurrencyIds::coins, 31}, {CurrencyIds::gems, 13}};
  event.awarded_items = {{.id = card, .quantity = 3}};
  event.awarded_customisations = {{avatar, "avatar"}, {banner, "banner"}, {title, "title"}};
  return event;
}

// For the second place in a campaign, and the fifth of the player's clan.
AwardItemsEvent Prizes() {
  AwardItemsEvent event;
  // The totals of both prize summaries below: 300 coins from the campaign, and 30 gems from it
  // plus 100 from the clan make 130. Whoever changes a summary must change these sums as well.
  event.awarded_currency = {{CurrencyIds::coins, 300}, {CurrencyIds::gems, 130}};
  event.awarded_items = {{.id = card, .quantity = 1}, {.id = other_card, .quantity = 1}};
  event.live_event_type = LiveEventType::Campaign;
  event.tournament_id = "campaign_smoke";
  event.tournament_name = "Sails of Smoke";
  event.tournament_desc = "The Vharn have landed, and burnt their ships. Help them regret it.";
  event.campaign_asset_id = "CAMPAIGN_VHARN";
  // Places count from 0: 1 is the second, and 4 further down is the clan's fifth.
  event.tournament_position = 1;
  event.tournament_score = 1250;
  event.tournament_prize_summary = {{RewardType::Character, card, 1},
                                    {RewardType::Character, other_card, 1},
                                    {RewardType::Currency, CurrencyIds::coins, 300},
                                    {RewardType::Currency, CurrencyIds::gems, 30}};
  event.has_clan_leaderboard = true;
  event.clan_tournament_position = 4;
  event.clan_tournament_score = 21'400;
  event.clan_tournament_prize_summary = {{RewardType::Currency, CurrencyIds::gems, 100}};
  return event;
}

}  // namespace

void SyntheticEventsCheats::CheatGUI(GameStateRepository& repository, DevGui& gui) {
  // Takes the event by value and as its own type, so that one lambda serves all kinds: the type
  // gives both the tag and the shared object to be made.
  const auto add_trigger = [&]<class Kind>(std::string_view id, Kind event) {
    // The buttons all read "Trigger"; the id behind the ## tells them apart.
    if (!gui.Button(Format("Trigger##{0}", id))) return;
    event.event_type = Kind::tag;
    repository.AddSyntheticEvent(std::make_shared<Kind>(std::move(event)));
  };
  xp_reward_ = Spinner(gui, xp_reward_, "XP");
  add_trigger("XP", Xp(xp_reward_));
  trophies_ = Spinner(gui, trophies_, "Trophies");
  trophy_faction_ = gui.TextField("Faction", trophy_faction_);
  add_trigger("Trophies", Trophies(trophies_, trophy_faction_));
  rank_ = Spinner(gui, rank_, "Rank up");
  add_trigger("Rank up", RankUpTo(rank_));
  // Shares rank_ with the spinner above. A change in either one shows in both, and counts for both
  // triggers.
  rank_ = Spinner(gui, rank_, "Honour Rank up");
  add_trigger("Honour Rank up", HonourRankUpTo(rank_));
  gui.Label("Battle rewards");
  add_trigger("Battle rewards", BattleRewards());
  gui.Label("Award items");
  add_trigger("Award items", Items());
  gui.Label("Award prizes");
  add_trigger("Award prizes", Prizes());
}

int SyntheticEventsCheats::Spinner(DevGui& gui, int value, std::string_view label) {
  // Text that is no number yields nothing, and the old value stays. The buttons work on the parsed
  // result: 7 typed over 5 and then a plus give 8. There are no bounds, so a minus at 0 gives -1.
  value = ParseNumber<int>(gui.TextField(label, ToText(value))).value_or(value);
  gui.SameLine();
  if (gui.Button(Format("-##{0}", label))) --value;
  gui.SameLine();
  if (gui.Button(Format("+##{0}", label))) ++value;
  return value;
}

}  // namespace OrvikGames::Tamsic
