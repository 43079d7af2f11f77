/*
 * Answers questions about the battle screen from its pages, where a null page is a hidden one.
 */
#include "battle_screen_model.h"

#include "frontend/events/seasons/season_summary_model.h"
#include "frontend/training/i_training_cages_service.h"

namespace OrvikGames::Tamsic {

Shared<WarButtonModel> BattleScreenModel::WarButtonOf(BattleMode mode) const {
  // Generic, because the pages are of different types that share only the war_button field.
  const auto button_of = [](const auto& summary) { return summary ? summary->war_button : nullptr; };
  switch (mode) {
    case BattleMode::Casual:
      return button_of(casual_summary);
    case BattleMode::Ranked:
      return button_of(ranked_summary);
    case BattleMode::Tamsic:
      return button_of(tamsic_summary);
    case BattleMode::Training:
      return button_of(training_summary);
  }
  return nullptr;
}

// Only the two season pages can be loading; a hidden one holds nothing up.
bool BattleScreenModel::IsLoading() const {
  return (ranked_summary && ranked_summary->loading) || (tamsic_summary && tamsic_summary->loading);
}

}  // namespace OrvikGames::Tamsic
