/*
 * Shows the energy of a campaign as a row of pips drawn from a shared pool, each a view of one
 * point. The row and its pips both need the clock, since a point that recharges changes with time
 * alone.
 */
#pragma once

#include "engine/geometry/colour.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "frontend/events/campaigns/campaign_energy.h"

namespace OrvikGames::Tamsic {

class Clock;
class Image;

// A point of energy that fills until it is back: content/events/campaigns/energyPip.xml.
class EnergyPipViewModel final : public ViewModelOf<EnergyPipModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<EnergyPipViewModel> {};

  static void Describe(Fields<EnergyPipViewModel>& fields);

 private:
  void OnEnable() override;
  // Ends the progress subscription with the view, so a disabled pip does no more work.
  void OnDisable() override { progress_.Clear(); }
  void OnModelChanged() override;

  void UpdateProgress();
  // Instant::Greatest() means that no recharge is due; any earlier instant counts as coming.
  bool IsComing() const { return Model()->recharge_time < Instant::Greatest(); }
  Colour GlowColour() const;

  Need<const Clock> clock_{this};

  Ref<Image> pip_image_, glow_image_;
  Colour recharge_colour_, ready_colour_, extra_colour_;
  SubscriptionSlot progress_;
};

// All energy of a campaign: <include file="events/campaigns/energyRow" name="energyLayout"/>.
class EnergyRow final : public Component {
 public:
  void Show(const CampaignEnergy& energy);

 private:
  Need<const Clock> clock_{this};
  Need<EnergyPipViewModel::Pool> pool_{this};
  PooledRows<EnergyPipViewModel::Pool> pips_;
};

}  // namespace OrvikGames::Tamsic
