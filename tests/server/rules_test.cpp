/*
 * Drives a game server through its client API and checks the answers, the refusals and the state
 * left behind. A test picks a prepared player with As, or connects a new client, sends a request
 * through Await, which throws when the server refuses, or reads the error code with ErrorOf, where
 * "none" stands for success. ProfileOf gives a snapshot, so a state is read again after a change
 * and compared with one kept from before. Waiting is done by advancing time_, and awards sent as
 * events have to be taken before a later check can find the queue empty. Many expected numbers
 * rest on what the prepared players own, so changing those players changes the results here.
 */
#include <set>

#include "engine/pictures/pixels.h"
#include "engine/reactive/combining.h"
#include "server/world/cards.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;

using RulesTest = ServerFixture;

// Adds up the copies of all cards, spent ones included if quantity counts them, so it is meant for
// differences: the purchase test subtracts the sum before from the sum after.
int Copies(const PlayerProfile& profile) {
  int sum = 0;
  for (const auto& [id, card] : profile.cards) sum += card->quantity;
  return sum;
}

// Gives the parameters that come with a refusal, as raw JSON text. The function try block turns a
// RequestException into a return value: "none" means that the call went through, an empty string
// that the error had no parameters. Other exceptions pass on to the test.
std::string ParamsOf(const AnyObservable& call) try {
  Await(WhenAll({call}));
  return "none";
} catch (const RequestException& error) {
  return error.params_body.value_or("");
}

// Guards the starting points on which the other tests build: a player without progress, one in the
// middle of the tutorial, one beyond it, one awaiting deletion and one about to rise.
TEST_F(RulesTest, ThePlayersAreWhereTheirNamesSay) {
  const PlayerProfile fresh = ProfileOf(As("new")), learning = ProfileOf(As("tutorial")), past = ProfileOf(As("past")),
                      leaving = ProfileOf(As("deletion")), risen = ProfileOf(As("graduate"));
  EXPECT_TRUE(!fresh.display_name && fresh.ftue_stages_complete.empty() && fresh.rank == 0);
  EXPECT_THAT(learning.ftue_stages_complete, testing::AllOf(Contains("SecondBattleWar"), Not(Contains("End"))));
  EXPECT_THAT(past.ftue_stages_complete, Contains("End"));
  // An unset optional orders below every time, so this fails both when no deletion is scheduled
  // and when its moment has passed.
  EXPECT_GT(leaving.scheduled_account_deletion, time_->Now());
  EXPECT_FALSE(past.scheduled_account_deletion);
  EXPECT_EQ(ErrorOf(Connect().provider.Login(LocalPlayers::TokenOf("Tilly"), none)), "invalid_authentication_token");

  // The unspent copies must pay for the next two upgrades together. With costs of 4 and 10, for
  // instance, 14 unspent copies would be needed. Reading the entry after the next requires that at
  // least two upgrades are still open.
  const Character& archer = **past.cards.Find(World::CardNamed("Lantern Archer"));
  EXPECT_GE(archer.quantity - archer.num_spent,
            archer.upgrades[archer.num_upgrades].card_cost + archer.upgrades[archer.num_upgrades + 1].card_cost);

  // Each can take the field as they are.
  const CardData& data = World::Cards();
  for (const PlayerProfile* profile : {&fresh, &learning, &past, &leaving, &risen}) {
    Deck deck = profile->decks.Find("deck_war")->decks[0];
    // The deck is a copy, so the warlord can be added to the bodyguards to be counted with them:
    // the points and the slots of a rank have to cover both.
    deck.bodyguards.push_back(deck.warlord);
    int points = 0;
    for (const std::string& id : deck.bodyguards) {
      points += (*profile->cards.Find(id))->points;
      EXPECT_GT((*profile->cards.Find(id))->quantity, 0);
    }
    // The allowance is the base that everybody has plus what the rank adds. A base of 30 and a
    // rank worth 5, for example, would admit decks of up to 35 points.
    EXPECT_LE(points, data.consts.base_deck_points + data.ranks[profile->rank].points);
    EXPECT_LE(std::ssize(deck.bodyguards), data.ranks[profile->rank].slots);
  }
}

// Follows one account across two clients: the phone creates it, the tablet finds it by a
// restoration token, and both then act on the same player until the deletion takes effect.
TEST_F(RulesTest, AnAccountIsMadeFoundAgainAndInTheEndDeleted) {
  ApiClient &phone = Connect(), &tablet = Connect();
  EXPECT_EQ(ErrorOf(phone.provider.Login("guess", none)), "invalid_authentication_token");
  const PlayerLoginResponse login = Await(phone.provider.Login("", none));
  EXPECT_TRUE(login.newly_created);

  // Creating a token does not yet tie it to the account. The tablet therefore finds nothing until
  // the phone has sent the same token through UpsertRestorationToken.
  const AccountToken code = {"user-token", Await(phone.api.CreateRestorationToken())};
  EXPECT_THAT(Await(tablet.api.RestoreAccount({code, {"restore-token", ""}}, false)).accounts, IsEmpty());
  Await(phone.api.UpsertRestorationToken(code));
  EXPECT_THAT(Await(As("past").RestoreAccount({code}, true)).accounts, SizeIs(2));
  // The tablet has not logged in before this. It takes the authentication token from the account
  // it found, and the equal player id proves that no second account was made.
  const AccountConfig found = Await(tablet.api.RestoreAccount({code}, false)).accounts.at(0);
  EXPECT_EQ(Await(tablet.provider.Login(found.authentication_token, none)).player_id, login.player_id);

  Await(tablet.api.ScheduleAccountDeletion());
  Await(tablet.api.CancelAccountDeletion());
  // Read through the phone although the tablet cancelled, which shows that the schedule belongs to
  // the account and not to the client.
  EXPECT_FALSE(ProfileOf(phone.api).scheduled_account_deletion);
  // Scheduled anew because the cancellation removed the first date. The 15 days that follow must
  // reach beyond the waiting period, or the login would still succeed.
  Await(tablet.api.ScheduleAccountDeletion());
  time_->Advance(15 * 24h);
  EXPECT_EQ(ErrorOf(Connect().provider.Login(found.authentication_token, none)), "user_not_found");
}

// Checks the rewards that the tutorial depends on: the pack must not hold a second copy of a card,
// and the first objective must bring exactly one rank with its slot and characters.
TEST_F(RulesTest, TheTutorialsPackAndObjectiveLeadWhereItExpects) {
  ITamsicApi& api = As("tutorial");
  EXPECT_EQ(ErrorOf(api.Gacha().OpenUserCardPack({"0", true})), "pack_locked");
  Await(api.Gacha().UnlockCardPack({"0"}));
  // Goes past the end of the wait and not just up to it, since the next check asks for an unlock
  // time strictly before now.
  time_->Advance(5s);
  EXPECT_LT(ProfileOf(api).gacha_slots[0]->unlocks_at.value(), time_->Now());
  for (const auto& item : Await(api.Gacha().OpenUserCardPack({"0", true})).awarded_items) {
    // What was owned before plus what was awarded must be 1, so each item is new and comes singly:
    // 0 + 1 passes, while 1 + 1 or 0 + 2 would leave a copy to spare.
    EXPECT_EQ(item.previous_quantity + item.quantity, 1) << "a spare copy would come too early";
  }

  EXPECT_EQ(ErrorOf(api.ClaimObjective(1)), "objective_not_complete");
  Await(api.ClaimObjective(0));
  const auto events = TakeEvents(api);
  // Stops the test before events[1] is touched if there are fewer events. The order counts too,
  // since the rank-up must come second, and the cast to a reference throws if it is another kind
  // of event.
  ASSERT_THAT(events, SizeIs(2));
  const auto& reward = dynamic_cast<const RankUpEvent&>(*events[1]).reward;
  EXPECT_EQ(reward.deck_slots, 1);
  EXPECT_THAT(reward.unlocked_characters, Contains(World::CardNamed("Marshal Teodric")));
  EXPECT_THAT(reward.unlocked_characters, Not(Contains(World::CardNamed("Captain Ilsabet"))))
      << "She was there before.";
  const PlayerProfile profile = ProfileOf(api);
  EXPECT_EQ(std::tuple(profile.GetCurrency("XP"), profile.rank, profile.value_trackers.ValueOr("chestsOpened", 0)),
            std::tuple(3, 1, 2));
  // The events are gone because they were taken above, while the opened pack and the claimed
  // objective have each left an empty slot.
  EXPECT_TRUE(profile.events.empty() && !profile.gacha_slots[0] && !profile.objective_slots[0].objective);

  // A claimed slot stays empty for a while and a refresh before its time is refused. Four hours
  // later the refresh puts in an objective that starts from zero.
  EXPECT_EQ(ErrorOf(api.RefreshObjectiveSlot(0)), "objective_not_due");
  time_->Advance(4h);
  Await(api.RefreshObjectiveSlot(0));
  EXPECT_EQ(ProfileOf(api).objective_slots[0].objective->current_amount, 0);
}

// Tries the limits of a name and then the changes that must go through, all on a player who has no
// name yet.
TEST_F(RulesTest, ANameIsNeitherEmptyNorTooLongNorSomebodyElses) {
  ITamsicApi& api = As("new");
  // The third name consists of a no-break space, a zero-width space and an ideographic space, so
  // trimming ASCII blanks alone would let it through. The fourth has 17 characters. The last shows
  // that spaces around a taken name do not make it free.
  const std::pair<const char*, const char*> refused[] = {{"", "invalid_display_name"},
                                                         {" \t ", "invalid_display_name"},
                                                         {"\u00A0\u200B\u3000", "invalid_display_name"},
                                                         {"Seventeen letters", "invalid_display_name"},
                                                         {"Rowan", "display_name_taken"},
                                                         {" ZO\u00CB ", "display_name_taken"}};
  for (const auto& [name, error] : refused) EXPECT_EQ(ErrorOf(api.Player().ChangeName({name})), error) << name;
  EXPECT_FALSE(ProfileOf(api).display_name);
  // A player's own name does not count as taken, whether only its case changes, from "Alwin" to
  // "ALWIN", or it is sent again unchanged.
  for (const char* const name : {"Sixteen l\u00EBtters", "Alwin", "ALWIN", "ALWIN"})
    Await(api.Player().ChangeName({name}));
  EXPECT_EQ(ProfileOf(api).display_name, "ALWIN");
}

// Clans, campaigns and seasons announce themselves at their ranks.
TEST_F(RulesTest, TheGraduateRisesThroughTheNextRanksWithinMinutes) {
  ITamsicApi& api = As("graduate");
  const auto rank = [&] { return ProfileOf(api).rank; };
  const auto win = [&] { Finish(Await(api.MatchMaking().FindMatch({.deck_name = DeckType::war})), true); };
  const CardDataConstants& consts = World::Cards().consts;
  // The player starts one rank short, so a single win has to unlock clans. The checks that follow
  // form a chain, and a change to the experience from wins, packs or objectives can break a later
  // one.
  EXPECT_EQ(rank(), consts.clan_settings.unlock_rank - 1);
  win();
  EXPECT_EQ(rank(), consts.clan_settings.unlock_rank);
  Await(api.Gacha().UnlockCardPack({"0"}));
  time_->Advance(1min);
  Await(api.Gacha().OpenUserCardPack({"0", true}));
  // Claims all three slots, so each objective must be complete by now. Await throws on the first
  // that is not, before the rank is compared.
  for (int slot = 0; slot < 3; ++slot) Await(api.ClaimObjective(slot));
  EXPECT_EQ(rank(), consts.campaigns_unlock_rank);
  win();
  EXPECT_EQ(rank(), consts.seasons_unlock_rank);
}

// What the client's tutorial waits for at each stage.
TEST_F(RulesTest, ANewPlayerIsLedFromTheFirstBattleToTheShop) {
  // Plays the way of a new player in the order that the tutorial expects. The bounds on cards and
  // experience matter as much as the successes, since too much too early would skip a stage.
  ITamsicApi& api = As("new");
  const auto win = [&] { Finish(Await(api.MatchMaking().FindMatch({.deck_name = DeckType::war})), true); };
  // Uses slot 0 each time, which works because opening a pack empties the slot for the one that
  // the next win brings.
  const auto open_pack = [&] {
    Await(api.Gacha().UnlockCardPack({"0"}));
    time_->Advance(5s);
    Await(api.Gacha().OpenUserCardPack({"0", true}));
  };
  // Finds the id of the first card with more than one copy, or an empty string if there is none.
  // The upgrade below relies on it finding one.
  const auto spare = [&] {
    const PlayerProfile profile = ProfileOf(api);
    const auto found =
        std::ranges::find_if(profile.cards, [](const auto& card) { return card.GetValue()->quantity > 1; });
    return found == profile.cards.end() ? "" : found->GetKey();
  };
  const auto experience = [&] { return ProfileOf(api).GetCurrency("XP"); };

  for (int battle = 0; battle < 2; ++battle) {
    win();
    open_pack();
    EXPECT_EQ(spare(), "") << "upgrades come later";
  }
  // Two wins and two packs must leave the experience at zero, so that the first claim is what
  // raises it.
  EXPECT_EQ(experience(), 0);
  Await(api.ClaimObjective(0));  // FirstObjectiveClaimed
  const PlayerProfile larger = ProfileOf(api);
  EXPECT_TRUE(larger.GetCurrency("XP") > 0 && World::Cards().ranks[larger.rank].slots == 5);

  win();
  open_pack();
  // This pack must be the first to hold a spare copy, or the upgrade would be asked for with an
  // empty id and be refused.
  Await(api.Items().Upgrade({spare()}));
  // Experience tells the stages apart: up to 5 the second objective is still open, from 6 to 13 it
  // is claimed, and above 13 the third is as well. The upgrade just made must therefore not carry
  // the total over 5.
  EXPECT_LE(experience(), 5) << "the second objective would count as claimed";
  Await(api.ClaimObjective(1));  // SecondObjectiveClaimed
  EXPECT_TRUE(experience() > 5 && experience() <= 13);

  for (int battle = 0; battle < 2; ++battle) win();
  Await(api.ClaimObjective(2));  // ThirdObjectiveClaimed
  EXPECT_TRUE(experience() > 13 && ProfileOf(api).rank == World::Cards().consts.shop_unlock_rank);

  // There is more to do on the same evening.
  for (const ObjectiveSlot& slot : ProfileOf(api).objective_slots) EXPECT_TRUE(slot.objective);
  // Kept so that the last win is seen to pay, unlike the first two wins of this test, after which
  // the experience was still zero.
  const int earned = experience();
  win();
  EXPECT_GT(experience(), earned);
}

TEST_F(RulesTest, APurchaseIsPaidDeliveredOnceAndOtherwiseChangesNothing) {
  ITamsicApi& api = As("past");
  const PlayerProfile before = ProfileOf(api);
  // Two wagons at 400 each require 800 against a balance of 780. The text is compared as it
  // stands, so the order of the JSON keys matters as well.
  EXPECT_EQ(ParamsOf(api.Items().Buy({"COINS_WAGON", 2})),
            R"({"itemId":"COINS_WAGON","currencyType":"GM","balance":780,"required":800})");
  // Each request is stopped by a different rule, and together they cover the count, the
  // availability, the rank and the price.
  const std::pair<ItemBuyRequest, const char*> refused[] = {{{"PACK_VHARN", -1}, "invalid_count"},
                                                            {{"PACK_ROYAL", 1}, "item_not_available"},
                                                            {{"OFFER_HOARD", 1}, "rank_too_low"},
                                                            {{"PACK_KILL", 1}, "insufficient_currency"}};
  for (const auto& [request, error] : refused) EXPECT_EQ(ErrorOf(api.Items().Buy(request)), error);
  // Compares the whole response behind the profile and not just the balance, so a refused purchase
  // that left a trace anywhere in it would be noticed.
  EXPECT_TRUE(*ProfileOf(api).response == *before.response);

  // The answer itself is empty here, because the cards arrive as an award event. TakeAward fetches
  // them and also clears the queue for the check of the free pack below.
  EXPECT_THAT(Await(api.Items().Buy({"PACK_VHARN", 1})).awarded_items, IsEmpty());
  for (const auto& item : TakeAward(api).awarded_items) EXPECT_EQ((*before.cards.Find(item.id))->faction, "Vharn");
  // The pack brings 10 copies and takes 60 from the balance of 780, which leaves 720.
  EXPECT_EQ(std::pair(Copies(ProfileOf(api)) - Copies(before), ProfileOf(api).GetCurrency("GM")), std::pair(10, 720));

  // With the last argument set, the items come in the answer and no event follows, the reverse of
  // the purchase above. An item must come by one way only, or the client would show it twice.
  EXPECT_THAT(Await(api.Items().Buy({"PACK_TIMED_FREE", 1, "", true})).awarded_items, Not(IsEmpty()));
  EXPECT_THAT(TakeEvents(api), IsEmpty());
  // The profile keeps the time at which the free pack is next available. It lies a minute ahead,
  // so asking again at once is refused.
  EXPECT_EQ(ProfileOf(api).GetTimestamp("PACK_TIMED_FREE"), time_->Now() + 1min);
  EXPECT_EQ(ErrorOf(api.Items().Buy({"PACK_TIMED_FREE", 1})), "item_not_available");

  // The same request is sent before and after the offer that contains the title, so the purchase
  // is what unlocks it.
  const SelectCustomisationsRequest title = {{{"TITLE_MOONSTRUCK", "title"}}};
  EXPECT_EQ(ErrorOf(api.Customisation().SelectCustomisations(title)), "customisation_locked");
  Await(api.Items().Buy({"OFFER_REGALIA", 1}));
  Await(api.Customisation().SelectCustomisations(title));
  EXPECT_EQ(Await(api.Profiles().GetNamePlate("past")).customisation->title, "TITLE_MOONSTRUCK");
  // Marking offers as seen lowers the number that the store calls attention to, while the offer
  // bought above leaves the first category altogether.
  Await(api.Store().MarkItemsAsSeen({"OFFER_QUEEN", "OFFER_CRATE"}));
  const auto store = Await(api.Store().GetItems("googleplay"));
  EXPECT_THAT(store->categories[0].pack_ids, Not(Contains("OFFER_REGALIA")));
  EXPECT_EQ(store->call_to_action_total, 1);
}

TEST_F(RulesTest, PacksAreInEveryStateAndAWaitCanBeBoughtOff) {
  ITamsicApi& api = As("past");
  const auto slots = ProfileOf(api).gacha_slots;
  // The four slots cover the states in turn: ready to open, counting down, not yet started and
  // empty.
  EXPECT_TRUE(slots[0]->unlocks_at.value() < time_->Now() && slots[1]->unlocks_at > time_->Now() &&
              !slots[2]->unlocks_at && !slots[3]);
  // The price of skipping falls as the wait runs down. Halfway between 18 and 1 is 9.5, which is
  // rounded up to 10, so 780 becomes 770.
  time_->Advance(40min);
  Await(api.Gacha().SkipUnlockTimer({"1"}));
  EXPECT_EQ(ProfileOf(api).GetCurrency("GM"), 780 - 10) << "half of the way from 18 to 1, rounded up";
  Await(api.Gacha().OpenUserCardPack({"1", true}));
  Await(api.Gacha().UnlockCardPack({"2"}));
  // Slot 1 has just been emptied, and 4 and -1 lie outside the four slots. All three must end in
  // the same refusal and not in an access out of range.
  for (const char* slot : {"1", "4", "-1"}) EXPECT_EQ(ErrorOf(api.Gacha().SkipUnlockTimer({slot})), "pack_not_found");
}

TEST_F(RulesTest, TheCardShopSellsEachStallOnceADay) {
  ITamsicApi& api = As("past");
  const CardShopItemsResponse shop = Await(api.Store().GetCardShopItems());
  // Refers into the answer held by shop, which does not change with later requests. The quantities
  // and the offset used below are therefore those from before the purchase.
  const CardShopItem& item = shop.shop_items[0];
  const CardShopItemPurchaseRequest purchase = {item.character->id, item.quantity, item.slot_index};
  Await(api.Store().PurchaseCardShopItem(purchase));
  // The count owned before the award must match what the shop displayed, so the stall had shown
  // the player's real holdings.
  EXPECT_EQ(TakeAward(api).awarded_items.at(0).previous_quantity, item.character->quantity);
  EXPECT_EQ(Await(api.Store().GetCardShopItems()).shop_items[0].quantity, 0);
  EXPECT_EQ(ErrorOf(api.Store().PurchaseCardShopItem(purchase)), "invalid_card_shop_item");

  // The offset counts from the first answer, and the clock has stood still since then, so this
  // lands exactly on the refresh.
  time_->Advance(std::chrono::seconds(shop.refresh_at_offset));
  EXPECT_GT(Await(api.Store().GetCardShopItems()).shop_items[0].quantity, 0);
}

// Looks for the first card that suits the test instead of naming one, goes through every step with
// it and returns. Reaching the end of the loop means that the prepared player no longer has such a
// card.
TEST_F(RulesTest, WildcardsFillUpACardAndAnUpgradeSpendsIt) {
  ApiClient& client = ClientOf("past");
  const PlayerProfile before = ProfileOf(client.api);
  for (const auto& [id, card] : before.cards) {
    const std::string wildcard = World::WildcardFor(card->rarity, ParseOrDefault(card->faction, Faction::Invalid));
    // Passes over cards that are not owned and those fully upgraded, for which there would be no
    // next entry to read.
    if (card->quantity == 0 || card->num_upgrades == std::ssize(card->upgrades)) continue;
    const CharacterUpgrade& next = card->upgrades[card->num_upgrades];
    // Copies already spent do not help, so they are added back to the gap. With a cost of 10, 12
    // copies and 6 of them spent, 6 are free and 4 are missing.
    const int missing = next.card_cost - card->quantity + card->num_spent,
              held = before.wildcards.Find(wildcard)->current_amount;
    // More wildcards must be held than are missing. One too many is then still affordable, and the
    // refusal below is about the count and not about the supply.
    if (missing <= 0 || missing >= held) continue;

    EXPECT_EQ(ErrorOf(client.api.Items().Upgrade({id})), "insufficient_cards");
    EXPECT_EQ(ErrorOf(client.wildcards.SpendWildcards({wildcard, held + 1, id})), "insufficient_wildcards");
    EXPECT_EQ(ErrorOf(client.wildcards.SpendWildcards({wildcard, missing + 1, id})), "invalid_count");
    EXPECT_EQ(ErrorOf(client.wildcards.SpendWildcards({wildcard, -1, id})), "invalid_count");
    Await(client.wildcards.SpendWildcards({wildcard, missing, id}));
    EXPECT_EQ(ErrorOf(client.wildcards.SpendWildcards({wildcard, 1, id})), "invalid_count")
        << "it has all that it needs";
    const ItemUpgradeResponse result = Await(client.api.Items().Upgrade({id}));
    // Since the wildcards filled the gap exactly, the upgrade uses up every free copy and none
    // remains owned, while the spent total grows by the full cost.
    EXPECT_EQ(std::tie(result.owned, result.spent, result.upgrades),
              std::tuple(0, card->num_spent + next.card_cost, card->num_upgrades + 1));
    EXPECT_EQ(ProfileOf(client.api).GetCurrency("CN"), before.GetCurrency("CN") - next.coin_cost);
    return;
  }
  FAIL() << "The player has no card that wildcards could fill up.";
}

TEST_F(RulesTest, EventsCountDownFromTheAnswerAndEndedOnesStayOnlyForWhoTookPart) {
  ITamsicApi &api = As("past"), &other = As("deletion");
  const auto events = [](ITamsicApi& of) { return Await(of.LiveEvents().GetEvents()).live_events; };
  // Event times are sent as seconds from the moment of the answer. Advancing by this value below
  // leads exactly to the start, where the offset reads 0 and entering is allowed.
  const int wait = events(api)["campaign_swarm"].active_start_time_offset;
  EXPECT_EQ(ErrorOf(api.LiveEvents().Enter("campaign_swarm", none)), "event_not_active");
  // Both players ask at the same moment, so the difference lies in the player: the ended campaign
  // is listed for one and not for the other.
  EXPECT_TRUE(events(api).Contains("campaign_flood") && !events(other).Contains("campaign_flood"));
  EXPECT_TRUE(Await(api.LiveEvents().GetFutureEvents()).live_events.Contains("season_tides") &&
              !events(api).Contains("season_tides"));

  time_->Advance(std::chrono::seconds(wait));
  EXPECT_EQ(events(api)["campaign_swarm"].active_start_time_offset, 0);
  EXPECT_EQ(ErrorOf(api.LiveEvents().Enter("campaign_swarm", none)), "none");
  EXPECT_EQ(ErrorOf(As("new").LiveEvents().Enter("campaign_swarm", none)), "rank_too_low");
}

TEST_F(RulesTest, BattlesOfACampaignCostEnergyWhichComesBack) {
  ITamsicApi& api = As("past");
  const auto save = [&](const char* id) { return ProfileOf(api).live_events[id].campaign.value(); };
  Await(api.Player().UpdateDecks({"campaign_smoke", 0, "CHAR_0005"}));
  const auto search = [&] { return api.LiveEvents().StartMatch("campaign_smoke", none); };
  // Only a battle that has begun is paid for, and only once.
  for (int battle = 0; battle < 2; ++battle) {
    // A match that is searched for and then left costs nothing. The payment comes with the moves
    // noted for the second token, and the second move must not charge again.
    Await(search());
    const std::string token = Await(search()).join_token;
    for (int move = 0; move < 2; ++move) server_->GetBackend().NoteMove(token, {});
  }
  EXPECT_EQ(ErrorOf(search()), "insufficient_energy");
  // The remaining seconds until each point of energy returns, 1200 apart after the first. After
  // 2100 seconds the entries 900 and 2100 are due, which makes 2 energy.
  EXPECT_THAT(save("campaign_smoke").recharge_time_offsets, ElementsAre(900, 2100, 3300, 4500, 5700));
  time_->Advance(2100s);
  EXPECT_EQ(save("campaign_smoke").current_energy, 2);

  Await(api.LiveEvents().Enter("road_salt", ExplorationRequest{1}));
  EXPECT_EQ(save("road_salt_2").current_energy, 5);
  EXPECT_TRUE(ProfileOf(api).live_events["road_salt"].exploration->stages.Contains("road_salt_2"));

  Await(api.Player().UpdateDecks({"campaign_duels", 0, "CHAR_0005"}));
  // Too many lost battles bar the player from this campaign. The same request goes through once
  // the strikes have been reset.
  EXPECT_EQ(ErrorOf(api.LiveEvents().StartMatch("campaign_duels", none)), "too_many_strikes");
  Await(api.LiveEvents().ResetStrikes("campaign_duels", none));
  EXPECT_THAT(Await(api.LiveEvents().StartMatch("campaign_duels", none)).join_token, Not(IsEmpty()));
}

TEST_F(RulesTest, EveryPrizeCanBeClaimedOnce) {
  ITamsicApi& api = As("past");
  ILiveEventsApi& events = api.LiveEvents();
  // The pass comes first because one of the claims below is for its premium row. Its own award
  // must be taken as well, or it would be mixed up with the first prize.
  Await(api.Items().Buy({"PASS_PREMIUM", 1}));
  EXPECT_THAT(TakeAward(api).awarded_wildcards, SizeIs(1)) << "tells the player that the pass is his";
  // The calls are only described here and run when awaited, anew each time. The same entry can
  // therefore succeed first and give its second answer later.
  const std::pair<AnyObservable, const char*> claims[] = {
      {events.ClaimMilestonePrizes("campaign_smoke", none), "nothing_to_claim"},
      {events.ClaimPrizes("campaign_flood", none), "event_not_found"},
      {events.ClaimPrizes("road_reeds", none), "nothing_to_claim"},
      {events.ClaimPrizes("mission_volleys", none), "nothing_to_claim"},
      {events.ClaimPrizes("season_embers", ClaimSeasonArenaStageRequest{.claim_all_stages = true}), "nothing_to_claim"},
      {events.ClaimPrizes("season_frost", none), "event_not_found"},
      {events.ClaimBattlepassPrizes("pass_embers", {0, 1, "premium"}), "nothing_to_claim"},
      {events.ClaimBattlepassPrizes("pass_frost", {.claim_treasury = true}), "nothing_to_claim"},
      {events.ClaimBattlepassPrizes("pass_frost", {.claim_all = true}), "none"},
  };
  // An event whose last prize is claimed may vanish, hence "event_not_found" for some. Claiming
  // all of a pass again is no error, so for that entry only the empty event queue shows that
  // nothing was paid twice.
  for (const auto& [claim, second_time] : claims) {
    SCOPED_TRACE(&claim - &claims[0].first);
    EXPECT_EQ(ErrorOf(WhenAll({claim})), "none");
    TakeAward(api);
    EXPECT_EQ(ErrorOf(WhenAll({claim})), second_time);
    EXPECT_THAT(TakeEvents(api), IsEmpty());
  }
  EXPECT_EQ(ErrorOf(events.ClaimBattlepassPrizes("pass_embers", {5, 0, "free"})), "nothing_to_claim");
  EXPECT_EQ(ErrorOf(api.TrainingCages().ClaimPrize("CAGE_VIGILAR", 1)), "nothing_to_claim");
  EXPECT_EQ(ErrorOf(api.TrainingCages().StartMatch("CAGE_VIGILAR", 2)), "battle_locked");
}

// The report must repeat the position and score that the leaderboards showed. They are read before
// the claim, because the campaign is no longer found once its prizes have been claimed.
TEST_F(RulesTest, TheReportOfACampaignAgreesWithItsLeaderboards) {
  ITamsicApi& api = As("past");
  const auto boards = Await(api.LiveEvents().GetLeaderboards());
  const LiveEventLeaderboard &players = *boards->leaderboards->Find("campaign_flood"),
                             &clans = *boards->clan_leaderboards->Find("campaign_flood");
  const auto own = std::ranges::find(players.entries, "past", &LeaderboardEntry::player_id);
  const auto clan = std::ranges::find(clans.entries, clans.player_clan->clan_id, &LeaderboardEntry::clan_id);
  // Both searches must have succeeded before the iterators are dereferenced below.
  ASSERT_TRUE(own != players.entries.end() && clan != clans.entries.end());
  EXPECT_GE(own->position, players.brackets.at(*own->tier).bracket.position_min);

  Await(api.LiveEvents().ClaimPrizes("campaign_flood", none));
  const AwardItemsEvent report = TakeAward(api);
  EXPECT_EQ(std::tie(report.tournament_position, report.tournament_score, report.clan_tournament_position),
            std::tie(own->position, own->score, clan->position));
}

TEST_F(RulesTest, TheChatHasPagesOfHistoryWithEveryKindOfLine) {
  using enum ClanChatSearchDirection;
  IClansApi& clans = As("past").Clans();
  const auto page = [&](const std::string& from, ClanChatSearchDirection direction) {
    return Await(clans.ListMessages({from, direction, 50})).messages;
  };
  // Pages run from the newest line to the oldest, and an empty id starts at the newest. The last
  // id of a page leads backward to the next one.
  std::vector<ClanMessage> all = page("", Backward);
  const std::vector<ClanMessage> older = page(all.back().message_id, Backward);
  ASSERT_THAT(older, Not(IsEmpty()));
  // Going forward from the newest line of the older page must give the first page again, in the
  // same order and without the line it started from.
  EXPECT_EQ(page(older.front().message_id, Forward), all);
  all.insert(all.end(), older.begin(), older.end());

  std::set<ClanMessageType> kinds;
  for (std::size_t i = 0; i < all.size(); ++i) {
    kinds.insert(FromJsonText<TextMessage>(all[i].contents.message).type);
    // Ids and times must both fall strictly, also across the seam between the two pages, so a line
    // repeated there would fail.
    EXPECT_TRUE(i == 0 || (all[i].message_id < all[i - 1].message_id && all[i].created_at < all[i - 1].created_at));
  }
  EXPECT_THAT(kinds, SizeIs(7));

  // A player must not be able to post a line that passes for one from the server. The text is
  // kept, but wrapped as the message of an ordinary text line.
  const std::string forged = R"({"type":"clanBanCreated"})";
  for (const CreateMessageRequest& sent :
       {CreateMessageRequest{"a", ToJsonText(TextMessage{.message = "Hi"})}, {"a", "again"}, {"b", forged}})
    Await(clans.CreateMessage(sent));
  const std::vector<ClanMessage> newer = page(all.front().message_id, Forward);
  // Three were sent and two arrive: the second has the same client id as the first, so it counts
  // as a repetition and the first text stands.
  ASSERT_THAT(newer, SizeIs(2));
  EXPECT_EQ(FromJsonText<TextMessage>(newer[0].contents.message), (TextMessage{.message = forged}));
  EXPECT_EQ(newer[1].contents.client_id + newer[1].contents.message, R"(a{"type":"text","message":"Hi"})");

  Await(clans.DeleteMessage(newer[0].message_id));
  // A deleted line stays in its place and is only marked, which is why it can be restored and then
  // edited.
  EXPECT_TRUE(page("", Backward)[0].deleted_at);
  Await(clans.RestoreMessage(newer[0].message_id));
  Await(clans.UpdateMessage({{newer[0].message_id, {.message = "Sorry"}}}));
  EXPECT_TRUE(!page("", Backward)[0].deleted_at && page("", Backward)[0].updated_at);
}

TEST_F(RulesTest, AMemberMayDoOnlyWhatTheirRoleAllows) {
  ITamsicApi &owner = As("past"), &member = As("deletion");
  IClansApi& clans = member.Clans();
  const ClanMessage line = Await(clans.ListMessages({"", ClanChatSearchDirection::Backward, 2})).messages.at(1);
  // All of these are refused for the role alone. The ban of the same player succeeds further down,
  // once the member has been promoted.
  for (const AnyObservable& call :
       {clans.UpdateClan({}), clans.UpdateChannel({}), clans.InviteMember("Ivo"), clans.DeleteBan("Loudmouth"),
        clans.DeleteMessage(line.message_id), clans.UpdateMessage({line}), clans.CreateBan({{"Quill"}})}) {
    EXPECT_EQ(ErrorOf(WhenAll({call})), "insufficient_power");
  }
  Await(owner.Clans().PromoteMember({"deletion", ClanPower::Admin}));
  // Even an admin can neither raise another to the same power nor ban every member. Banning
  // someone who is not in the clan fails for a different reason.
  EXPECT_EQ(ErrorOf(clans.PromoteMember({"Quill", ClanPower::Admin})), "insufficient_power");
  EXPECT_EQ(ErrorOf(clans.CreateBan({{"Tilly"}})), "insufficient_power");
  EXPECT_EQ(ErrorOf(clans.CreateBan({{"Ivo"}})), "member_not_found");
  Await(clans.CreateBan({{"Quill"}}));
  EXPECT_TRUE(Await(owner.Profiles().GetProfileSummary("Quill")).ban->IsValid(time_->Now()));
  EXPECT_EQ(ErrorOf(clans.InviteMember("Quill")), "player_banned");
}

TEST_F(RulesTest, AClanIsHandedOverFoundedAskedIntoAndGoesWithItsLastMember) {
  ITamsicApi &rowan = As("past"), &ember = As("deletion");
  // Takes the last entry of the inbox as the newest and accepts it. The inbox must not be empty,
  // since back() on an empty list is undefined.
  const auto accept_newest = [](ITamsicApi& api, NotificationInboxType inbox) {
    const std::string id =
        Await(api.Notifications().ListNotifications(inbox, "", 50)).notifications.back().notification_id;
    return ErrorOf(api.Notifications().ProcessNotification(inbox, id, {}));
  };
  Clan wanted = {.name = "order of the toad", .display_info = {.icon = "CLAN_OAK"}, .type = ClanType::Requests};
  EXPECT_EQ(ParamsOf(rowan.Clans().CreateClan({wanted})), R"([{"type":1,"reason":"CLANS_FORM_NAME_TAKEN"}])");
  wanted.name = "Acorns";
  EXPECT_EQ(ErrorOf(rowan.Clans().CreateClan({wanted})), "owner_cannot_leave");
  // An owner cannot walk away from a clan, and founding a new one means leaving the old. Ownership
  // has to pass to another member first.
  Await(rowan.Clans().PromoteMember({"Tilly", ClanPower::Owner}));
  const std::string id = Await(rowan.Clans().CreateClan({wanted})).clan_id;
  EXPECT_EQ(std::pair(ProfileOf(rowan).clan->clan.Power(), ProfileOf(rowan).GetCurrency("CN")),
            std::pair(ClanPower::Owner, 11'950));
  EXPECT_EQ(Await(ember.Clans().GetClan("lanterns")).clan->owner, "Tilly");

  // The search matches inside a name and ignores case, so "CORN" finds "Acorns".
  EXPECT_EQ(Await(ember.Clans().SearchForClan({.limit = 50, .query = "CORN"})).clans.at(0).clan.clan_id, id);
  // This clan admits on request, so joining only files one, and filing it twice is refused.
  // Membership begins when the owner accepts it from the clan's inbox.
  EXPECT_FALSE(Await(ember.Clans().JoinClan(id, {})).did_join);
  EXPECT_EQ(ErrorOf(ember.Clans().JoinClan(id, {})), "duplicate_detected");
  EXPECT_EQ(accept_newest(rowan, NotificationInboxType::Clan), "none");
  EXPECT_EQ(ProfileOf(ember).clan->clan.num_members, 2);

  // Leaves the founder as the only member. When he accepts an invitation to another clan next, the
  // one he founded is empty and can no longer be found.
  EXPECT_TRUE(Await(ember.Clans().JoinClan("toads", {})).did_join);
  EXPECT_EQ(ErrorOf(rowan.Clans().JoinClan("anvil", {})), "player_banned");
  EXPECT_EQ(accept_newest(rowan, NotificationInboxType::Player), "none");
  EXPECT_EQ(ProfileOf(rowan).clan->clan.name, "Moonlit Court");
  EXPECT_EQ(ErrorOf(ember.Clans().GetClan(id)), "clan_not_found");
}

TEST_F(RulesTest, NewsComeOneByOneInTheirPlaceUntilTheyHaveBeenDisplayed) {
  ITamsicApi& api = As("past");
  const auto news = [&](ITamsicApi& of, const char* context) {
    return Await(of.Messages().GetMessages({context})).messages;
  };
  const std::vector<InAppMessage> first = news(api, "frontend");
  ASSERT_THAT(first, SizeIs(1));
  const auto picture = Await(http_.Send({.address = first[0].content->image}));
  EXPECT_EQ(DecodePng(picture->body).width, 960);
  EXPECT_THAT(news(api, "initialise"), IsEmpty());
  EXPECT_THAT(news(As("new"), "frontend"), IsEmpty());

  // Neither of these counts as having been seen, so the same message must come back unchanged.
  for (const char* const action : {"delivered", "dismissed"}) {
    Await(api.Messages().SendMessageFeedback({first[0].delivery_id, action}));
    EXPECT_EQ(news(api, "frontend"), first);
  }
  std::set<std::string> headlines;
  for (auto next = first; !next.empty(); next = news(api, "frontend")) {
    // A headline that comes twice makes the insertion fail. This ends the loop as well, which
    // would otherwise go on forever if a displayed message kept returning.
    ASSERT_TRUE(next.size() == 1 && headlines.insert(next[0].content->headline).second);
    Await(api.Messages().SendMessageFeedback({next[0].delivery_id, "displayed"}));
  }
  EXPECT_THAT(headlines, SizeIs(3));
}

TEST_F(RulesTest, CodesAndCommunitiesPayOutOnce) {
  ITamsicApi& api = As("past");
  Await(api.Items().Redeem({"WELCOME"}));
  // The first is the code just redeemed, with a space before it and in another case, and still
  // counts as used. A well-formed unknown code is invalid, whereas inner spaces, letters beyond
  // ASCII and 33 characters are malformed.
  const std::pair<std::string, const char*> refused[] = {{" Welcome", "code_already_redeemed"},
                                                         {"WELCOMES", "invalid_code"},
                                                         {"", "malformed_code"},
                                                         {"WEL COME", "malformed_code"},
                                                         {"W\u00c4LCOME", "malformed_code"},
                                                         {std::string(33, 'W'), "malformed_code"}};
  for (const auto& [code, error] : refused) EXPECT_EQ(ErrorOf(api.Items().Redeem({code})), error) << code;
  Await(api.Player().RewardCommunityLink("twitch"));
  EXPECT_EQ(ErrorOf(api.Player().RewardCommunityLink("twitch")), "community_link_already_rewarded");
}

TEST_F(RulesTest, ShortcutsLeadToObjectivesRanksAndPrizesOfCages) {
  ITamsicApi& api = As("new");
  Await(api.TrainingCages().GetTrainingCages());
  EXPECT_EQ(ErrorOf(api.TrainingCages().ClaimPrize("CAGE_VIGILAR", 0)), "nothing_to_claim");
  // The shortcut wins what the first prize needs and no more: prize 0 can be claimed afterwards,
  // prize 1 still cannot.
  server_->GetBackend().Take(Shortcut::WinCageBattles);
  Await(api.TrainingCages().ClaimPrize("CAGE_VIGILAR", 0));
  EXPECT_EQ(ErrorOf(api.TrainingCages().ClaimPrize("CAGE_VIGILAR", 1)), "nothing_to_claim");

  const int rank = ProfileOf(api).rank;
  server_->GetBackend().Take(Shortcut::GiveRank);
  EXPECT_EQ(ProfileOf(api).rank, rank + 1);

  // The second time, the slots are empty.
  for (int times = 0; times < 2; ++times) {
    // In the second round the claims have emptied the slots, so the shortcut must fill them before
    // it can fulfil anything. Otherwise Await would throw on the first claim.
    server_->GetBackend().Take(Shortcut::FulfilGoals);
    for (int slot = 0; slot < 3; ++slot) Await(api.ClaimObjective(slot));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
