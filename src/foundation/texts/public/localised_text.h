#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/component_type.h"
#include "foundation/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {

class IGameLogger;

// How views set a text. A view names any label as its Ref<LocalisedText>, and the label gets one.
class LocalisedText final : public Component {
 public:
  using AddedByReferences = void;

  static void Declare(ComponentRules& rules);

  // For an unknown key it shows the fallback as it stands; without one, nothing, and that is logged.
  void SetLocalisedText(std::string_view string_id, const LocalisedValues& values = {},
                        const std::optional<std::string>& fallback_string = {});
  // It stays as it is when the language changes.
  void SetUnlocalisedText(std::string_view text);

  // What any text would take up here, also in a template. An empty one takes nothing.
  float GetWidthForText(std::string_view text, float height) const;
  float GetHeightForText(std::string_view text, float width) const;

  Text& TextComponent() const;

 private:
  Need<ILocalisationHelper> localisation_{this};
  Need<IGameLogger> logger_{this};
};

}  // namespace OrvikGames::Tamsic
