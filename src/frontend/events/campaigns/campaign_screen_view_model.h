/*
 * Declares the view of the campaign dialog, which draws one model and follows the clock through
 * the campaign's phases. OnModelChanged is the centre: it hands one set of controls to the Show
 * methods and to AwaitNextPhase, whose timer leads to CloseIfEnded and from there back to a
 * refresh.
 */
#pragma once

#include <string>
#include <vector>

#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"

#include "campaign_rows.h"
#include "campaign_screen_model.h"

namespace OrvikGames::Tamsic {

class Button;
class CampaignProgressViewModel;
class CampaignStandingViewModel;
class Clock;
class DownloadedSprite;
class LocalisedTimestamp;
class LocalisedText;
class SmallPackUpsellViewModel;
struct CampaignControls;

// The content of the dialog "CampaignScreen": what the campaign is about, and the way into the next battle. It closes
// when the campaign ends.
class CampaignScreenViewModel final : public ViewModelOf<CampaignScreenModel> {
 public:
  static void Describe(Fields<CampaignScreenViewModel>& fields);

 private:
  void OnStart() override;
  void OnEnable() override;
  // No timer may fire on a disabled screen; OnEnable makes up for what was missed.
  void OnDisable() override { next_phase_.Clear(); }
  void OnModelChanged() override;

  void AwaitNextPhase(const CampaignControls& controls);
  void CloseIfEnded();
  void ShowStory();
  void ShowTime(const CampaignControls& controls);
  void ShowFactions();
  // Expects controls worked out for this same refresh, so that the buttons agree with the time
  // shown.
  void ShowButtons(const CampaignControls& controls);

  Need<const Clock> clock_{this};
  Need<CampaignFactionViewModel::Pool> faction_pool_{this};

  Ref<LocalisedText> title_text_, description_text_;
  Ref<DownloadedSprite> background_image_;
  std::vector<Ref<SceneObject>> async_layout_elements_, pvp_layout_elements_;
  Ref<SceneObject> player_faction_layout_, any_faction_text_, enemy_faction_layout_;
  Ref<LocalisedTimestamp> campaign_timer_;
  Ref<LocalisedText> campaign_timer_text_;
  Ref<Button> event_modifiers_button_;
  Ref<CampaignStandingViewModel> standing_;
  Ref<CampaignProgressViewModel> progress_;
  Ref<SmallPackUpsellViewModel> played_upsell_view_model_;
  Ref<Button> war_button_, entry_button_, resume_button_;
  Ref<LocalisedText> entry_cost_text_, resume_cost_;

  // Both rows draw their signs from faction_pool_, but each keeps track of its own.
  PooledRows<CampaignFactionViewModel::Pool> player_factions_, enemy_factions_;
  // Holds the wait for the start or for the end, never both.
  SubscriptionSlot next_phase_;
};

}  // namespace OrvikGames::Tamsic
