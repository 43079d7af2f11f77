#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/scene/component_type.h"
#include "foundation/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {

class IGameLogger;
class ILocalisationService;
class TextTables;

// How views set a text. A view names any label as its Ref<LocalisedText>, and the label gets one.
class LocalisedText final : public Component {
 public:
  using AddedByReferences = void;

  static void Declare(ComponentRules& rules);

  // For an unknown key it shows the fallback: as it stands, or the text of that key. Without one it shows nothing, and
  // that is logged.
  //
  // With `is_localisation_service` it shows the text that ILocalisationService has for the key, as it stands, and
  // follows that. While there is none it shows the fallback; without one, what was there before.
  void SetLocalisedText(std::string_view string_id, const LocalisedValues& values = {},
                        const std::optional<std::string>& fallback_string = {}, bool localise_fallback_string = false,
                        bool is_localisation_service = false);
  // For what is either a key, or the text itself.
  void SetKeyOrText(const std::string& text) { SetLocalisedText(text, {}, text); }
  // New values for the present key. Those that are not named stay.
  void SetLocalisedParams(const LocalisedValues& values);
  // It stays as it is when the language changes.
  void SetUnlocalisedText(std::string_view text);
  // With grouped digits. The unit comes after it, such as the picture of a currency where the text has markup.
  void SetAmount(int amount, std::string_view unit = {});

  // What any text would take up here, also in a template. An empty one takes nothing.
  float GetWidthForText(std::string_view text, float height) const;
  float GetHeightForText(std::string_view text, float width) const;

  Text& TextComponent() const;

 private:
  void FollowService(std::string_view string_id, const std::optional<std::string>& fallback_string);
  void ShowLiteral(std::string_view text);

  Need<ILocalisationHelper> localisation_{this};
  OptionalNeed<ILocalisationService> localisation_service_{this};  // not before the live assets
  Need<TextTables> texts_{this};
  Need<IGameLogger> logger_{this};
  SubscriptionSlot following_;
};

}  // namespace OrvikGames::Tamsic
