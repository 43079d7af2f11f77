#include "battle_music.h"

#include "engine/text/letter_case.h"
#include "foundation/audio/i_audio_service.h"

namespace OrvikGames::Tamsic {

void BattleMusic::Begin(Faction enemy_faction, bool has_warlord) {
  const bool is_new = faction_ != enemy_faction, grows = has_warlord && !has_warlord_;
  faction_ = enemy_faction;
  has_warlord_ |= has_warlord;
  if (is_new || grows) Play(has_warlord_ ? "battle_warlord" : "battle_start");
}

void BattleMusic::Play(std::string_view piece) {
  if (faction_ == Faction::Invalid) return;
  // One faction marches to the music of another.
  const Faction band = faction_ == Faction::Delvar ? Faction::Vigilar : faction_;
  audio_->TriggerEvent(Format("{0}_{1}", piece, LowerCased(NameOf(band))));
}

}  // namespace OrvikGames::Tamsic
