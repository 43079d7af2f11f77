/*
 * Tests a server through its client API: finding accounts by identity tokens, moving those tokens
 * between accounts, the record it keeps of what clients report, and which cards it tells of. The
 * calls are asynchronous and are waited for one by one, because later checks read the state that
 * earlier calls left behind. Two tests go further and change a file on disk between calls, to see
 * what a restart or the next request makes of it.
 */
#include "engine/storage/files.h"
#include "engine/text/format.h"
#include "engine/text/letter_case.h"
#include "server/art/live_art.h"
#include "server/world/cards.h"

#include "server_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Field;
using testing::IsEmpty;
using testing::SizeIs;

class AccountsTest : public ServerFixture {
 protected:
  // Keeps the order of the answer, so ElementsAre fits where one account is expected, and longer
  // answers need an unordered matcher.
  std::vector<std::string> Found(ITamsicApi& api, const std::vector<AccountToken>& tokens, bool with_own = false) {
    std::vector<std::string> ids;
    for (const AccountConfig& account : Await(api.RestoreAccount(tokens, with_own)).accounts)
      ids.push_back(account.profile_id);
    return ids;
  }
};

TEST_F(AccountsTest, EachPreparedPlayerIsFoundByAnIdentityWithoutAnySession) {
  ITamsicApi& api = Connect().api;
  for (const std::string_view player : LocalPlayers::all)
    EXPECT_THAT(Found(api, {LocalPlayers::IdentityOf(player)}), ElementsAre(player));
}

TEST_F(AccountsTest, WhatIsShownTellsWhichAccountsAreFound) {
  const AccountToken past = LocalPlayers::IdentityOf("past"), solo = LocalPlayers::IdentityOf("solo");
  // The same token text under another source. The third case expects no account for it, so source
  // and token must both match.
  const AccountToken of_other_source = {"user-token", past.token};
  // Tokens that match nothing are passed over without an error. No account comes twice: neither
  // for a token given twice, nor when the caller's own identity is given along with with_own.
  const struct {
    std::vector<AccountToken> tokens;
    bool with_own;
    std::vector<std::string> found;
  } cases[] = {{{}, false, {}},
               {{}, true, {"mate"}},
               {{{"restore-token", ""}, of_other_source, {"googleplay", "guess"}}, false, {}},
               {{past, past}, false, {"past"}},
               {{past, solo}, false, {"past", "solo"}},
               {{past}, true, {"past", "mate"}},
               {{LocalPlayers::IdentityOf("mate")}, true, {"mate"}}};
  ITamsicApi& api = As("mate");
  for (const auto& [tokens, with_own, found] : cases)
    EXPECT_THAT(Found(api, tokens, with_own), testing::UnorderedElementsAreArray(found));
}

TEST_F(AccountsTest, AnIdentityGoesOverToTheAccountThatIsChosenForIt) {
  ITamsicApi &past = As("past"), &mate = As("mate");
  const AccountToken identity = LocalPlayers::IdentityOf("past");
  // This must come before the upserts, while the identity still belongs to "past".
  EXPECT_EQ(ErrorOf(mate.DeleteRestorationToken(identity)), "restoration_token_not_found") << "it is not theirs";
  // The second round hands over an identity that "mate" already holds, which must succeed and
  // change nothing.
  for (int times = 0; times < 2; ++times) Await(mate.UpsertRestorationToken(identity));
  EXPECT_THAT(Found(past, {identity}), ElementsAre("mate"));
  Await(mate.DeleteRestorationToken(identity));
  // A deleted identity does not fall back to the account that had it before.
  EXPECT_THAT(Found(past, {identity}), IsEmpty());
  EXPECT_EQ(ErrorOf(past.UpsertRestorationToken({"user-token", ""})), "invalid_restoration_token");
}

TEST_F(AccountsTest, ACodeIsTakenHoweverItIsTyped) {
  ITamsicApi &past = As("past"), &stranger = Connect().api;
  const std::string code = Await(stranger.CreateRestorationToken());
  EXPECT_THAT(code, testing::MatchesRegex("[B-Z]{4}-[B-Z]{4}-[B-Z]{4}"));
  EXPECT_NE(Await(stranger.CreateRestorationToken()), code);
  std::string bare = code;
  std::erase(bare, '-');
  // A token of quite another shape, in lower case and with digits, must be found as well.
  const std::string old = "1c406cfb-d4b2-4e31-b643-17cf830f061f";
  for (const std::string& each : {code, old}) Await(past.UpsertRestorationToken({"user-token", each}));
  // If the code were BCDE-FGHJ-KLMN, this would try it as it is, then BCDEFGHJKLMN, bcdefghjklmn
  // and "bcde FGHJ-KLMN". The substr(5) skips the first hyphen, so a space stands in its place.
  for (const std::string& typed :
       {code, bare, LowerCased(bare), LowerCased(code.substr(0, 4)) + " " + code.substr(5), old})
    EXPECT_THAT(Found(stranger, {{"user-token", typed}}), ElementsAre("past")) << typed;
  // Being lenient has limits: the code counts under its own source alone, and eleven of its twelve
  // letters are not enough.
  EXPECT_THAT(Found(stranger, {{"restore-token", code}, {"user-token", bare.substr(1)}}), IsEmpty());
  // Deleting accepts the same loose spelling as finding.
  Await(past.DeleteRestorationToken({"user-token", LowerCased(bare)}));
  EXPECT_THAT(Found(stranger, {{"user-token", code}}), IsEmpty());
}

TEST_F(AccountsTest, AnOlderWorldGetsTheIdentitiesAndOneThatWasTakenAwayStaysAway) {
  const std::filesystem::path file = folder_.Path() / "state.json";
  const AccountToken identity = LocalPlayers::IdentityOf("past");
  Start(file);
  // The server goes before its file is edited, so that the two cannot write over each other.
  server_.reset();
  const auto is_newer = [](std::string_view key, const Json&) { return key == "identities" || key == "marks"; };
  WriteFile(file, ToText(WithoutNulls(Json::Parse(ReadFile(file).value()), is_newer)));

  // The identity has to be found although the edited file comes from before there were any.
  Start(file);
  EXPECT_THAT(Found(Connect().api, {identity}), ElementsAre("past"));
  Await(As("past").DeleteRestorationToken(identity));
  // This start reads the file as the server left it. If identities were filled in at every start,
  // the deleted one would come back here.
  Start(file);
  EXPECT_THAT(Found(Connect().api, {identity}), IsEmpty());
}

TEST_F(AccountsTest, WhatClientsReportCanBeReadAgain) {
  ApiClient& client = Connect();
  Await(client.provider.Login(LocalPlayers::TokenOf("past"), Json::Object{{"platform", "desktop"}}));
  Await(client.api.Messages().RegisterForPushNotifications({"FCM", "device"}));
  // More reports than the 100 that are kept for a path. The last is number 119, and it must be at
  // the back.
  for (int number = 0; number < 120; ++number) Await(client.api.Track("look", {{"number", number}}));

  const Backend& backend = server_->GetBackend();
  // Calling back() needs at least one report, so this is for paths that have been used.
  const auto told = [&](const char* path) { return ToText(backend.ReportsTo(path).back().contents); };
  EXPECT_EQ(told("/players/v4/me/login"), R"({"platform":"desktop"})");
  EXPECT_EQ(told("/messages/v1/push/register"), R"({"service":"FCM","token":"device"})");
  EXPECT_EQ(told("/players/v2/me/track"), R"({"eventId":"look","payload":{"number":119}})");
  EXPECT_THAT(backend.ReportsTo("/players/v2/me/track"),
              AllOf(SizeIs(100), testing::Each(Field(&ClientReport::player_id, "past"))));
  EXPECT_THAT(backend.ReportsTo("/players/v2/me/rate-game-shown"), IsEmpty());
}

TEST_F(AccountsTest, OnlyAdministratorsHearOfTheCardsToCome) {
  ApiClient& client = ClientOf("past");
  const auto coming = [&](bool with_unavailable) {
    // The local holds the shared data while the loop walks through it.
    const Shared<const CardData> data = Await(client.api.GetCardDatabase(with_unavailable));
    std::vector<std::string> ids;
    for (const auto& [id, card] : data->characters) {
      if (!card->is_live) ids.push_back(id);
    }
    return ids;
  };
  EXPECT_THAT(coming(true), IsEmpty()) << "without a signature";
  // The file is written after the first check and for the same client, so the next request has to
  // take it into account.
  WriteFile(client.folders.data / "adminConfig.json", R"({"authKey":"key","authSecret":"secret"})");
  // A signature alone is not enough; the unavailable cards must be asked for too.
  EXPECT_THAT(coming(false), IsEmpty());
  EXPECT_THAT(coming(true), SizeIs(3));
  const PlayerProfile profile = ProfileOf(client.api);
  for (const std::string& id : coming(true)) {
    EXPECT_FALSE(profile.cards.Contains(id));
    EXPECT_TRUE(Art::Catalogue().contains(Format("CharacterImage/{0}.png", id)));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
