/*
 * Decides whether the enemy's warlord speaks, shows his dialog, waits for its result and then
 * completes a stage of the tutorial. Both the choice of warlord and that of the stage depend on
 * the player's profile, and both cope without one.
 */
#include "frontend/battle/sequences/warlord_speech.h"

#include <algorithm>

#include "api/records/player_profile.h"
#include "engine/localisation/text_tables.h"
#include "engine/routines/routines.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/constants.h"
#include "frontend/battle/sequences/warlord_intro.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

// Stages of the tutorial, by how many battles the player had won before.
constexpr const char* intro_stages[] = {"FirstWarlordIntro", "SecondWarlordIntro", "ThirdWarlordIntro"};
// Must be as long as intro_stages, since FindStage checks only that size before it indexes either.
constexpr const char* outro_stages[] = {"FirstWarlordOutro", "SecondWarlordOutro", "ThirdWarlordOutro"};

}  // namespace

Routine WarlordSpeech::Show(Shared<const BattleState> state, int enemy_team_index, bool skip) {
  const Shared<const Character> warlord = FindNewWarlord(*state, enemy_team_index);
  // Without a warlord the tutorial is told nothing. A skip leaves out only the dialog, and the
  // stage is still completed.
  if (!warlord) co_return;
  const std::string stage = FindStage();  // while he speaks, this battle may be added to those that were won
  const Shared<IDialog> dialog = skip ? nullptr : dialogs_->ShowDialog(WarlordIntroDialog(*warlord, is_intro_));
  if (dialog) co_await dialog->Result();
  if (!stage.empty()) ftue_->CompleteFtueStage(stage, skip);
}

Shared<const Character> WarlordSpeech::FindNewWarlord(const BattleState& state, int enemy_team_index) const {
  const TeamState* const team = FindTeam(state, enemy_team_index);
  const CharacterState* const card = team ? FindCard(*team, GetTeamWarlordIndex(state, enemy_team_index)) : nullptr;
  if (!card) return nullptr;
  const Shared<const Character>& warlord = RecordOf(state, *card);
  const std::string& language = texts_->CurrentLanguageCode();
  if ((is_intro_ ? warlord->WarlordIntro(language) : warlord->WarlordOutro(language)).empty()) return nullptr;
  const auto profile = PresentValue(repository_->PlayerProfile());
  // Without a profile he counts as new; otherwise his card's id must not be among the warlords
  // fought.
  return profile && std::ranges::count((*profile)->warlords_fought, card->id) > 0 ? nullptr : warlord;
}

std::string WarlordSpeech::FindStage() const {
  const auto profile = PresentValue(repository_->PlayerProfile());
  if (!profile) return {};
  const auto battles_won =
      static_cast<std::size_t>((*profile)->value_trackers.ValueOr(PlayerProfileProperties::battles_won, 0));
  // Wins of 0, 1 and 2 choose the first, second and third stage, and from 3 on there is none. A
  // negative number becomes huge in the cast and ends here too.
  if (battles_won >= std::size(intro_stages)) return {};
  const std::string stage = (is_intro_ ? intro_stages : outro_stages)[battles_won];
  return std::ranges::count((*profile)->ftue_stages_complete, stage) > 0 ? "" : stage;
}

}  // namespace OrvikGames::Tamsic
