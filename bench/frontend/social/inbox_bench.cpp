#include <thread>

#include "api/records/player_changes.h"
#include "app/game.h"
#include "engine/content/assets.h"
#include "engine/runtime/engine.h"
#include "engine/scene/installation.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "engine/text/format.h"
#include "engine/time/manual_time.h"
#include "engine/ui/canvas.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "frontend/social/inbox/notification_inbox_view_model.h"
#include "game/state/i_player_changes_service.h"
#include "support/compare.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

// Tells what the benchmark says.
struct Feed final : IPlayerChangesService {
  Observable<Shared<const PlayerChangeResponse>> PlayerChangeObservable() const override { return changes; }
  Observable<Unit> PrecacheLatestOffset() override { return Return(Unit()); }
  void StartPolling() override {}
  void StopPolling() override {}
  void Dispose() override {}

  Subject<Shared<const PlayerChangeResponse>> changes;
};

// In the menu, on a window so small that filling it hardly counts.
class OpenInbox {
 public:
  explicit OpenInbox(int count) {
    while (!scenes_.Find("GameMain") || scenes_.Find("GameInit")) RunFrame(1ms);
    Scene& menu = *scenes_.Find("GameMain");
    SceneObject& canvas = menu.Top().FindBelow<Canvas>()->Object();
    const auto original = engine_.Services().Resolve<Assets>()->Get<Template>("social/inbox");
    view_ = canvas.AddCopy(*original).GetComponent<NotificationInboxViewModel>();
    const auto inbox = menu.GetContainer().Resolve<INotificationsService>(NotificationInboxType::Player);
    bound_ = ViewModel::Bind(*view_, inbox->CreateNotificationInboxModel());
    while (view_->Model()->load_state == NotificationInboxModel::LoadingState::Loading) RunFrame(1ms);
    for (int i = 0; i < count; ++i) Push();
    RunFrame();
  }

  void ReceiveOne() {
    Push();
    RunFrame();
  }
  void DrawRows() {
    for (auto* const row : view_->Object().FindAllBelow<NotificationItemViewModel>()) row->SetModel(row->Model());
    RunFrame();
  }

 private:
  void Push() {
    const Json payload = Json::Parse(Format(
        R"({{"namespace":"players","notification":{{"notificationId":"{0}","createdAtOffset":{0},"metadata":)"
        R"({{"type":"orvik.casualclans.v1.InviteMemberRequest","clan":{{"clanId":"owls","name":"The Owls"}},)"
        R"("by":{{"displayName":"Bartholomew"}}}}}}}})",
        ++last_id_));
    feed_.changes.OnNext(std::make_shared<PlayerChangeResponse>(
        PlayerChangeResponse{.type = PlayerChangeType::NotificationCreated, .payload = payload}));
  }
  void RunFrame(std::chrono::milliseconds pause = {}) {
    time_->Advance(20ms);
    engine_.RunFrame();
    if (pause.count() > 0) std::this_thread::sleep_for(pause);
  }
  GameDefinition Game() {
    GameDefinition game = TamsicGame({.config_overrides = {{R"({"inAppMessages":{"isEnabled":false}})"}}});
    game.install = [this, install = game.install](Installation& installation) {
      install(installation);
      installation.Instance<IPlayerChangesService*>(&feed_);
    };
    return game;
  }

  const TemporaryFolder home_;
  Feed feed_;
  const Shared<ManualTime> time_ = std::make_shared<ManualTime>();
  Engine engine_{Game(), {.headless = true, .size = Vec2{27, 48}, .data_folder = home_.Path(), .time = time_}};
  const Scenes& scenes_ = *engine_.Services().Resolve<Scenes>();
  Ref<NotificationInboxViewModel> view_;
  int last_id_ = 0;
  Subscription bound_;
};

// Against drawing the entries in sight once.
void NotificationIntoOpenInbox(benchmark::State& state) {
  OpenInbox inbox(static_cast<int>(state.range()));
  Compare(
      state, [&] { inbox.ReceiveOne(); }, [&] { inbox.DrawRows(); }, [] {});
}
BENCHMARK(NotificationIntoOpenInbox)->Arg(500)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
