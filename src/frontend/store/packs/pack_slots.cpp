/*
 * Turns the slots of the profile into models that change with time, and presses on them into
 * requests. A model's stream joins the profile, the store's entry for the pack and two switches,
 * then looks at the clock again and again for the state and the price of skipping. A press is
 * answered according to the state in the model: unlock, offer to skip, or open. The dialog for
 * skipping follows a stream of the same kind, so it keeps up with the price and closes by itself.
 */
#include "pack_slots.h"

#include <algorithm>
#include <cmath>

#include "api/records/player_profile.h"
#include "engine/container/container.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/config/switches.h"
#include "foundation/helpers/look_until.h"
#include "foundation/types/element_at.h"
#include "foundation/types/scene_names.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/pressed_pack.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {
namespace {

// What changes while nothing but time goes by.
struct Situation {
  GachaSlotState state;
  std::optional<Price> price;

  // Lets Follow() tell whether a look at the clock has brought anything new.
  bool operator==(const Situation&) const = default;
};

GachaSlotState StateOf(const GachaSlot& slot, const PlayerProfile& profile, Instant now) {
  if (slot.pack_id.empty()) return GachaSlotState::Empty;
  // The slot's own time comes first, so a pack that is being unlocked is not locked by itself. At
  // the very moment of its deadline it is open.
  if (slot.unlocks_at) return slot.unlocks_at > now ? GachaSlotState::Opening : GachaSlotState::Open;
  // A slot without a time compares as less than `now` and does not count. One running pack is
  // enough to lock those that have not been started.
  const auto is_unlocking = [now](const std::optional<GachaSlot>& other) { return other && other->unlocks_at > now; };
  return std::ranges::any_of(profile.gacha_slots, is_unlocking) ? GachaSlotState::Locked : GachaSlotState::Unlocked;
}

// It falls from the price of the pack to 1 as the time runs down. Without any time there is nothing to skip.
std::optional<Price> SkipPrice(const GachaSlot& slot, const StoreItemModel* pack, Instant now) {
  const std::optional<Price> price = pack ? pack->Price() : std::nullopt;
  // This also keeps the division below from a delay of 0.
  if (!price || slot.open_delay <= 0) return {};
  // For a price of 10 and a delay of 3600 s with 1800 s left, the share is 0.5 and 0.5 * 9 + 1 =
  // 5.5 is rounded up to 6. A pack not yet started costs the full 10, and one whose time is over
  // is held at 1 by the clamp.
  const double share = slot.unlocks_at ? Seconds(*slot.unlocks_at - now) / slot.open_delay : 1;
  return Price{price->currency_id,
               static_cast<int>(std::ceil(std::clamp(share, 0.0, 1.0) * (price->amount - 1.0) + 1))};
}

// Takes the slots together, because a locked one changes when the time of another runs out.
Instant LastUnlockOf(const PlayerProfile& profile) {
  Instant last;
  for (const std::optional<GachaSlot>& slot : profile.gacha_slots) {
    if (slot && slot->unlocks_at) last = std::max(last, *slot->unlocks_at);
  }
  return last;
}

}  // namespace

// What stays the same until the next profile or store entry; `pack` is null for an empty slot.
struct PackSlots::Content {
  int slot_index;
  GachaSlot slot;
  Shared<const PlayerProfile> profile;
  Shared<const StoreItemModel> pack;
};

struct PackSlots::Settings {
  bool is_highlighted, can_skip_locked;
};

void PackSlots::OnInitialise() {
  // The container does not make this member, so its needs are met here, before a press can use it.
  container_->Inject(requests_);
}

Observable<Shared<GachaSlotModel>> PackSlots::CreateModel(int slot_index) {
  const auto follow = [this](const Content& content, bool is_highlighted, bool can_skip_locked) {
    return Follow(content, {is_highlighted, can_skip_locked});
  };
  // A new profile or switch starts a new stream, and Switch() drops the former one with its
  // outdated content.
  return CombineLatest(ContentOf(slot_index), IsSwitchedOn(*config_, "/frontend/gachaHighlight"),
                       IsSwitchedOn(*config_, "/gachaSlots/isLockedChestSkipEnabled"), follow) |
         Switch();
}

Observable<PackSlots::Content> PackSlots::ContentOf(int slot_index) const {
  return repository_->PlayerProfile() | SwitchMap([=, this](const Shared<const PlayerProfile>& profile) {
           const std::optional<GachaSlot>* const slot = At(profile->gacha_slots, slot_index);
           // An index beyond the profile's slots and a slot with nothing in it both become an
           // empty GachaSlot.
           const Content content = {slot_index, slot ? slot->value_or(GachaSlot()) : GachaSlot(), profile};
           // There is no pack to look up, so the empty slot is passed on without the store.
           if (content.slot.pack_id.empty()) return Return(content);
           return store_->GetModelOrDefault(content.slot.pack_id) |
                  Map([content](const Shared<const StoreItemModel>& pack) {
                    Content complete = content;
                    complete.pack = pack;
                    return complete;
                  });
         });
}

Observable<Shared<GachaSlotModel>> PackSlots::Follow(const Content& content, const Settings& settings) {
  const auto look = [=, this](Unit) {
    const Instant now = clock_->Now();
    return Situation{StateOf(content.slot, *content.profile, now), SkipPrice(content.slot, content.pack.get(), now)};
  };
  const auto make = [=, this](const Situation& situation) {
    // The rank is raised by one for display: 0 becomes 1.
    const auto model =
        std::make_shared<GachaSlotModel>(GachaSlotModel{.state = situation.state,
                                                        .pack_id = content.slot.pack_id,
                                                        .open_delay = content.slot.open_delay,
                                                        .countdown = content.slot.unlocks_at,
                                                        .rank = content.slot.rank + 1,
                                                        .price = situation.price,
                                                        .ftue = settings.is_highlighted,
                                                        .can_interact_when_locked = settings.can_skip_locked});
    // The handler keeps a copy of the slot, so a press acts on what this model showed. Holding the
    // shared model instead would make it own itself, and it would never be freed.
    model->on_open_clicked += [this, index = content.slot_index, slot = *model] { OnPressed(index, slot); };
    return model;
  };
  // The clock may be looked at often, but a repeated situation makes no new model, so the view is
  // redrawn only for a new state or price.
  return LookUntil(LastUnlockOf(*content.profile), *clock_) | Map(look) | Distinct() | Map(make);
}

// --- Pressed

void PackSlots::OnPressed(int slot_index, const GachaSlotModel& slot) {
  switch (slot.state) {
    case GachaSlotState::Unlocked:
      audio_->TriggerEvent("ui_button_click");
      requests_.Unlock(slot_index);
      return;
    case GachaSlotState::Locked:
      // Where skipping is allowed, a locked pack is treated like one whose time is running.
      if (!slot.can_interact_when_locked) return;
      [[fallthrough]];
    case GachaSlotState::Opening:
      audio_->TriggerEvent("ui_button_click");
      // Without a price there is nothing to offer, and the press is only heard.
      if (slot.price) ShowSkipTimer(slot_index, slot.pack_id);
      return;
    case GachaSlotState::Open:
      audio_->TriggerEvent("ui_gacha_open");
      // Noted before the request, whose answer starts the reveal.
      pressed_pack_->Note(slot.pack_id);
      requests_.Open(slot_index);
      return;
    default:
      return;
  }
}

// The dialog closes when there is nothing left to skip, be it that the time is over or that an earlier try has come
// through after all.
void PackSlots::ShowSkipTimer(int slot_index, const std::string& pack_id) {
  // Another pack in the slot, or none, ends the wait just as an open one does.
  const auto is_waiting = [pack_id](const Shared<GachaSlotModel>& slot) {
    return slot->pack_id == pack_id && slot->state != GachaSlotState::Open;
  };
  const auto make = [=, this](const Shared<GachaSlotModel>& slot) {
    const auto skip = [=, this] { return requests_.Skip(slot_index); };
    return std::make_shared<SkipTimerModel>(SkipTimerModel{pack_id, slot->price, skip});
  };
  // The dialog has a stream of its own, so the price in it goes on falling while it is open.
  const Observable<Shared<GachaSlotModel>> slots = CreateModel(slot_index);
  const Shared<IDialog> dialog = dialogs_->ShowDialog(
      DialogOf<SkipTimerModel>(ContentSceneNames::skip_pack_timer, slots | Filter(is_waiting) | Map(make)));
  if (!dialog) return;
  // Watches the slot apart from the dialog's content, which gets nothing more once the filter no
  // longer lets a slot through.
  skip_end_.SubscribeTo(slots | Filter(std::not_fn(is_waiting)) | First(),
                        [dialog] { dialog->Close(DialogResult::Abort); });
  // If the player closes the dialog first, the watch on the slot ends with it.
  dialog->Result().Subscribe([this] { skip_end_.Clear(); }).AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
