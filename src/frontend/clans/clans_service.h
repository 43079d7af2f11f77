/*
 * Holds the state of the player's clan as values that can be followed: whether he has one, the
 * clan, its channel and the chosen tab. OnInitialise() ties them to config, profile and pushed
 * changes, and the refresh methods write to the same subjects or to the repository. Handlers in
 * the models it creates point back to the service, so they must not be called once it is gone.
 */
#pragma once

#include <optional>

#include "api/records/clan_chat.h"
#include "api/records/clans.h"
#include "engine/container/need.h"
#include "frontend/contracts/i_clans_service.h"

namespace OrvikGames::Tamsic {

class ClanOfficers;
class ClanPages;
class Clock;
class GameStateRepository;
class IConfigService;
class IDialogService;
class IErrorService;
class ILoadingCounter;
class IPlayerChangesService;
class IProfileService;
class ITamsicApi;
struct ClanPowerToLocKeyMapping;
struct PlayerChangeResponse;

class ClansService final : public IClansService, public IDisposable, public HasNeeds {
 public:
  Observable<bool> GetIsLoadingObservable() const override;
  // False as well while clans are switched off.
  Observable<bool> PlayerHasClan() const override { return player_has_clan_; }
  // Nullopt until the answer is there; an empty response if there is no channel.
  Observable<std::optional<GetChannelResponse>> Channel() const override { return channel_; }
  Observable<std::optional<GetClanResponse>> PlayerClan() const override { return player_clan_; }

  Shared<ClanWidgetModel> CreateClanWidgetModel(const ClanWidget& widget) override;
  Shared<NamePlateModel> CreateNamePlateModel(const GetNamePlateResponse& name_plate) override;
  Observable<Shared<PlayerProfileClanModel>> CreatePlayerProfileClanModel(
      const Shared<const PlayerProfile>& viewer, const GetProfileSummaryResponse& profile, bool inbox_enabled,
      const BehaviourSubject<bool>& invite_sent) override;

  Observable<Unit> RefreshClanIcons() override;
  Observable<Unit> RefreshClanDedications() override;
  Observable<Unit> RefreshChannel() override;
  Observable<Unit> RefreshPlayerClan(const std::string& clan_id) override;

  // Subscribes to `confirmed` only once the player agrees. The question goes away by itself if he
  // loses the clan by other means.
  Observable<Unit> ShowLeaveClanConfirm(const Observable<Unit>& confirmed, const ClanWidget& player_clan) override;
  void SetClanTab(ClansScreenTab tab) override { tab_.Set(tab); }
  Observable<ClansScreenTab> ClanTab() const override { return tab_; }

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  void FollowClan();
  // Resets what belongs to the last clan, then fetches for this one. An empty id means no clan.
  Observable<Unit> OpenFor(const std::string& clan_id);
  void TakeChange(const PlayerChangeResponse& change);
  // A clan that is no more is an answer without one.
  Observable<Unit> FetchPlayerClan(const std::string& clan_id);
  // Sets invite_sent to true on success, and on refusals that show another try to be useless.
  void Invite(const std::string& player_id, const Observer<bool>& invite_sent);

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IPlayerChangesService> player_changes_{this};
  Need<IProfileService> profiles_{this};
  Need<ClanPages> pages_{this};
  Need<ClanOfficers> officers_{this};
  Need<IDialogService> dialogs_{this};
  Need<ILoadingCounter> loading_{this};
  Need<IErrorService> errors_{this};
  Need<IConfigService> config_{this};
  Need<const Clock> clock_{this};
  Need<const ClanPowerToLocKeyMapping> power_mappings_{this};

  Property<bool> player_has_clan_;
  BehaviourSubject<std::optional<GetChannelResponse>> channel_{std::nullopt};
  BehaviourSubject<std::optional<GetClanResponse>> player_clan_{std::nullopt};
  // Goes back to Invalid whenever the id of the clan changes.
  Property<ClansScreenTab> tab_;
  // The invitation under way. Invite() does nothing until it has ended.
  Subscription invitation_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
