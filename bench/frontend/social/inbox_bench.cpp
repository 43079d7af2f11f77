/*
 * Measures how one more notification gets into an open inbox that already holds many, against
 * drawing the rows in sight. A feed in place of the network tells the menu of each change, and the
 * next is told once the feed has been asked again. After each round the new entry is withdrawn, so
 * the inbox keeps its length.
 */
#include "engine/content/assets.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"
#include "engine/text/format.h"
#include "engine/ui/canvas.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "frontend/social/inbox/notification_inbox_view_model.h"
#include "support/compare.h"
#include "support/small_menu.h"
#include "support/told_changes.h"

namespace OrvikGames::Tamsic {
namespace {

class OpenInbox {
 public:
  explicit OpenInbox(int count) {
    SceneObject& canvas = menu_.Menu().Top().FindBelow<Canvas>()->Object();
    const auto original = menu_.Services().Resolve<Assets>()->Get<Template>("social/inbox");
    view_ = canvas.AddCopy(*original).GetComponent<NotificationInboxViewModel>();
    const auto inbox = menu_.Services().Resolve<INotificationsService>(NotificationInboxType::Player);
    bound_ = ViewModel::Bind(*view_, inbox->CreateNotificationInboxModel());
    // The inbox must have loaded before the first entry is pushed.
    menu_.RunUntil([this] { return view_->Model()->load_state != NotificationInboxModel::LoadingState::Loading; });
    for (int i = 0; i < count; ++i) {
      AwaitFeed();
      Push();
    }
    menu_.RunFrame();
  }

  void ReceiveOne() {
    Push();
    menu_.RunFrame();
  }
  void WithdrawIt() {
    // The entry withdrawn is the last one pushed, whose id is still in last_id_. With 500 entries,
    // 501 comes and goes, then 502. The second wait leaves the feed asked, since ReceiveOne pushes
    // without waiting.
    AwaitFeed();
    Tell(PlayerChangeType::NotificationDeleted);
    AwaitFeed();
  }
  void DrawRows() {
    for (auto* const row : view_->Object().FindAllBelow<NotificationItemViewModel>()) row->SetModel(row->Model());
    menu_.RunFrame();
  }

 private:
  void AwaitFeed() {
    menu_.RunFrame();
    menu_.RunUntil([this] { return feed_->IsAsked(); });
  }
  void Push() {
    ++last_id_;
    Tell(PlayerChangeType::NotificationCreated);
  }
  void Tell(PlayerChangeType type) {
    // Doubled braces are single ones after formatting. The id goes in twice, so entry 7 also has
    // the offset 7 and later entries have higher ones.
    constexpr char invitation[] =
        R"({{"namespace":"players","notification":{{"notificationId":"{0}","createdAtOffset":{0},"metadata":)"
        R"({{"type":"orvik.casualclans.v1.InviteMemberRequest","clan":{{"clanId":"owls","name":"The Owls"}},)"
        R"("by":{{"displayName":"Bartholomew"}}}}}}}})";
    feed_->Tell(type, Format(invitation, last_id_));
  }

  // One object stands for both types, so what is told to feed_ reaches the menu through its HTTP
  // client.
  SmallMenu menu_{[](Installation& game) { game.Single<ToldChanges>().As<ToldChanges, IHttpClient>(); }};
  const Shared<ToldChanges> feed_ = menu_.Services().Resolve<ToldChanges>();
  Ref<NotificationInboxViewModel> view_;
  int last_id_ = 0;
  // Declared last and so destroyed first, while the view and the menu still exist.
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
