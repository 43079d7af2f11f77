#pragma once

#include <string>

#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"
#include "frontend/social/in_app_message_model.h"

namespace OrvikGames::Tamsic {

class Button;
class IHttpClient;
class Image;
class LayoutElement;
class LocalisedText;
class Text;
class Workers;
struct Pixels;

// The dialog for one message from the publisher. Its picture lies anywhere on the web; without one that can be shown,
// the dialog does without.
class InAppMessageViewModel final : public ViewModelOf<InAppMessageModel> {
 public:
  static void Describe(Fields<InAppMessageViewModel>& fields);

 private:
  void OnStart() override;
  void OnEnable() override { LoadPicture(); }
  void OnDisable() override;
  void OnModelChanged() override;
  // Only the first press counts: until the dialog is gone, it can be pressed again.
  void Answer(Delegate<> InAppMessageModel::*callback);

  void LoadPicture();
  void MakeRoomFor(Vec2 size);
  void ShowPicture(Pixels pixels);
  void HidePicture();

  Need<IHttpClient> http_{this};
  Need<Workers> workers_{this};

  Ref<LocalisedText> title_text_, button_text_, subtitle_text_;
  Ref<Text> message_text_;
  Ref<SceneObject> scroll_view_;
  Ref<Image> image_;
  Ref<LayoutElement> image_layout_element_;
  Ref<Button> ok_button_, close_button_;
  float image_max_width_ = 900, image_max_height_ = 1000;

  bool has_answered_ = false;
  SubscriptionSlot picture_;
};

}  // namespace OrvikGames::Tamsic
