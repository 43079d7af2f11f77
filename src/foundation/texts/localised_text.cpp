/*
 * Shows a translated text, a literal, an amount or a string of the live service in one label.
 * Translations go through ILocalisationHelper, which sets the key of the Localise, while the other
 * three end in ShowLiteral, which empties that key. The slot following_ holds the subscription
 * that may write again later: to the language for an amount, to the service for its string.
 */
#include "foundation/texts/localised_text.h"

#include "engine/localisation/text_tables.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/localise.h"
#include "engine/ui/text.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/texts/i_localisation_service.h"

namespace OrvikGames::Tamsic {

void LocalisedText::Declare(ComponentRules& rules) {
  rules.OnlyOne<LocalisedText>().Needs<Localise>();
}

// An unknown key that has a fallback is not even tried: that would empty the text first, and so measure it anew.
void LocalisedText::SetLocalisedText(std::string_view string_id, const LocalisedValues& values,
                                     const std::optional<std::string>& fallback_string, bool localise_fallback_string,
                                     bool is_localisation_service) {
  if (is_localisation_service) return FollowService(string_id, fallback_string);
  // An empty id does not fall back, even if a fallback is given: it clears the text. SetKeyOrText
  // passes its text as both id and fallback, so a player's name that is no key ends up as a
  // literal.
  const bool falls_back = fallback_string && !string_id.empty() && !texts_->IsKnown(string_id);
  if (falls_back && !localise_fallback_string) return SetUnlocalisedText(*fallback_string);
  // Otherwise an earlier amount or service string could later overwrite this text.
  following_.Clear();
  const std::string_view key = falls_back ? *fallback_string : string_id;
  if (localisation_->SetLocalisedText(TextComponent(), key, values)) return;
  logger_->ErrorFormat(falls_back ? "Failed to localise fallback string {0}." : "Failed to find string {0}.", key);
}

void LocalisedText::SetUnlocalisedText(std::string_view text) {
  following_.Clear();
  ShowLiteral(text);
}

void LocalisedText::SetAmount(int amount, std::string_view unit) {
  // The unit is copied into a string, since the view may be gone by the time the language changes.
  const auto show = [this, amount, unit = std::string(unit)] { ShowLiteral(texts_->Amount(amount) + unit); };
  following_.Set([&] { return texts_->OnLanguageChanged(show); });
  show();
}

void LocalisedText::SetLocalisedParams(const LocalisedValues& values) {
  localisation_->SetLocalisedParams(TextComponent(), values);
}

void LocalisedText::FollowService(std::string_view string_id, const std::optional<std::string>& fallback_string) {
  const auto show = [this, fallback_string](const std::string& text) {
    // An empty text without a fallback writes nothing, so what the label showed before remains.
    if (!text.empty() || fallback_string) ShowLiteral(text.empty() ? *fallback_string : text);
  };
  if (!localisation_service_) return show({});
  following_.SubscribeTo(localisation_service_->GetString(std::string(string_id)), show);
}

// Without a key, the text is left alone when the language changes.
void LocalisedText::ShowLiteral(std::string_view text) {
  // The key is emptied before the text is written, so that nothing the change of key does to the
  // label can replace the literal.
  Ref<Localise>(Object().GetComponent<Localise>())->SetKey("");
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
