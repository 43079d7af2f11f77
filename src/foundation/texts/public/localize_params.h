#pragma once

#include "engine/records/record.h"
#include "engine/scene/component_type.h"
#include "engine/ui/localise.h"

namespace OrvikGames::Tamsic {

// Holds the values for the names in braces within the text beside it:
//
//   <label key="SPLASH_VERSION"><LocalizeParams><locParams key="Cluster">none</locParams></LocalizeParams></label>
class LocalizeParams final : public Component, public IParameterProvider {
 public:
  static void Describe(Fields<LocalizeParams>& fields) { fields("locParams", &LocalizeParams::values_); }
  static void Declare(ComponentRules& rules) { rules.OnlyOne<IParameterProvider>().Needs<Localise>(); }

  std::optional<std::string> GetParameterValue(std::string_view name) override {
    const std::string* const value = values_.Find(name);
    return value ? std::optional(*value) : std::nullopt;
  }

  // Returns whether that was new. The text is not written anew.
  bool SetParameterValue(std::string_view key, const std::string& value) {
    if (GetParameterValue(key) == value) return false;
    values_[key] = value;
    return true;
  }

 private:
  OrderedMap<std::string, std::string> values_;
};

}  // namespace OrvikGames::Tamsic
