/*
 * Declares a view with a set of links for each of two traits, filled together whenever the model
 * changes.
 */
#pragma once

#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"

#include "trait_display_model.h"

namespace OrvikGames::Tamsic {

class DownloadedSprite;
class LocalisedText;

// Explains one trait, or two below each other.
class TraitDisplayViewModel final : public ViewModelOf<TraitDisplayModel> {
 public:
  static void Describe(Fields<TraitDisplayViewModel>& fields);

 private:
  void OnModelChanged() override;

  // The unlock texts are switched off by themselves, for a trait without an unlock level.
  Ref<LocalisedText> title_text_, description_text_, unlock_text_;
  Ref<DownloadedSprite> trait_image_;
  Ref<LocalisedText> secondary_title_text_, secondary_description_text_, secondary_unlock_text_;
  Ref<DownloadedSprite> secondary_trait_image_;
  // Holds the second block, to hide it when there is one trait.
  Ref<SceneObject> secondary_trait_container_;
};

}  // namespace OrvikGames::Tamsic
