/*
 * Shows the one or two traits of a TraitDisplayModel. OnModelChanged runs the same steps for both,
 * first texts and icon, then the unlock line, and last decides whether the second block is seen at
 * all. Every link is set again on each change, so nothing of the previous model stays behind.
 */
#include "trait_display_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/scene/links.h"
#include "engine/ui/text.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {
namespace {

// The unlock level is optional and tested for presence, so 0 is shown too. It counts from 0 and
// the player from 1: 0 reads as level 1, and 4 as level 5.
void ShowUnlock(const Ref<LocalisedText>& text, const std::optional<TraitDetails>& trait) {
  const bool is_shown = trait && trait->trait_unlock;
  text->Object().SetActive(is_shown);
  if (is_shown) text->SetLocalisedParams({{"level", *trait->trait_unlock + 1}});
}

}  // namespace

void TraitDisplayViewModel::Describe(Fields<TraitDisplayViewModel>& fields) {
  using View = TraitDisplayViewModel;
  fields("titleText", &View::title_text_)("descriptionText", &View::description_text_);
  fields("unlockText", &View::unlock_text_)("traitImage", &View::trait_image_);
  fields("secondaryTitleText", &View::secondary_title_text_);
  fields("secondaryDescriptionText", &View::secondary_description_text_);
  fields("secondaryUnlockText", &View::secondary_unlock_text_)("secondaryTraitImage", &View::secondary_trait_image_);
  fields("secondaryTraitContainer", &View::secondary_trait_container_);
}

void TraitDisplayViewModel::OnModelChanged() {
  // A missing trait blanks its texts and its icon.
  const auto show = [](const std::optional<TraitDetails>& trait, const Ref<LocalisedText>& title,
                       const Ref<LocalisedText>& description, const Ref<DownloadedSprite>& image) {
    title->SetUnlocalisedText(trait ? trait->title : "");
    description->SetUnlocalisedText(trait ? trait->description : "");
    image->SetAsset(trait ? trait->asset_id : "", AssetType::TraitIcon);
  };
  // Binds by position, so the names have to follow the order of the members in TraitDisplayModel,
  // and a further member there would stop this from compiling.
  const auto& [primary, secondary] = *Model();
  show(primary, title_text_, description_text_, trait_image_);
  show(secondary, secondary_title_text_, secondary_description_text_, secondary_trait_image_);
  ShowUnlock(unlock_text_, primary);
  ShowUnlock(secondary_unlock_text_, secondary);
  // Only the second block can vanish as a whole. The first stays, blank, when the model is empty.
  secondary_trait_container_->SetActive(secondary.has_value());
}

}  // namespace OrvikGames::Tamsic
