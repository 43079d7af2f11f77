/*
 * Gives out clan state that the test sets and writes the refreshes and departures of a clan into
 * one list of calls. Widget and name plate models are built from the very records passed in, so
 * their content can be checked. Most refreshes succeed at once and leave no trace; the one for a
 * player's clan is noted with its id.
 */
#pragma once

#include <string>
#include <vector>

#include "engine/reactive/reactive.h"
#include "frontend/contracts/i_clans_service.h"
#include "frontend/plates/clan_widget_model.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/plates/player_profile_clan_model.h"

namespace OrvikGames::Tamsic {

// Makes plates and badges that lead nowhere, and notes what else it is asked for.
struct FakeClans : IClansService {
  Observable<bool> GetIsLoadingObservable() const override { return Return(false); }
  Observable<bool> PlayerHasClan() const override { return has_clan; }
  Observable<std::optional<GetChannelResponse>> Channel() const override { return channel; }
  Observable<std::optional<GetClanResponse>> PlayerClan() const override { return clan; }
  Observable<ClansScreenTab> ClanTab() const override { return clan_tab; }
  Shared<ClanWidgetModel> CreateClanWidgetModel(const ClanWidget& widget) override {
    return std::make_shared<ClanWidgetModel>(widget);
  }
  Shared<NamePlateModel> CreateNamePlateModel(const GetNamePlateResponse& name_plate) override {
    return std::make_shared<NamePlateModel>(name_plate);
  }
  // The model is a blank one whatever the profile, summary and flags are, so nothing about the
  // player can be read from it.
  Observable<Shared<PlayerProfileClanModel>> CreatePlayerProfileClanModel(const Shared<const PlayerProfile>&,
                                                                          const GetProfileSummaryResponse&, bool,
                                                                          const BehaviourSubject<bool>&) override {
    return Return(std::make_shared<PlayerProfileClanModel>());
  }
  Observable<Unit> RefreshClanIcons() override { return Return(Unit()); }
  Observable<Unit> RefreshClanDedications() override { return Return(Unit()); }
  Observable<Unit> RefreshChannel() override { return Return(Unit()); }
  Observable<Unit> RefreshPlayerClan(const std::string& clan_id) override {
    // Noted when the method is called, whether or not anyone subscribes to the result. Clan "c1"
    // gives "refresh c1", and leaving it gives "leave c1" in the same list.
    calls.push_back("refresh " + clan_id);
    return Return(Unit());
  }
  Observable<Unit> ShowLeaveClanConfirm(const Observable<Unit>& confirmed, const ClanWidget& player_clan) override {
    calls.push_back("leave " + player_clan.clan_id);
    // Handing back the caller's own observable lets the departure go on once that one fires. With
    // does_leave off, the result completes without a value, as when the player backs out, so steps
    // that wait for a value do not run. The request is noted in both cases.
    return does_leave ? confirmed : Empty<Unit>();
  }
  void SetClanTab(ClansScreenTab tab) override { clan_tab.Set(tab); }

  // Independent of the clan field: a test that puts the player in a clan sets both, or the two
  // getters disagree.
  BehaviourSubject<bool> has_clan{false};
  bool does_leave = true;
  std::vector<std::string> calls;
  BehaviourSubject<std::optional<GetChannelResponse>> channel{std::nullopt};
  BehaviourSubject<std::optional<GetClanResponse>> clan{std::nullopt};
  Property<ClansScreenTab> clan_tab;
};

}  // namespace OrvikGames::Tamsic
