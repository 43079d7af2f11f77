#include "engine/lifetime/subscription.h"

#include <algorithm>

namespace OrvikGames::Tamsic {

Subscription& Subscription::operator=(Subscription&& other) noexcept {
  // The new content is in place before the old one ends, whose end may look at this object or replace it again.
  Subscription old(std::exchange(target_, std::move(other.target_)));
  return *this;
}

Subscription::~Subscription() {
  Dispose();
}

void Subscription::Dispose() {
  if (const auto target = std::exchange(target_, nullptr)) target->Dispose();
}

void Subscription::AddTo(Subscriptions& owner) && {
  owner.Add(std::move(*this));
}

void Subscription::Ending::Dispose() {
  if (!ended_.exchange(true)) End();
}

void Subscriptions::Add(Subscription subscription) {
  Add(std::exchange(subscription.target_, nullptr));
}

void Subscriptions::Add(Shared<IDisposable> disposable) {
  if (!disposable || disposable->IsDisposed()) return;
  std::vector<Shared<IDisposable>> ended;  // destroyed outside the lock, since their captures may call back in
  {
    const std::lock_guard lock(mutex_);
    if (!disposed_) {
      // A service that sends a request per button press would otherwise collect finished ones for as long as it lives.
      if (members_.size() >= next_sweep_) {
        const auto first_ended =
            std::stable_partition(members_.begin(), members_.end(), [](const auto& m) { return !m->IsDisposed(); });
        ended.assign(std::make_move_iterator(first_ended), std::make_move_iterator(members_.end()));
        members_.erase(first_ended, members_.end());
        next_sweep_ = std::max<std::size_t>(16, members_.size() * 2);
      }
      members_.push_back(std::move(disposable));
      return;
    }
  }
  disposable->Dispose();
}

void Subscriptions::Clear() {
  for (const auto& member : TakeAll(false)) member->Dispose();
}

void Subscriptions::Dispose() {
  for (const auto& member : TakeAll(true)) member->Dispose();
}

bool Subscriptions::IsDisposed() const {
  const std::lock_guard lock(mutex_);
  return disposed_;
}

bool Subscriptions::IsEmpty() const {
  const std::lock_guard lock(mutex_);
  return std::all_of(members_.begin(), members_.end(), [](const auto& member) { return member->IsDisposed(); });
}

std::vector<Shared<IDisposable>> Subscriptions::TakeAll(bool dispose) {
  const std::lock_guard lock(mutex_);
  disposed_ = disposed_ || dispose;
  next_sweep_ = 16;
  return std::exchange(members_, {});
}

Shared<Subscriptions> SubscriptionSlot::NewPlace() {
  const auto place = std::make_shared<Subscriptions>();
  Shared<Subscriptions> old;
  {
    const std::lock_guard lock(mutex_);
    if (!disposed_) old = std::exchange(place_, place);
  }
  if (disposed_) place->Dispose();
  place->Add(std::move(old));
  return place;
}

void SubscriptionSlot::Clear() {
  Shared<Subscriptions> old;
  {
    const std::lock_guard lock(mutex_);
    old = std::exchange(place_, nullptr);
  }
  if (old) old->Dispose();
}

void SubscriptionSlot::Dispose() {
  disposed_ = true;
  Clear();
}

}  // namespace OrvikGames::Tamsic
