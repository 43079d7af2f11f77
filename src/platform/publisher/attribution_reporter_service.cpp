/*
 * Reports milestones to the publisher as values in the player's profile change. OnInitialise
 * subscribes to four streams, which live until Dispose. Battles, rank and the number of purchases
 * must hit a step exactly, whereas the purchase total only has to pass one, so it goes through
 * ReportTotal with its previous and current value.
 */
#include "attribution_reporter_service.h"

#include <string>
#include <utility>
#include <vector>

#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "game/state/game_state_repository.h"
#include "platform/i_zentar_sdk_service.h"

namespace OrvikGames::Tamsic {
namespace {

struct Step {
  int value;
  Milestone milestone;
};

constexpr Step totals[] = {{10, Milestone::PurchaseValueTen},
                           {20, Milestone::PurchaseValueTwenty},
                           {50, Milestone::PurchaseValueFifty},
                           {100, Milestone::PurchaseValueHundred}};

// A missing tracker reads as -1, which lies below each step, so a first purchase still shows as a
// change from -1 to 1.
auto Tracker(const std::string& name) {
  return Map([name](const Shared<const PlayerProfile>& profile) { return profile->value_trackers.ValueOr(name, -1); });
}

}  // namespace

void AttributionReporterService::OnInitialise() {
  const auto displayed = repository_->PlayerProfile(), newest = repository_->LatestPlayerProfile();
  // Skip(1) drops the first value, which is only the starting point.
  const auto report_at = [this](const Observable<int>& values, std::vector<Step> steps) {
    const auto report = [this, steps = std::move(steps)](int value) {
      for (const Step& step : steps) {
        if (step.value == value) zentar_sdk_->TrackMilestone(step.milestone);
      }
    };
    (values | Distinct() | Skip(1)).Subscribe(report).AddTo(subscriptions_);
  };
  report_at(newest | Tracker("campaignBattlesPlayed"), {{1, Milestone::CampaignBattleStarted}});
  // Players count their ranks from 1.
  report_at(displayed | Map(&PlayerProfile::rank), {{2, Milestone::PlayerLevelThree}, {4, Milestone::PlayerLevelFive}});
  report_at(newest | Tracker("storePurchases"), {{1, Milestone::FirstPurchase}, {3, Milestone::ThirdPurchase}});
  (newest | Tracker("storePurchaseTotal") | Pairwise())
      .Subscribe([this](const Change<int>& total) { ReportTotal(total.previous, total.current); })
      .AddTo(subscriptions_);
}

// One purchase may pass several of them.
void AttributionReporterService::ReportTotal(int previous, int current) {
  for (const Step& step : totals) {
    // From 8 to 25 reports ten and twenty. From 20 to 25 reports nothing, since 20 was reached
    // before.
    if (previous < step.value && step.value <= current) zentar_sdk_->TrackMilestone(step.milestone);
  }
}

}  // namespace OrvikGames::Tamsic
