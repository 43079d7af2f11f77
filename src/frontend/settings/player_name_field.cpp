/*
 * Ties an input field to the player's name: the stored name flows into the field, and what the
 * player has written flows out through SendNames(), Send() and, on failure, Refuse(). Names are
 * trimmed, empty ones are replaced by the stored name, and the rest are sent one at a time.
 */
#include "player_name_field.h"

#include "engine/controls/input_field.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/text/split.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "frontend/settings/i_game_options_ui_service.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void PlayerNameField::Declare(ComponentRules& rules) {
  rules.Needs<InputField>();
}

// Another dialog may have covered it for a while.
void PlayerNameField::OnEnable() {
  const Shared<IDialog> dialog = DialogContentRoot::DialogFor(Object());
  // Still the same dialog, so the field was only covered, and what is written in it stays, even a
  // refused name. In another dialog the stored name takes its place.
  if (dialog_.lock() == dialog) return;
  dialog_ = dialog;
  Ref(Object().GetComponent<InputField>())->SetTextSilently(StoredName());
}

void PlayerNameField::OnStart() {
  const Ref<InputField> field = Object().GetComponent<InputField>();
  const auto has_profile = [](InitFlags flags) { return HasAll(flags, InitFlags::ServerProfile); };
  (repository_->InitState() | Map(has_profile) | Distinct())
      .Subscribe([field](bool is_there) { field->SetInteractable(is_there); })
      .AddTo(Lifetime());
  options_->PlayerNameLength().Subscribe([field](int length) { field->SetCharacterLimit(length); }).AddTo(Lifetime());
  options_->PlayerName().Subscribe([field](const std::string& name) { field->SetText(name); }).AddTo(Lifetime());
  SendNames();
}

// One after the other, so that the last one stays.
void PlayerNameField::SendNames() {
  const Ref<InputField> field = Object().GetComponent<InputField>();
  const auto name_in = [this, field](const std::string& text) {
    std::string name(Trim(text));
    if (name.empty()) field->SetTextSilently(StoredName());  // He still has one.
    return name;
  };
  (field->Ended() | Do([this] { audio_->TriggerEvent("ui_button_click"); }) | Map(name_in) |
   Filter([](const std::string& name) { return !name.empty(); }) |
   ConcatMap([this](const std::string& name) { return Send(name); }))
      .Subscribe()
      .AddTo(Lifetime());
}

Observable<Unit> PlayerNameField::Send(const std::string& name) {
  // The comparison has to wait until this name's turn. If "Ann" is stored and the player enters
  // "Bob" and quickly "Ann" again, an early test would find "Ann" unchanged and drop it, and "Bob"
  // would stay. Tested late, "Ann" differs from the stored "Bob" and is sent.
  return Defer([this, name] {
    if (name == StoredName()) return Empty<Unit>();
    // A failure is caught here, inside the single request. If it reached the stream in
    // SendNames(), that would end, and no later name would be sent.
    return options_->SetPlayerName(name) | UseLoadingCounter(Object()) |
           Catch([this](const std::exception_ptr& error) { return Refuse(error); });
  });
}

// Once he has read why, the player goes on writing.
Observable<Unit> PlayerNameField::Refuse(const std::exception_ptr& error) {
  const auto correct = [this](Unit) {
    // The player may have closed the dialog while the error was on show; then there is no field to
    // go back to.
    if (DialogContentRoot::DialogFor(Object())) Ref(Object().GetComponent<InputField>())->Select();
  };
  return errors_->ReportException(error) | Do(correct);
}

std::string PlayerNameField::StoredName() const {
  return PresentValue(options_->PlayerName()).value_or("");
}

}  // namespace OrvikGames::Tamsic
