/*
 * Works out from a campaign and a moment what its screen offers, and when daily energy comes back.
 * Both functions depend on their arguments alone, so the caller has to ask again as time passes.
 */
#include "campaign_controls.h"

#include "campaign_screen_model.h"

namespace OrvikGames::Tamsic {

CampaignControls CampaignControls::At(const CampaignScreenModel& campaign, Instant now) {
  const bool has_started = campaign.campaign_start_date <= now;
  const bool has_ended = has_started && campaign.campaign_end_date <= now;
  // Whoever begins with some energy has to join, be it for nothing.
  const bool joins_for_free = !campaign.entry_cost && campaign.starting_energy.value_or(-1) >= 0;
  const bool must_join = !campaign.campaign_joined && (campaign.entry_cost || joins_for_free);
  // A campaign whose maximum and extra energy add up to 0 does without energy, and is not blocked
  // for lack of it.
  const bool has_energy = campaign.Available() > 0 || campaign.max_energy + campaign.extra_energy == 0;
  const bool is_out = campaign.max_strikes > 0 && campaign.num_strikes >= campaign.max_strikes;
  // Where there is nothing to claim, the player fights for his place on the leaderboard.
  const bool is_completed = campaign.has_claimed_all_prizes && !campaign.milestone_prizes.empty();

  CampaignControls controls = {.has_started = has_started, .has_ended = has_ended};
  // An entry that costs something is offered before the start too, a free one only from the start
  // on.
  controls.shows_entry = must_join && !has_ended && (has_started || !joins_for_free);
  controls.shows_resume = is_out && !is_completed && !has_ended;
  controls.shows_war = !is_out && !is_completed && !controls.shows_entry;
  controls.can_enter = has_started;
  // A prize that waits to be claimed holds up the next fight, and the leaderboard as well.
  controls.can_fight = has_started && !has_ended && !must_join && has_energy && !campaign.has_claimable_prize;
  controls.can_see_board = has_started && campaign.HasStanding() && !campaign.has_claimable_prize;
  return controls;
}

DailyEnergy DailyEnergy::At(const CampaignScreenModel& campaign, Instant now) {
  using std::chrono::days;
  const Instant start = campaign.campaign_start_date, end = campaign.campaign_end_date;
  if (now < start || now > end) return {};
  // Days count from the start, not from midnight. Start on Monday at 10:00, now Wednesday at
  // 09:00: 47 hours round down to 1 day, and one more gives Wednesday at 10:00.
  const Instant next_reset = start + std::chrono::floor<days>(now - start) + days(1);
  return {true, next_reset < end ? std::optional(next_reset) : std::nullopt};
}

}  // namespace OrvikGames::Tamsic
