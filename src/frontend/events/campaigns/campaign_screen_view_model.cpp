/*
 * Shows a campaign on its screen and passes clicks on to the model's callbacks. A refresh first
 * works out from the model and the clock which controls apply, then closes the dialog or fills in
 * texts, factions, buttons and the nested views. The one-shot timer in next_phase_ brings the next
 * refresh at the start of the campaign and closes the dialog at its end. Disabling the screen
 * drops that timer, and enabling it refreshes everything and sets the timer again.
 */
#include "campaign_screen_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/loop/clock.h"
#include "engine/scene/links.h"
#include "foundation/helpers/look_until.h"
#include "foundation/texts/localised_text.h"
#include "frontend/store/shop/price_label.h"
#include "game/state/init_operators.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/dialogs/dialog_content_root.h"

#include "campaign_controls.h"
#include "campaign_popup_views.h"
#include "campaign_progress_view_model.h"
#include "campaign_standing_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

// Empty names get no sign, so {"", "A"} yields one sign and {""} yields none, just like an empty
// list.
std::vector<Shared<CampaignFactionModel>> SignsOf(const std::vector<std::string>& factions) {
  std::vector<Shared<CampaignFactionModel>> signs;
  for (const std::string& faction : factions) {
    if (!faction.empty()) signs.push_back(std::make_shared<CampaignFactionModel>(CampaignFactionModel{faction}));
  }
  return signs;
}

}  // namespace

// The strings are the names under which the scene's data fills the fields, so renaming one here
// needs the same change there.
void CampaignScreenViewModel::Describe(Fields<CampaignScreenViewModel>& fields) {
  using Self = CampaignScreenViewModel;
  fields("titleText", &Self::title_text_)("descriptionText", &Self::description_text_);
  fields("backgroundImage", &Self::background_image_);
  fields("asyncLayoutElements", &Self::async_layout_elements_)("pvpLayoutElements", &Self::pvp_layout_elements_);
  fields("playerFactionLayout", &Self::player_faction_layout_)("anyFactionText", &Self::any_faction_text_);
  fields("enemyFactionLayout", &Self::enemy_faction_layout_);
  fields("campaignTimer", &Self::campaign_timer_)("campaignTimerText", &Self::campaign_timer_text_);
  fields("eventModifiersButton", &Self::event_modifiers_button_);
  fields("standing", &Self::standing_)("progress", &Self::progress_);
  fields("playedUpsellViewModel", &Self::played_upsell_view_model_);
  fields("warButton", &Self::war_button_)("entryButton", &Self::entry_button_)("resumeButton", &Self::resume_button_);
  fields("entryCostText", &Self::entry_cost_text_)("resumeCost", &Self::resume_cost_);
}

// Forward takes pointers to the model's members, so the clicks can be wired up here before there
// is a model.
void CampaignScreenViewModel::OnStart() {
  // A click for battle passes only once the card database is initialised; the other buttons do not
  // wait for it.
  Forward(war_button_->Clicked() | OnlyWhenInitComplete(Object(), InitFlags::CardDatabase),
          &CampaignScreenModel::on_war_clicked);
  Forward(entry_button_->Clicked(), &CampaignScreenModel::on_entry_clicked);
  Forward(resume_button_->Clicked(), &CampaignScreenModel::on_reset_strikes_clicked);
  Forward(event_modifiers_button_->Clicked(), &CampaignScreenModel::on_event_modifiers_clicked);
}

// Time has gone on meanwhile.
void CampaignScreenViewModel::OnEnable() {
  // The first enabling can come before a model is set. Later ones have to set the timer again,
  // because OnDisable has cleared it.
  if (Model()) OnModelChanged();
}

void CampaignScreenViewModel::OnModelChanged() {
  const CampaignControls controls = CampaignControls::At(*Model(), clock_->Now());
  // closes_at_end matters only here, for a campaign that is already over at a refresh. Without it,
  // the screen stays open and shows the campaign as expired.
  if (controls.has_ended && Model()->closes_at_end) return DialogContentRoot::Close(Object(), DialogResult::Abort);
  AwaitNextPhase(controls);
  ShowStory();
  ShowTime(controls);
  ShowFactions();
  ShowButtons(controls);
  standing_->SetModel(Model());
  progress_->SetModel(Model());
  // An offer without a pack asset counts as none. Its view is then hidden and keeps its former
  // model, which is why SetModel is called only with an offer.
  const bool has_offer = Model()->upsell_model && !Model()->upsell_model->pack_asset_id.empty();
  played_upsell_view_model_->Object().SetActive(has_offer);
  if (has_offer) played_upsell_view_model_->SetModel(Model()->upsell_model);
}

void CampaignScreenViewModel::AwaitNextPhase(const CampaignControls& controls) {
  // The dates may have changed with the model, so the former timer goes first, even if no new one
  // follows.
  next_phase_.Clear();
  if (controls.has_ended || !IsActiveAndEnabled()) return;
  // For a campaign from 10:00 to 12:00, a refresh at 9:00 waits for 10:00, and the refresh made
  // then waits for 12:00. After that there is nothing left to wait for.
  const Instant next = controls.has_started ? Model()->campaign_end_date : Model()->campaign_start_date;
  next_phase_.SubscribeTo(When(next, *clock_), [this] { CloseIfEnded(); });
}

void CampaignScreenViewModel::CloseIfEnded() {
  // The timer fires at the start as well as at the end, so the clock decides which it was. An end
  // that comes while the screen is open closes it, whatever closes_at_end says.
  if (Model()->campaign_end_date <= clock_->Now()) return DialogContentRoot::Close(Object(), DialogResult::Abort);
  // The campaign has only begun. A full refresh switches the countdown and the buttons over and
  // sets the timer for the end.
  OnModelChanged();
}

void CampaignScreenViewModel::ShowStory() {
  const CampaignScreenModel& campaign = *Model();
  title_text_->SetKeyOrText(campaign.title);
  description_text_->SetKeyOrText(campaign.description);
  background_image_->SetAsset(campaign.background_id, AssetType::CampaignBanner);
  event_modifiers_button_->Object().SetActive(campaign.event_modifiers_active);
}

void CampaignScreenViewModel::ShowTime(const CampaignControls& controls) {
  // This text counts only if the campaign has started; before that, the next line takes the
  // countdown to the start instead.
  const char* const until_end = controls.has_ended ? "CAMPAIGN_EXPIRED" : "CAMPAIGN_END_COUNTDOWN";
  campaign_timer_text_->SetLocalisedText(controls.has_started ? until_end : "CAMPAIGN_START_COUNTDOWN");
  campaign_timer_->SetTimestamp(controls.has_started ? Model()->campaign_end_date : Model()->campaign_start_date);
  // Once the campaign is over, only the text remains, as there is no time left to count.
  campaign_timer_->Object().SetActive(!controls.has_ended);
}

void CampaignScreenViewModel::ShowFactions() {
  const CampaignScreenModel& campaign = *Model();
  // The two groups of layout elements exclude each other: any matchmaking type but asyncAI gets
  // the PvP layout.
  const bool is_async = campaign.matchmaking_type == CampaignMatchmakingType::asyncAI;
  for (const Ref<SceneObject>& element : async_layout_elements_) element->SetActive(is_async);
  for (const Ref<SceneObject>& element : pvp_layout_elements_) element->SetActive(!is_async);
  player_factions_.Show(*faction_pool_, *player_faction_layout_, SignsOf(campaign.player_factions));
  enemy_factions_.Show(*faction_pool_, *enemy_faction_layout_, SignsOf(campaign.enemy_factions));
  // Asks the rows shown, not the model's list, so a list with nothing but empty names also reads
  // as any faction. This must therefore come after the player's rows are filled.
  any_faction_text_->SetActive(player_factions_.All().empty());
}

// Whether a button is shown and whether it can be pressed are separate answers, so a button can be
// visible but disabled.
void CampaignScreenViewModel::ShowButtons(const CampaignControls& controls) {
  war_button_->Object().SetActive(controls.shows_war);
  war_button_->SetInteractable(controls.can_fight);
  entry_button_->Object().SetActive(controls.shows_entry);
  entry_button_->SetInteractable(controls.can_enter);
  // The price labels are set even while their buttons are hidden, so no old price is left when a
  // button appears.
  StorePriceHelper::SetLabel(*entry_cost_text_, "", Model()->entry_cost);
  resume_button_->Object().SetActive(controls.shows_resume);
  StorePriceHelper::SetLabel(*resume_cost_, "", Model()->reset_price);
}

}  // namespace OrvikGames::Tamsic
