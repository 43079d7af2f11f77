/*
 * Draws a name plate from its model, one step each for the name and title, the clan and trophies,
 * the ban, and the way to the profile. Optional parts are hidden or get a placeholder when the
 * model lacks them, so a plate used again does not show the last player's values. Clicks go to the
 * model's delegate.
 */
#include "frontend/plates/name_plate_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/plates/clan_power_to_loc_key_mapping.h"
#include "frontend/plates/customisation_description_text.h"
#include "ui/controls/localised_timestamp.h"

namespace OrvikGames::Tamsic {
namespace {

// With no moment the text keeps its old timestamp but is hidden.
void ShowMoment(const Ref<LocalisedTimestamp>& text, const std::optional<Instant>& moment) {
  text->Object().SetActive(moment.has_value());
  if (moment) text->SetTimestamp(*moment);
}

}  // namespace

void NamePlateViewModel::Describe(Fields<NamePlateViewModel>& fields) {
  using Self = NamePlateViewModel;
  fields("playerName", &Self::player_name_)("playerNameContainer", &Self::player_name_container_);
  fields("playerTitle", &Self::player_title_)("playerTitleContainer", &Self::player_title_container_);
  fields("avatar", &Self::avatar_)("border", &Self::border_)("banner", &Self::banner_);
  fields("clanName", &Self::clan_name_)("power", &Self::power_)("powerMappings", &Self::power_mappings_);
  fields("totalTrophyCount", &Self::total_trophy_count_);
  fields("bannedAt", &Self::banned_at_)("deadline", &Self::deadline_)("bannedForGood", &Self::banned_for_good_);
  fields("profileButton", &Self::profile_button_)("profileBadge", &Self::profile_badge_);
  fields("profileBadgeText", &Self::profile_badge_text_);
}

void NamePlateViewModel::OnStart() {
  Forward(profile_button_->Clicked(), &NamePlateModel::on_view_profile_clicked);
}

void NamePlateViewModel::OnModelChanged() {
  const NamePlateModel& plate = *Model();
  ShowName();
  avatar_->SetAsset(plate.avatar_id, AssetType::ProfileAvatar);
  border_->SetAsset(plate.border_id, AssetType::ProfileBorder);
  banner_->SetAsset(plate.banner_id, AssetType::ProfileBanner);
  ShowClan();
  ShowBan();
  ShowWay();
}

void NamePlateViewModel::ShowName() const {
  const NamePlateModel& plate = *Model();
  // The player's own name wins over the replacement key. With neither, the label keeps its old
  // text, and hiding the container below is what keeps that from view.
  if (!plate.display_name.empty()) {
    player_name_->SetUnlocalisedText(plate.display_name);
  } else if (!plate.nameless_key.empty()) {
    player_name_->SetLocalisedText(plate.nameless_key);
  }
  player_name_container_->SetActive(!plate.display_name.empty() || !plate.nameless_key.empty());
  // A custom title wins and is shown as it stands. The other title is an item's id, for which the
  // description is fetched.
  if (!plate.custom_title.empty()) {
    player_title_->SetText(plate.custom_title, /*hide_if_empty=*/true);
  } else if (!plate.player_title.empty()) {
    player_title_->SetText(plate.player_title, CustomisationType::Title, /*hide_if_empty=*/true);
  }
  player_title_container_->SetActive(!plate.custom_title.empty() || !plate.player_title.empty());
}

void NamePlateViewModel::ShowClan() const {
  const NamePlateModel& plate = *Model();
  clan_name_->Object().SetActive(!plate.clan_name.empty());
  clan_name_->SetUnlocalisedText(plate.clan_name);
  // The power line stays visible without a power or a table and then says so, whereas an empty
  // clan name is hidden.
  power_->SetLocalisedText(plate.power && power_mappings_ ? power_mappings_->GetDataForId(*plate.power)
                                                          : "CLAN_NO_POWER");
  // Only a missing count gives the dash; 0 is shown as an amount.
  plate.total_trophy_count ? total_trophy_count_->SetAmount(*plate.total_trophy_count)
                           : total_trophy_count_->SetUnlocalisedText("-");
}

void NamePlateViewModel::ShowBan() const {
  ShowMoment(banned_at_, Model()->banned_at);
  ShowMoment(deadline_, Model()->deadline);
  // Someone who is not banned has no deadline either, so the ban's own time has to be tested too.
  banned_for_good_->SetActive(Model()->banned_at && !Model()->deadline);
}

void NamePlateViewModel::ShowWay() const {
  const NamePlateModel& plate = *Model();
  // The button needs both the permission and a delegate to call.
  profile_button_->Object().SetActive(plate.profile_view_unlocked && plate.on_view_profile_clicked);
  profile_badge_->SetActive(plate.profile_view_unlocked && !plate.cta_text.empty());
  profile_badge_text_->SetUnlocalisedText(plate.cta_text);
}

// Covers the three images that OnModelChanged sets; an image added there needs its release here.
void NamePlateViewModel::UnloadResources() const {
  avatar_->UnloadResources();
  border_->UnloadResources();
  banner_->UnloadResources();
}

}  // namespace OrvikGames::Tamsic
