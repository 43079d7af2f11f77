/*
 * Compares the values of a card before and after a level and shows by how much each of the four
 * grows.
 */
#include "upgrade_gains.h"

#include "engine/localisation/text_tables.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"

#include "card_3d_model.h"

namespace OrvikGames::Tamsic {

void UpgradeGains::Describe(Fields<UpgradeGains>& fields) {
  fields("meleeGain", &UpgradeGains::melee_gain_)("rangedGain", &UpgradeGains::ranged_gain_);
  fields("psychicGain", &UpgradeGains::psychic_gain_)("woundsGain", &UpgradeGains::wounds_gain_);
}

void UpgradeGains::Show(const StatInfos& before, const StatInfos& after) const {
  Show(melee_gain_, before.melee, after.melee);
  Show(ranged_gain_, before.ranged, after.ranged);
  Show(psychic_gain_, before.psychic, after.psychic);
  Show(wounds_gain_, before.wounds, after.wounds);
}

void UpgradeGains::Show(const Ref<LocalisedText>& text, const StatInfo& before, const StatInfo& after) const {
  // From 20 to 25 the gain is 5 and the text is shown; an equal or lower value hides it.
  const int gain = after.current - before.current;
  text->Object().SetActive(gain > 0);
  // Written even when hidden. The fixed plus sign relies on the check above, as it suits only a
  // gain over 0.
  text->SetUnlocalisedText("+" + texts_->Amount(gain));
}

}  // namespace OrvikGames::Tamsic
