#pragma once

#include <string>
#include <vector>

#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"

namespace OrvikGames::Tamsic {

struct EventCampaign;
struct LiveEventCampaignSaveData;

// At "/liveEvents/campaigns".
struct CampaignConfiguration {
  using ComparedByValue = void;

  // Whoever joins begins with the campaign's starting energy; otherwise with all of it.
  bool use_starting_energy = true;

  static void Describe(Fields<CampaignConfiguration>& fields) {
    fields("useStartingEnergy", &CampaignConfiguration::use_starting_energy);
  }
};

// What battles of a campaign cost.
struct CampaignEnergy {
  // Without save data, it is what the player will have if he joins now.
  static CampaignEnergy Of(const EventCampaign& campaign, const LiveEventCampaignSaveData* save,
                           bool use_starting_energy, Instant now);

  // It does not come back point by point, but all at once each day.
  bool IsDaily() const { return energy_recharge_method == "daily"; }
  int Available() const { return energy + extra_energy; }

  int max_energy = 0, energy = 0;
  int extra_energy = 0;  // beyond the maximum
  std::vector<Instant> recharge_times;
  int recharge_max_time = 0;  // the seconds that one point takes
  std::string energy_recharge_method;
};

enum class PipState { Recharging, Ready, Extra };

// One point of energy, or the place for it.
struct EnergyPipModel {
  bool active = false;  // glows
  PipState state = PipState::Recharging;
  Instant recharge_time;          // when it is full; the greatest instant if never
  float recharge_total_time = 0;  // in seconds
};

std::vector<Shared<EnergyPipModel>> CreateEnergyPips(const CampaignEnergy& energy, Instant now);

}  // namespace OrvikGames::Tamsic
