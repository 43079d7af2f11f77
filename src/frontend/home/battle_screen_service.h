/*
 * Offers the battle screen its model as a stream, and takes requests to scroll it or to go back to
 * training. The two scroll methods do nothing themselves but put a mode and the instant flag into
 * scrolls_. What the service depends on is held in Need members tied to this object, and Dispose()
 * ends what subscriptions_ has gathered.
 */
#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "frontend/menu/i_battle_screen_service.h"

#include "battle_screen_model.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class ICommunityService;
class IConfigService;
class IDeckEditService;
class IDialogService;
class IGachaService;
class ITrainingCagesService;
class SeasonTiles;

// Puts the modes of battle together on one screen, and leads into each.
class BattleScreenService final : public IBattleScreenService, public IDisposable, public HasNeeds {
 public:
  // With the next frame, then at each change. What changes together comes as one model.
  Observable<Shared<BattleScreenModel>> CreateBattleScreenModel();

  // The empty mode names no page. BattleScreenViewModel then takes the default mode of its model,
  // and waits for it while the model is loading.
  void ScrollToInitialScreen(bool instant) override { scrolls_.OnNext({{}, instant}); }
  // A named mode needs no such wait, so the screen can follow it even while loading.
  void ScrollToBattleMode(BattleMode mode, bool instant) override { scrolls_.OnNext({mode, instant}); }
  void ReturnToTraining() override;

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  struct BattleConfiguration;

  void OnInitialise() override;
  BattleConfiguration Configuration() const;
  Shared<BattleScreenModel> WithCallbacks(const BattleScreenModel& pages);
  Observable<Shared<TrainingSummaryModel>> TrainingPage();
  Observable<BattleMode> WantedMode();
  Observable<bool> HasFullKillPack() const;
  Observable<int> Rank() const;

  void GoToWar(const BattleScreenModel& model, BattleMode mode);
  void GoToCasualWar();

  Need<IConfigService> config_{this};
  Need<GameStateRepository> repository_{this};
  Need<ICommunityService> community_{this};
  Need<IDeckEditService> deck_edit_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGachaService> packs_{this};
  Need<ITrainingCagesService> training_{this};
  Need<SeasonTiles> seasons_{this};

  ReliableSubject<BattleModeScroll> scrolls_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
