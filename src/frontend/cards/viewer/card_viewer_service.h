#pragma once

#include "engine/container/need.h"
#include "frontend/cards/viewer/i_card_viewer_service.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDialogService;
class TextTables;

class CardViewerService final : public ICardViewerService, public HasNeeds {
 public:
  Shared<IDialog> ShowBattleCardViewer(const Shared<CharacterModel>&, const Shared<const CardModel>&) override {
    return nullptr;
  }
  Shared<IDialog> ShowCardViewer(const Shared<CharacterModel>&) override { return nullptr; }
  Shared<IDialog> ShowUpgradeScreen(const Shared<CharacterModel>&, bool) override { return nullptr; }
  Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool battle) override;

 private:
  Need<IDialogService> dialogs_{this};
  Need<GameStateRepository> game_state_repository_{this};
  Need<const TextTables> texts_{this};
};

}  // namespace OrvikGames::Tamsic
