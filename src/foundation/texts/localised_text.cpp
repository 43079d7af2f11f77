#include "foundation/texts/localised_text.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/localise.h"
#include "engine/ui/text.h"
#include "foundation/logging/i_game_logger.h"

namespace OrvikGames::Tamsic {

void LocalisedText::Declare(ComponentRules& rules) {
  rules.OnlyOne<LocalisedText>().Needs<Localise>();
}

void LocalisedText::SetLocalisedText(std::string_view string_id, const LocalisedValues& values,
                                     const std::optional<std::string>& fallback_string) {
  if (localisation_->SetLocalisedText(TextComponent(), string_id, values)) return;
  if (fallback_string) return SetUnlocalisedText(*fallback_string);
  logger_->ErrorFormat("Failed to find string {0}.", string_id);
}

void LocalisedText::SetUnlocalisedText(std::string_view text) {
  localisation_->SetLocalisedText(TextComponent(), "");
  TextComponent().SetText(text);
}

float LocalisedText::GetWidthForText(std::string_view text, float height) const {
  return TextComponent().WidthOf(text, height);
}

float LocalisedText::GetHeightForText(std::string_view text, float width) const {
  return TextComponent().HeightOf(text, width);
}

Text& LocalisedText::TextComponent() const {
  return *Ref<Text>(Object().GetComponent<Text>());
}

}  // namespace OrvikGames::Tamsic
