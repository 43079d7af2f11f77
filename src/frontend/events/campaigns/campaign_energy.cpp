/*
 * Works out a player's energy in a campaign and the pips that show it. Saved progress is taken as
 * it stands; without any, the energy is computed from the rules of the campaign. CreateEnergyPips
 * then turns the result into a row: ready ones first, then those that recharge, then the extra
 * ones.
 */
#include "frontend/events/campaigns/campaign_energy.h"

#include <algorithm>
#include <cstdint>

#include "api/records/live_event_progress.h"
#include "foundation/types/element_at.h"
#include "frontend/events/campaigns/event_campaign.h"

namespace OrvikGames::Tamsic {
namespace {

// More of them could not be told apart.
constexpr int most_pips = 40;

// Energy gathers from the start of the event, also for those who come later.
int EnergyToBeginWith(const EventCampaign& event, bool use_starting_energy, Instant now) {
  const Campaign& campaign = *event.campaign;
  const int starting_energy = campaign.starting_energy.value_or(-1);
  // Without a starting amount the player begins with full energy.
  if (!use_starting_energy || starting_energy < 0) return campaign.max_energy;
  const auto elapsed = std::chrono::duration_cast<std::chrono::seconds>(now - event.live_event->active_start_time);
  // Only whole steps count. With 2 to start, 3600 seconds a step and a maximum of 5, two and a
  // half hours give 2 + 2 = 4. A recharge time of 0 adds nothing, and must not be divided by.
  const std::int64_t steps = campaign.energy_recharge_time > 0 ? elapsed.count() / campaign.energy_recharge_time : 0;
  const std::int64_t energy = std::min<std::int64_t>(campaign.max_energy, starting_energy + steps);
  // Before the start the steps are negative and could take the sum below 0.
  return static_cast<int>(std::max<std::int64_t>(energy, 0));
}

// With a maximum of 5, 2 extra and 3 in hand there are 7 places: 0 to 2 are ready, 3 and 4
// recharge with the first and second saved time, 5 and 6 are extra. The order of the tests
// matters: energy in hand wins over an extra place.
EnergyPipModel PipAt(int index, int places, const CampaignEnergy& energy, Instant now) {
  if (index < energy.energy) return {.state = PipState::Ready, .recharge_time = now};
  if (index >= places - energy.extra_energy) return {.state = PipState::Extra, .recharge_time = now};
  const Instant* const time = At(energy.recharge_times, index - energy.energy);
  // A place without a saved time gets the greatest instant, so it does not look due.
  return {.state = PipState::Recharging, .recharge_time = time ? *time : Instant::Greatest()};
}

}  // namespace

CampaignEnergy CampaignEnergy::Of(const EventCampaign& campaign, const LiveEventCampaignSaveData* save,
                                  bool use_starting_energy, Instant now) {
  CampaignEnergy energy = {.max_energy = campaign.campaign->max_energy,
                           .recharge_max_time = campaign.campaign->energy_recharge_time,
                           .energy_recharge_method = campaign.campaign->energy_recharge_method};
  if (save) {
    energy.energy = save->current_energy;
    energy.extra_energy = save->extra_energy;
    energy.recharge_times = save->recharge_times;
  } else {
    energy.energy = EnergyToBeginWith(campaign, use_starting_energy, now);
  }
  return energy;
}

std::vector<Shared<EnergyPipModel>> CreateEnergyPips(const CampaignEnergy& energy, Instant now) {
  // The lower bound keeps a negative sum from becoming a count.
  const int places = std::clamp(energy.max_energy + energy.extra_energy, 0, most_pips);
  std::vector<Shared<EnergyPipModel>> pips;
  for (int i = 0; i < places; ++i) {
    const Shared<EnergyPipModel>& pip =
        pips.emplace_back(std::make_shared<EnergyPipModel>(PipAt(i, places, energy, now)));
    pip->active = true;
    pip->recharge_total_time = static_cast<float>(energy.recharge_max_time);
  }
  return pips;
}

}  // namespace OrvikGames::Tamsic
