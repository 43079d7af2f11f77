#pragma once

#include <string>

#include "api/records/customisation.h"
#include "engine/scene/component_type.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class ICustomisationService;

// Shows what a cosmetic says, such as the words of a title. A view names any label as its
// Ref<CustomisationDescriptionText>, and the label gets one.
class CustomisationDescriptionText final : public Component {
 public:
  using AddedByReferences = void;

  static void Declare(ComponentRules& rules);

  // Each can switch the text off while there is nothing to show.
  void SetText(const std::string& item_id, CustomisationType item_type, bool hide_if_empty = false);
  void SetText(const CustomisationItemId& item, bool hide_if_empty);
  void SetText(const std::string& custom_string, bool hide_if_empty);

  // No longer follows the item.
  void UnloadResources() { description_.Clear(); }

 private:
  void OnDestroy() override { UnloadResources(); }
  void Show(const std::string& text, bool hide_if_empty) const;

  Need<ICustomisationService> customisation_service_{this};
  SubscriptionSlot description_;
};

}  // namespace OrvikGames::Tamsic
