/*
 * Holds the card of the "CardViewer" dialog, with its wounds tinted, which the battle viewer turns
 * off.
 */
#pragma once

#include "card_3d_model.h"

namespace OrvikGames::Tamsic {

// For "CardViewer".
struct CardViewerModel {
  CardViewerModel() = default;
  explicit CardViewerModel(const CharacterModel& character)
      : card_model(std::make_shared<Card3DModel>(character, /*tint_wounds=*/true)) {}

  Shared<Card3DModel> card_model;
};

}  // namespace OrvikGames::Tamsic
