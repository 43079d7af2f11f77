/*
 * Opens the screen of a campaign and makes the model for the popup shown when no opponent was
 * found. The two are linked by last_selected_campaign_: ShowCampaignScreen sets it, and the
 * popup's callbacks read it. Until a campaign has been shown, retrying does nothing and no report
 * is sent.
 */
#include "frontend/events/campaigns/campaign_screens.h"

#include "api/records/player_profile.h"
#include "api/send_report.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/events/campaigns/event_campaign.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "campaign_popup_models.h"
#include "campaign_screen_model.h"
#include "campaign_screen_models.h"

namespace OrvikGames::Tamsic {

void CampaignScreens::ShowCampaignScreen(const Shared<const LiveEvent>& live_event,
                                         const std::optional<ClientScoring>& scoring, std::optional<int> stage_index) {
  const std::optional<EventCampaign> event = EventCampaign::In(live_event, stage_index);
  // Without such a stage or campaign no dialog opens, and the campaign remembered before stays as
  // it was.
  if (!event) return;
  last_selected_campaign_ = {live_event, stage_index};
  ShowDialogParameters screen = DialogOf(ContentSceneNames::campaign_screen, models_->Create(*event, scoring));
  screen.is_screen = true;
  dialogs_->ShowDialog(std::move(screen));
}

Observable<Shared<PVPCampaignMatchRetryModel>> CampaignScreens::CreatePVPCampaignMatchRetryModel() {
  const auto make = [this](const Shared<const PlayerProfile>& profile) {
    const auto model = std::make_shared<PVPCampaignMatchRetryModel>();
    // The rank is copied when the model is made, whereas the campaign is looked up at the click,
    // so it is the one shown last by then.
    model->on_retry_clicked = [this, rank = profile->rank] {
      if (!last_selected_campaign_.live_event) return;
      Report("try_again", rank);
      // Retrying leads back to the deck summary of the same event and stage, not straight into
      // another search.
      deck_edit_->ShowDeckSummary(
          {.live_event = last_selected_campaign_.live_event, .stage_index = last_selected_campaign_.stage_index});
    };
    model->on_dismiss_clicked = [this, rank = profile->rank] { Report("dismiss", rank); };
    return model;
  };
  return repository_->PlayerProfile() | Map(make);
}

void CampaignScreens::Report(const std::string& response, int player_rank) {
  // Dismissing calls this without a check of its own, so the campaign has to be tested before its
  // id is read.
  if (!last_selected_campaign_.live_event) return;
  const Json::Object report = {
      {"campaign_id", last_selected_campaign_.live_event->id}, {"response", response}, {"player_rank", player_rank}};
  SendReport(*api_, "popup_pvp_no_match", report).AddTo(reports_);
}

}  // namespace OrvikGames::Tamsic
