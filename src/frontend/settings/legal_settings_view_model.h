#pragma once

#include "engine/scene/component_type.h"
#include "foundation/types/legal_document_urls.h"

namespace OrvikGames::Tamsic {

class Button;
class IConfigService;
class IConsentService;
class LinkOpener;

// Leads to the legal texts, which open in the browser, and to what the player allows to be done with his data.
class LegalSettingsViewModel final : public Component {
 public:
  static void Describe(Fields<LegalSettingsViewModel>& fields);

 private:
  void OnStart() override;

  Need<IConfigService> config_service_{this};
  Need<IConsentService> consent_{this};
  Need<const LinkOpener> links_{this};
  Ref<Button> terms_button_, privacy_button_, consent_button_;
  LegalDocumentUrls documents_;
};

}  // namespace OrvikGames::Tamsic
