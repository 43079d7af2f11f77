/*
 * Fetches the messages for the player from the local server, opens them as dialogs and checks
 * their layout, scrolling and buttons. Fetch gets the next message, and FetchAll reports each as
 * displayed to receive the one after it. Open shows a message without waiting for its picture, so
 * tests that need the picture call AwaitPicture afterwards.
 */
#include "engine/controls/scroll_view.h"
#include "engine/reactive/reactive.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "frontend/social/i_message_service.h"
#include "frontend/social/in_app_message_model.h"
#include "ui/dialogs/dialog_content_root.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

class MessagesTest : public GameTest {
 protected:
  std::vector<InAppMessage> Fetch() {
    IMessageService& service = client_->Get<IMessageService>();
    // The subscription yields what was published before, so the answer to this request is the
    // second value. It may be an empty list, which callers must expect.
    const Recording published(service.Messages());
    service.GetMessages("frontend");
    client_->StepUntil([&] { return published.values.size() > 1; });
    return published.values.back();
  }
  // The server sends the next one when the last has been seen.
  std::vector<InAppMessage> FetchAll() {
    std::vector<InAppMessage> all;
    for (auto next = Fetch(); !next.empty(); next = Fetch()) {
      all.push_back(next.front());
      const Recording noted(
          client_->Get<IMessageService>().SendMessageFeedback(next.front(), MessageFeedbackType::Displayed));
      // The feedback has to be finished before the next Fetch, because the server moves on only
      // when it knows that the message was seen.
      client_->StepUntil([&] { return noted.HasEnded(); });
    }
    return all;
  }

  Shared<IDialog> Open(const InAppMessage& message) {
    const auto model = std::make_shared<InAppMessageModel>(message);
    const Shared<IDialog> dialog = client_->Get<IDialogService>().ShowDialog(
        {.content_scene_name = "InAppMessage", .focus = ShowsModel(model), .show_background_image = true});
    client_->Step(10, 100ms);
    return dialog;
  }
  void AwaitPicture() {
    client_->StepUntil([&] { return client_->IsShown("InAppMessage/image"); });
    client_->Step(3);
  }

  void ExpectRoom(const std::string& picture) {
    client_->Step(5);
    client_->Screenshot(Format("messages/{0}.png", picture));
    // A text that has shrunk to its least size counts as cramped, even if it still fits. Empty
    // texts are exempt, as they need no room.
    for (const Text* const text : client_->Find("InAppMessage").FindAllBelow<Text>()) {
      EXPECT_TRUE(text->GetText().empty() || text->Block().type_size > text->LeastSize()) << picture;
    }
    const SceneObject &frame = client_->Find("InAppMessage/dialogEdge"), &screen = client_->Find("dialogHost");
    EXPECT_LT(frame.GetRect().size.y, screen.GetRect().size.y) << picture;
  }
};

// Pictures of all of them are left in messages/ beside the test's program.
TEST_F(MessagesTest, PicturesAndTextsOfAnyLengthHaveRoomInEveryWindow) {
  for (const char* language : {"English", "German"}) {
    // The client has to be gone before its files are deleted. The emptied folder lets the second
    // language start from the same state as the first.
    client_.reset();
    for (const auto& entry : std::filesystem::directory_iterator(home_.Path())) std::filesystem::remove_all(entry);
    LaunchIntoMenu();
    client_->SetLanguage(language);
    std::vector<InAppMessage> messages = FetchAll();
    InAppMessage& longest = messages.emplace_back(messages.at(0));
    longest.content->headline = "The Vharn have landed on the coast, and the harvest burns";
    // The body doubles in each round, so after four rounds it holds 16 copies with 15 blank lines
    // between them.
    for (int i = 0; i < 4; ++i) longest.content->body += "\n\n" + longest.content->body;
    for (const InAppMessage& message : messages) {
      const Shared<IDialog> dialog = Open(message);
      if (!message.content->image.empty()) AwaitPicture();
      for (const Vec2 size : {Vec2{540, 960}, Vec2{486, 1080}, Vec2{810, 1080}, Vec2{960, 540}}) {
        client_->SetWindowSize(size);
        // The index keeps the names apart: the lengthened message is a copy of the first and
        // shares its delivery id.
        ExpectRoom(Format("{0}-{1}-{2}-{3}", &message - messages.data(), message.delivery_id, language, size.x));
      }
      client_->Back();
      client_->Step(10, 100ms);
      // Leaving by the back key must count as Abort and give exactly one result.
      EXPECT_EQ(Recording(dialog->Result()).values, std::vector{DialogResult::Abort});
    }
  }
}

// Whoever is about to press one button would hit another.
TEST_F(MessagesTest, ASlowPictureMovesNoButton) {
  LaunchIntoMenu();
  const InAppMessage message = Fetch().at(0);
  // Holds the picture back so that the button can be measured without it, and after Dispose with
  // it.
  Subscription slowness = SwitchOn({.kind = Fault::Slow, .path = "NewsImage", .delay = 1h});
  Open(message);
  const Vec2 place = client_->PlaceOf("InAppMessage/closeButton");
  slowness.Dispose();
  AwaitPicture();
  EXPECT_EQ(client_->PlaceOf("InAppMessage/closeButton"), place);
}

TEST_F(MessagesTest, EachBeginsAtItsTop) {
  LaunchIntoMenu();
  // Made by hand, without a picture, and long enough to scroll.
  InAppMessage message = {.content = InAppMessageContent{}};
  for (int i = 0; i < 40; ++i) message.content->body += "The Vharn have landed.\n\n";
  for (const char* const headline : {"First", "Second"}) {
    message.content->headline = headline;
    Open(message);
    const auto& text = *Ref<ScrollView>(client_->Find("InAppMessage/scrollView").GetComponent<ScrollView>());
    EXPECT_EQ(text.ContentPosition(), Vec2()) << headline;
    // Leaves the first message scrolled down when it is closed, so the second one would show it if
    // the position were carried over.
    client_->Drag("InAppMessage/scrollView", {0, 100});
    client_->StepFor(1s);
    EXPECT_GT(text.ContentPosition().y, 0);
    client_->Back();
    client_->Step(10, 100ms);
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
