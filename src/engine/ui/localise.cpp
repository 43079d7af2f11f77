/*
 * Writes the translation of a key into the Text of the same object. Render does the work, called
 * when the key is set, when the language changes, and on enabling if rendered_language_ shows that
 * a change was missed.
 */
#include "engine/ui/localise.h"

#include "engine/container/container.h"
#include "engine/localisation/text_tables.h"
#include "engine/records/name_matching.h"
#include "engine/scene/links.h"
#include "engine/scene/stage.h"
#include "engine/ui/text.h"
#include "engine/ui/text_markup.h"

namespace OrvikGames::Tamsic {

void Localise::Describe(Fields<Localise>& fields) {
  fields("key", &Localise::key_);
}

void Localise::Declare(ComponentRules& rules) {
  rules.OnlyOne<Localise>().Needs<Text>();
}

void Localise::SetKey(std::string_view key) {
  key_ = key;
  rendered_language_.clear();  // so that it catches up when enabled, if it cannot write now
  Render();
}

void Localise::Render() {
  // A view above may draw itself before this one is initialised.
  if (!texts_ || !IsEnabled()) return;
  // Noted before the lookup, so a key without a translation counts as done and is not tried again
  // on enabling in the same language.
  rendered_language_ = texts_->CurrentLanguage();
  const std::string* const translated = texts_->Find(key_);
  Text* const text = Object().GetComponent<Text>();
  if (!translated || !text) return;
  IParameterProvider* const provider = Object().GetComponent<IParameterProvider>();
  if (!provider) return text->SetText(*translated);
  text->SetText(FillParameters(*translated, [&](std::string_view name) {
    const std::optional<std::string> value = provider->GetParameterValue(name);
    // Some of these were written by players.
    return value && text->HasMarkup() ? WithoutMarkup(*value) : value;
  }));
}

void Localise::OnEnable() {
  if (rendered_language_ != texts_->CurrentLanguage()) Render();
}

void Localise::OnLanguageChanged(Stage& stage) {
  // Those that are disabled return early from Render and keep their old language, by which
  // OnEnable later sees that they are behind.
  for (Localise* const localise : stage.FindAll<Localise>()) localise->Render();
}

void Localise::Verify(IMistakes& mistakes) const {
  if (key_.empty()) return;
  const auto texts = Object().GetStage().RootContainer().Resolve<const TextTables>();
  if (!texts->IsKnown(key_)) mistakes.Add(UnknownName("key", key_, texts->Keys()));
}

}  // namespace OrvikGames::Tamsic
