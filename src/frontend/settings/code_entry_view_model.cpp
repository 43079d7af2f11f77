/*
 * Sends a code that the player types to the backend and, once it is taken, waits on the
 * repository's AwaitPlayerProfile(). The button's click and the field's submit both lead to
 * Redeem(), which hands the whole chain to the button as one request.
 */
#include "code_entry_view_model.h"

#include "api/i_items_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/items.h"
#include "engine/controls/input_field.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/text/split.h"
#include "foundation/requests/request_operators.h"
#include "game/state/game_state_repository.h"
#include "ui/popups/request_button.h"

namespace OrvikGames::Tamsic {

void CodeEntryViewModel::Describe(Fields<CodeEntryViewModel>& fields) {
  using View = CodeEntryViewModel;
  fields("codeInputField", &View::code_input_field_)("onwardsButton", &View::onwards_button_);
}

// Each time it is enabled the field starts empty, so that no earlier code is left in it.
void CodeEntryViewModel::OnEnable() {
  code_input_field_->SetText("");
  code_input_field_->Select();
}

void CodeEntryViewModel::OnStart() {
  onwards_button_->Clicked().Subscribe([this] { Redeem(); }).AddTo(Lifetime());
  // The keyboard of a phone may cover the button.
  code_input_field_->Submitted().Subscribe([this] { Redeem(); }).AddTo(Lifetime());
}

void CodeEntryViewModel::Redeem() {
  const std::string code(Trim(code_input_field_->GetText()));
  // The text is trimmed before this test, so a few spaces count as nothing: no request goes out,
  // and the field is selected again.
  if (code.empty()) return code_input_field_->Select();
  const auto show_award = [this](Unit) { return repository_->AwaitPlayerProfile(); };
  onwards_button_->Send((tamsic_api_->Items().Redeem({code}) | FlatMap(show_award)) | UseLoadingCounter(Object()) |
                            UseErrorService(Object()),
                        DialogResult::Abort);
}

}  // namespace OrvikGames::Tamsic
