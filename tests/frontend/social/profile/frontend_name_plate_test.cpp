#include "frontend/social/profile/frontend_name_plate.h"

#include "foundation/helpers/stream_helpers.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "frontend/social/profile/i_profile_service.h"
#include "frontend/social/profile/name_plate_model.h"
#include "support/fake_customisations.h"
#include "support/game_state_test.h"
#include "support/recording.h"

namespace OrvikGames::Tamsic {
namespace {

struct FakeInbox final : INotificationsService {
  Observable<int> TabCTAValue() const override { return entries; }
  void Configure(IClansService&, IClanChatService&) override {}
  Observable<Unit> CheckPermissionsAndRefreshNotifications() override { return {}; }
  void SetTabProvider(ITabProvider*) override {}

  BehaviourSubject<int> entries{0};
};

struct FakeProfiles final : IProfileService {
  Observable<Unit> ShowPlayerProfile(const std::string& player_id) override {
    shown.push_back(player_id);
    return Return(Unit());
  }
  Observable<Shared<VersusSequenceModel>> CreateVersusSequenceModel(Shared<const BattleState>) override { return {}; }

  std::vector<std::string> shown;
};

class FrontendNamePlateTest : public GameStateTest {
 protected:
  FrontendNamePlateTest() {
    Bind<ICustomisationService>(customisations_);
    Bind<IProfileService>(profiles_);
    Bind<INotificationsService>(inbox_, NotificationInboxType::Player);
    services.Inject(plate_);
    Play(R"("displayName":"Ilva")");
  }

  void Play(const std::string& members) { repository.SetPlayerProfile(ProfileWith(members)); }
  void Configure(bool is_enabled, bool is_unlocked) {
    layers.SetOverrides({ToText(Json(
        Json::Object{{"profiles", Json::Object{{"isEnabled", is_enabled}, {"profileViewUnlocked", is_unlocked}}}}))});
  }
  Shared<NamePlateModel> Model() { return PresentValue(plate_.CreateModel()).value(); }

  FakeCustomisations customisations_;
  FakeInbox inbox_;
  FakeProfiles profiles_;
  FrontendNamePlate plate_;
};

TEST_F(FrontendNamePlateTest, ThePlayersProfileOpensOnceThereIsOneToSee) {
  const struct {
    bool is_enabled, is_unlocked, can_be_seen;
    std::vector<std::string> shown;
  } cases[] = {{false, true, false, {}}, {true, false, false, {"me"}}, {true, true, true, {"me"}}};
  for (const auto& [is_enabled, is_unlocked, can_be_seen, shown] : cases) {
    Configure(is_enabled, is_unlocked);
    EXPECT_EQ(Model()->profile_view_unlocked, can_be_seen);
    Model()->on_view_profile_clicked();
    EXPECT_EQ(std::exchange(profiles_.shown, {}), shown);
  }
}

TEST_F(FrontendNamePlateTest, ABadgeCountsTheEntriesOfTheInboxAndElseTellsOfNewCosmetics) {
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

TEST_F(FrontendNamePlateTest, AProfileWithTheSameNameAndCosmeticsIsNoNews) {
  const Recording models(plate_.CreateModel());
  Play(R"("displayName":"Ilva","rank":7)");
  EXPECT_EQ(models.values.size(), 1u);
  Play(R"("displayName":"Ilva","customisation":{"title":"LEGEND"})");
  ASSERT_EQ(models.values.size(), 2u);
  EXPECT_EQ(models.values[1]->display_name, "Ilva");
  EXPECT_EQ(models.values[1]->player_title, "LEGEND");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
