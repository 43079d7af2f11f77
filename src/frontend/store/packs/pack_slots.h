/*
 * Declares what stands between the game state and the views of the slots. CreateModel hands out
 * the model of one slot as an observable, ContentOf supplies what lies in the slot, and Follow
 * turns that and the settings into models. A press goes to OnPressed with the slot and the model
 * that it concerns.
 */
#pragma once

#include <string>

#include "engine/container/need.h"
#include "frontend/store/packs/gacha_models.h"

#include "pack_requests.h"

namespace OrvikGames::Tamsic {

class Clock;
class Container;
class IAudioService;
class IConfigService;
class IDialogService;
class IStoreService;
class PressedPack;

// The slots in which won packs unlock: how each of them stands, and what a press does there.
class PackSlots final : public IDisposable, public HasNeeds {
 public:
  Observable<Shared<GachaSlotModel>> CreateModel(int slot_index);

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  // Only declared here, so their fields can change without a rebuild of whoever includes this
  // header.
  struct Content;
  struct Settings;

  void OnInitialise() override;

  Observable<Content> ContentOf(int slot_index) const;
  Observable<Shared<GachaSlotModel>> Follow(const Content& content, const Settings& settings);
  void OnPressed(int slot_index, const GachaSlotModel& slot);
  void ShowSkipTimer(int slot_index, const std::string& pack_id);

  Need<Container> container_{this};
  Need<GameStateRepository> repository_{this};
  Need<IStoreService> store_{this};
  Need<IConfigService> config_{this};
  Need<IAudioService> audio_{this};
  Need<IDialogService> dialogs_{this};
  Need<const Clock> clock_{this};
  Need<PressedPack> pressed_pack_{this};

  PackRequests requests_;
  SubscriptionSlot skip_end_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
