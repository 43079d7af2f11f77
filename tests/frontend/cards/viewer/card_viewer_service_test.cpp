/*
 * Drives the card viewer's service through buying levels, showing cards in and out of battle,
 * marking them seen and giving the tutorial's lessons. A test records the models that the service
 * emits, calls their click handlers, and then plays the backend itself: it answers, refuses or
 * loses the last request and lets time pass by hand. Buying takes two answers, one to the upgrade
 * and one to the profile fetch that follows, and the gap between them is where many of the cases
 * lie. TakeRequests and TakeCalls empty their logs, so an expectation covers what came since the
 * last take.
 */
#include "frontend/cards/viewer/card_viewer_service.h"

#include "frontend/battle/models/card_model.h"
#include "frontend/cards/viewer/battle_card_viewer_model.h"
#include "frontend/cards/viewer/upgrade_screen_model.h"
#include "support/fake_dialogs.h"
#include "support/game_state_test.h"

#include "viewer_services.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr char upgrade_call[] = "/items/v1/ARCHER/upgrade", profile_call[] = "/players/v4/me/?fields=";

class CardViewerServiceTest : public GameStateTest {
 protected:
  CardViewerServiceTest() {
    Bind<IDialogService>(dialogs_);
    // Follows the dialog binding, and around_ has already bound its services by now, so that the
    // service finds them when it is injected.
    services.Inject(service_);
    repository.SetCardData(std::make_shared<CardData>());
    FollowProfiles();
    repository.QueuePlayerProfile(ProfileWith(Owning(0, 2)));
    // Discards the requests of the set-up, so that each test begins with an empty log.
    TakeRequests();
  }

  static std::string Owning(int level, int quantity, const char* more = "") {
    // The first level costs 2 copies and 10 coins, the second 4 and 20. Extra members go in right
    // behind the upgrades, so a non-empty text must begin with a comma.
    return Format(R"("wallet":{"CN":50},"cards":{"ARCHER":{"id":"ARCHER","rarity":"common","numUpgrades":{0},
                     "quantity":{1},"upgrades":[{"cardCost":2,"coinCost":10},{"cardCost":4,"coinCost":20}]{2} } })",
                  level, quantity, more);
  }
  // Answers the fetch of a profile that comes after a moment.
  void AnswerProfile(const std::string& members) {
    Pass(100ms);
    Pass();
    // The fetch must be the sole request, which also proves that clicks made since the last take
    // sent nothing. A failed ASSERT leaves this helper but not the test that called it.
    ASSERT_THAT(TakeRequests(), ElementsAre(profile_call));
    Last().Answer(ProfileText(members));
    Pass();
  }
  Shared<CharacterModel> Card(const char* more = "") const {
    // Each call makes a separate card with one copy, while the profile starts with two, so a test
    // may change its card without touching the collection.
    return std::make_shared<CharacterModel>(*ProfileWith(Owning(0, 1, more))->cards.Find("ARCHER"));
  }
  void Configure(const std::string& text) { layers.SetOverrides({text}); }

  FakeDialogs dialogs_;
  // Declared before service_, so that it is destroyed after it and its bindings outlast the
  // service.
  ViewerServices around_{*this};
  CardViewerService service_;
};

TEST_F(CardViewerServiceTest, BuysOneLevelAtATime) {
  const Recording screens(service_.GetUpgradeScreenModel(Card(), /*preview=*/false));
  const Shared<UpgradeScreenModel> screen = screens.values.at(0);
  EXPECT_EQ(screen->player_coins, 50);

  screen->on_upgrade_clicked();
  // The first purchase is still unanswered, so this second click adds no request.
  screen->on_upgrade_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre(upgrade_call));
  Last().Answer(R"({"itemId":"ARCHER","owned":0,"spent":2,"upgrades":1})");
  // The upgrade is answered but the profile has not come yet. That this click sends nothing is
  // checked inside AnswerProfile, which accepts the profile fetch alone.
  screen->on_upgrade_clicked();
  EXPECT_FALSE(screen->upgraded);
  // Six copies less two spent leave four, the price of the next level, so the taps below are not
  // held back by a shortage.
  AnswerProfile(Owning(1, 6, R"(,"numSpent":2)"));
  EXPECT_TRUE(screen->upgraded) << "drawn again, so that it is celebrated now";
  EXPECT_EQ(screens.values.back()->character_model->num_upgrades, 1);
  EXPECT_THAT(around_.TakeCalls(), ElementsAre("start", "stop"));

  // Each tap starts the wait afresh: the third comes 1500 ms after the upgrade and is still
  // ignored, whereas 600 ms without a tap are enough afterwards.
  for (int tap = 0; tap < 3; ++tap) {
    Pass(500ms);
    screen->on_upgrade_clicked();
    EXPECT_THAT(TakeRequests(), IsEmpty()) << "An impatient finger means it once.";
  }
  Pass(600ms);
  screen->on_upgrade_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre(upgrade_call));
}

TEST_F(CardViewerServiceTest, ALevelWhoseAnswerWasLostIsNotBoughtOnceMore) {
  const Recording screens(service_.GetUpgradeScreenModel(Card(), /*preview=*/false));
  const Shared<UpgradeScreenModel> screen = screens.values.at(0);
  screen->on_upgrade_clicked();
  TakeRequests();
  Last().Lose();
  // The error has to be dismissed before the service goes on.
  errors.dismissals.at(0).Yield({});
  Pass(11s);
  AnswerProfile(Owning(1, 6, R"(,"numSpent":2)"));
  screen->on_upgrade_clicked();
  EXPECT_THAT(TakeRequests(), IsEmpty()) << "The finger was on its way when the new level came.";
}

TEST_F(CardViewerServiceTest, ALevelThatIsToldLateIsCelebratedThen) {
  const Recording screens(service_.GetUpgradeScreenModel(Card(), /*preview=*/false));
  const Shared<UpgradeScreenModel> screen = screens.values.at(0);
  screen->on_upgrade_clicked();
  Last().Answer(R"({"itemId":"ARCHER","owned":0,"spent":2,"upgrades":1})");
  // Removes the upgrade call from the log, since AnswerProfile expects the profile fetch alone.
  TakeRequests();
  Pass(11s);
  // The answer to the upgrade does not set the flag, however long the profile takes; the profile
  // with the new level does.
  EXPECT_FALSE(screen->upgraded);
  AnswerProfile(Owning(1, 6, R"(,"numSpent":2)"));
  EXPECT_TRUE(screen->upgraded);
}

TEST_F(CardViewerServiceTest, AfterAFailureTheProfileSaysWhatCameOfIt) {
  const Recording screens(service_.GetUpgradeScreenModel(Card(), /*preview=*/false));
  const Shared<UpgradeScreenModel> screen = screens.values.at(0);
  screen->on_upgrade_clicked();
  TakeRequests();
  Last().Refuse("insufficient_currency");
  ASSERT_EQ(errors.reports.size(), 1u);
  EXPECT_EQ(errors.reports[0].code, "insufficient_currency");
  EXPECT_THAT(around_.TakeCalls(), ElementsAre("start", "cancel"));
  // The error is still open, and until it is dismissed a click buys nothing.
  screen->on_upgrade_clicked();
  EXPECT_THAT(TakeRequests(), IsEmpty());

  errors.dismissals[0].Yield({});
  // The profile reports level 1 although the purchase was refused. The screen takes over the level
  // without celebrating it.
  AnswerProfile(Owning(1, 2));
  EXPECT_FALSE(screen->upgraded);
  EXPECT_EQ(screen->character_model->num_upgrades, 1);
  Pass(600ms);
  screen->on_upgrade_clicked();
  EXPECT_THAT(TakeRequests(), ElementsAre(upgrade_call));
}

TEST_F(CardViewerServiceTest, ACardOutsideTheCollectionIsShownAsItIs) {
  const Shared<CharacterModel> stranger = Card();
  stranger->id = "STRANGER";
  const Recording screens(service_.GetUpgradeScreenModel(stranger, /*preview=*/false));
  ASSERT_EQ(screens.values.size(), 1u);
  // The collection emits nothing for an unknown id, so the very model that was passed in must be
  // shown.
  EXPECT_EQ(screens.values[0]->character_model, stranger);
}

TEST_F(CardViewerServiceTest, ACardThatFightsAtALevelOfItsOwnIsShownAtThat) {
  // Its id is in the collection, yet the overridden level must not be replaced by the player's own
  // card.
  const auto lent = std::make_shared<CharacterModel>(Card()->character, /*level_override=*/2, true, false);
  const Recording screens(service_.GetUpgradeScreenModel(lent, /*preview=*/false));
  EXPECT_EQ(screens.values.at(0)->character_model, lent);
  EXPECT_FALSE(screens.values[0]->ShowsPath());
}

TEST_F(CardViewerServiceTest, SaysWhatACardDoesInPlaceOfAnAttackThatItLacks) {
  // The extra members of the card and the tooltip they lead to. An attack value gives the plain
  // text; without one, the ready attack decides, as a debuff unless readyBuff is set, and with
  // neither the text is the one for none.
  const std::pair<const char*, const char*> cases[] = {
      {R"(,"melee":5)", "TOOLTIP_STAT"},
      {"", "TOOLTIP_STAT_NONE"},
      {R"(,"ready":"ranged")", "TOOLTIP_STAT_DEBUFF"},
      {R"(,"ready":"ranged","readyBuff":true)", "TOOLTIP_STAT_BUFF"},
  };
  for (const auto& [card, text] : cases) {
    around_.TakeCalls();
    const Shared<CharacterModel> stranger = Card(card);
    // An id outside the collection keeps the profile's ARCHER from taking the place of this card
    // and its extra members.
    stranger->id = "STRANGER";
    const Recording screens(service_.GetUpgradeScreenModel(stranger, /*preview=*/true));
    screens.values.at(0)->card_model->on_melee_tooltip(*Ref<SceneObject>(), {});
    EXPECT_THAT(around_.TakeCalls(), ElementsAre(text)) << card;
  }
}

TEST_F(CardViewerServiceTest, TellsWhatAffectsACardInABattle) {
  const auto cards = std::make_shared<CardData>();
  cards->status_effects = {{"poisoned", {"Poisoned", "Takes {damage}.", "POISON"}}, {"afraid", {"Afraid", "", "FEAR"}}};
  repository.SetCardData(cards);
  const auto state = std::make_shared<CardModel>();
  // Listed in another order than the database, with one effect it does not know. The unknown one
  // is dropped and the battle's order kept, so FEAR comes first.
  state->status_effects = {{"afraid", {}}, {"unheard_of", {}}, {"poisoned", {.counter = 2}}};
  const Recording viewers(service_.GetBattleCardViewerModel(Card(), state));
  const auto& summaries = viewers.values.at(0)->status_effect_summaries;
  ASSERT_EQ(summaries.size(), 2u);
  EXPECT_EQ(summaries[0]->asset_id, "FEAR");
  EXPECT_EQ(summaries[0]->counter, std::nullopt);
  EXPECT_EQ(summaries[1]->counter, 2);
  summaries[1]->on_status_effect_clicked();
  EXPECT_THAT(dialogs_.GetDialogStackSceneNames(), ElementsAre("StatusEffectScreen"));
}

TEST_F(CardViewerServiceTest, MarksANewCardOnceItHasBeenSeen) {
  // Checks that nothing is sent while the viewer is open, then returns what closing it sent.
  const auto close = [&](const char* more) {
    service_.ShowCardViewer(Card(more));
    EXPECT_THAT(TakeRequests(), IsEmpty());
    dialogs_.HideAllDialogs(DialogResult::Abort, true);
    return TakeRequests();
  };
  // A card without the member counts as seen; an explicit false is needed for the request.
  EXPECT_THAT(close(""), IsEmpty());
  EXPECT_THAT(close(R"(,"seen":true)"), IsEmpty());
  EXPECT_THAT(close(R"(,"seen":false)"), ElementsAre("/players/v2/me/characters-seen"));
}

// The tutorial's lessons around the first upgrade: those after it, and those for a player who leaves.
TEST_F(CardViewerServiceTest, ExplainsTraitsAndGoalsWhenTheTutorialWantsIt) {
  // Two settings work together: the frontend switch makes a lesson due, and popupsEnabled decides
  // whether its dialog appears or its stages are completed as skipped. In the first row no switch
  // is on, so nothing is noted at all. The traits lesson follows an upgrade, the goals lesson
  // leaving the screen; dialogs counts those of both moments together.
  const struct {
    const char *frontend, *enabled;
    std::vector<std::string> after_upgrade, after_leaving;
    std::size_t dialogs;
  } cases[] = {
      {"{}", R"({"traitsUnlock":true,"metaLoop":true})", {}, {}, 0},
      {R"({"traitsUnlockPopup":true})", "{}", {"TraitsUnlocked skipped", "TraitsUnlockedOkButton skipped"}, {}, 0},
      {R"({"traitsUnlockPopup":true})",
       R"({"traitsUnlock":true})",
       {"TraitsUnlocked", "TraitsUnlockedOkButton"},
       {},
       1},
      {R"({"gameGoalsPopup":true})", "{}", {}, {"GoalsPopup skipped", "GameGoalsOkButton skipped"}, 0},
      {R"({"gameGoalsPopup":true})", R"({"metaLoop":true})", {}, {"GoalsPopup", "GameGoalsOkButton"}, 1},
  };
  for (const auto& [frontend, enabled, after_upgrade, after_leaving, dialogs] : cases) {
    Configure(Format(R"({"frontend":{0},"ftueConfig":{"popupsEnabled":{1} } })", frontend, enabled));
    const Recording screens(service_.GetUpgradeScreenModel(Card(), /*preview=*/false));
    screens.values.at(0)->on_upgrade_clicked();
    TakeRequests();
    Last().Answer(R"({"itemId":"ARCHER","owned":0,"spent":2,"upgrades":1})");
    // Reports level 0 with two copies again, so that the next case can buy the same level.
    AnswerProfile(Owning(0, 2));
    EXPECT_THAT(around_.TakeCalls(), ElementsAre("start", "stop"));
    Pass(3s);
    // Hidden dialogs leave the list, so adding its size after each moment counts no dialog twice.
    std::size_t shown = dialogs_.requests.size();
    dialogs_.HideAllDialogs(DialogResult::Abort, true);
    EXPECT_EQ(around_.TakeCalls(), after_upgrade) << frontend << enabled;

    screens.values.at(0)->on_dismiss_clicked();
    shown += dialogs_.requests.size();
    dialogs_.HideAllDialogs(DialogResult::Abort, true);
    EXPECT_EQ(around_.TakeCalls(), after_leaving) << frontend << enabled;
    EXPECT_EQ(shown, dialogs) << frontend << enabled;
  }
  // The last case's settings still call for the goals lesson, so it is the preview that keeps this
  // quiet.
  const Recording previews(service_.GetUpgradeScreenModel(Card(), /*preview=*/true));
  previews.values.at(0)->on_dismiss_clicked();
  EXPECT_THAT(around_.TakeCalls(), IsEmpty());
}

}  // namespace
}  // namespace OrvikGames::Tamsic
