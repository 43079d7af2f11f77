/*
 * Ties two sound switches to their settings and opens the deck summary. OnStart shows the
 * configured values, and later changes go to the repository's subjects.
 */
#include "stand_in_scenes.h"

#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "ui/controls/button_toggle.h"

namespace OrvikGames::Tamsic {

void BareBattleScreen::Describe(Fields<BareBattleScreen>& fields) {
  fields("musicToggle", &BareBattleScreen::music_toggle_)("sfxToggle", &BareBattleScreen::sfx_toggle_);
}

void BareBattleScreen::Declare(ComponentRules& rules) {
  rules.Operation("ShowDeck", &BareBattleScreen::ShowDeck);
}

void BareBattleScreen::OnStart() {
  Bind(*music_toggle_, game_config_->Current().music_enabled, repository_->MusicEnabled());
  Bind(*sfx_toggle_, game_config_->Current().sfx_enabled, repository_->SfxEnabled());
}

void BareBattleScreen::Bind(ButtonToggle& toggle, bool is_on, Subject<bool>& setting) {
  // Set before subscribing, so that the stream's first value is the configured one, which Skip(1)
  // drops. Only real changes reach the setting.
  toggle.SetActive(is_on);
  // Holds the setting by reference, so the subject must outlive this component's subscriptions.
  const auto tell = [&setting](bool is_on_now) { setting.OnNext(is_on_now); };
  (toggle.IsActive() | Skip(1)).Subscribe(tell).AddTo(Lifetime());
}

void BareBattleScreen::ShowDeck() {
  deck_edit_service_->ShowDeckSummary({});
}

}  // namespace OrvikGames::Tamsic
