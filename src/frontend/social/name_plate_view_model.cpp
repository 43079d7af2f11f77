/*
 * Builds the model of a name plate and draws it. The button is wired once in OnStart; after that
 * each new model passes through OnModelChanged, which fills in name, title and pictures and leaves
 * the button and its badge to ShowWay. Text that is empty hides its container.
 */
#include "frontend/social/name_plate_view_model.h"

#include "api/records/player_profile.h"
#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "frontend/social/customisation_description_text.h"

namespace OrvikGames::Tamsic {

// Without customisations the title and the three picture ids keep the defaults of the model.
NamePlateModel::NamePlateModel(std::string display_name, const std::optional<PlayerCustomisations>& customisations,
                               std::string custom_title)
    : display_name(std::move(display_name)), custom_title(std::move(custom_title)) {
  if (!customisations) return;
  player_title = customisations->title;
  avatar_id = customisations->avatar;
  border_id = customisations->border;
  banner_id = customisations->banner;
}

// A profile without a name becomes a plate with an empty one, whose name container the view hides.
NamePlateModel::NamePlateModel(const PlayerProfile& profile)
    : NamePlateModel(profile.display_name.value_or(""), profile.customisation) {}

void NamePlateViewModel::Describe(Fields<NamePlateViewModel>& fields) {
  using Self = NamePlateViewModel;
  fields("playerName", &Self::player_name_)("playerNameContainer", &Self::player_name_container_);
  fields("playerTitle", &Self::player_title_)("playerTitleContainer", &Self::player_title_container_);
  fields("avatar", &Self::avatar_)("border", &Self::border_)("banner", &Self::banner_);
  fields("profileButton", &Self::profile_button_)("profileBadge", &Self::profile_badge_);
  fields("profileBadgeText", &Self::profile_badge_text_);
}

void NamePlateViewModel::OnStart() {
  // Names the delegate by its member and not by one model, since models come and go after this
  // single call.
  Forward(profile_button_->Clicked(), &NamePlateModel::on_view_profile_clicked);
}

void NamePlateViewModel::OnModelChanged() {
  const NamePlateModel& plate = *Model();
  // An empty name is not written. The label may keep the text of an earlier model, but its
  // container is hidden in the next step.
  if (!plate.display_name.empty()) player_name_->SetUnlocalisedText(plate.display_name);
  player_name_container_->SetActive(!plate.display_name.empty());
  // A custom title wins over the one from the customisations: with both set, only the custom one
  // is written. The two differ in kind, as the second is an id that is looked up as a Title.
  if (!plate.custom_title.empty()) {
    player_title_->SetText(plate.custom_title, /*hide_if_empty=*/true);
  } else if (!plate.player_title.empty()) {
    player_title_->SetText(plate.player_title, CustomisationType::Title, /*hide_if_empty=*/true);
  }
  player_title_container_->SetActive(!plate.custom_title.empty() || !plate.player_title.empty());
  avatar_->SetAsset(plate.avatar_id, AssetType::ProfileAvatar);
  border_->SetAsset(plate.border_id, AssetType::ProfileBorder);
  banner_->SetAsset(plate.banner_id, AssetType::ProfileBanner);
  ShowWay();
}

// Nothing calls the player to a profile that he cannot open.
void NamePlateViewModel::ShowWay() {
  const NamePlateModel& plate = *Model();
  // Both are needed: a plate that is unlocked but has no delegate shows no button, and no badge
  // either, even if its cta_text is "3".
  const bool is_open = plate.profile_view_unlocked && plate.on_view_profile_clicked;
  profile_button_->Object().SetActive(is_open);
  profile_badge_->SetActive(is_open && !plate.cta_text.empty());
  profile_badge_text_->SetUnlocalisedText(plate.cta_text);
}

}  // namespace OrvikGames::Tamsic
