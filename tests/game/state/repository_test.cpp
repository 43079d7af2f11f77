/*
 * Checks the state that the screens watch: setters publish values, refreshes fetch the profile,
 * and a service beside the repository brings the remote configuration. Fetched and queued profiles
 * appear in LatestPlayerProfile at once, while PlayerProfile does not follow the queue by itself.
 * A new Recording subscribes and so reads the present value. A refresh goes out 45 ms after the
 * last call for one, so the tests let this time pass before they answer or refuse the request by
 * hand.
 */
#include "api/records/live_events.h"
#include "api/records/store.h"
#include "api/records/training_cages.h"
#include "engine/routines/routines.h"
#include "foundation/helpers/stream_helpers.h"
#include "game/state/remote_config_service.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
using RepositoryTest = GameStateTest;

constexpr char whole_profile[] = "/players/v4/me/?fields=";

TEST_F(RepositoryTest, DataBeginsEmptyButProfilesAndServerInfoBeginWithTheFirst) {
  const Recording cards(repository.CardData());
  const Recording shown(repository.PlayerProfile()), newest(repository.LatestPlayerProfile());
  const Recording server(repository.ServerInfo());
  repository.SetPlayerProfile(nullptr);
  // Null is ignored by both setters: neither stream has anything to tell until the first real
  // profile.
  repository.QueuePlayerProfile(nullptr);
  EXPECT_EQ(*cards.values.at(0), CardData());
  EXPECT_EQ(shown.values.size() + newest.values.size() + server.values.size(), 0);

  const auto first = ProfileWith(), second = ProfileWith();
  repository.QueuePlayerProfile(first);
  repository.QueuePlayerProfile(second);
  // Queued profiles wait in their order for the menu; the stream of the newest tells of them at
  // once, that of the shown one not at all.
  EXPECT_THAT(repository.RawPlayerProfile().Queue(), ElementsAre(first, second));
  EXPECT_THAT(newest.values, ElementsAre(first, second));
  EXPECT_THAT(shown.values, IsEmpty());
}

TEST_F(RepositoryTest, SettersWorkOutTimesAndAddTheirFlags) {
  using enum InitFlags;
  const Recording flags(repository.InitState());
  const Recording present(repository.LiveEvents()), future(repository.FutureLiveEvents());
  RoutineRunner routines;
  // Waits for both flags, so one of them must not be enough.
  const RoutineHandle waiting = routines.Start(repository.WaitUntilInitComplete(CardDatabase | Store));

  const auto events = FromJsonText<LiveEventsResponse>(R"({"liveEvents":{"e":{"endTimeOffset":60}}})");
  repository.SetLiveEvents(events, true);
  EXPECT_EQ(future.values.back()->live_events.Find("e")->end_time, time_->Now() + 60s);
  // Still only the value it began with, as the events were set as future ones.
  EXPECT_THAT(present.values, SizeIs(1));
  repository.SetCardShopItems(FromJsonText<CardShopItemsResponse>(R"({"refreshAtOffset":5,"shopItems":[
      {"slotIndex":0,"character":{"rarity":"Common"}},{"slotIndex":1,"character":{"rarity":"Epic"}}]})"));
  const auto shop = Recording(repository.CardShopItems()).values.at(0);
  EXPECT_EQ(shop->refresh_time, time_->Now() + 5s);
  // The epic card of slot 1 now stands before the common one of slot 0.
  EXPECT_EQ(shop->shop_items.at(0).slot_index, 1);
  repository.SetAdConfig({{{.next_available_offset = 7}}});
  EXPECT_EQ(Recording(repository.AdConfig()).values.at(0)->placements.at(0).next_available_time, time_->Now() + 7s);
  // Future events, the card shop and the ads add no flag.
  EXPECT_THAT(flags.values, ElementsAre(None));

  repository.SetLiveEvents(events, false);
  repository.SetStoreItems(std::make_shared<StoreItemsResponse>());
  Pass();
  EXPECT_FALSE(waiting.HasEnded());
  repository.SetCardData(std::make_shared<CardData>());
  Pass();
  EXPECT_TRUE(waiting.HasEnded());
  EXPECT_EQ(flags.values.back(), LiveEvents | Store | CardDatabase);
}

TEST_F(RepositoryTest, RefreshesInQuickSuccessionShareOneRequestAndNoOtherProfileAnswersThem) {
  std::deque<Recording<Unit>> callers;
  for (int i = 0; i < 3; ++i) {
    callers.emplace_back(repository.RefreshPlayerProfile());
    // Calls at 0, 44 and 88 ms each start the 45 ms anew, so after 132 ms nothing is sent and at
    // 133 ms one request serves all three.
    Pass(44ms);
  }
  EXPECT_THAT(TakeRequests(), IsEmpty());
  Pass(1ms);
  EXPECT_THAT(TakeRequests(), ElementsAre(whole_profile));

  repository.QueuePlayerProfile(ProfileWith());
  EXPECT_FALSE(callers[0].HasEnded());
  Last().Answer(ProfileText(R"("rank":4)"));
  for (const auto& caller : callers) EXPECT_TRUE(caller.is_completed);
  const auto profile = Recording(repository.LatestPlayerProfile()).values.at(0);
  EXPECT_EQ(std::tie(profile->id, profile->rank), std::tuple("me", 4));
}

TEST_F(RepositoryTest, AFailedRefreshIsTriedAgainAndSoonerForAPlayerWhoWaitsForIt) {
  const Recording first(repository.RefreshPlayerProfile());
  Pass(45ms);
  // Refuses the last request and checks the pause to the millisecond: nothing 1 ms before its end,
  // one request at it.
  const auto tries_again_after = [&](Duration pause) {
    TakeRequests();
    Last().Refuse("busy");
    Pass(pause - 1ms);
    EXPECT_THAT(TakeRequests(), IsEmpty());
    Pass(1ms);
    EXPECT_THAT(TakeRequests(), ElementsAre(whole_profile));
  };
  // The pause doubles from 1 s and stops at 30 s, where 32 would follow.
  for (const Duration pause : {1s, 2s, 4s, 8s, 16s, 30s, 30s}) tries_again_after(pause);

  Last().Refuse("busy");
  // The loading counter tells that a player waits: the pause is cut short, and from then on stays
  // at 1 s.
  const Subscription waiting = services.Resolve<ILoadingCounter>()->Start();
  EXPECT_THAT(TakeRequests(), ElementsAre(whole_profile)) << "He need not wait for the end of the pause.";
  for (int i = 0; i < 40; ++i) tries_again_after(1s);
  EXPECT_THAT(errors.reports, IsEmpty());
  Last().Answer(ProfileText());
  EXPECT_TRUE(first.is_completed);
}

TEST_F(RepositoryTest, WhoHoldsThePlayerForAProfileGoesOnWithoutItAndWhoAsksForOneHearsThatItDoesNotCome) {
  const Recording held(repository.AwaitPlayerProfile()), asked(repository.AskForPlayerProfile());
  Pass(45ms);
  Last().Refuse("busy");
  // Who asks hears of the first failure; who is held does not, and the tries go on for him.
  EXPECT_EQ(ErrorDisplay::FromException(asked.error).code, "busy");
  const Recording in_vain(repository.AskForPlayerProfile());
  // in_vain began at 45 ms, so its 10 s end at 10,045 ms, exactly after the next 100 ms. Those of
  // held end 45 ms sooner, within them.
  Pass(9900ms);
  EXPECT_FALSE(held.HasEnded() || in_vain.HasEnded());
  Pass(100ms);
  EXPECT_THAT(held.values, SizeIs(1));
  EXPECT_EQ(ErrorDisplay::FromException(in_vain.error).code, "network_error");

  const Recording held_again(repository.AwaitPlayerProfile()), asked_again(repository.AskForPlayerProfile());
  Pass(45ms);
  Last().Answer(ProfileText());
  EXPECT_TRUE(held_again.is_completed && asked_again.is_completed);
  EXPECT_THAT(asked_again.values, SizeIs(1));
}

// Also where the device has set its clock back meanwhile.
TEST_F(RepositoryTest, ANewerRefreshTakesThePlaceOfOneThatIsTriedAgain) {
  const Recording first(repository.RefreshPlayerProfile());
  Pass(45ms);
  Last().Refuse("busy");
  Pass(1s);
  FakeHttp::Exchange& retry = Last();
  EXPECT_TRUE(retry.IsAwaited());

  // The 45 ms must not be measured by the clock that a player can set, or the refresh could wait
  // for a day.
  time_->SetNow(time_->Now() - 24h);
  repository.RefreshPlayerProfile();
  Pass(45ms);
  EXPECT_FALSE(retry.IsAwaited());
  Last().Answer(ProfileText());
  EXPECT_TRUE(first.is_completed);
}

TEST_F(RepositoryTest, SyntheticEventsFollowThoseOfTheServerInTheNextFetchedProfileOnly) {
  const auto next_events = [&] {
    Pass(45ms);
    Last().Answer(ProfileText(R"("events":[{"t":"rank-changed","id":"real"}])"));
    const auto profile = Recording(repository.LatestPlayerProfile()).values.at(0);
    std::vector<std::string> ids;
    for (const auto& event : profile->events) ids.push_back(event->id);
    return ids;
  };
  const auto named = std::make_shared<Event>();
  named->id = "named";
  // Makes the time end in .007, by which the event without an id is known below, as it is named
  // after its time.
  Pass(7ms);
  repository.AddSyntheticEvent(named);
  // Adding events asks for a profile by itself; no refresh is called before the first next_events.
  repository.AddSyntheticEvent(std::make_shared<Event>());
  EXPECT_THAT(next_events(), ElementsAre("real", "named", testing::MatchesRegex(R"(2026-01-0. ..:..:00\.007)")));
  repository.RefreshPlayerProfile();
  EXPECT_THAT(next_events(), ElementsAre("real"));
}

TEST_F(RepositoryTest, ACardThatHasNotChangedIsTheSameObjectInTheNextProfile) {
  const auto next_cards = [&](const std::string& quantity) {
    repository.RefreshPlayerProfile();
    Pass(45ms);
    Last().Answer(ProfileText(R"("cards":{"a":{"id":"a"},"b":{"id":"b","quantity":)" + quantity + "}}"));
    return Recording(repository.LatestPlayerProfile()).values.at(0)->cards;
  };
  // Only the quantity of b differs, so a is carried over and b is made anew.
  Characters first = next_cards("1"), second = next_cards("2");
  EXPECT_EQ(first["a"], second["a"]);
  EXPECT_NE(first["b"], second["b"]);
}

TEST_F(RepositoryTest, AnotherLanguageBringsTheTextsOfTheBackendOnceThereAreAny) {
  TextTables& texts = *services.Resolve<TextTables>();
  texts.SetLanguage("German");
  EXPECT_THAT(TakeRequests(), IsEmpty()) << "Nobody has logged in yet.";

  repository.SetCardData(std::make_shared<CardData>());
  repository.SetStoreItems(std::make_shared<StoreItemsResponse>());
  repository.SetCustomisations(std::make_shared<GetCustomisationResponse>());
  // Even an empty set of present events counts as loaded and is asked for again.
  repository.SetLiveEvents({}, /*future=*/false);
  repository.SetLiveEvents({.live_events = {{"season", {}}}}, /*future=*/true);
  repository.SetAdConfig({{{.placement_id = "AD"}}});
  repository.SetCardShopItems({.shop_items = {{}}});
  const auto cages = std::make_shared<TrainingCagesResponse>();
  cages->training_cages["CAGE"];
  repository.SetTrainingCages(cages);
  repository.SetInitFlags(InitFlags::ServerProfile);
  texts.SetLanguage("English");
  const auto asked = testing::UnorderedElementsAre(whole_profile, HasSubstr("/card-database"), HasSubstr("/store/v3/?"),
                                                   "/store/v3/card-shop", "/customisation/v1/", "/data/v1/ad-config",
                                                   "/live-events/v3/", "/live-events/v3/future", "/training-cages/v1/");
  const auto is_busy = [this] { return PresentValue(services.Resolve<ILoadingCounter>()->IsLoading()); };
  EXPECT_THAT(TakeRequests(), asked);
  EXPECT_EQ(is_busy(), true);
  for (FakeHttp::Exchange& call : http.sent) call.Refuse("broken");
  // In these 2.5 s each of the nine is tried once more. That round gets no answer, and still the
  // counter is free.
  for (int i = 0; i < 50; ++i) Pass(50ms);
  EXPECT_THAT(TakeRequests(), asked) << "The player need not know.";
  EXPECT_EQ(is_busy(), false) << "Nor does he have to wait.";
}

TEST_F(RepositoryTest, SettingsAreSavedAtOnceButNotBeforeSomebodyHasChosen) {
  // Put into current but not into stored, so that it shows whether anything was saved.
  settings.current.device_config_player_override = "low";
  GameStateRepository later;
  services.Inject(later);
  later.SfxEnabled().OnNext(true);
  EXPECT_EQ(settings.stored.device_config_player_override, std::nullopt) << "nothing has changed, so nothing is saved";
  later.SfxEnabled().OnNext(false);
  EXPECT_FALSE(settings.stored.sfx_enabled);
  // One save writes the other settings too, so the override comes along.
  EXPECT_EQ(settings.stored.device_config_player_override, "low");
  later.DeviceConfigUserOverride().OnNext("high");
  EXPECT_EQ(settings.stored.device_config_player_override, "high");
}

TEST_F(RepositoryTest, ARemoteConfigurationThatFailsHoldsNobodyAndComesLater) {
  RemoteConfigService remote;
  services.Inject(remote);
  const auto present = [&] { return *PresentValue(remote.Configuration()); };
  const Recording launch(remote.UpdateRemoteConfig());
  EXPECT_FALSE(launch.HasEnded());
  Last().Refuse("busy");
  // A failure completes the call without an error, and the configuration stays null until one
  // arrives.
  EXPECT_TRUE(launch.is_completed);
  EXPECT_EQ(present(), nullptr);
  const Recording menu(remote.UpdateRemoteConfig());
  Last().Refuse("busy");
  EXPECT_TRUE(menu.is_completed);
  // The request is repeated without another call.
  Pass(2s);
  Last().Answer(R"({"clans":1})");
  EXPECT_THAT(present(), testing::Pointee(Json::Parse(R"({"clans":1})")));

  const Recording slow(remote.UpdateRemoteConfig());
  // Without an answer the wait is given up after 5 s.
  Pass(5s);
  EXPECT_TRUE(slow.is_completed);
  const Recording next_visit(remote.UpdateRemoteConfig()), overtaking(remote.UpdateRemoteConfig());
  EXPECT_TRUE(next_visit.is_completed);
  Last().Refuse("busy");
  EXPECT_THAT(present(), testing::Pointee(Json::Parse(R"({"clans":1})"))) << "What was told before still holds.";
  EXPECT_THAT(errors.reports, IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
