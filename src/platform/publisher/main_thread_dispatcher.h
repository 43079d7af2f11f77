#pragma once

#include <functional>
#include <mutex>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class Lifecycle;
class MainLoop;

// The way from Android's threads to the main thread. Each who is called back by them has one of his own.
class MainThreadDispatcher final : public HasNeeds {
 public:
  using Post = std::function<void(std::function<void()> action)>;

  ~MainThreadDispatcher() override { Close(); }

  // Android keeps this for as long as it likes, and may call it at any time. Once the owner has gone, or the program
  // ends, what it is given is dropped.
  Post FromAnyThread() const;

 private:
  struct State {
    std::mutex mutex;
    MainLoop* loop = nullptr;  // changes on the main thread only
  };

  void OnInitialise() override;
  void Close();

  Need<MainLoop> loop_{this};
  Need<Lifecycle> lifecycle_{this};

  const Shared<State> state_ = std::make_shared<State>();
  Subscription quitting_;
};

}  // namespace OrvikGames::Tamsic
