/*
 * Shows in-app messages in a small layout written for the test and checks their texts, their
 * picture and their buttons. Pictures are asked for through http_, so a test can see whether a
 * request went out and answer it with a file of its own. The view starts inactive, and Open gives
 * it a model before it is switched on.
 */
#include "engine/layout/layout_element.h"
#include "engine/pictures/pixels.h"
#include "engine/ui/image.h"
#include "foundation/install.h"
#include "frontend/social/in_app_message_view_model.h"
#include "support/fake_http.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char address[] = "https://pictures.example/a.png";

class InAppMessageTest : public StageTest {
 protected:
  InAppMessageTest() {
    install_ = [](Installation& game) {
      InstallFoundation(game);
      game.Components<InAppMessageViewModel>();
    };
    Write("content.xml", R"(
        <object name="view" active="false">
          <InAppMessageViewModel imageLayoutElement="image"/>
          <label name="titleText"/><label name="subtitleText"/>
          <object name="scrollView"><label name="messageText"/></object>
          <image name="image"><LayoutElement/></image>
          <button name="okButton"/><button name="closeButton" y="300"/>
        </object>)");
    Show("");
    // The client is bound before the view is added below the canvas, so the view model finds this
    // one when it looks for a client.
    bound_ = Object("canvas").GetContainer().Bind<IHttpClient>(&http_);
    Object("canvas").AddCopy(*Get<Assets>().Get<Template>("content"));
  }
  void TearDown() override {
    // Goes backwards through the setup: the view is destroyed while its client is still bound,
    // then the binding ends, and the stage comes last.
    Object("view").Destroy();
    bound_.Dispose();
    StageTest::TearDown();
  }

  // As a dialog does: the model comes first.
  Shared<InAppMessageModel> Open(const InAppMessage& message) {
    const auto model = std::make_shared<InAppMessageModel>(message);
    // Switching the view off first makes each call a new opening, also when a message is already
    // showing.
    Object("view").SetActive(false);
    The<InAppMessageViewModel>("view").SetModel(model);
    Object("view").SetActive(true);
    Client().Step();
    return model;
  }
  void OpenWithPicture(const std::string& image) { Open({.content = InAppMessageContent{.image = image}}); }
  void Receive(const std::string& file) {
    http_.sent.back().Answer(file);
    // Lets steps and time pass, so that a picture which should stay hidden is not checked too
    // early.
    Client().Step(2);
    Client().StepFor(100ms);
  }

  FakeHttp http_;
  Subscription bound_;
};

TEST_F(InAppMessageTest, WhatAMessageLeavesOutHasASubstituteOrIsHidden) {
  Open({});
  EXPECT_EQ(Client().TextOf("titleText"), "A message for you");
  EXPECT_EQ(Client().TextOf("okButton"), "Onwards");
  // With no content the title and the button fall back to set texts, while the other parts
  // disappear.
  for (const char* hidden : {"scrollView", "subtitleText", "image"}) EXPECT_FALSE(Client().IsShown(hidden)) << hidden;

  Open({.content = InAppMessageContent{
            .headline = "ONWARDS", .body = "<b>War</b>", .button = {{"INAPP_MESSAGE_CLOSE"}}, .subtitle = "Soon"}});
  // The text of the button is looked up as a key and becomes "Close", but the headline is shown as
  // it was sent.
  EXPECT_EQ(Client().TextOf("titleText"), "ONWARDS") << "a headline is no key";
  EXPECT_EQ(Client().TextOf("messageText"), "<b>War</b>");
  EXPECT_EQ(Client().TextOf("okButton"), "Close");
  EXPECT_EQ(Client().TextOf("subtitleText"), "Soon");
}

TEST_F(InAppMessageTest, APictureOfAnyShapeFitsItsRoom) {
  // The room is 900 by 1000, and a picture grows until one side fills it. 180 by 90 grows five
  // times to the full width, 50 by 100 ten times to the full height, and 90 by 300 ends at 300 by
  // 1000.
  const std::pair<Vec2, Vec2> sizes[] = {{{180, 90}, {900, 450}}, {{50, 100}, {500, 1000}}, {{90, 300}, {300, 1000}}};
  for (const auto& [size, shown] : sizes) {
    OpenWithPicture(address);
    Receive(EncodePng(Pixels(static_cast<int>(size.x), static_cast<int>(size.y))));
    Client().StepUntil([&] { return Client().IsShown("image"); });
    const LayoutElement& element = The<LayoutElement>("image");
    EXPECT_EQ(element.SizesAlong(Axis::Horizontal).preferred, shown.x);
    EXPECT_EQ(element.SizesAlong(Axis::Vertical).preferred, shown.y);
  }
}

TEST_F(InAppMessageTest, WhatIsNoPictureOnTheWebIsNotShown) {
  for (const char* elsewhere : {"/etc/passwd", "file:///etc/passwd", "jar:a", "a.png", ""}) OpenWithPicture(elsewhere);
  // None of these addresses may lead to a request, so they have to be sorted out before anything
  // is sent.
  EXPECT_TRUE(http_.sent.empty());

  OpenWithPicture(address);
  EXPECT_GT(http_.sent.back().request.time_limit, 0s);
  // The answer arrives but is no picture, so the image must stay hidden.
  Receive("<html>Not here</html>");
  EXPECT_FALSE(Client().IsShown("image"));
  OpenWithPicture(address);
  Object("view").SetActive(false);
  // Hiding the view gives up the request that is still under way.
  EXPECT_FALSE(http_.sent.back().IsAwaited());
}

TEST_F(InAppMessageTest, OnlyTheFirstAnswerCounts) {
  const auto model = Open({});
  std::string answers;
  // The handlers are set after the view has opened, so it has to look them up in the model when a
  // button is pressed.
  model->on_ok_button_clicked = [&] { answers += "ok "; };
  model->on_close_button_clicked = [&] { answers += "close "; };
  for (const char* button : {"closeButton", "okButton", "closeButton"}) Client().Click(button);
  // The first press settles the answer, and neither another button nor the same one again adds to
  // it.
  EXPECT_EQ(answers, "close ");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
