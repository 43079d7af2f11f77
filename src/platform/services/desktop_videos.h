#pragma once

#include <string>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/reactive/subject.h"
#include "engine/scene/component_type.h"
#include "platform/i_rewarded_video_network.h"

namespace OrvikGames::Tamsic {

class Button;
class Clock;
class CountdownProgressBar;
class IApiProvider;
class IHttpClient;
class LocalisedCountdown;
class Scenes;

// Desktops have no videos. So that their rewards can be seen, this shows a plain picture for some seconds, and then
// asks the local server to pay, until it has heard. Players of any other backend are offered none.
class DesktopVideos final : public IRewardedVideoNetwork, public HasNeeds {
 public:
  void Start(const std::string& app_id, const std::string& player_id, const std::string& platform_user_id) override;
  void ValidateIntegration() override {}
  void SetConsent(bool) override {}
  void SetPaused(bool) override {}

  bool HasVideo() const override { return !player_id_.empty(); }
  bool IsCapped(const std::string&) const override { return false; }
  void ShowVideo(const std::string& placement_id) override;
  Observable<RewardedVideoEvent> Events() const override { return events_; }

  // The picture tells how it has ended.
  void End(bool was_watched);

 private:
  void AskForReward();
  void Close();

  Need<Scene> home_{this};
  Need<Scenes> scenes_{this};
  Need<IApiProvider> api_{this};
  Need<IHttpClient> http_{this};

  Subject<RewardedVideoEvent> events_;
  std::string player_id_;     // for whom the local server pays
  std::string placement_id_;  // of the open video
  Subscription loading_;
  Subscriptions requests_;
};

// The picture, which can be left early.
class DesktopVideoView final : public Component {
 public:
  static void Describe(Fields<DesktopVideoView>& fields);

 private:
  void OnStart() override;

  Need<const Clock> clock_{this};
  Need<DesktopVideos> videos_{this};

  Ref<LocalisedCountdown> time_left_;
  Ref<CountdownProgressBar> time_bar_;
  Ref<Button> leave_button_;
};

}  // namespace OrvikGames::Tamsic
