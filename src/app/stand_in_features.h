/*
 * Supplies types that can be bound where a service is expected. Some are empty and serve as a type
 * alone; the others have Create functions that return a standing stream of a model. Each such
 * stream gives its subscriber one empty Shared and then stays silent, so a view is told at once
 * that it has no model. Nothing here keeps state, and each call builds a stream of its own.
 */
#pragma once

#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

// Declared by name only, as no model is ever made here: the streams carry empty pointers.
struct AccountChoiceModel;
struct AccountRetrievalModel;
struct ArenaSplashArtModel;
struct BattleScreenModel;
struct CardCollectionScreenModel;
struct CardsOwnedModel;
struct ClansScreenModel;
struct FreePackModel;
struct GachaSlotModel;
struct KillPackModel;
struct LiveEventScreenModel;
struct NamePlateModel;
struct ObjectivesButtonModel;
struct PVPCampaignMatchRetryModel;
struct SeasonsUnlockedModel;
struct ShopScreenModel;
struct TopBarModel;
struct UserAccountRestorationModel;

// In place of the services that nothing names yet but the list of bindings. Each goes when the real one comes, which
// brings its contract along, and the pools of its views.
namespace StandIn {

// A standing stream holds a harmless value and stays open, since one that ended would hold up whoever combines it.
template <class T>
Observable<T> Standing(T value = {}) {
  // Never neither gives a value nor ends, and StartWith puts the one value in front of it. A
  // subscriber that combines several streams therefore has a first value from this one.
  return Never<T>() | StartWith(std::move(value));
}

// Without members, but still distinct types, so each can be bound separately.
struct FrontendService {};
struct BlurScreenshot {};
struct UILocationService {};
struct AttackTypeFilterService {};
struct GameOptionsUiService {};
struct TooltipService {};
struct DeckEditService {};
struct CollectionItemContextMenuService {};
struct CardViewerService {};
struct WildcardService {};
struct GameObjectivesService {};
struct ProfileService {};
struct MessageService {};
struct CustomisationService {};
struct AttributionEventHandler {};
struct ResourceLoaderService {};
struct BackButtonService {};
struct DeviceConfigService {};
struct LocalisationService {};
struct CheatMenu {};

// Whoever reads a model from these streams has to expect an empty pointer, as no other value
// follows.
struct BattleScreenService {
  auto CreateBattleScreenModel() { return Standing<Shared<BattleScreenModel>>(); }
  auto CreateFrontendNamePlateModel() { return Standing<Shared<NamePlateModel>>(); }
  auto CreateObjectivesButtonModel() { return Standing<Shared<ObjectivesButtonModel>>(); }
};

struct TopBarService {
  auto CreateTopBarModel() { return Standing<Shared<TopBarModel>>(); }
};

struct CollectionService {
  auto CreateCollectionScreenModel() { return Standing<Shared<CardCollectionScreenModel>>(); }
  auto CreateCardsOwnedModel() { return Standing<Shared<CardsOwnedModel>>(); }
};

struct StoreService {
  auto CreateShopScreenModel() { return Standing<Shared<ShopScreenModel>>(); }
};

struct GachaService {
  // The index is ignored: every slot gets the same empty model.
  auto CreateGachaSlotModel(int /*index*/) { return Standing<Shared<GachaSlotModel>>(); }
  auto CreateKillPackModel() { return Standing<Shared<KillPackModel>>(); }
  auto CreateFreePackModel() { return Standing<Shared<FreePackModel>>(); }
  // Has the same type of model as CreateFreePackModel, but is a stream of its own.
  auto CreateAdFreePackModel() { return Standing<Shared<FreePackModel>>(); }
};

struct LiveEventService {
  auto CreateLiveEventScreenModel() { return Standing<Shared<LiveEventScreenModel>>(); }
  auto CreateArenaSplashArtModel() { return Standing<Shared<ArenaSplashArtModel>>(); }
  // Gives the same as CreateArenaSplashArtModel; both names are there for their callers.
  auto CreateArenaSplashArtModelTamsic() { return Standing<Shared<ArenaSplashArtModel>>(); }
  auto CreateSeasonsUnlockedModel() { return Standing<Shared<SeasonsUnlockedModel>>(); }
  auto CreatePVPCampaignMatchRetryModel() { return Standing<Shared<PVPCampaignMatchRetryModel>>(); }
};

struct AccountLinkingViewService {
  auto CreateAccountChoiceModel() { return Standing<Shared<AccountChoiceModel>>(); }
};

}  // namespace StandIn
}  // namespace OrvikGames::Tamsic
