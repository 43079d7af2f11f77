/*
 * Fills the error window and offers a way out of it. ErrorViewModel listens to the generic
 * handler's current error: a value opens the window and goes through UpdateUI, and an empty one
 * hides it. Dismissing does not close the window here but tells the handler, whose next value then
 * does. Two small components serve the restart and update buttons, which UpdateUI shows by the
 * error's code.
 */
#include "error_view_model.h"

#include <algorithm>

#include "engine/animation/animation.h"
#include "engine/controls/button.h"
#include "engine/device/link_opener.h"
#include "engine/reactive/reactive.h"
#include "engine/runtime/engine.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/text.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/i_platform_store_service.h"
#include "foundation/helpers/object_helpers.h"
#include "foundation/texts/localised_text.h"
#include "ui/errors/error_code_mapping.h"

namespace OrvikGames::Tamsic {
namespace {

// For so long the shade stays when the window has gone. The second press of a double tap would otherwise reach what
// lies beneath, which may have a price.
constexpr auto double_tap = 250ms;

struct NewsConfiguration {
  std::string url;

  static void Describe(Fields<NewsConfiguration>& fields) { fields("url", &NewsConfiguration::url); }
};

}  // namespace

void ErrorViewModel::Describe(Fields<ErrorViewModel>& fields) {
  using View = ErrorViewModel;
  fields("window", &View::window_)("titleLabel", &View::title_label_)("errorDescLabel", &View::error_desc_label_);
  fields("sign", &View::sign_)("maxTextHeight", &View::max_text_height_);
  fields("instanceIdPanel", &View::instance_id_panel_)("instanceIdLabel", &View::instance_id_label_);
  fields("updateAppObject", &View::update_app_object_)("restartAppObject", &View::restart_app_object_);
  fields("dismissButton", &View::dismiss_button_)("openBlogButton", &View::open_blog_button_);
}

void ErrorViewModel::OnStart() {
  // The height that the label has in the scene becomes the lower bound in FitText. It is read
  // before the subscription below, because an error that arrives at once already needs it.
  min_text_height_ = error_desc_label_->Object().GetRect().size.y;
  const auto show = [this](const std::optional<ErrorDisplay>& error) {
    shown_ = error;
    SetActive(window_, error.has_value());
    if (error) UpdateUI(*error);
  };
  error_handler_->CurrentError().Subscribe(show).AddTo(Lifetime());
  dismiss_button_->Clicked().Subscribe([this] { Dismiss(); }).AddTo(Lifetime());
  open_blog_button_->Clicked().Subscribe([this] { OpenBlog(); }).AddTo(Lifetime());
}

void ErrorViewModel::UpdateUI(const ErrorDisplay& display) {
  // Without a table the row is a default one, whose empty title leads to the default title below.
  const ErrorInfo row = error_code_mapping_ ? error_code_mapping_->GetErrorInfoForErrorCode(display.code) : ErrorInfo();
  const std::string title = row.title.empty() ? "ERROR_TITLE_DEFAULT" : row.title;
  const std::string description =
      error_code_mapping_ ? error_code_mapping_->DescriptionOf(display) : display.description;
  title_label_->SetKeyOrText(title);
  error_desc_label_->SetKeyOrText(description);
  // Without a table nothing tells a fault from a mere refusal, so the sign is shown.
  sign_->SetActive(!error_code_mapping_ || row.is_fault);
  FitText();

  const std::string instance = display.instance.value_or("");
  instance_id_panel_->SetActive(!instance.empty());
  instance_id_label_->SetUnlocalisedText(instance);

  const bool needs_update = display.code == "client_version_error";
  const bool needs_restart = display.code == "invalid-account-version";
  update_app_object_->SetActive(needs_update);
  restart_app_object_->SetActive(needs_restart);
  SetActive(open_blog_button_, display.code == "server-maintenance");
  // A client that must be updated or restarted cannot go on, so the window stays until the player
  // takes that way out.
  dismiss_button_->SetInteractable(!needs_update && !needs_restart);
}

// A server may write more than the screen has room for.
void ErrorViewModel::FitText() {
  const Text& text = error_desc_label_->TextComponent();
  const float width = text.Object().GetRect().size.x;
  const float needed = text.HeightOf(text.GetText(), width);
  // With bounds of 100 and 300, a text that needs 40 gets 100 and one that needs 450 gets 300.
  // std::clamp requires that the lower bound is not above the upper one, so maxTextHeight must be
  // at least the label's height in the scene.
  text.Object().SetSize({width, std::clamp(needed, min_text_height_, max_text_height_)});
}

void ErrorViewModel::Dismiss() {
  // While an error is still coming up, a tap was meant for the one before.
  if (!shown_ || (has_dismissed_ && window_->IsPlaying())) return;
  // Set once and not reset. The first error can thus be dismissed while its window is still
  // animating, as there was none before it that the tap could have meant.
  has_dismissed_ = true;
  // Passes a copy, because dismissing may bring the next value to the subscription in OnStart,
  // which overwrites shown_ while the handler still works with its argument.
  error_handler_->DismissError(ErrorDisplay(*shown_), double_tap);
}

void ErrorViewModel::OpenBlog() {
  // First() below takes a single configuration, so a later change of it does not open the page
  // again.
  const auto open = [this](const NewsConfiguration& news) { links_->Open(news.url); };
  (config_->GetConfig<NewsConfiguration>("/news") | First()).Subscribe(open).AddTo(Lifetime());
}

void GameRestartButtonHandler::OnStart() {
  Button* const button = Object().GetComponent<Button>();
  if (button) button->Clicked().Subscribe([this] { engine_->RequestRestart(); }).AddTo(Lifetime());
}

void GameUpdateButtonHandler::Describe(Fields<GameUpdateButtonHandler>& fields) {
  fields("addressText", &GameUpdateButtonHandler::address_text_);
}

void GameUpdateButtonHandler::OnStart() {
  const std::string address = platform_store_->MarketplaceUrl();
  // The prefix also matches https. For another kind of address, or an empty one, the text is
  // hidden, while the button can still open whatever is not empty.
  address_text_->Object().SetActive(address.starts_with("http"));
  address_text_->SetUnlocalisedText(address);
  Button* const button = Object().GetComponent<Button>();
  if (button) button->Clicked().Subscribe([this] { UpdateAppButtonClicked(); }).AddTo(Lifetime());
}

void GameUpdateButtonHandler::UpdateAppButtonClicked() {
  // Asked for again at each press rather than kept from OnStart.
  const std::string address = platform_store_->MarketplaceUrl();
  if (!address.empty()) links_->Open(address);
}

}  // namespace OrvikGames::Tamsic
