/*
 * Keeps a label in step with backend texts. At start it remembers the label's own text, then
 * subscribes to the card data paired with the season; each pair that arrives looks up the key
 * again and rewrites the label with its parameters filled in.
 */
#include "tutorial_text.h"

#include "api/records/card_data.h"
#include "api/records/live_events.h"
#include "engine/localisation/text_tables.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "engine/ui/text.h"
#include "frontend/events/state/live_event_state.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

void TutorialText::Describe(Fields<TutorialText>& fields) {
  fields("key", &TutorialText::key_)("label", &TutorialText::label_);
}

void TutorialText::OnStart() {
  if (!label_) label_ = Object().AddComponent<LocalisedText>();
  // Must be read before the first Show(), which overwrites the label: this is the fallback for a
  // key without a text.
  own_text_ = label_->TextComponent().GetText();
  const auto show = [this](const Shared<const CardData>& cards, const Shared<const LiveEvent>& season) {
    Show(*cards, season ? season->season->contributing_faction_count : 0);
    return Unit();
  };
  // CombineLatest yields nothing until both sources have, so a single null season stands in where
  // there is no event state, and {Number} becomes 0.
  const auto season = events_ ? events_->CurrentSeason() : Return(Shared<const LiveEvent>());
  CombineLatest(repository_->CardData(), season, show).Subscribe().AddTo(Lifetime());
}

void TutorialText::Show(const CardData& cards, int contributing_factions) {
  const std::string* const text = cards.localisation.Find(key_);
  const auto value_of = [&](std::string_view name) -> std::optional<std::string> {
    if (name == "Number") return Format("{0}", contributing_factions);
    // The rank is written one higher than it is stored: 4 appears as 5.
    if (name == "UnlockRank") return Format("{0}", cards.consts.clan_settings.unlock_rank + 1);
    return std::nullopt;
  };
  label_->SetUnlocalisedText(FillParameters(text ? *text : own_text_, value_of));
}

}  // namespace OrvikGames::Tamsic
