/*
 * Checks what the player's own name plate in the menu offers: the click that opens the profile and
 * the text of its badge. The plate is injected with services the tests control, and its model
 * combines the settings, the count of the inbox and the news about cosmetics.
 */
#include "frontend/social/profile/frontend_name_plate.h"

#include "foundation/helpers/stream_helpers.h"
#include "frontend/plates/name_plate_model.h"
#include "support/fake_customisations.h"
#include "support/fake_inbox.h"
#include "support/fake_profiles.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {
namespace {

class FrontendNamePlateTest : public GameStateTest {
 protected:
  FrontendNamePlateTest() {
    Bind<ICustomisationService>(customisations_);
    Bind<IProfileService>(profiles_);
    Bind<INotificationsService>(inbox_, NotificationInboxType::Player);
    services.Inject(plate_);
    customisations_.plate = Return(std::make_shared<NamePlateModel>("Ilva", std::nullopt));
  }

  void Configure(bool is_enabled, bool is_unlocked) {
    layers.SetOverrides({ToText(Json(
        Json::Object{{"profiles", Json::Object{{"isEnabled", is_enabled}, {"profileViewUnlocked", is_unlocked}}}}))});
  }
  // Each call asks for a new model, so it reflects the settings and counts as they are now;
  // without a present value it throws.
  Shared<NamePlateModel> Model() { return PresentValue(plate_.CreateModel()).value(); }

  FakeCustomisations customisations_;
  FakeInbox inbox_;
  FakeProfiles profiles_;
  FrontendNamePlate plate_;
};

TEST_F(FrontendNamePlateTest, ThePlayersProfileOpensOnceThereIsOneToSee) {
  const struct {
    bool is_enabled, is_unlocked, can_be_seen;
    // With profiles disabled a click does nothing. Enabled but locked, it still asks for "me",
    // though the model says that the profile can't be viewed yet.
    std::vector<std::string> shown;
  } cases[] = {{false, true, false, {}}, {true, false, false, {"me"}}, {true, true, true, {"me"}}};
  for (const auto& [is_enabled, is_unlocked, can_be_seen, shown] : cases) {
    Configure(is_enabled, is_unlocked);
    EXPECT_EQ(Model()->profile_view_unlocked, can_be_seen);
    Model()->on_view_profile_clicked();
    EXPECT_EQ(std::exchange(profiles_.shown_profiles, {}), shown);
  }
}

TEST_F(FrontendNamePlateTest, ABadgeCountsTheEntriesOfTheInboxAndElseTellsOfNewCosmetics) {
  // 99 is the last number shown as it is, and 150 becomes "99+". The exclamation mark needs an
  // empty inbox, since 7 entries win over two new titles, and -1 counts as no entries.
  const struct {
    int entries;
    std::map<CustomisationType, int> news;
    const char* badge;
  } cases[] = {{0, {}, ""},
               {1, {}, "1"},
               {99, {}, "99"},
               {150, {}, "99+"},
               {0, {{CustomisationType::Banner, 1}}, "!"},
               {-1, {}, ""},
               {7, {{CustomisationType::Title, 2}}, "7"}};
  for (const auto& [entries, news, badge] : cases) {
    inbox_.entries.OnNext(entries);
    customisations_.news.OnNext(news);
    EXPECT_EQ(Model()->cta_text, badge);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
