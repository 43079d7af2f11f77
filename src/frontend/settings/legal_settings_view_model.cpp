/*
 * Opens the legal texts and the consent dialogue from three buttons. The addresses come from the
 * configuration entry "/legal", which is kept in documents_ for as long as the component lives.
 */
#include "legal_settings_view_model.h"

#include "engine/controls/button.h"
#include "engine/device/link_opener.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/config/i_config_service.h"
#include "platform/i_consent_service.h"

namespace OrvikGames::Tamsic {

void LegalSettingsViewModel::Describe(Fields<LegalSettingsViewModel>& fields) {
  using View = LegalSettingsViewModel;
  fields("termsButton", &View::terms_button_)("privacyButton", &View::privacy_button_);
  fields("consentButton", &View::consent_button_);
}

void LegalSettingsViewModel::OnStart() {
  config_service_->Keep("/legal", documents_).AddTo(Lifetime());
  // The address is read at the press, not now, so a value that arrives after the start is the one
  // used.
  terms_button_->Clicked().Subscribe([this] { links_->Open(documents_.terms_of_services); }).AddTo(Lifetime());
  privacy_button_->Clicked().Subscribe([this] { links_->Open(documents_.privacy_policy); }).AddTo(Lifetime());
  // Asked once, at the start; without the consent service enabled there is nothing for the button
  // to show.
  consent_button_->Object().SetActive(consent_->IsEnabled());
  consent_button_->Clicked().Subscribe([this] { consent_->ShowFirstLayer(); }).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
