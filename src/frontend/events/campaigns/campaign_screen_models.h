/*
 * Declares how the model of one campaign's screen is built and how the player's actions there are
 * carried out. Create is the public way in. The private streams supply the event as it stands, its
 * news, its offers and its milestone prizes, and SetCallbacks writes the player's actions into the
 * model. The services come from the container, and subscriptions kept in answers_ last until
 * Dispose.
 */
#pragma once

#include <optional>
#include <vector>

#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class CampaignUpsells;
class Clock;
class EventBoards;
class EventRewards;
class EventRules;
class GameStateRepository;
class ICollectionService;
class IConfigService;
class IDeckEditService;
class IDeckService;
class IDialogService;
class IStoreService;
class LiveEventRequests;
class LiveEventState;
struct CampaignNews;
struct CampaignOffers;
struct CampaignScreenModel;
struct EventCampaign;
struct MilestonePrizeModel;
struct Price;
struct StoreItemModel;

// Makes the model of a campaign's screen, and does what the player asks for there.
class CampaignScreenModels final : public IDisposable, public HasNeeds {
 public:
  // One model, which is changed in place and told again, until the event itself changes.
  Observable<Shared<CampaignScreenModel>> Create(const EventCampaign& event,
                                                 const std::optional<ClientScoring>& scoring);

  // Ends whatever still runs in answers_, so that no late answer reaches an object that has been
  // disposed of.
  void Dispose() override { answers_.Dispose(); }

 private:
  // As the backend tells of it. One that it has dropped since is over, too.
  Observable<EventCampaign> NewestOf(const EventCampaign& event) const;
  // closes_at_end is settled by the caller and tells the screen whether to close if it finds the
  // campaign already over.
  Observable<Shared<CampaignScreenModel>> CreateFor(const EventCampaign& event,
                                                    const std::optional<ClientScoring>& scoring, bool closes_at_end);
  Observable<CampaignNews> NewsOf(const EventCampaign& event) const;
  Observable<CampaignOffers> OffersFor(const EventCampaign& event) const;
  Observable<std::vector<Shared<MilestonePrizeModel>>> MilestonePrizesOf(const EventCampaign& event) const;
  // The model is mutable because its callbacks are filled in here. They can outlive the call, so
  // whatever they use of the event and the scoring must not hang on these references.
  void SetCallbacks(const EventCampaign& event, const std::optional<ClientScoring>& scoring,
                    CampaignScreenModel& model);

  // News and offers are passed as plain values, so the caller must have received both before a
  // fight can begin.
  void Fight(const EventCampaign& event, const CampaignNews& news, const CampaignOffers& offers);
  bool HasDefeatedCards(const EventCampaign& event, const CampaignNews& news) const;
  void OfferRequiredPack(const Shared<const StoreItemModel>& item);
  void AskToResetStrikes(const EventCampaign& event, const std::optional<Price>& price);

  Need<LiveEventState> state_{this};
  Need<LiveEventRequests> requests_{this};
  Need<CampaignUpsells> upsells_{this};
  Need<EventBoards> boards_{this};
  Need<EventRewards> rewards_{this};
  Need<EventRules> rules_{this};
  Need<GameStateRepository> repository_{this};
  Need<ICollectionService> collection_{this};
  Need<IConfigService> config_{this};
  Need<IDeckEditService> deck_edit_{this};
  Need<IDeckService> decks_{this};
  Need<IDialogService> dialogs_{this};
  Need<IStoreService> store_{this};
  Need<const Clock> clock_{this};

  Subscriptions answers_;
};

}  // namespace OrvikGames::Tamsic
