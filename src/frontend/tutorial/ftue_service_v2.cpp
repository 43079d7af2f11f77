/*
 * Finds out which stages of the tutorial are complete and turns them into a layer of the
 * configuration. OnInitialise sets up streams over the profile, the counters, the rank, the deck,
 * the dialogs and the login; when one says yes, WatchFtueStage calls CompleteFtueStage. That
 * reports the stage to the backend and adds it to the set of this run, which FollowStages unites
 * with the profile's own into stages_. The new value of stages_ ends the watch for that stage and
 * makes Layers build the JSON anew. Subscriptions made here last until Dispose.
 */
#include "ftue_service_v2.h"

#include <algorithm>

#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/container/container.h"
#include "engine/devgui/dev_gui.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/constants.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_deck_service.h"
#include "game/state/game_state_repository.h"
#include "platform/i_platform_login_service.h"
#include "platform/i_zentar_sdk_service.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {
namespace {

using Profile = Shared<const PlayerProfile>;
using Stages = Shared<const FtueStages>;

auto HasMoreXpThan(int xp) {
  return Map([xp](const Profile& profile) { return profile->GetCurrency(CurrencyIds::xp) > xp; });
}

// The count to look at is passed as a member pointer, so that one test serves both quantity and
// num_spent. One card above the limit is enough; with a limit of 1, that is a card with two
// copies.
auto HasCardWithMore(int Character::*copies, int than) {
  return Map([=](const Profile& profile) {
    return std::ranges::any_of(profile->cards, [=](const auto& card) { return (*card.GetValue()).*copies > than; });
  });
}

// Beyond the three that every deck starts with.
bool HasAddedBodyguard(const Shared<DecksModel>& model) {
  // A deck of exactly three does not count, one of four does. Empty deck slots are passed over.
  const auto is_larger = [](const Shared<DeckModel>& deck) { return deck && deck->bodyguards.size() > 3; };
  return model && std::ranges::any_of(model->decks, is_larger);
}

}  // namespace

void FtueServiceV2::OnInitialise() {
  // Begins with null, which stands for no layer, and lets all readers share one subscription to
  // Layers.
  configuration_ = Layers() | Publish(Shared<const Json>()) | RefCount();

  FollowStages();
  WatchProfile();
  WatchPlayer();
  WatchRank();

  // A count passes all lower rows as well: a player who arrives with 3 wins completes the first
  // three of these stages, and the last waits for the fifth win.
  static constexpr CountedStage battles[] = {
      {1, "FirstBattleWar"}, {2, "SecondBattleWar"}, {3, "ThirdBattleWar"}, {5, "FifthBattleWar"}};
  static constexpr CountedStage chests[] = {{1, "FirstChestOpen"}, {2, "SecondChestOpen"}, {3, "ThirdChestOpen"}};
  WatchCounter(repository_->LatestPlayerProfile(), "battlesWon", battles);
  WatchCounter(repository_->PlayerProfile(), "chestsOpened", chests);

  // Not for a player who was through with it at the start.
  const auto is_complete = stages_ | Map([](const Stages& stages) { return IsFtueComplete(*stages); });
  (is_complete | Distinct() | Skip(1) | Filter(std::identity()))
      .Subscribe([this] { zentar_sdk_->TrackTutorialCompleted(); })
      .AddTo(subscriptions_);
}

void FtueServiceV2::CompleteFtueStage(const std::string& stage, bool stage_skipped) {
  FtueStages completed = completed_in_this_run_.Value();
  // Each stage is reported at most once in a run. Only this run's set is asked here;
  // WatchFtueStage is what keeps the streams from completing a stage that the profile already has.
  if (!completed.insert(stage).second) return;
  // A stage that the backend has not recorded is pending again at the next launch, and completed anew.
  api_->CompleteFtueStage(stage, stage_skipped)
      .Subscribe([] {}, [](const std::exception_ptr&) {})
      .AddTo(subscriptions_);
  // Done without waiting for the backend's answer, so the screens move on even if the report
  // fails.
  completed_in_this_run_.OnNext(std::move(completed));
}

void FtueServiceV2::FollowStages() {
  // A new set is made each time, so whoever holds an earlier one does not see it change. A stage
  // that both sides have is kept once.
  const auto unite = [](const Profile& profile, FtueStages stages) {
    stages.insert(profile->ftue_stages_complete.begin(), profile->ftue_stages_complete.end());
    return std::make_shared<const FtueStages>(std::move(stages));
  };
  CombineLatest(repository_->PlayerProfile(), completed_in_this_run_, unite)
      .Subscribe(stages_.AsObserver())
      .AddTo(subscriptions_);
}

void FtueServiceV2::WatchProfile() {
  const Observable<Profile> shown = repository_->PlayerProfile(), newest = repository_->LatestPlayerProfile();
  WatchFtueStage("FirstObjectiveClaimed", shown | HasMoreXpThan(0));
  // The limits are strict: 5 xp is not enough here, 6 is.
  WatchFtueStage("SecondObjectiveClaimed", shown | HasMoreXpThan(5));
  WatchFtueStage("ThirdObjectiveClaimed", shown | HasMoreXpThan(13));
  // The same test on two streams: ShowUpgradePopup follows the newest profile, UpgradePopup the
  // one that the other stages here go by.
  WatchFtueStage("ShowUpgradePopup", newest | HasCardWithMore(&Character::quantity, 1));
  WatchFtueStage("UpgradePopup", shown | HasCardWithMore(&Character::quantity, 1));
  // The tutorial ends when at least one of some card has been spent.
  WatchFtueStage("End", shown | HasCardWithMore(&Character::num_spent, 0));
  WatchFtueStage("SetName", shown | Map([](const Profile& profile) { return profile->display_name.has_value(); }));
}

void FtueServiceV2::WatchPlayer() {
  const auto has_met_login = [this](const std::string& dialog, bool is_logged_in) {
    // Seeing the login screen is enough, even if the player does not log in. AutoLogin is asked
    // last, only when the other two say no.
    return is_logged_in || dialog == ContentSceneNames::account_login_screen || platform_login_->AutoLogin();
  };
  const auto is_asking = [](const std::string& dialog) { return dialog == ContentSceneNames::allow_notifications_ios; };
  // These services are asked only when a stage is found pending, by which time they are whole.
  WatchFtueStage("EditDeck",
                 Defer([this] { return decks_->GetDeckObservable(DeckType::war); }) | Map(&HasAddedBodyguard));
  WatchFtueStage("AccountLogin", Defer([this, has_met_login] {
                   return CombineLatest(dialogs_->VisibleDialog(), platform_login_->LoggedIn(), has_met_login);
                 }));
  // Being shown completes the stage, whatever the player answers.
  WatchFtueStage("AskAllowNotifications", Defer([this] { return dialogs_->VisibleDialog(); }) | Map(is_asking));
}

void FtueServiceV2::WatchRank() {
  const auto has_reached = [this](int CardDataConstants::*unlock_rank, int least) {
    const auto compare = [=](const Profile& profile, const Shared<const CardData>& cards, Unit) {
      // The unlocking rank itself counts: with a shop that opens at 3, a player of rank 3 has
      // reached it. An unlocking rank below the least one asked for does not complete the stage.
      return cards->consts.*unlock_rank >= least && profile->rank >= cards->consts.*unlock_rank;
    };
    // In the empty database that comes before the real one, everything unlocks at rank 0.
    return CombineLatest(repository_->PlayerProfile(), repository_->CardData(),
                         repository_->WhenInitComplete(InitFlags::CardDatabase), compare);
  };
  // The shop needs an unlocking rank of at least 1, so a 0 never opens it. The game speed modifier
  // accepts 0 and relies on the wait for the card database.
  WatchFtueStage("ShopUnlocked", has_reached(&CardDataConstants::shop_unlock_rank, 1));
  WatchFtueStage("GameSpeedModifierUnlocked", has_reached(&CardDataConstants::game_speed_modifier_unlock_rank, 0));
}

void FtueServiceV2::WatchFtueStage(const char* stage, const Observable<bool>& has_happened) {
  // Subscribed to only while the stage is pending, which is also what delays the Defer bodies
  // until then. The pointer to the stage is kept by the callbacks, so it must be a literal.
  const Observable<bool> first_time = has_happened | Filter(std::identity()) | First();
  (stages_ | Map([stage](const Stages& stages) { return stages->contains(stage); }) | Distinct() |
   SwitchMap([first_time](bool is_complete) { return is_complete ? Empty<bool>() : first_time; }))
      .Subscribe([this, stage] { CompleteFtueStage(stage, false); })
      .AddTo(subscriptions_);
}

void FtueServiceV2::WatchCounter(const Observable<Profile>& profiles, const char* tracker,
                                 std::span<const CountedStage> stages) {
  // A profile without this counter counts as 0.
  const auto counter =
      profiles | Map([=](const Profile& profile) { return profile->value_trackers.ValueOr(tracker, 0); });
  for (const CountedStage& row : stages) {
    // The count is copied for each row, as the span need not outlive this call.
    WatchFtueStage(row.stage, counter | Map([needed = row.count](int count) { return count >= needed; }));
  }
}

Observable<Shared<const Json>> FtueServiceV2::Layers() const {
  // Distinct keeps the other flags of the start-up from making the layer again.
  const auto has_cards = repository_->InitState() |
                         Map([](InitFlags flags) { return HasAll(flags, InitFlags::CardDatabase); }) | Distinct();
  const auto ranks = repository_->PlayerProfile() | Map(&PlayerProfile::rank) | Distinct();
  const auto make = [](bool is_enabled, const Stages& stages, int rank, const Shared<const CardData>& cards,
                       bool are_real) -> Shared<const Json> {
    // No layer at all while the switch is off, or while the card data is still the empty one,
    // whose unlocking ranks of 0 would raise popups too early.
    if (!is_enabled || !are_real) return nullptr;
    return std::make_shared<const Json>(GenerateConfigForFTUEStages(*stages, rank, cards->consts));
  };
  // Most profiles change nothing here, and each new layer has every reader of the configuration look again.
  return CombineLatest(enabled_, stages_ | Distinct(EqualContent()), ranks, repository_->CardData(), has_cards, make);
}

// Being static, it has to look for the service among the providers of configuration, where
// install.cpp registers it. The switch feeds enabled_, and Layers answers with null or a fresh
// layer.
void FtueServiceV2::ShowDebugUI(Container& container, DevGui& gui) {
  for (const Shared<IConfigProvider>& provider : container.All<IConfigProvider>()) {
    auto* const service = dynamic_cast<FtueServiceV2*>(provider.get());
    if (service) return service->enabled_.Set(gui.Toggle("Enabled", service->enabled_.Value()));
  }
}

}  // namespace OrvikGames::Tamsic
