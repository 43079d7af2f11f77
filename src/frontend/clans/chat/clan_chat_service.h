#pragma once

#include <map>
#include <vector>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "foundation/requests/latest_request.h"
#include "frontend/clans/chat/clan_message_models.h"
#include "frontend/clans/chat/i_clan_chat_service.h"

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
  void SendMessage(const std::string& text) override;
  Observable<Shared<ClanTextMessageModel>> CreateMessageModel(const ClanMessage& message) override;
  void MarkDeleted(const std::string& message_id, bool is_deleted) override;
  void SetInView(bool is_in_view) override;
  Observable<std::optional<Instant>> GetOpenPvPRequestDeadline() const override { return deadline_; }

  void Dispose() override;

 private:
  using Messages = std::vector<ClanMessage>;
  using Model = Shared<ClanMessageModel>;
  struct Known {
    Model model;
    bool is_listed = false;  // it has its place in the chat; others are only shown elsewhere
  };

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
  void TakeNewestPage(const Messages& page);
  void TakeNews(Messages page, bool skip_queue);

  bool IsListed(const ClanMessage& message) const;
  // Takes its place by its time, and stays there. One that is there already is only brought up to date.
  void Add(const ClanMessage& message);
  // Null for what cannot be shown.
  Model Learn(const ClanMessage& message);
  // The one that the player has sent under this id, if it has not come back before.
  Model TakeUnconfirmed(const std::string& client_id);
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
  Need<IFriendlyBattles> battles_{this};
  Need<ClanMessageContexts> contexts_{this};
  Need<const Clock> clock_{this};

  std::string clan_id_;
  Shared<const PlayerProfile> reader_;
  std::vector<Model> messages_;         // the newest first
  std::vector<Model> unconfirmed_;      // those of the player that have not come back yet
  std::map<std::string, Known> known_;  // the others, by their ids
  std::string newest_id_;               // up to which all has been fetched
  const Shared<ClanOlderMessagesModel> older_messages_ = std::make_shared<ClanOlderMessagesModel>();
  bool has_answer_ = false, has_older_ = false, has_deck_ = false, is_in_view_ = false;

  BehaviourSubject<Shared<ClanChatModel>> chat_{std::make_shared<ClanChatModel>()};
  Property<int> unread_;
  Property<std::optional<Instant>> deadline_;
  LatestRequest newest_;
  SubscriptionSlot poll_, next_poll_;
  Subscription older_, acceptance_;
  Subscriptions waiting_, sending_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
