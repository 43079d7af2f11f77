/*
 * Shows a timed scene on desktops in place of a rewarded video. ShowVideo loads the scene, whose
 * view calls End when the time is up or the player leaves. End removes the scene, asks the server
 * for the reward if the video was watched, and closes the showing. A filled placement_id_ marks a
 * showing in progress, from ShowVideo until Close.
 */
#include "desktop_videos.h"

#include <utility>

#include "api/i_api_provider.h"
#include "engine/controls/button.h"
#include "engine/log/log.h"
#include "engine/loop/clock.h"
#include "engine/net/http.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scenes.h"
#include "engine/text/format.h"
#include "engine/text/guid.h"
#include "engine/text/percent.h"
#include "foundation/requests/request_operators.h"
#include "ui/controls/countdown_progress_bar.h"
#include "ui/controls/localised_countdown.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char scene_name[] = "DesktopVideo";
// By this the local server answers which network to start.
constexpr char local_app_id[] = "local";
// Sets both the displays and the timer in OnStart, so the countdown ends when the reward is due.
constexpr std::chrono::seconds length = 6s;

// Whatever else has failed is passed on.
void AcceptRefusal(const std::exception_ptr& failure) try {
  std::rethrow_exception(failure);
} catch (const HttpError& error) {
  // Whole division keeps the first digit: 404 gives 4 and is only logged, while 503 gives 5 and is
  // thrown on.
  if (error.response.response_code / 100 != 4) throw;
  Log::WarningFormat("DesktopVideos: The server does not pay: {0}", error.what());
}

}  // namespace

void DesktopVideos::Start(const std::string& app_id, const std::string& player_id, const std::string&) {
  // Another app id empties the player id, including one kept from an earlier Start.
  player_id_ = app_id == local_app_id ? player_id : "";
  if (HasVideo()) events_.OnNext({RewardedVideoEvent::Available});
}

void DesktopVideos::ShowVideo(const std::string& placement_id) {
  // A call during a showing is dropped without an event, so the running one keeps its placement.
  if (!placement_id_.empty()) return;
  if (!HasVideo()) return events_.OnNext({RewardedVideoEvent::LoadFailed, {}, {}, "There is no video."});
  // Filled before Opened is announced, so a listener that calls ShowVideo again is stopped by the
  // check above.
  placement_id_ = placement_id;
  events_.OnNext({RewardedVideoEvent::Opened});
  // A scene that fails to load has no view to call End, so the showing is closed here and the next
  // can begin.
  const auto close = [this](const std::exception_ptr& error) {
    Log::Exception(error);
    Close();
  };
  loading_ = scenes_->Load(scene_name, {.parent = *home_}).Subscribe([] {}, close);
}

void DesktopVideos::End(bool was_watched) {
  scenes_->Unload(scene_name);
  if (was_watched) {
    // Must come before Close, which clears the placement_id_ that the address and the event need.
    // The event does not wait for the server's reply.
    AskForReward();
    events_.OnNext({RewardedVideoEvent::Rewarded, {placement_id_, "reward", 1}});
  }
  Close();
}

// For each showing, the server pays once, however often it is asked.
void DesktopVideos::AskForReward() {
  // Built once, outside Defer, so each retry carries the same new id and the server can recognise
  // the showing. The ids are escaped because they form parts of the path.
  const WebRequest request = {.method = "POST",
                              .address = Format("{0}/data/v1/videos/{1}/{2}/{3}/watched", api_->APIRoot(),
                                                EscapeForUrl(player_id_), EscapeForUrl(placement_id_), NewGuid())};
  // What the server has heard and will not pay for is not asked for again.
  const auto give_up = [this](const std::exception_ptr& failure) {
    // Throws again unless the server refused with a 4xx status. A refusal ends the request here,
    // and other failures go on to RetryQuietly.
    AcceptRefusal(failure);
    events_.OnNext({RewardedVideoEvent::LoadFailed});
  };
  (Defer([=, this] { return http_->Send(request); }) | Catch(give_up) | RetryQuietly()).Subscribe().AddTo(requests_);
}

void DesktopVideos::Close() {
  // Cleared before the event, so that a listener may start the next video at once.
  placement_id_.clear();
  events_.OnNext({RewardedVideoEvent::Closed});
}

void DesktopVideoView::Describe(Fields<DesktopVideoView>& fields) {
  using View = DesktopVideoView;
  fields("timeLeft", &View::time_left_)("timeBar", &View::time_bar_)("leaveButton", &View::leave_button_);
}

void DesktopVideoView::OnStart() {
  // Taken from clock_, so both displays are told not to use network time. The bar also receives 6
  // as its full length in seconds.
  const Instant end = clock_->Now() + length;
  time_left_->SetDeadline(end, /*use_network_time=*/false);
  time_bar_->SetDeadline(end, static_cast<int>(length.count()), std::nullopt, /*use_network_time=*/false);
  leave_button_->Clicked().Subscribe([this] { videos_->End(false); }).AddTo(Lifetime());
  // Both subscriptions end with the view. Leaving early unloads the scene and so stops this timer
  // before it can report a watched video.
  Timer(length).Subscribe([this] { videos_->End(true); }).AddTo(Lifetime());
}

}  // namespace OrvikGames::Tamsic
