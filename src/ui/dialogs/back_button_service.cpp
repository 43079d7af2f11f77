/*
 * Keeps the handlers of the back key in order and gives a press to the last of them alone. With no
 * handler, or if that one answers ShowQuitOption, the player is asked whether to quit, and Ok
 * sends the game to the background. BackButtonProvider passes the key on in its late update.
 */
#include "back_button_service.h"

#include <algorithm>

#include "engine/device/lifecycle.h"
#include "engine/input/input.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

bool BackButtonService::AddBackButtonHandler(IBackButtonHandler& handler) {
  if (std::ranges::count(handlers_, &handler)) return false;
  // Those that cover all stay at the end, and any other goes in before the first of them: [menu,
  // overlay] with a new popup becomes [menu, popup, overlay].
  const auto place =
      handler.CoversAll() ? handlers_.end() : std::ranges::find_if(handlers_, &IBackButtonHandler::CoversAll);
  handlers_.insert(place, &handler);
  return true;
}

bool BackButtonService::RemoveBackButtonHandler(IBackButtonHandler& handler) {
  return std::erase(handlers_, &handler) > 0;
}

void BackButtonService::HandleBackPressed() {
  const bool is_free = handlers_.empty();
  if (is_free || handlers_.back()->HandleBackButtonPressed() == HandleBackButtonResult::ShowQuitOption) {
    AskWhetherToQuit();
  }
}

void BackButtonService::AskWhetherToQuit() {
  // No processor means that nobody could show the question, so it is skipped.
  if (!dialog_service_->HasAvailableProcessors()) return lifecycle_->GoToBackground();
  const Shared<IDialog> question = dialog_service_->ShowDialog(
      {.content_scene_name = ContentSceneNames::quit_confirmation, .blur_background = true, .fade_background = true});
  if (!question) return;  // it is being asked already
  question_.SubscribeTo(question->Result(), [this](DialogResult result) {
    if (result == DialogResult::Ok) lifecycle_->GoToBackground();
  });
}

void BackButtonService::Dispose() {
  handlers_.clear();
  question_.Dispose();
}

void BackButtonProvider::OnLateUpdate() {
  if (input_->WentDown(Key::Back)) back_button_service_->HandleBackPressed();
}

}  // namespace OrvikGames::Tamsic
