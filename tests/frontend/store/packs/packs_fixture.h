/*
 * Puts the real pack service on fakes, so that a test can set the profile, the store and the
 * backend's answers and then read what was called. The constructor binds the fakes, then creates
 * the helpers and last the service, which finds them through the bindings. Tests may create the
 * service again to begin without its earlier state.
 */
#pragma once

#include "engine/input/input.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/helpers/i_routine_runner.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/loading_counter.h"
#include "frontend/store/packs/gacha_models.h"
#include "frontend/store/packs/gacha_service.h"
#include "frontend/store/shop/pressed_pack.h"
#include "frontend/tutorial/i_ftue_service.h"
#include "support/fake_customisations.h"
#include "support/fake_dialogs.h"
#include "support/fake_metrics.h"
#include "support/fake_store.h"
#include "support/fake_wildcards.h"
#include "support/game_state_test.h"

namespace OrvikGames::Tamsic {

// What the packs call besides the backend. It notes what it is told.
struct PackServices final : FakeMetrics, IAudioService, IFtueService, IRoutineRunner {
  // The id is a hash, so it is compared with the hashes of the listed names. Other sounds leave no
  // trace; a test that expects one needs its name here.
  void TriggerEvent(int id) override {
    for (const char* const name : {"ui_button_click", "ui_gacha_open"}) {
      if (HashAudioEventId(name) == id) calls.emplace_back(name);
    }
  }

  void CompleteFtueStage(const std::string& stage, bool) override { calls.push_back(stage); }

  RoutineHandle StartRoutine(Routine routine) override { return routines.Start(std::move(routine)); }

  RoutineRunner routines;
};

// The real service on a backend that the test plays, with a store that sells its packs for 50 gems.
class PacksTest : public GameStateTest {
 protected:
  PacksTest() {
    Bind<IAudioService>(around_);
    Bind<ICustomisationService>(customisations_);
    Bind<IDialogService>(dialogs_);
    Bind<IFtueService>(around_);
    Bind<ILoadingCounter>(loading_);
    Bind<IMetricsService>(around_);
    Bind<IRoutineRunner>(around_);
    Bind<IStoreService>(store_);
    Bind<IWildcardService>(wildcards_);
    // Slots that hold PACK take their full price, 50, from this item.
    StoreItemModel pack, trophies;
    pack.id = "PACK";
    pack.currency_price["GM"] = 50;
    trophies.id = "PACK_KILL";
    trophies.currency_price["KL"] = 10;
    store_.Offer({pack, trophies});
    Bind<Input>(input_);
    pressed_pack_ = services.Create<PressedPack>();
    Bind<PressedPack>(*pressed_pack_);
    reveals_ = services.Create<AwardReveals>();
    Bind<AwardReveals>(*reveals_);
    service_ = services.Create<GachaService>();
  }

  void SetProfile(const std::string& members) {
    const Shared<PlayerProfile> profile = ProfileWith(members);
    // unlocksIn counts from this moment, so each call starts a slot's wait afresh on the loop's
    // clock.
    profile->fetched_at = loop_.Clock().Source().Elapsed();
    repository.SetPlayerProfile(profile);
  }
  void Configure(const std::string& text) { layers.SetOverrides({text}); }

  void Answer(const std::string& body) {
    Last().Answer(body);
    Pass();
  }

  static constexpr char profile_call_[] = "/players/v4/me/?fields=";

  // Members are destroyed in reverse order, so the service and its helpers are let go before the
  // fakes they were given.
  PackServices around_;
  FakeCustomisations customisations_;
  FakeDialogs dialogs_;
  FakeStore store_;
  FakeWildcards wildcards_;
  LoadingCounter loading_;
  Input input_{loop_};
  Shared<PressedPack> pressed_pack_;
  Shared<AwardReveals> reveals_;
  Shared<IGachaService> service_;
};

}  // namespace OrvikGames::Tamsic
