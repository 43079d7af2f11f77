/*
 * Fills the message dialog from its model, fetches the picture and passes the player's answer
 * back. OnStart wires the buttons once, while OnModelChanged writes the texts for each new model.
 * The picture is loaded only while the dialog is active: OnModelChanged leaves it out otherwise,
 * OnEnable makes up for it, and OnDisable drops it. A picture passes from the web request through
 * decoding on the workers to ShowPicture, and a failure on that way ends in HidePicture.
 */
#include "in_app_message_view_model.h"

#include <algorithm>

#include "engine/controls/button.h"
#include "engine/layout/layout_element.h"
#include "engine/net/http.h"
#include "engine/pictures/pixels.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/tasks/workers.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration picture_patience = 30s;
// In bytes, 8 << 20 is 8388608, or 8 MiB.
constexpr std::uint64_t largest_picture_file = 8 << 20;
constexpr Vec2 usual_shape = {2, 1};

// Scales by the tighter side, so the shape is kept and small pictures grow. With room for 900 by
// 1000, the shape 2 by 1 gets min(450, 500) = 450 and becomes 900 by 450.
Vec2 FitInto(Vec2 room, Vec2 size) {
  return size * std::min(room.x / size.x, room.y / size.y);
}

}  // namespace

void InAppMessageViewModel::Describe(Fields<InAppMessageViewModel>& fields) {
  using View = InAppMessageViewModel;
  fields("titleText", &View::title_text_)("buttonText", &View::button_text_)("subtitleText", &View::subtitle_text_);
  fields("messageText", &View::message_text_)("scrollView", &View::scroll_view_)("image", &View::image_);
  fields("imageLayoutElement", &View::image_layout_element_);
  fields("imageMaxWidth", &View::image_max_width_)("imageMaxHeight", &View::image_max_height_);
  fields("okButton", &View::ok_button_)("closeButton", &View::close_button_);
}

void InAppMessageViewModel::OnStart() {
  const auto forward = [this](const Ref<Button>& button, Delegate<> InAppMessageModel::*callback) {
    // The callback is a pointer to a member, so the press goes to the model of that moment and not
    // to the one there at the start.
    button->Clicked().Subscribe([this, callback] { Answer(callback); }).AddTo(Lifetime());
  };
  forward(ok_button_, &InAppMessageModel::on_ok_button_clicked);
  forward(close_button_, &InAppMessageModel::on_close_button_clicked);
}

void InAppMessageViewModel::Answer(Delegate<> InAppMessageModel::*callback) {
  const Shared<InAppMessageModel> model = Model();
  // The flag is set before the callback runs, so a press from within it does nothing. Without a
  // model the flag is left alone. The local pointer keeps the model alive even if the callback
  // replaces it.
  if (model && !std::exchange(has_answered_, true)) ((*model).*callback)();
}

void InAppMessageViewModel::OnModelChanged() {
  const InAppMessageModel& model = *Model();
  // A new message may be answered again.
  has_answered_ = false;
  message_text_->SetText(model.body);
  scroll_view_->SetActive(!model.body.empty());
  model.title.empty() ? title_text_->SetLocalisedText("INAPP_MESSAGE_TITLE")
                      : title_text_->SetUnlocalisedText(model.title);
  model.button_text.empty() ? button_text_->SetLocalisedText("ONWARDS") : button_text_->SetKeyOrText(model.button_text);
  if (!model.subtitle_text.empty()) subtitle_text_->SetKeyOrText(model.subtitle_text);
  subtitle_text_->Object().SetActive(!model.subtitle_text.empty());
  if (IsActiveAndEnabled()) LoadPicture();
}

void InAppMessageViewModel::LoadPicture() {
  HidePicture();
  // Without a new request to take its place, an earlier one has to be dropped here, or its picture
  // would turn up under the wrong message.
  if (!Model() || !image_ || !IsWebAddress(Model()->image_url)) return picture_.Clear();
  const auto decode = [this](const Shared<const HttpResponse>& response) {
    // The copy of the pointer keeps the bytes alive until a worker has decoded them.
    return workers_->Run([response] { return std::make_shared<Pixels>(DecodePng(response->body)); });
  };
  WebRequest request = {
      .address = Model()->image_url, .time_limit = picture_patience, .size_limit = largest_picture_file};
  // If it came later, the buttons would move away from under the finger.
  MakeRoomFor(usual_shape);
  picture_.SubscribeTo(
      http_->Send(std::move(request)) | FlatMap(decode),
      [this](const Shared<Pixels>& pixels) { ShowPicture(std::move(*pixels)); },
      [this](const std::exception_ptr&) { HidePicture(); });
}

void InAppMessageViewModel::MakeRoomFor(Vec2 size) {
  // The object becomes active while the image itself may still be disabled, which leaves an empty
  // space of the right size.
  image_layout_element_->SetPreferred(FitInto({image_max_width_, image_max_height_}, size));
  image_->Object().SetActive(true);
}

void InAppMessageViewModel::ShowPicture(Pixels pixels) {
  const auto texture = std::make_shared<Texture>(std::move(pixels));
  // The room was kept for a 2 by 1 picture; now the true size is known.
  MakeRoomFor(texture->Size());
  image_->SetSprite(std::make_shared<Sprite>(texture));
  image_->SetEnabled(true);
}

void InAppMessageViewModel::HidePicture() {
  image_->SetSprite(nullptr);
  image_->SetEnabled(false);
  image_->Object().SetActive(false);
}

void InAppMessageViewModel::OnDisable() {
  // The request goes first, since a picture that came after HidePicture would be shown again.
  picture_.Clear();
  HidePicture();
}

}  // namespace OrvikGames::Tamsic
