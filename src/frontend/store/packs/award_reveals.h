#pragma once

#include <deque>
#include <memory>

#include "engine/container/need.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IConfigService;
class IDialogService;
class IFtueService;
class IGameLogger;
class IMetricsService;
class IWildcardService;
class PressedPack;
class TextTables;
struct AwardItemsEvent;
struct CardData;
struct GachaRewardsModel;
struct ShowDialogParameters;

// Shows the player what he has been awarded: one award after the other, whoever asks for it.
class AwardReveals final : public HasNeeds {
 public:
  // Ends when the player has seen it all, and at once if there is nothing to see or nowhere to show it.
  Routine Reveal(Shared<const AwardItemsEvent> award);

 private:
  // Its place in the queue. It is lost with the routine that holds it, however that ends.
  struct Turn {};

  bool IsFirst(const Turn* turn);
  Shared<GachaRewardsModel> MakeModel(const AwardItemsEvent& award, const CardData& cards) const;
  ShowDialogParameters DialogFor(Shared<GachaRewardsModel> model) const;

  Need<IGameLogger> logger_{this};
  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IFtueService> ftue_{this};
  Need<IMetricsService> metrics_{this};
  Need<IWildcardService> wildcards_{this};
  Need<TextTables> texts_{this};
  Need<PressedPack> pressed_pack_{this};

  std::deque<std::weak_ptr<Turn>> turns_;
};

}  // namespace OrvikGames::Tamsic
