/*
 * Pairs each notification id with its text name, which is what NameOf prints in the developer's
 * panel.
 */
#include "frontend/reminders/i_local_notifications_service.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<LocalNotificationId>& names) {
  using enum LocalNotificationId;
  names(KillPack, "KillPack")(FreePack, "FreePack")(GachaSlotReady, "GachaSlotReady");
  names(GachaSlotReminder, "GachaSlotReminder")(ObjectivesReady, "ObjectivesReady");
  names(CampaignEnergyRecharge, "CampaignEnergyRecharge")(CampaignStarted, "CampaignStarted");
  // The names of the test ids have an underscore that their enumerators lack, so the two spellings
  // are not interchangeable.
  names(CampaignEndingSoon, "CampaignEndingSoon")(Test00, "Test_00")(Test01, "Test_01");
}

}  // namespace OrvikGames::Tamsic
