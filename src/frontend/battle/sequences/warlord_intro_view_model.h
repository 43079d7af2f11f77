/*
 * Declares the view that shows a WarlordIntroModel. Its references and mappings are named in
 * Describe; the content follows the model, and the button is bound whenever the view is enabled.
 */
#pragma once

#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"

#include "warlord_intro_model.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class Image;
class LocalisedText;
struct IdToIconMapping;
struct IdToTextMapping;

class WarlordIntroViewModel final : public ViewModelOf<WarlordIntroModel> {
 public:
  static void Describe(Fields<WarlordIntroViewModel>& fields);

 private:
  void OnEnable() override;
  void OnModelChanged() override;

  Ref<Image> faction_image_;
  // May be null, and then the faction's image is left alone.
  Shared<const IdToIconMapping> faction_id_mapping_;
  Ref<LocalisedText> faction_text_;
  Shared<const IdToTextMapping> faction_name_mapping_;
  Ref<LocalisedText> warlord_name_text_, intro_text_;
  Ref<DownloadedSprite> card_image_;
  // Active only for an intro.
  Ref<SceneObject> warlord_strength_panel_, warlord_weakness_panel_;
  Ref<LocalisedText> warlord_strength_text_, warlord_weakness_text_;
  Ref<Button> continue_button_;
};

}  // namespace OrvikGames::Tamsic
