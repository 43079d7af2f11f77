#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/component_type.h"
#include "engine/ui/localise.h"
#include "foundation/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {

class TextTables;

// Holds the values for the names in braces within the text beside it:
//
//   <label key="SPLASH_VERSION"><LocalizeParams><locParams key="Cluster">none</locParams></LocalizeParams></label>
class LocalizeParams final : public Component, public IParameterProvider {
 public:
  static void Describe(Fields<LocalizeParams>& fields);
  static void Declare(ComponentRules& rules);

  std::optional<std::string> GetParameterValue(std::string_view name) override;
  // Returns whether it reads differently now. The text is not written anew.
  bool SetParameterValue(std::string_view key, const LocalisedValue& value);

 private:
  std::string TextOf(const LocalisedValue& value) const;

  Need<const TextTables> texts_{this};
  OrderedMap<std::string, std::string> loc_params_;  // those that the file gives
  LocalisedValues values_;
};

}  // namespace OrvikGames::Tamsic
