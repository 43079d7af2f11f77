/*
 * Declares the service that holds the state of the open clan chat and offers it as observables.
 * The Take methods bring news from outside into that state, the Poll and Fetch methods ask for
 * more, and Publish passes the result on. Many callbacks capture this, so Dispose has to end the
 * subscriptions before the service goes.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "foundation/requests/latest_request.h"
#include "frontend/clans/chat/i_clan_chat_service.h"

#include "clan_message_list.h"

namespace OrvikGames::Tamsic {

class ClanMessageContexts;
class Clock;
class GameStateRepository;
class IConfigService;
class IErrorService;
class IFriendlyBattles;
class IGameConfig;
class IPlayerChangesService;
class IProfileService;
class ITamsicApi;
struct PlayerChangeResponse;
struct PlayerProfile;

class ClanChatService final : public IClanChatService, public IDisposable, public HasNeeds {
 public:
  Observable<int> TabCTAValue() const override { return unread_; }
  Observable<Unit> FetchMessages(bool skip_queue, bool refresh_existing) override;
  Observable<Shared<ClanChatModel>> CreateClanChatModel() override;
  Observable<bool> IsOpen() const override { return is_open_; }
  void SendMessage(const std::string& text) override;
  Observable<Shared<ClanTextMessageModel>> CreateMessageModel(const ClanMessage& message) override;
  void MarkDeleted(const std::string& message_id, bool is_deleted) override;
  void SetInView(bool is_in_view) override;
  Observable<std::optional<Instant>> GetOpenPvPRequestDeadline() const override { return deadline_; }

  void Dispose() override;

 private:
  using Model = ClanMessageList::Model;
  using Page = ClanMessageList::Page;

  void OnInitialise() override;
  // The clan whose chat it is; empty without one.
  void OpenFor(const std::string& clan_id);
  void TakeProfile(const Shared<const PlayerProfile>& profile);
  void TakeDeck(bool has_deck);
  void TakeChange(const PlayerChangeResponse& change);

  void Poll();
  // At once, or after the fetch that is under way, which may come too early for what is awaited.
  void PollAnew();
  void FetchOlder();
  Observable<ListMessagesResponse> List(const ListMessagesRequest& request) const;
  void TakeNewestPage(const Page& page);
  void TakeNews(Page page, bool skip_queue);

  // Runs for each model that messages_ hands over, and by hand for one the player has just
  // written.
  void Bind(const Model& model);
  Delegate<> ProfileOpener(const std::string& player_id);
  void OnMessageClicked(const Shared<ClanTextMessageModel>& message);
  void Send(const Shared<ClanTextMessageModel>& message);
  void Join(const Shared<FriendlyPvPRequestModel>& invitation);
  void Publish(bool shows_newest = false);
  std::optional<Instant> FindDeadline() const;
  void CountUnread();

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IPlayerChangesService> player_changes_{this};
  Need<IProfileService> profiles_{this};
  Need<IErrorService> errors_{this};
  Need<IConfigService> config_{this};
  Need<IGameConfig> game_config_{this};
  // FriendlyBattles needs this chat in turn, and OnInitialise here already calls its HasDeck, so
  // it must have its deck service by then.
  Need<IFriendlyBattles> battles_{this};
  Need<ClanMessageContexts> contexts_{this};
  Need<const Clock> clock_{this};

  // Empty while no chat is open; fetching and sending then do nothing.
  std::string clan_id_;
  // Null until the first profile arrives.
  Shared<const PlayerProfile> reader_;
  // Declared after reader_, which Bind reads.
  ClanMessageList messages_{[this](const Model& model) { Bind(model); }};
  std::string newest_id_;  // up to which all has been fetched
  // One marker for the whole life of the service, so a change to has_failed also shows in chats
  // already published.
  const Shared<ClanOlderMessagesModel> older_messages_ = std::make_shared<ClanOlderMessagesModel>();
  // has_answer_ tells whether a newest page has arrived since the clan was opened, even an empty
  // one.
  bool has_answer_ = false, has_deck_ = false, is_in_view_ = false;

  BehaviourSubject<Shared<ClanChatModel>> chat_{std::make_shared<ClanChatModel>()};
  Property<bool> is_open_;
  Property<int> unread_;
  // The latest deadline among the player's own invitations that are not deleted, or none.
  Property<std::optional<Instant>> deadline_;
  LatestRequest newest_;
  // next_poll_ waits for the running fetch to end and then starts the one held in poll_.
  SubscriptionSlot poll_, next_poll_;
  // Both also serve as locks: while one is not disposed, its request is running and a second is
  // turned away.
  Subscription older_, acceptance_;
  // Timers of messages not yet shown, and messages on their way to the backend. Both are dropped
  // on a change of clan.
  Subscriptions waiting_, sending_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
