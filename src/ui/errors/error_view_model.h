#pragma once

#include <optional>

#include "engine/container/named.h"
#include "engine/scene/component_type.h"
#include "foundation/requests/i_error_handler.h"

namespace OrvikGames::Tamsic {

class Animation;
class Button;
class Engine;
class IConfigService;
class IPlatformStoreService;
class LinkOpener;
class LocalisedText;
struct ErrorCodeMapping;

// Shows the error of the generic handler, with the way out that its code allows.
class ErrorViewModel final : public Component {
 public:
  static void Describe(Fields<ErrorViewModel>& fields);

 private:
  void OnStart() override;
  void UpdateUI(const ErrorDisplay& display);
  void FitText();
  void Dismiss();
  void OpenBlog();

  Need<IErrorHandler, ErrorHandlerType::Generic> error_handler_{this};
  OptionalNeed<const ErrorCodeMapping> error_code_mapping_{this};
  Need<IConfigService> config_{this};
  Need<const LinkOpener> links_{this};

  // Hidden between two errors, so that the player sees the second one arrive, however alike they are.
  Ref<Animation> window_;
  Ref<LocalisedText> title_label_, error_desc_label_, instance_id_label_;
  // Alarms the player.
  Ref<SceneObject> sign_;
  Ref<SceneObject> instance_id_panel_, update_app_object_, restart_app_object_;
  Ref<Button> dismiss_button_, open_blog_button_;

  float min_text_height_ = 0, max_text_height_ = 0;

  std::optional<ErrorDisplay> shown_;
  bool has_dismissed_ = false;
};

// Makes the button beside it start the game anew.
class GameRestartButtonHandler final : public Component {
 private:
  void OnStart() override;

  Need<Engine> engine_{this};
};

// Makes the button beside it lead to the game's page in the store. One on the web can also be typed, where there is no
// browser.
class GameUpdateButtonHandler final : public Component {
 public:
  static void Describe(Fields<GameUpdateButtonHandler>& fields);

 private:
  void OnStart() override;
  void UpdateAppButtonClicked();

  Need<IPlatformStoreService> platform_store_{this};
  Need<const LinkOpener> links_{this};
  Ref<LocalisedText> address_text_;
};

}  // namespace OrvikGames::Tamsic
