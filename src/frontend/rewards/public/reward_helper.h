#pragma once

#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class CardViewerHelper;
class CustomisationDescriptionText;
class DownloadedSprite;
class Image;
class LocalisedText;
struct IdToIconMapping;
struct RewardModel;

// What a view of a reward can be made of. It inherits this, and its file leaves out what it does not need.
struct RewardParts {
  Ref<DownloadedSprite> reward_image, framed_image;
  Ref<CustomisationDescriptionText> reward_text;  // the words of a title
  Ref<CardViewerHelper> card_viewer;
  Ref<Image> reward_currency_image;
  Shared<const IdToIconMapping> currency_id_to_icon_mapping;
  // For kinds that have no picture of their own, such as a battle pass.
  Ref<Image> reward_kind_image;
  Shared<const IdToIconMapping> kind_to_icon_mapping;
  Ref<SceneObject> amount_layout;
  Ref<LocalisedText> title_text, amount_text;
  Ref<SceneObject> customisation_bg, reward_swatch_panel;
  Ref<DownloadedSprite> reward_swatch_image;
  Ref<SceneObject> new_banner, claimed_icon;
  // How far its FadedImages have faded.
  float default_faded_multiplier = 0, claimed_faded_multiplier = 0;

  static void Describe(Fields<RewardParts>& fields);

  // Lets go of the downloaded pictures.
  void UnloadResources() const;
};

namespace RewardHelper {

// The one rule by which rewards are shown, whatever the view. The images that fade lie below the root.
void RewardLayout(const RewardModel& model, const RewardParts& parts, const SceneObject& root);

}  // namespace RewardHelper
}  // namespace OrvikGames::Tamsic
