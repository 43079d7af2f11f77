#include <thread>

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
#include "support/compare.h"
#include "support/fake_player_changes.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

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
  void WithdrawIt() {
    Tell(PlayerChangeType::NotificationDeleted);
    RunFrame();
  }
  void DrawRows() {
    for (auto* const row : view_->Object().FindAllBelow<NotificationItemViewModel>()) row->SetModel(row->Model());
    RunFrame();
  }

 private:
  void Push() {
    ++last_id_;
    Tell(PlayerChangeType::NotificationCreated);
  }
  void Tell(PlayerChangeType type) {
    constexpr char invitation[] =
        R"({{"namespace":"players","notification":{{"notificationId":"{0}","createdAtOffset":{0},"metadata":)"
        R"({{"type":"orvik.casualclans.v1.InviteMemberRequest","clan":{{"clanId":"owls","name":"The Owls"}},)"
        R"("by":{{"displayName":"Bartholomew"}}}}}}}})";
    feed_.Push(type, Format(invitation, last_id_));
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
  FakePlayerChanges feed_;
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
      state, [&] { inbox.ReceiveOne(); }, [&] { inbox.DrawRows(); }, [&] { inbox.WithdrawIt(); });
}
BENCHMARK(NotificationIntoOpenInbox)->Arg(500)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
