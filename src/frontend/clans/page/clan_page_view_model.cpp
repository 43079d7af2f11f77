/*
 * Shows a ClanPageModel on the clan's page and passes clicks back to the delegates of that model.
 * OnStart connects the controls. OnModelChanged then settles the load state, lets the tabs decide
 * between inbox and profile, and fills the profile and its buttons if the profile is to be seen.
 * The view decides nothing about rights itself: it asks the model what the player can do.
 */
#include "clan_page_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/format.h"
#include "foundation/texts/localised_text.h"
#include "frontend/clans/settings/clan_mappings.h"
#include "frontend/social/inbox/inbox_tabs.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {
namespace {

// The backend may know more languages and regions than the client.
void ShowKey(LocalisedText& text, const std::string& key) {
  key.empty() ? text.SetUnlocalisedText("-") : text.SetLocalisedText(key);
}

}  // namespace

void ClanPageViewModel::Describe(Fields<ClanPageViewModel>& fields) {
  using View = ClanPageViewModel;
  fields("loadingObject", &View::loading_object_)("loadedObject", &View::loaded_object_);
  fields("profilePanel", &View::profile_panel_);
  fields("shareIdText", &View::share_id_text_)("nameText", &View::name_text_);
  fields("descriptionText", &View::description_text_)("languageText", &View::language_text_);
  fields("regionText", &View::region_text_)("typeText", &View::type_text_)("minRankText", &View::min_rank_text_);
  fields("membersText", &View::members_text_)("trophiesText", &View::trophies_text_)("icon", &View::icon_);
  fields("dedicationIcon", &View::dedication_icon_)("dedicationButton", &View::dedication_button_);
  fields("membersContainer", &View::members_container_)("buttonsContainer", &View::buttons_container_);
  fields("settingsButton", &View::settings_button_)("bansButton", &View::bans_button_);
  fields("requestButton", &View::request_button_)("requestButtonText", &View::request_button_text_);
  fields("joinButton", &View::join_button_)("leaveButton", &View::leave_button_);
  fields("obstacleText", &View::obstacle_text_)("banned", &View::banned_);
  fields("typeMappings", &View::type_mappings_)("regionMappings", &View::region_mappings_);
}

void ClanPageViewModel::Declare(ComponentRules& rules) {
  // OnStart and ShowTabs use this component without checking for it, so it has to be on the same
  // object.
  rules.Needs<InboxTabs>();
}

void ClanPageViewModel::OnStart() {
  const auto turn = [this](bool to_inbox) {
    // The pointer is held during the call, because turning a tab makes the page send a new model
    // while the delegate still runs.
    if (const Shared<ClanPageModel> model = Model())
      model->on_tab_clicked(to_inbox ? ClanScreenTab::Inbox : ClanScreenTab::Profile);
  };
  // Forward gets pointers to members and not the delegates themselves, since each change of the
  // page brings another model with delegates of its own.
  Forward(settings_button_->Clicked(), &ClanPageModel::on_settings_clicked);
  Forward(bans_button_->Clicked(), &ClanPageModel::on_bans_clicked);
  Forward(request_button_->Clicked(), &ClanPageModel::on_request_clicked);
  Forward(join_button_->Clicked(), &ClanPageModel::on_join_clicked);
  Forward(leave_button_->Clicked(), &ClanPageModel::on_leave_clicked);
  Forward(dedication_button_->Clicked(), &ClanPageModel::on_dedication_clicked);
  Object().GetComponent<InboxTabs>()->Turned().Subscribe(turn).AddTo(Lifetime());
}

void ClanPageViewModel::UnloadResources() const {
  if (profile_panel_) DownloadedAsset::UnloadAllBelow(*profile_panel_);
}

void ClanPageViewModel::OnModelChanged() {
  using enum ClanPageModel::LoadState;
  const auto state = Model()->load_state;
  // Such a model has nothing but its load state, so the dialog is closed before anything else is
  // read.
  if (state == Gone) return DialogContentRoot::Close(Object(), DialogResult::Abort);
  loading_object_->SetActive(state == Loading);
  loaded_object_->SetActive(state == Loaded);
  // A loading model has no clan yet; going on would show default values.
  if (state == Loading) return;
  // True means that the profile need not be filled. Turning back to it changes the tab in the
  // page, which sends a new model and comes through here again.
  if (ShowTabs()) return;
  ShowClan();
  ShowButtons();
}

// The chosen tab is passed on even when HasInbox is false, as after the player has lost the role
// for it. InboxTabs gets both and settles what to show.
bool ClanPageViewModel::ShowTabs() const {
  const ClanPageModel& page = *Model();
  return Object().GetComponent<InboxTabs>()->Show({.has_inbox = page.HasInbox(),
                                                   .is_inbox_chosen = page.current_tab == ClanScreenTab::Inbox,
                                                   .notification_count = page.notification_count,
                                                   .inbox = page.inbox});
}

void ClanPageViewModel::ShowClan() {
  const ClanPageModel& page = *Model();
  const ClanDisplayInfo& info = page.clan.display_info;
  name_text_->SetUnlocalisedText(page.clan.name);
  share_id_text_->SetUnlocalisedText(page.clan.share_id);
  // The whole object is hidden, so an empty description leaves no blank text.
  description_text_->Object().SetActive(!info.description.empty());
  description_text_->SetUnlocalisedText(info.description);
  icon_->SetAsset(info.icon, AssetType::ClanIcon);
  dedication_button_->Object().SetActive(page.dedications_enabled);
  dedication_icon_->SetAsset(page.dedication.asset_id, AssetType::DedicationIcon, /*hide_if_empty_or_null=*/true);
  ShowKey(*language_text_, page.language);
  // A region that the mappings lack gives an empty key, which ShowKey turns into "-". The type
  // below works the same way.
  if (region_mappings_) ShowKey(*region_text_, region_mappings_->mappings.ValueOr(info.region, ""));
  if (type_mappings_) ShowKey(*type_text_, type_mappings_->mappings.ValueOr(page.clan.type, ""));
  // Ranks are counted from 0 but shown from 1: a min_rank of 4 reads as 5.
  min_rank_text_->SetAmount(info.min_rank + 1);
  members_text_->SetUnlocalisedText(Format("{0}/{1}", page.clan.num_members, page.clan.max_members));
  // A dash stands for an unknown total, so that it is not taken for 0 trophies.
  page.total_trophy_count ? trophies_text_->SetAmount(*page.total_trophy_count)
                          : trophies_text_->SetUnlocalisedText("-");
  if (members_container_) members_.Show(*plate_pool_, *members_container_, page.members);
}

void ClanPageViewModel::ShowButtons() const {
  const ClanPageModel& page = *Model();
  const bool is_member = page.power.has_value();
  // Empty for members and for those who can join or ask to, so the text is hidden for them.
  const std::string obstacle = page.Obstacle();
  settings_button_->Object().SetActive(page.CanChange());
  bans_button_->Object().SetActive(page.CanSeeBans());
  leave_button_->Object().SetActive(is_member);
  request_button_->Object().SetActive(page.CanRequest());
  // After a request the button stays visible but can't be pressed, and its text says that it was
  // sent.
  request_button_->SetInteractable(!page.join_request_sent);
  request_button_text_->SetLocalisedText(page.join_request_sent ? "CLANS_REQUEST_SENT" : "CLANS_REQUEST");
  join_button_->Object().SetActive(page.CanJoin());
  obstacle_text_->Object().SetActive(!obstacle.empty());
  // The rank is passed whichever obstacle it is, counted from 1 as above.
  if (!obstacle.empty()) obstacle_text_->SetLocalisedText(obstacle, {{"Rank", page.clan.display_info.min_rank + 1}});
  // IsBanned also asks for rank and room, so the ban is shown when it is the ban that stands in
  // the way. One without a deadline is not shown here, though it still counts for the buttons.
  banned_->Object().SetActive(page.IsBanned() && page.banned->deadline);
  banned_->SetModel(page.banned);
  // Hidden when the player has no button to press, so that an empty container does not remain.
  buttons_container_->SetActive(is_member || page.CanRequest() || page.CanJoin());
}

}  // namespace OrvikGames::Tamsic
