#pragma once

#include "frontend/contracts/i_card_viewer_service.h"

namespace OrvikGames::Tamsic {

// Opens no screen. What is to be explained is for the test to note.
struct FakeCardViewer : ICardViewerService {
  Shared<IDialog> ShowBattleCardViewer(const Shared<CharacterModel>&, const Shared<const CardModel>&) override {
    return nullptr;
  }
  Shared<IDialog> ShowCardViewer(const Shared<CharacterModel>&) override { return nullptr; }
  Shared<IDialog> ShowUpgradeScreen(const Shared<CharacterModel>&, bool) override { return nullptr; }
};

}  // namespace OrvikGames::Tamsic
