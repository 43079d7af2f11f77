#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/reactive/observable.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

struct AwardItemsEvent;
struct FreePackModel;
struct GachaSlotModel;
struct KillPackModel;
struct ReceiveBattleRewardsEvent;

// How the prizes of a battle fly to their places; each ends when its prize has landed. They are there while a screen
// can show that.
struct BattleRewardHandlers {
  std::function<Routine(std::string pack_id, int slot_index)> award_gacha_pack;
  std::function<Routine(int kills)> award_kills;
  std::function<Routine(int xp)> award_battlepass_xp;
};

// Packs, and what comes out of them.
class IGachaService {
 public:
  virtual ~IGachaService() = default;

  virtual void SetBattleRewardHandlers(BattleRewardHandlers handlers) = 0;

  // These end when the player has seen it all. Reveals that come together are shown one after the other.
  virtual Routine RevealGachaPackContents(Shared<const AwardItemsEvent> event) = 0;
  virtual Routine HandleReceiveBattleRewardsEvent(Shared<const ReceiveBattleRewardsEvent> event) = 0;

  // The four slots in which won packs unlock; the pack that is paid for with skulls; the one that comes every few
  // hours, and the one for a video.
  virtual Observable<Shared<GachaSlotModel>> CreateGachaSlotModel(int slot_index) = 0;
  virtual Observable<Shared<KillPackModel>> CreateKillPackModel() = 0;
  virtual Observable<Shared<FreePackModel>> CreateFreePackModel() = 0;
  virtual Observable<Shared<FreePackModel>> CreateAdFreePackModel() = 0;

  // Tells the backend that the player has seen these events of the profile; with `refresh`, fetches what they may have
  // changed. It is told once of each, whether or not anybody subscribes, and if need be again and again until it has
  // heard. Yields when that is done, so do not let the player wait for it.
  virtual Observable<Unit> ClearPlayerEvents(const std::vector<std::string>& ids, bool refresh) = 0;
  virtual Observable<Unit> ClearPlayerEvent(const std::string& id, bool refresh) = 0;
};

}  // namespace OrvikGames::Tamsic
