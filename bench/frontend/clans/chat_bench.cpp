#include "api/records/clan_chat.h"
#include "engine/content/assets.h"
#include "engine/net/http_client.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/template.h"
#include "engine/text/format.h"
#include "engine/ui/canvas.h"
#include "frontend/clans/chat/clan_chat_view_model.h"
#include "frontend/clans/chat/clan_message_view_model.h"
#include "frontend/clans/chat/i_clan_chat_service.h"
#include "support/compare.h"
#include "support/small_menu.h"

namespace OrvikGames::Tamsic {
namespace {

// Each message is a second older than the one before, and has that as its id.
ClanMessage MessageOf(int age) {
  const std::string text = Format("Number {0}. We meet at the gate when the lanterns are lit.", age);
  return {.message_id = ToText(age),
          .contents = {.member = GetNamePlateResponse{.id = "quill", .display_name = "Quill"},
                       .member_id = "quill",
                       .message = ToText(ToJson(TextMessage{.message = text}))},
          .created_at_offset = age * -1000.0};
}

// The real network, but for a chat without an end, in which somebody has written each time that it is asked.
class EndlessChat final : public IHttpClient {
 public:
  Observable<Shared<const HttpResponse>> Send(WebRequest request) override {
    if (!request.address.ends_with("/list-messages")) return client_.Send(std::move(request));
    const auto asked = FromJsonText<ListMessagesRequest>(request.body);
    ListMessagesResponse page;
    const int age = asked.message_id.empty() ? 0 : FromJsonText<int>(asked.message_id);
    if (asked.direction == ClanChatSearchDirection::Forward) {
      page.messages = {MessageOf(age - 1)};
    } else {
      for (int i = 1; i <= asked.limit; ++i) page.messages.push_back(MessageOf(age + i));
    }
    return Return<Shared<const HttpResponse>>(
        std::make_shared<HttpResponse>(HttpResponse{200, {}, ToText(ToJson(page))}));
  }

 private:
  HttpClient client_;
};

class OpenChat {
 public:
  explicit OpenChat(int count) {
    SceneObject& canvas = menu_.Menu().Top().FindBelow<Canvas>()->Object();
    view_ = canvas.AddCopy(*menu_.Services().Resolve<Assets>()->Get<Template>("clans/chat"))
                .GetComponent<ClanChatViewModel>();
    bound_ = ViewModel::Bind(*view_, menu_.Services().Resolve<IClanChatService>()->CreateClanChatModel());
    menu_.RunUntil([&] {
      view_->Model()->on_end_reached();
      return std::ssize(view_->Model()->messages) >= count;
    });
  }

  void ReceiveOne() {
    poll_ = menu_.Services()
                .Resolve<IClanChatService>()
                ->FetchMessages(/*skip_queue=*/true, /*refresh_existing=*/false)
                .Subscribe();
    menu_.RunFrame();
  }
  void DrawRows() {
    for (auto* const row : view_->Object().FindAllBelow<ClanMessageViewModel>()) row->SetModel(row->Model());
    menu_.RunFrame();
  }

 private:
  SmallMenu menu_{[](Installation& game) { game.Single<EndlessChat>().As<IHttpClient>(); }};
  Ref<ClanChatViewModel> view_;
  Subscription bound_, poll_;
};

// Against drawing the messages in sight once.
void MessageIntoLongChat(benchmark::State& state) {
  OpenChat chat(static_cast<int>(state.range()));
  // The request for it and its place in the list are part of it, and take less than a frame together.
  Compare(
      state, [&] { chat.ReceiveOne(); }, [&] { chat.DrawRows(); }, [] {}, {.aim = 4});
}
BENCHMARK(MessageIntoLongChat)->Arg(5000)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace OrvikGames::Tamsic
