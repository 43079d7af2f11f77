#pragma once

#include <atomic>
#include <concepts>
#include <cstddef>
#include <memory>
#include <mutex>
#include <utility>
#include <vector>

namespace OrvikGames::Tamsic {

template <class T>
using Shared = std::shared_ptr<T>;

// Something that can be ended before it is destroyed. Ending it again does nothing.
class IDisposable {
 public:
  virtual ~IDisposable() = default;
  virtual void Dispose() = 0;
  // Lets a group forget what has already ended by itself.
  virtual bool IsDisposed() const { return false; }
};

class Subscriptions;

// The right to hear, hold or run something. It ends with this object, or earlier by Dispose().
class [[nodiscard]] Subscription {
 public:
  Subscription() = default;
  explicit Subscription(Shared<IDisposable> target) : target_(std::move(target)) {}
  // Runs `end` once, when the subscription ends. It must not throw.
  template <std::invocable End>
  explicit Subscription(End end) : target_(static_cast<IDisposable*>(new EndingBy<End>(std::move(end)))) {}

  Subscription(Subscription&& other) noexcept = default;
  Subscription& operator=(Subscription&& other) noexcept;
  ~Subscription();

  void Dispose();
  bool IsDisposed() const { return !target_ || target_->IsDisposed(); }

  // Hands the subscription to its owner.
  void AddTo(Subscriptions& owner) &&;

 private:
  friend class Subscriptions;

  class Ending : public IDisposable {
   public:
    void Dispose() final;
    bool IsDisposed() const final { return ended_; }

   private:
    virtual void End() = 0;

    std::atomic<bool> ended_ = false;
  };

  template <class F>
  class EndingBy final : public Ending {
   public:
    explicit EndingBy(F end) : end_(std::move(end)) {}

   private:
    void End() override { end_(); }

    F end_;
  };

  Shared<IDisposable> target_;
};

// The subscriptions of one owner. It may be cleared or disposed while one of its members is being served, and from any
// thread. What is added after Dispose() ends at once.
class Subscriptions final : public IDisposable {
 public:
  Subscriptions() = default;
  Subscriptions(const Subscriptions&) = delete;
  Subscriptions& operator=(const Subscriptions&) = delete;
  ~Subscriptions() override { Dispose(); }

  void Add(Subscription subscription);
  void Add(Shared<IDisposable> disposable);

  // Ends all members, in the order in which they came; the group can be used again.
  void Clear();
  void Dispose() override;
  bool IsDisposed() const override;
  // Whether nothing is left to end.
  bool IsEmpty() const;

 private:
  std::vector<Shared<IDisposable>> TakeAll(bool dispose);

  mutable std::mutex mutex_;
  std::vector<Shared<IDisposable>> members_;
  std::size_t next_sweep_ = 16;
  bool disposed_ = false;
};

// Room for one subscription: a new one ends the old one, once it has begun. Safe from any thread and while the content
// is being served.
//
// The slot begins its content itself, since many a stream hands over its first value while it is being subscribed to.
// Whoever hears that may already fill, clear or destroy the slot, and whatever came last counts.
class SubscriptionSlot final {
 public:
  SubscriptionSlot() = default;
  SubscriptionSlot(const SubscriptionSlot&) = delete;
  SubscriptionSlot& operator=(const SubscriptionSlot&) = delete;
  ~SubscriptionSlot() { Dispose(); }

  // Takes what the stream's Subscribe() takes: fetch_.SubscribeTo(api_->GetMessages(), show, explain).
  template <class Stream, class... Handlers>
  void SubscribeTo(const Stream& stream, Handlers&&... handlers) {
    Set([&] { return stream.Subscribe(std::forward<Handlers>(handlers)...); });
  }
  // For all other subscriptions: page_.Set([&] { return ViewModel::Bind(*view, models); }).
  template <std::invocable Begin>
  void Set(Begin begin) {
    const Shared<Subscriptions> place = NewPlace();
    Subscription content = begin();
    // From here on, this slot may be gone.
    place->Clear();
    place->Add(std::move(content));
  }
  // Ends the content; the slot can be used again.
  void Clear();
  // Ends the content, and whatever is set later.
  void Dispose();
  bool IsDisposed() const { return disposed_; }

 private:
  // Holds the old content until the new one has begun. Whatever ends the place meanwhile ends both.
  Shared<Subscriptions> NewPlace();

  std::mutex mutex_;
  Shared<Subscriptions> place_;
  std::atomic<bool> disposed_ = false;
};

}  // namespace OrvikGames::Tamsic
