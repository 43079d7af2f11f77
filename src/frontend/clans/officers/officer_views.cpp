/*
 * Fills the dialogs in which an officer changes a member's role, bans a member or looks through
 * the bans. Each view model subscribes to its controls in OnStart and copies its model into them
 * in OnModelChanged. The drop-downs hand back nothing but an index, so the position of an option
 * is the sole link to its role or duration. Options must therefore be built from the same list, in
 * the same order, as the one that is read on a click.
 */
#include "officer_views.h"

#include "engine/controls/button.h"
#include "engine/controls/drop_down.h"
#include "engine/controls/input_field.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/element_at.h"
#include "frontend/plates/clan_power_to_loc_key_mapping.h"
#include "ui/lists/grid_layout_group_optimised.h"
#include "ui/lists/pull_to_refresh.h"
#include "ui/popups/request_button.h"

namespace OrvikGames::Tamsic {

std::vector<ClanPower> ClanChangeRoleModel::ValidPowers() const {
  using enum ClanPower;
  std::vector<ClanPower> powers;
  for (const ClanPower power : {Member, Elder, Admin, Coowner, Owner}) {
    // Without a known promoter every role may be given, and an owner may give even Owner. For the
    // others the comparison is strict and needs the values of ClanPower to rise in the order of
    // the loop: a Coowner who changes an Elder is offered Member and Admin.
    const bool may_give = !promoter_power || promoter_power == Owner || power < *promoter_power;
    // An empty promotee_power equals no role, so nothing is left out then.
    if (may_give && power != promotee_power) powers.push_back(power);
  }
  return powers;
}

void ClanBanDurations::Duration::Describe(Fields<Duration>& fields) {
  fields("seconds", &Duration::seconds)("locString", &Duration::loc_string);
  fields("confirmLocString", &Duration::confirm_loc_string);
}

void ClanChangeRoleViewModel::Describe(Fields<ClanChangeRoleViewModel>& fields) {
  using View = ClanChangeRoleViewModel;
  fields("descriptionText", &View::description_text_)("roleDropdown", &View::role_dropdown_);
  fields("powerDescriptionText", &View::power_description_text_)("changeRoleButton", &View::change_role_button_);
  fields("powerMappings", &View::power_mappings_)("powerDescriptions", &View::power_descriptions_);
}

void ClanChangeRoleViewModel::OnStart() {
  role_dropdown_->Changed().Subscribe([this] { UpdateDescription(); }).AddTo(Lifetime());
  const auto change = [this] {
    const std::optional<ClanPower> power = Chosen();
    // The role is read at the click and not when the options were made, so it belongs to the model
    // that is shown now.
    if (power) change_role_button_->Send(Model()->on_change_role_confirmed(*power), DialogResult::Ok);
  };
  change_role_button_->Clicked().Subscribe(change).AddTo(Lifetime());
}

void ClanChangeRoleViewModel::OnModelChanged() {
  description_text_->SetLocalisedParams({{"Name", Model()->promotee_name}});
  std::vector<DropDown::Option> options;
  // Option i stands for ValidPowers()[i], which Chosen relies on.
  for (const ClanPower power : Model()->ValidPowers()) options.push_back({"", power_mappings_->GetDataForId(power)});
  role_dropdown_->SetOptions(std::move(options));
  // Called here as well, so that a new model gets its description before the officer has picked
  // anything.
  UpdateDescription();
}

void ClanChangeRoleViewModel::UpdateDescription() {
  const std::optional<ClanPower> power = Chosen();
  if (power) power_description_text_->SetLocalisedText(power_descriptions_->GetDataForId(*power));
}

// Works out the list again instead of keeping a copy. There is no choice without a model or a
// drop-down, or when the index points at none of the roles.
std::optional<ClanPower> ClanChangeRoleViewModel::Chosen() const {
  if (!Model() || !role_dropdown_) return std::nullopt;
  const std::vector<ClanPower> powers = Model()->ValidPowers();
  const ClanPower* const power = At(powers, role_dropdown_->Index());
  return power ? std::optional(*power) : std::nullopt;
}

void ClanBanMemberViewModel::Describe(Fields<ClanBanMemberViewModel>& fields) {
  using View = ClanBanMemberViewModel;
  fields("descriptionText", &View::description_text_)("durationDropdown", &View::duration_dropdown_);
  fields("banButton", &View::ban_button_)("durationMappings", &View::duration_mappings_);
}

void ClanBanMemberViewModel::OnStart() {
  const auto ban = [this] {
    // The same list that OnModelChanged made the options from. Question and seconds come from one
    // entry, so the officer confirms the duration that is sent.
    const auto* const duration = At(duration_mappings_->durations, duration_dropdown_->Index());
    if (!Model() || !duration) return;
    ban_button_->Send(Model()->on_ban_confirmed(duration->confirm_loc_string, duration->seconds), DialogResult::Ok);
  };
  ban_button_->Clicked().Subscribe(ban).AddTo(Lifetime());
}

void ClanBanMemberViewModel::OnModelChanged() {
  description_text_->SetLocalisedParams({{"Name", Model()->display_name}});
  std::vector<DropDown::Option> options;
  for (const auto& duration : duration_mappings_->durations) options.push_back({"", duration.loc_string});
  duration_dropdown_->SetOptions(std::move(options));
}

void ClanBanListViewModel::Describe(Fields<ClanBanListViewModel>& fields) {
  using View = ClanBanListViewModel;
  fields("noResultsObject", &View::no_results_object_)("loadingObject", &View::loading_object_);
  fields("recentContent", &View::recent_content_)("searchContent", &View::search_content_);
  fields("searchField", &View::search_field_)("bansList", &View::bans_list_)("pull", &View::pull_);
}

void ClanBanListViewModel::OnStart() {
  const auto search = [this](const std::string& text) {
    // The local pointer keeps the model alive during the call, even if the search puts another in
    // its place.
    if (const Shared<ClanBanListModel> model = Model()) model->on_search(text);
  };
  // The search field, the pull and the list may each be absent from a scene, hence the checks here
  // and below.
  if (search_field_) search_field_->Changed().Subscribe(search).AddTo(Lifetime());
  if (pull_) Forward(pull_->Pulled(), &ClanBanListModel::on_refresh);
}

void ClanBanListViewModel::OnModelChanged() {
  using enum ClanBanListModel::LoadState;
  const ClanBanListModel& list = *Model();
  no_results_object_->SetActive(list.load_state == NoResults);
  loading_object_->SetActive(list.load_state == Loading);
  // A loaded list without a query is the recent one; with the query "ab" it is a search result.
  // While it loads, or with no results, neither content is active.
  recent_content_->SetActive(list.load_state == Loaded && list.query.empty());
  search_content_->SetActive(list.load_state == Loaded && !list.query.empty());
  // The last list to be open may have left something there.
  if (search_field_ && search_field_->GetText() != list.query) search_field_->SetTextSilently(list.query);
  if (bans_list_) bans_.Show(*bans_list_, list.bans);
}

}  // namespace OrvikGames::Tamsic
