#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class TextTables;

// For a component beside a Localise: gives the values of the named parameters in its text.
class IParameterProvider {
 public:
  virtual ~IParameterProvider() = default;
  virtual std::optional<std::string> GetParameterValue(std::string_view name) = 0;
};

// Writes the text of a key into the Text beside it, in the current language. While it is switched off, or its key is
// empty or unknown, it leaves the text alone.
class Localise final : public Component {
 public:
  static void Describe(Fields<Localise>& fields);
  static void Declare(ComponentRules& rules);

  const std::string& GetKey() const { return key_; }
  // These write at once, also on a hidden object.
  void SetKey(std::string_view key);
  void Render();

  // Those that are hidden follow when they are shown.
  static void OnLanguageChanged(Stage& stage);

 private:
  void OnEnable() override;
  void Verify(IMistakes& mistakes) const override;

  Need<const TextTables> texts_{this};
  std::string key_;
  std::string rendered_language_;
};

}  // namespace OrvikGames::Tamsic
