#pragma once

#include <algorithm>
#include <exception>
#include <functional>
#include <limits>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/log/log.h"
#include "engine/loop/main_loop.h"
#include "engine/text/demangle.h"

namespace OrvikGames::Tamsic {

// How a pool grows when it has nothing to hand out.
enum class PoolExpandMethod { OneAtATime, Double, Disabled };

struct PoolSettings {
  // So many items are made ahead, one in each frame.
  int initial_size = 0;
  // Of inactive items; those beyond it are destroyed.
  int max_size = std::numeric_limits<int>::max();
  PoolExpandMethod expand_method = PoolExpandMethod::OneAtATime;
};

class PoolSizeError : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Keeps items for the next time; memory_pool.h has the pools that the game uses. Belongs to the main thread.
//
// An item that is given back is only queued, and returns after the updates of the frame and before its layout. Until
// then it is the first to be handed out again, untouched: so a list that is cleared and refilled costs next to nothing.
//
// `Item` is a Shared<T> or a Ref<T>. The pool forgets one that is gone, such as a row that went with its scene.
template <class Item>
class CustomMemoryPoolBase : public IDisposable {
 public:
  CustomMemoryPoolBase() = default;
  CustomMemoryPoolBase(const CustomMemoryPoolBase&) = delete;
  CustomMemoryPoolBase& operator=(const CustomMemoryPoolBase&) = delete;

  // Once, before anything else. Starts the warm-up.
  void Construct(std::function<Item()> factory, const PoolSettings& settings = {});

  virtual const std::type_info& ItemType() const = 0;
  int NumTotal() const { return static_cast<int>(slots_.size()); }
  int NumInactive() const { return static_cast<int>(inactive_.size()); }
  // With those that are queued.
  int NumActive() const { return NumTotal() - NumInactive(); }
  std::vector<Item> InactiveItems() const;

  // What is back already, or gone, is ignored.
  void Despawn(const Item& item) { QueueDespawn(item, false); }
  void QueueDespawn(const Item& item, bool immediate);

  // These set the number of inactive items.
  void Resize(int size);
  void Clear() { Resize(0); }
  void ShrinkBy(int count) { Resize(NumInactive() - count); }
  void ExpandBy(int count) { Resize(NumInactive() + count); }

  // Throws unless the factory can make an item.
  void Validate();
  // Ends the warm-up and the returns.
  void Dispose() override;

 protected:
  Item GetInternal();

 private:
  enum class Condition { Inactive, Active, Queued };
  struct Slot {
    Item item;
    Condition condition;
  };

  virtual void OnCreated(const Item&) {}
  virtual void OnSpawned(const Item&) {}
  virtual void OnQueued(const Item&) {}
  virtual void OnTakenBack(const Item&) {}
  virtual void OnDespawned(const Item&) {}
  virtual void OnDestroyed(const Item&) {}

  void WarmUp();
  void ExpandPool();
  void AllocNew();
  Slot& Adopt(const Item& item, Condition condition);
  Slot* Pop(std::vector<Slot*>& stack, Condition new_condition);
  void ReturnQueued();
  void DespawnInternal(Slot& slot);
  void ForgetGone();
  std::string Name() const { return TypeName(typeid(*this)); }

  std::function<Item()> factory_;
  PoolSettings settings_;
  // All items by their addresses, so that handing out and taking back neither search nor allocate.
  std::unordered_map<const void*, Slot> slots_;
  std::vector<Slot*> inactive_, queued_;
  bool awaits_returns_ = false;
  SubscriptionSlot warm_up_, returns_;
};

template <class Item>
void CustomMemoryPoolBase<Item>::Construct(std::function<Item()> factory, const PoolSettings& settings) {
  factory_ = std::move(factory);
  settings_ = settings;
  if (settings.initial_size <= 0) return;
  inactive_.reserve(static_cast<std::size_t>(settings.initial_size));
  queued_.reserve(static_cast<std::size_t>(settings.initial_size));
  warm_up_.Set([this] { return MainLoop::Current().On(FramePhase::Routines, [this] { WarmUp(); }); });
}

template <class Item>
std::vector<Item> CustomMemoryPoolBase<Item>::InactiveItems() const {
  std::vector<Item> items;
  for (const Slot* const slot : inactive_) items.push_back(slot->item);
  return items;
}

template <class Item>
void CustomMemoryPoolBase<Item>::QueueDespawn(const Item& item, bool immediate) {
  if (!item) return;
  const auto known = slots_.find(&*item);
  Slot& slot = known != slots_.end() && known->second.item ? known->second : Adopt(item, Condition::Active);
  if (slot.condition == Condition::Inactive) return;
  if (immediate) {
    if (slot.condition == Condition::Queued) std::erase(queued_, &slot);
    DespawnInternal(slot);
  } else if (slot.condition == Condition::Active) {
    slot.condition = Condition::Queued;
    queued_.push_back(&slot);
    OnQueued(item);
    if (std::exchange(awaits_returns_, true)) return;
    returns_.Set([this] { return MainLoop::Current().On(FramePhase::PoolReturns, [this] { ReturnQueued(); }); });
  }
}

template <class Item>
void CustomMemoryPoolBase<Item>::Resize(int size) {
  if (size == NumInactive()) return;
  if (settings_.expand_method == PoolExpandMethod::Disabled) {
    throw PoolSizeError(
        Format("Pool factory '{0}' attempted resize but pool set to fixed size of '{1}'!", Name(), NumInactive()));
  }
  if (size < 0) throw std::invalid_argument("Attempted to resize the pool to a negative amount");
  ForgetGone();
  while (NumInactive() > size) {
    const Item item = inactive_.back()->item;
    inactive_.pop_back();
    slots_.erase(&*item);
    OnDestroyed(item);
  }
  while (NumInactive() < size) AllocNew();
}

template <class Item>
void CustomMemoryPoolBase<Item>::Validate() try {
  if (const Item item = factory_()) OnDestroyed(item);
} catch (const std::exception& error) {
  std::throw_with_nested(std::runtime_error(Format("Validation for factory '{0}' failed: {1}", Name(), error.what())));
}

template <class Item>
void CustomMemoryPoolBase<Item>::Dispose() {
  warm_up_.Dispose();
  returns_.Dispose();
}

template <class Item>
Item CustomMemoryPoolBase<Item>::GetInternal() {
  if (const Slot* const queued = Pop(queued_, Condition::Active)) {
    const Item item = queued->item;
    OnTakenBack(item);
    return item;
  }
  const Slot* slot = Pop(inactive_, Condition::Active);
  if (!slot) {
    ExpandPool();
    slot = Pop(inactive_, Condition::Active);
  }
  const Item item = slot->item;
  OnSpawned(item);
  return item;
}

template <class Item>
void CustomMemoryPoolBase<Item>::WarmUp() {
  const bool goes_on = NumTotal() < settings_.initial_size && Log::Guard([this] { AllocNew(); });
  if (!goes_on) warm_up_.Clear();
}

template <class Item>
void CustomMemoryPoolBase<Item>::ExpandPool() {
  ForgetGone();
  Log::WarningFormat("CustomMemoryPoolBase::GetInternal: {0} - Inactive ({1}) + Active ({2}) = Total ({3})",
                     TypeName(ItemType()), NumInactive(), NumActive(), NumTotal());
  if (settings_.expand_method == PoolExpandMethod::Disabled) {
    throw PoolSizeError(Format("Pool factory '{0}' exceeded its fixed size of '{1}'!", Name(), NumInactive()));
  }
  ExpandBy(settings_.expand_method == PoolExpandMethod::Double ? std::max(NumTotal(), 1) : 1);
}

template <class Item>
void CustomMemoryPoolBase<Item>::AllocNew() try {
  const Item item = factory_();
  if (!item) {
    throw std::logic_error(
        Format("Factory '{0}' returned null value when creating via {1}!", TypeName(factory_.target_type()), Name()));
  }
  OnCreated(item);
  inactive_.push_back(&Adopt(item, Condition::Inactive));
} catch (const std::exception& error) {
  std::throw_with_nested(std::runtime_error(Format("Error during construction of type '{0}' via {1}.Create method! {2}",
                                                   TypeName(ItemType()), Name(), error.what())));
}

template <class Item>
auto CustomMemoryPoolBase<Item>::Adopt(const Item& item, Condition condition) -> Slot& {
  ForgetGone();  // the new one may lie where one of those did
  return slots_[&*item] = {item, condition};
}

// Null if the stack holds nothing that is still there.
template <class Item>
auto CustomMemoryPoolBase<Item>::Pop(std::vector<Slot*>& stack, Condition new_condition) -> Slot* {
  if (!stack.empty() && !stack.back()->item) ForgetGone();
  if (stack.empty()) return nullptr;
  Slot* const slot = stack.back();
  stack.pop_back();
  slot->condition = new_condition;
  return slot;
}

template <class Item>
void CustomMemoryPoolBase<Item>::ReturnQueued() {
  while (Slot* const slot = Pop(queued_, Condition::Active)) Log::Guard([&] { DespawnInternal(*slot); });
  awaits_returns_ = false;
  returns_.Clear();
}

template <class Item>
void CustomMemoryPoolBase<Item>::DespawnInternal(Slot& slot) {
  slot.condition = Condition::Inactive;
  inactive_.push_back(&slot);
  OnDespawned(Item(slot.item));  // a copy, since the hook may resize the pool
  if (NumInactive() > settings_.max_size) Resize(settings_.max_size);
}

template <class Item>
void CustomMemoryPoolBase<Item>::ForgetGone() {
  const auto is_gone = [](const Slot* slot) { return !slot->item; };
  std::erase_if(inactive_, is_gone);
  std::erase_if(queued_, is_gone);
  std::erase_if(slots_, [](const auto& entry) { return !entry.second.item; });
}

}  // namespace OrvikGames::Tamsic
