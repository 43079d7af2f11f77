/*
 * Sets up the battle pass screens on top of the event state, with fakes for collection, dialogs,
 * store and tooltips. A test may change pass_ and start it again with Begin, then give the player
 * a save and a rank with PlayWith, and finally act through screens_ and look at what the fakes
 * have recorded.
 */
#pragma once

#include <string>
#include <vector>

#include "frontend/events/battlepass/battlepass_models.h"
#include "frontend/events/battlepass/battlepass_screens.h"
#include "frontend/events/battlepass/battlepass_upsell.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/state/event_state_fixture.h"
#include "support/fake_collection.h"
#include "support/fake_dialogs.h"
#include "support/fake_store.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

// The real battle pass on a backend that the test plays. It has two levels of two tiers, at 10, 20, 30 and 50 points;
// then 5 tiers of 100 points each. The track "sold" has to be bought.
class BattlepassTest : public EventStateTest {
 protected:
  // The members are built before this body runs, so the screens already exist when the
  // configuration and the event arrive.
  BattlepassTest() {
    FollowProfiles();
    Configure(R"("unlockRank":3,"endTimeDisplay":60)");
    Begin(pass_);
  }

  void Configure(const std::string& members) {
    layers.SetOverrides({R"({"liveEvents":{"battlepass":{"isEnabled":true,)" + members + "}}}"});
  }
  // It runs for 1000 s from now on, or began that long ago.
  void Begin(const Battlepass& pass, int started = 0) {
    // Offsets count from now. With started = 400 the event runs from -400 to 600, so its length
    // stays 1000 s.
    LiveEvent event;
    event.id = "pass";
    event.start_time_offset = event.active_start_time_offset = -started;
    event.end_time_offset = event.active_end_time_offset = 1000 - started;
    event.battlepass = std::make_shared<const Battlepass>(pass);
    repository.SetLiveEvents({.live_events = {{"pass", event}}}, /*future=*/false);
  }
  // An empty save leaves out the entry for the pass altogether, as for a player who has never
  // played it. Requests made on the way are dropped, so tests see their own alone.
  void PlayWith(const std::string& save, int rank = 3) {
    const std::string saved = save.empty() ? "" : R"("pass":{"battlepass":{)" + save + "}}";
    Play(Format(R"("rank":{0},"liveEvents":{)", rank) + saved + "}");
    Pass();
    TakeRequests();
  }

  static Battlepass MakePass() {
    // The free track has an empty reward on the second tier of its first level; all other tiers
    // hold coins there and gems on the sold track.
    const BattlepassReward coins = {{RewardType::Currency, "CN", 5}}, gems = {{RewardType::Currency, "GM", 1}};
    return {.title = "Embers",
            .reward_tracks = {{"free", "Soldier", true, "", {{{coins, {}}}, {{coins, coins}}}},
                              {"sold", "Champion", false, "PASS", {{{gems, gems}}, {{gems, gems}}}}},
            .tier_point_requirements = {10, 20, 30, 50},
            .level_unlocks_per_interval = 1,
            .level_unlock_interval = 400,
            .treasury = {{100, 100, 5}},
            .description = "Fight!",
            .tiers_per_level = 2};
  }

  // Keeps the tooltips that were asked for, so that tests can read their content.
  struct Tooltips final : ITooltipService {
    TooltipHandle ShowTooltip(TooltipConfig config) override {
      shown.push_back(std::move(config));
      return {};
    }
    void ClearCurrentTooltip() override {}

    std::vector<TooltipConfig> shown;
  };

  Battlepass pass_ = MakePass();
  FakeCollection collection_;
  FakeDialogs dialogs_;
  FakeStore store_;
  Tooltips tooltips_;
  // The order of these members matters. Rooms() takes the addresses of the fakes, so they come
  // first, and screens_ refers into the container, so it comes last. Destruction runs the other
  // way round, and the container goes before the fakes.
  Container rooms_{house_, Rooms()};
  BattlepassScreens& screens_ = *rooms_.Resolve<BattlepassScreens>();

 private:
  Bindings Rooms() {
    Bindings rooms;
    rooms.Instance(&collection_).As<ICollectionService>();
    rooms.Instance(&dialogs_).As<IDialogService>();
    rooms.Instance(&store_).As<IStoreService>();
    rooms.Instance(&tooltips_).As<ITooltipService>();
    rooms.Single<BattlepassScreens>();
    rooms.Single<BattlepassUpsell>();
    rooms.Single<EventRewards>();
    return rooms;
  }
};

}  // namespace OrvikGames::Tamsic
