/*
 * Offers the store observable models of its recurring packs through one factory method for each
 * kind, and reaches the repository, store, configuration, ads and clock through its declared
 * needs. Two private helpers express waiting as an observable too, one from an instant and one
 * from a timestamp held as text. Subscriptions kept in the shared holder last until Dispose ends
 * them.
 */
#pragma once

#include "engine/container/need.h"
#include "frontend/store/packs/gacha_models.h"

namespace OrvikGames::Tamsic {

class Clock;
class GameStateRepository;
class IConfigService;
class ILoadingCounter;
class IRewardedAdService;
class IStoreService;
class PressedPack;

// The packs that come again and again: for skulls, for waiting, and for a video.
class FreePacks final : public IDisposable, public HasNeeds {
 public:
  Observable<Shared<KillPackModel>> CreateKillPackModel() const;
  Observable<Shared<FreePackModel>> CreateFreePackModel() const;
  Observable<Shared<FreePackModel>> CreateAdFreePackModel() const;

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  struct Wait;

  void OnInitialise() override;

  Observable<Wait> WaitUntil(Instant deadline) const;
  Observable<Wait> WaitFor(const char* timestamp) const;

  Need<GameStateRepository> repository_{this};
  Need<IStoreService> store_{this};
  Need<IConfigService> config_{this};
  Need<IRewardedAdService> ads_{this};
  Need<ILoadingCounter> loading_{this};
  Need<const Clock> clock_{this};
  Need<PressedPack> pressed_pack_{this};

  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
