/*
 * Fills one pip of energy as its recharge time draws near, and lays out a row of such pips.
 * Progress is worked out from the clock at each step, not added up, so a late or missed step does
 * no harm.
 */
#include "frontend/events/campaigns/energy_pip_view_model.h"

#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/whole_numbers.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {
namespace {

// Energy takes minutes to come back, so nobody sees more.
constexpr Duration step = 500ms;

}  // namespace

void EnergyPipViewModel::Describe(Fields<EnergyPipViewModel>& fields) {
  using Self = EnergyPipViewModel;
  fields("pipImage", &Self::pip_image_)("glowImage", &Self::glow_image_);
  fields("rechargeColour", &Self::recharge_colour_)("readyColour", &Self::ready_colour_);
  fields("extraColour", &Self::extra_colour_);
}

// Also serves as a restart when the model changes, so the former interval is cleared first.
void EnergyPipViewModel::OnEnable() {
  progress_.Clear();
  if (!Model()) return;
  // Shows the right amount at once; the interval's first step comes only after 500ms.
  UpdateProgress();
  if (!IsComing() || Model()->recharge_time <= clock_->Now()) return;
  progress_.SubscribeTo(Interval(step), [this] { UpdateProgress(); });
}

void EnergyPipViewModel::OnModelChanged() {
  glow_image_->SetEnabled(Model()->active);
  glow_image_->SetColour(GlowColour());
  // A disabled pip starts no interval and catches up when it is enabled.
  if (IsActiveAndEnabled()) OnEnable();
}

void EnergyPipViewModel::UpdateProgress() {
  const double left = Seconds(Model()->recharge_time - clock_->Now()), total = Model()->recharge_total_time;
  // With 150 of 600 seconds left, 0.25 is missing and the pip is filled to 0.75. A total of 0
  // would divide by zero, so nothing counts as missing then.
  const double missing = total > 0 ? Clamp(left / total, 0, 1) : 0;
  pip_image_->SetFillAmount(static_cast<float>(IsComing() ? 1 - missing : 0));
  // Ends the interval from within its own step once the time has come.
  if (left <= 0) progress_.Clear();
}

Colour EnergyPipViewModel::GlowColour() const {
  switch (Model()->state) {
    case PipState::Recharging:
      return recharge_colour_;
    case PipState::Extra:
      return extra_colour_;
    default:
      return ready_colour_;
  }
}

void EnergyRow::Show(const CampaignEnergy& energy) {
  pips_.Show(*pool_, Object(), CreateEnergyPips(energy, clock_->Now()));
}

}  // namespace OrvikGames::Tamsic
