/*
 * Declares the service that opens the card viewer, battle card viewer, upgrade and trait screens
 * as dialogs, and that hands out the models behind the card screens as observables. The preview
 * methods give the same kinds of model without being told a card. The upgrade part works on one
 * model per screen, which is filled and changed in place, so the model travels together with the
 * subject that reaches its observers.
 */
#pragma once

#include <string>

#include "engine/reactive/subject.h"
#include "frontend/contracts/i_card_viewer_service.h"

#include "card_3d_model.h"
#include "upgrade_requests.h"
#include "upgrade_tutorial.h"

namespace OrvikGames::Tamsic {

// These types appear here only as template arguments, references and parameters of declared
// functions, so the header does without their definitions.
class Container;
class ICollectionService;
class IDialogService;
class IWildcardService;
class TextTables;
struct BattleCardViewerModel;
struct CardViewerModel;
struct ShowDialogParameters;
struct StatusEffectSummaryModel;
struct UpgradeScreenModel;

class CardViewerService final : public ICardViewerService, public IDisposable, public HasNeeds {
 public:
  Shared<IDialog> ShowBattleCardViewer(const Shared<CharacterModel>& character,
                                       const Shared<const CardModel>& card_state) override;
  Shared<IDialog> ShowCardViewer(const Shared<CharacterModel>& character) override;
  Shared<IDialog> ShowUpgradeScreen(const Shared<CharacterModel>& character, bool preview) override;
  Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool battle) override;

  // One model, which changes in place: with the card of the collection, the player's means, and each upgrade.
  Observable<Shared<UpgradeScreenModel>> GetUpgradeScreenModel(const Shared<CharacterModel>& character, bool preview);
  Observable<Shared<BattleCardViewerModel>> GetBattleCardViewerModel(const Shared<CharacterModel>& character,
                                                                     const Shared<const CardModel>& card_state);

  // What these screens show where nobody opens them for a card: the first one of the collection.
  Observable<Shared<CardViewerModel>> PreviewCardViewer();
  Observable<Shared<BattleCardViewerModel>> PreviewBattleCardViewer();
  Observable<Shared<UpgradeScreenModel>> PreviewUpgradeScreen();

  // Ends just what was put into subscriptions_, so a subscription that should end with the service
  // has to be added there.
  void Dispose() override { subscriptions_.Dispose(); }

 private:
  using UpgradeScreens = Subject<Shared<UpgradeScreenModel>>;

  void OnInitialise() override;

  Observable<Shared<CharacterModel>> FirstCard() const;
  Shared<CardViewerModel> MakeCardViewerModel(const CharacterModel& character);
  // The parameters come by value although their type is only declared above; whatever source
  // defines or calls this needs the full type.
  Shared<IDialog> ShowAndMarkSeen(ShowDialogParameters parameters, const CharacterModel& character);
  std::vector<Shared<StatusEffectSummaryModel>> SummariseStatusEffects(const CardModel& card_state,
                                                                       const CardData& cards);
  void ExplainStats(const Shared<Card3DModel>& card);
  // The pointer to member picks the stat, so that one function can serve them all:
  // &StatInfos::ranged reads the ranged value of the StatInfos it is applied to. The result fits
  // the tooltip callbacks of Card3DModel, which the card's view calls with the button and the
  // stat's text.
  TooltipClicked ExplainStat(const Shared<Card3DModel>& card, StatInfo StatInfos::*stat);

  Observable<Shared<CharacterModel>> CardOnScreen(const Shared<CharacterModel>& character) const;
  // Writes into the screen it is given, since the model keeps its identity while its card changes.
  void ShowCard(UpgradeScreenModel& screen, const Shared<CharacterModel>& card, const Shared<const CardData>& cards);
  void ExplainTraits(UpgradeScreenModel& screen, const Shared<const CardData>& cards);
  // The one that the card has, or else the one that it gets next.
  void ExplainTrait(const std::string& achieved, const std::string& next = {}, int next_level = 0);
  // Needs the subject too: the model's pointer stays the same through a change, so the pointer
  // alone can't tell an observer of it.
  void Upgrade(const Shared<UpgradeScreenModel>& screen, const Shared<UpgradeScreens>& screens);

  Need<Container> container_{this};
  Need<ITamsicApi> api_{this};
  Need<ICollectionService> collection_service_{this};
  Need<IWildcardService> wildcard_service_{this};
  Need<IDialogService> dialog_service_{this};
  Need<GameStateRepository> game_state_repository_{this};
  Need<ITooltipService> tooltip_service_{this};
  Need<const TextTables> texts_{this};

  UpgradeRequests upgrade_requests_;
  UpgradeTutorial upgrade_tutorial_;
  // Declared last and so destroyed first, while the needs and the upgrade members above still
  // exist.
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
