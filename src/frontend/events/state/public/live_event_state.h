#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IConfigService;
class ITamsicApi;
class Lifecycle;
struct LiveEventLeaderboard;

// In the order of the backend.
using LiveEventList = std::vector<Shared<const LiveEvent>>;

// What runs, what is announced, and what the player has done there, kept fresh from the first use on.
//
// All streams here tell the present value, then each change. The backend tells the same moments a little differently
// each time; that is no change, and what has stayed the same keeps its object. So whoever listens can compare pointers.
class LiveEventState final : public IDisposable, public HasNeeds {
 public:
  // These yield when the answer has come.
  Observable<Unit> RefreshLiveEvents();
  Observable<Unit> RefreshLeaderboards();
  // The same for whoever does not wait. They go on until they have succeeded.
  void UpdateLiveEvents() { events_wanted_.OnNext({}); }
  void UpdateLeaderboards() { leaderboards_wanted_.OnNext({}); }

  // Those that the player sees now, and those to come.
  Observable<LiveEventList> GetLiveEventResponse() const { return listed_; }
  Observable<LiveEventList> GetFutureLiveEventResponse() const { return announced_; }
  // As the backend tells of it now, or else as it was.
  Observable<Shared<const LiveEvent>> NewestOf(const Shared<const LiveEvent>& event) const;
  // Whether the backend tells of it at all.
  Observable<bool> IsKnown(const std::string& event_id) const;
  // How battles are scored.
  Observable<VictoryPoints> GetVictoryPoints() const { return victory_points_; }

  // Null while there is none.
  Observable<Shared<const LiveEvent>> CurrentSeason() const { return current_season_; }
  Observable<Shared<const LiveEvent>> NextSeason() const { return next_season_; }
  Observable<Shared<const LiveEvent>> CurrentTamsicSeason() const { return current_tamsic_season_; }
  Observable<Shared<const LiveEvent>> NextTamsicSeason() const { return next_tamsic_season_; }
  Observable<Shared<const LiveEvent>> CurrentBattlepass() const { return current_battlepass_; }

  // What the player has done there. Null before he has joined. A stage of an exploration has an id of its own.
  Observable<Shared<const LiveEventCampaignSaveData>> GetCampaignSaveData(const std::string& campaign_id) const;
  Observable<Shared<const LiveEventMissionSaveData>> GetMissionSaveData(const std::string& mission_id) const;
  Observable<Shared<const LiveEventSeasonSaveData>> GetSeasonSaveData(const std::string& season_id) const;
  Observable<Shared<const LiveEventBattlepassSaveData>> GetBattlepassSaveData(const std::string& battlepass_id) const;

  // Null if there is none, or not yet. Again by the id of an event or of a stage.
  Observable<Shared<const LiveEventLeaderboard>> GetLeaderboard(const std::string& id) const;
  Observable<Shared<const LiveEventLeaderboard>> GetClanLeaderboard(const std::string& id) const;

  Observable<std::string> GetPlayerID() const;
  // Empty without a clan.
  Observable<std::string> GetClanID() const;
  // None without a clan.
  Observable<std::optional<Instant>> GetClanJoinTime() const;
  // Counted from 0, as the ranks of the card database that unlock things.
  Observable<int> GetRank() const;

  // Whether something has not come yet that belongs to the events. If it stays away, they are shown without it, unless
  // it is the cards.
  Observable<bool> GetIsLoadingObservable() const;

  // The running campaigns that the player has not seen yet.
  Observable<int> CTACount() const { return cta_count_; }
  const std::vector<std::string>& GetCTAEventsIDs() const { return cta_events_ids_; }

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  using EventHolder = Property<Shared<const LiveEvent>>;

  void OnInitialise() override;
  void KeepFresh();
  // Fetches the events anew at the next such moment of any of them.
  void RenewAt(const Observable<Shared<const LiveEventsResponse>>& responses, Instant LiveEventTimes::*moment);
  void FollowLists();
  void ChooseEvents();
  void CountNewCampaigns();
  void AwaitEnergy();
  // The earliest of its kind, as long as the switch is on.
  void Choose(const Observable<LiveEventList>& events, std::string_view switch_path,
              bool (*is_of_kind)(const LiveEvent& event), EventHolder& chosen);
  template <class Part>
  Observable<Shared<const Part>> Saved(const std::string& id, std::optional<Part> LiveEventSaveData::*part) const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<Lifecycle> lifecycle_{this};
  Need<const Clock> clock_{this};

  Subject<Unit> events_wanted_, leaderboards_wanted_;
  bool future_events_enabled_ = false;
  Property<bool> goes_without_details_;
  Property<LiveEventList> listed_, announced_;
  Property<VictoryPoints> victory_points_;
  EventHolder current_season_, next_season_, current_tamsic_season_, next_tamsic_season_, current_battlepass_;
  Property<int> cta_count_;
  std::vector<std::string> cta_events_ids_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
