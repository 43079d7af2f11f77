#pragma once

#include <optional>

#include "engine/scene/component_type.h"
#include "engine/time/time.h"

namespace OrvikGames::Tamsic {

class Animation;
class Clock;
class Image;
class INetworkTimeService;
struct Clip;

// A bar that drains, or fills, towards a deadline.
class CountdownProgressBar final : public Component {
 public:
  static void Describe(Fields<CountdownProgressBar>& fields);

  // The period takes `duration` seconds until the deadline. The bar appears `show_after` seconds into it.
  void SetDeadline(Instant deadline, int duration, std::optional<int> show_after, bool use_network_time);

 private:
  void OnEnable() override;
  void OnDisable() override;

  void Update();
  void SetVisible(bool visible);
  double SecondsLeft() const;

  Need<const Clock> clock_{this};
  Need<INetworkTimeService> network_time_{this};

  Ref<Image> bar_image_;
  bool count_up_ = false, count_from_show_after_time_ = false;
  Ref<Animation> animation_component_;
  Shared<const Clip> show_animation_, hide_animation_;

  Instant deadline_;
  int duration_ = 0;
  std::optional<int> show_after_;
  bool use_network_time_ = false, is_visible_ = false;
  SubscriptionSlot frames_;
};

}  // namespace OrvikGames::Tamsic
