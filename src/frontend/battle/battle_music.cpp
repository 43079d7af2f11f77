/*
 * Chooses the battle music from faction and state, and triggers an event only when one of them
 * changes.
 */
#include "battle_music.h"

#include <string_view>

#include "engine/text/letter_case.h"
#include "foundation/audio/i_audio_service.h"

namespace OrvikGames::Tamsic {
namespace {

// Indexed by BattleAudioState, so the order must match. Idle has no piece and returns before the
// lookup.
constexpr std::string_view pieces[] = {"", "battle_start", "battle_warlord", "battle_win", "battle_lose"};

}  // namespace

void BattleMusic::Start(const std::string& environment_audio_event) {
  if (!environment_audio_event.empty()) audio_->TriggerEvent(environment_audio_event);
  SetAudioState(faction_, has_warlord_ ? BattleAudioState::Warlord : BattleAudioState::Default);
}

void BattleMusic::Follow(Faction enemy_faction, bool has_warlord) {
  has_warlord_ |= has_warlord;
  // Only the default piece gives way to the warlord's; before the start the warlord is just
  // remembered, and after the end the result keeps playing.
  const bool grows = has_warlord_ && state_ == BattleAudioState::Default;
  SetAudioState(enemy_faction, grows ? BattleAudioState::Warlord : state_);
}

void BattleMusic::SetAudioState(Faction faction, BattleAudioState state) {
  if (faction == faction_ && state == state_) return;
  faction_ = faction;
  state_ = state;
  // Both values are stored already, so later calls compare with them even though nothing was
  // played.
  if (faction == Faction::Invalid || state == BattleAudioState::Idle) return;
  // One faction marches to the music of another.
  const Faction band = faction == Faction::Delvar ? Faction::Vigilar : faction;
  audio_->TriggerEvent(Format("{0}_{1}", pieces[static_cast<int>(state)], LowerCased(NameOf(band))));
}

}  // namespace OrvikGames::Tamsic
