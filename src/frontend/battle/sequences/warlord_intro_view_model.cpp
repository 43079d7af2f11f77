/*
 * Puts a warlord's speech, name, faction and picture into a dialog and closes it when the player
 * continues. Data flows one way, from the model to the widgets, and is set anew whenever the model
 * changes. Closing the dialog is what lets WarlordSpeech::Show go on.
 */
#include "warlord_intro_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void WarlordIntroViewModel::Describe(Fields<WarlordIntroViewModel>& fields) {
  using View = WarlordIntroViewModel;
  fields("factionImage", &View::faction_image_)("factionIdMapping", &View::faction_id_mapping_);
  fields("factionText", &View::faction_text_)("factionNameMapping", &View::faction_name_mapping_);
  fields("warlordNameText", &View::warlord_name_text_)("introText", &View::intro_text_);
  fields("cardImage", &View::card_image_)("continueButton", &View::continue_button_);
  fields("warlordStrengthPanel", &View::warlord_strength_panel_)("warlordStrengthText", &View::warlord_strength_text_);
  fields("warlordWeaknessPanel", &View::warlord_weakness_panel_)("warlordWeaknessText", &View::warlord_weakness_text_);
}

void WarlordIntroViewModel::OnEnable() {
  // Tied to the enabled period, so that enabling the view again does not leave two subscriptions.
  // The result is Abort, but WarlordSpeech::Show only waits for it and ignores its value.
  continue_button_->Clicked()
      .Subscribe([this] { DialogContentRoot::Close(Object(), DialogResult::Abort); })
      .AddTo(EnablePeriod());
}

void WarlordIntroViewModel::OnModelChanged() {
  const WarlordIntroModel& model = *Model();
  // Either mapping may be unassigned; its widget then keeps what it had.
  if (faction_id_mapping_) faction_image_->SetSprite(faction_id_mapping_->GetIconForObjectiveId(model.faction));
  if (faction_name_mapping_) {
    faction_text_->SetLocalisedParams({{"faction", faction_name_mapping_->GetTextForFactionId(model.faction)}});
  }
  intro_text_->SetUnlocalisedText(model.intro_text);
  warlord_name_text_->SetUnlocalisedText(model.name);
  // Unlike the speech and the name, these two may be keys instead of finished texts, so they go
  // through SetKeyOrText.
  warlord_strength_text_->SetKeyOrText(model.strength_text);
  warlord_weakness_text_->SetKeyOrText(model.weakness_text);
  // Set for both cases, so panels hidden by an outro come back with an intro.
  warlord_strength_panel_->SetActive(model.intro);
  warlord_weakness_panel_->SetActive(model.intro);
  card_image_->SetAsset(model.asset_id, AssetType::CharacterImage);
}

}  // namespace OrvikGames::Tamsic
