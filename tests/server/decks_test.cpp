/*
 * Saves decks as a player, starts battles with them and checks what the server makes of both:
 * which decks it refuses, which cards and levels fight, and what a battle leaves in the profile.
 * Save stores a deck under an id, Battle chooses the call that starts a match for that id, and
 * Start follows the join token to the backend's record of the battle. Two tests settle a battle at
 * the backend with an invented end instead of playing it. The steps of a test share one profile,
 * so they build on the decks, entries and losses left by those before.
 */
#include "engine/reactive/reactive.h"
#include "server/world/cards.h"
#include "server/world/events.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// Keeps the order of the names, which the checks on whole battle decks count on: the bodyguards
// are expected in battle as they were saved.
std::vector<std::string> IdsOf(const std::vector<std::string>& names) {
  std::vector<std::string> ids;
  std::ranges::transform(names, std::back_inserter(ids), &World::CardNamed);
  return ids;
}

// Somebody who has most of the cards, and is of the rank 12.
class ServerDecksTest : public ServerFixture {
 protected:
  // A deck that breaks the rules can be saved as well. The table below expects the refusal from
  // the start of the battle, not from here.
  void Save(const std::string& deck_id, const std::string& warlord, const std::vector<std::string>& bodyguards) {
    Await(api_.Player().UpdateDecks({deck_id, 0, World::CardNamed(warlord), {IdsOf(bodyguards)}}));
  }
  // The cards in the order of the battle, by their names, with their levels.
  std::vector<std::pair<std::string, int>> Start(const Observable<FindMatchResponse>& search) {
    // The cards come from the backend's own record, found by the token in the answer. Side 0 is
    // the player who searched.
    const BattleRecord record = server_->GetBackend().FindMatch(Await(search).join_token).value();
    std::vector<std::pair<std::string, int>> deck;
    for (const CardOverride& card : record.setup.sides[0].deck)
      deck.emplace_back(World::Card(card.id).name, card.current_level);
    return deck;
  }
  // Stages are counted from 0 and the deck ids from 1, so the deck road_salt_2 goes with stage
  // index 1. An id without a line of its own, road_salt_1 among them, is handed over whole as the
  // event, with no stage.
  Observable<FindMatchResponse> Battle(const std::string& deck_id) {
    if (deck_id == "deck_war") return api_.MatchMaking().FindMatch({.deck_name = deck_id});
    if (deck_id == "road_salt_2") return api_.LiveEvents().StartMatch("road_salt", ExplorationRequest{1});
    return api_.LiveEvents().StartMatch(deck_id, none);
  }

  ITamsicApi& api_ = As("past");
};

TEST_F(ServerDecksTest, OnlyADeckThatKeepsToTheRulesGoesIntoBattle) {
  // An error of "none" means that the battle began; the reason is only printed when a check fails.
  // The deck of Ysgra stands here twice on purpose: at 118 points it is over the 111 of the war
  // deck, but fits into tamsic_embers, where half as many again make about 166.
  const struct {
    const char *deck_id, *warlord;
    std::vector<std::string> bodyguards;
    const char* error;
    const char* why;
  } cases[] = {
      {"deck_war", "Captain Ilsabet", {"Sunmane Lancer", "Thunder Roc", "Slag Drake"}, "none", ""},
      {"deck_war", "Captain Ilsabet", {"Chorus Drone"}, "invalid_deck", "not owned"},
      {"deck_war", "Captain Ilsabet", {"Marshal Teodric"}, "invalid_deck", "a warlord among the bodyguards"},
      {"deck_war", "Captain Ilsabet", {"Bell Runner", "Gate Sergeant"}, "invalid_deck", "have quarrelled"},
      {"deck_war",
       "Ysgra Worldkindler",
       {"Slag Drake", "Ossuary Colossus", "Striding Turret", "Tunnel Auger"},
       "invalid_deck",
       "costs 118 of 111 points"},
      {"deck_war",
       "Captain Ilsabet",
       {"Skitterling", "Cinder Whelp", "Mud Flinger", "Bell Runner", "Dune Skimmer", "Borrowed Soldier", "Pick Hand",
        "Dawn Squire", "Glimmer Moth", "Kite Archer"},
       "invalid_deck",
       "one slot too many"},
      {"campaign_duels",
       "Captain Ilsabet",
       {"Slag Drake", "Striding Turret", "Tunnel Auger", "Owl Keeper"},
       "invalid_deck",
       "costs 85 of 80 points there"},
      {"tamsic_embers",
       "Ysgra Worldkindler",
       {"Slag Drake", "Ossuary Colossus", "Striding Turret", "Tunnel Auger"},
       "none",
       "half as many points again"},
      {"campaign_night", "Captain Ilsabet", {"Gilded Bulwark"}, "invalid_deck", "has fallen"},
      {"campaign_night", "Captain Ilsabet", {"Dawn Squire"}, "none", ""},
      {"road_salt_1", "Captain Ilsabet", {"Lantern Archer", "Noon Cantor"}, "none", ""},
      {"road_salt_1", "Captain Ilsabet", {"Dawn Squire"}, "invalid_deck", "neither marksman nor mystic"},
      {"road_salt_1", "Jarl Skorrin", {}, "invalid_deck", "rules are for warlords too"},
      {"road_salt_2", "Captain Ilsabet", {"Dawn Squire", "Water Bearer"}, "none", "one comes with everybody"},
      {"road_salt_2", "Captain Ilsabet", {"Bell Runner"}, "invalid_deck", "of another faction"},
      {"road_salt_2", "Captain Ilsabet", {"Gilded Bulwark"}, "invalid_deck", "is left behind"},
      {"road_salt_2", "Maren Nightlong", {}, "invalid_deck", "too expensive"},
  };
  // These two clear the way, so that the deck alone decides. Without the reset, the duels would
  // answer too_many_strikes before anything could be learnt about the points.
  Await(api_.LiveEvents().ResetStrikes("campaign_duels", none));
  Await(api_.LiveEvents().Enter("tamsic_embers", none));
  for (const auto& [deck_id, warlord, bodyguards, error, why] : cases) {
    Save(deck_id, warlord, bodyguards);
    EXPECT_EQ(ErrorOf(Battle(deck_id)), error) << deck_id << ": " << why;
  }
}

TEST_F(ServerDecksTest, ALentDeckFightsAsItIsUnlessThePlayerMayEditIt) {
  // Saved, but not what fights: the battle begins with the six lent cards, all at level 8, and
  // neither Jarl Skorrin nor Slag Drake is among them.
  Save("campaign_smoke", "Jarl Skorrin", {"Slag Drake"});
  EXPECT_THAT(Start(Battle("campaign_smoke")),
              ElementsAre(Pair("Marshal Teodric", 8), Pair("Bell Runner", 8), Pair("Rampart Arbalest", 8),
                          Pair("Gate Sergeant", 8), Pair("Owl Keeper", 8), Pair("Striding Turret", 8)))
      << "lent for the boss of this level";

  const auto second_battle = [&] { return api_.TrainingCages().StartMatch("CAGE_AURELAN", 1); };
  // Nothing has been saved for this battle yet, so these five are the lent ones. The six at the
  // end of the test can therefore only come from the saved deck.
  EXPECT_EQ(Start(second_battle()).size(), 5u);
  const std::vector<std::string> bodyguards =
      IdsOf({"Dawn Squire", "Lantern Archer", "Gilded Bulwark", "Noon Cantor", "Bell Runner"});
  const std::string warlord = World::CardNamed("Captain Ilsabet");
  // The same cards are refused for battle 0 and accepted for battle 1, which shows that the battle
  // decides whether its deck may be edited, and not the cards.
  EXPECT_EQ(ErrorOf(api_.Player().UpdateDecks({"CAGE_AURELAN_BATTLE_0", 0, warlord, {bodyguards}, "CAGE_AURELAN", 1})),
            "invalid_deck");
  Await(api_.Player().UpdateDecks({"CAGE_AURELAN_BATTLE_1", 0, warlord, {bodyguards}, "CAGE_AURELAN", 1}));
  // Read from the profile, as Bell Runner is expected at the level of the player's own card while
  // the others fight at 5. The result of Find is used unchecked, so the player has to own this
  // card.
  const int own_level = (*ProfileOf(api_).cards.Find(World::CardNamed("Bell Runner")))->num_upgrades;
  EXPECT_THAT(Start(second_battle()),
              ElementsAre(Pair("Captain Ilsabet", 5), Pair("Dawn Squire", 5), Pair("Lantern Archer", 5),
                          Pair("Gilded Bulwark", 5), Pair("Noon Cantor", 5), Pair("Bell Runner", own_level)));
}

TEST_F(ServerDecksTest, RemembersWhatThePlayerHasBuiltAndNotWhatHeWasLent) {
  // Reads the profile anew at each call, so that it can be asked after each save. Decks without
  // bodyguards are passed over.
  const auto warlords = [&] {
    const std::vector<Deck> decks = ProfileOf(api_).saved_decks["campaign_smoke"];
    std::vector<std::string> names;
    for (const Deck& deck : decks)
      if (!deck.bodyguards.empty()) names.push_back(World::Card(deck.warlord).name);
    return names;
  };
  // With Marshal Teodric in front, this is card for card the deck that the test above finds lent
  // in battle.
  const std::vector<std::string> lent = {"Bell Runner", "Rampart Arbalest", "Gate Sergeant", "Owl Keeper",
                                         "Striding Turret"};
  Save("campaign_smoke", "Marshal Teodric", lent);
  EXPECT_THAT(warlords(), ElementsAre("Captain Ilsabet")) << "He had this one from the start.";
  Save("campaign_smoke", "Jarl Skorrin", {"Slag Drake"});
  EXPECT_THAT(warlords(), ElementsAre("Captain Ilsabet", "Jarl Skorrin"));
  // One bodyguard makes this a deck of the player's own, so it is remembered. Saving the lent deck
  // after it does not take the entry away again.
  Save("campaign_smoke", "Marshal Teodric", {"Bell Runner"});
  Save("campaign_smoke", "Marshal Teodric", lent);
  EXPECT_THAT(warlords(), ElementsAre("Captain Ilsabet", "Jarl Skorrin", "Marshal Teodric"));
}

TEST_F(ServerDecksTest, WhoFallsInTheLongNightIsLostToItAndAVictoryLeadsToTheNextLevel) {
  Save("campaign_night", "Captain Ilsabet", {"Dawn Squire", "Noon Cantor"});
  const std::string token = Await(Battle("campaign_night")).join_token;
  const std::string squire = World::CardNamed("Dawn Squire");
  // There have to be two teams, since both are filled by index below. Team 0 is the player.
  BattleEndState end = {.winning_team = 0, .teams = std::vector<TeamEnd>(2)};
  end.teams[0].cards = {{World::CardNamed("Captain Ilsabet")}, {squire, true}};
  // The enemy loses the same card. It must still be reported once, as the player's loss alone.
  end.teams[1].cards = {{squire, true}};
  EXPECT_THAT(server_->GetBackend().Settle(token, end).defeated_characters, ElementsAre(squire));
  const LiveEventCampaignSaveData save = *ProfileOf(api_).live_events["campaign_night"].campaign;
  EXPECT_THAT(save.defeated_characters, testing::Contains(squire));
  EXPECT_EQ(save.difficulty_level, 3);
  // The saved deck still holds the fallen squire, and nobody takes him out for the player.
  EXPECT_EQ(ErrorOf(Battle("campaign_night")), "invalid_deck");
}

TEST_F(ServerDecksTest, AFriendlyDeckFightsAtTheLevelsOfFriendlyBattlesAndForNothing) {
  Save("deck_friendly", "Captain Ilsabet", {"Dawn Squire", "Sunmane Lancer"});
  const Observable<FindMatchResponse> search = api_.MatchMaking().FindMatch({.deck_name = "deck_friendly"});
  EXPECT_THAT(Start(search),
              ElementsAre(Pair("Captain Ilsabet", 5), Pair("Dawn Squire", 6), Pair("Sunmane Lancer", 3)));
  // The player wins, so that a defeat cannot be the reason why no currency is awarded.
  BattleEndState end = {.winning_team = 0, .teams = std::vector<TeamEnd>(2)};
  const BattleEndPayload payload = server_->GetBackend().Settle(Await(search).join_token, end);
  EXPECT_THAT(payload.team_end_payloads.at(0).awarded_currency, IsEmpty());
}

TEST_F(ServerDecksTest, TheFixedPlayersCanFightWithAllOfTheirDecks) {
  for (const std::string_view player : LocalPlayers::all) {
    ITamsicApi& api = As(player);
    if (ProfileOf(api).decks.Contains(World::ranked_season)) Await(api.LiveEvents().Enter(World::ranked_season, none));
    for (const auto& [deck_id, decks] : ProfileOf(api).decks) {
      const bool is_for_event = World::IsEventId(deck_id);
      const auto search = is_for_event ? api.LiveEvents().StartMatch(deck_id, none)
                                       : api.MatchMaking().FindMatch({.deck_name = deck_id});
      // The fixed players begin with strikes in the duels and with a fallen card in the deck for
      // the night, so these two refusals are the right answer.
      const char* const error = deck_id == "campaign_duels"   ? "too_many_strikes"
                                : deck_id == "campaign_night" ? "invalid_deck"  // until the fallen have left it
                                                              : "none";
      EXPECT_EQ(ErrorOf(search), error) << player << ": " << deck_id;
    }
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
