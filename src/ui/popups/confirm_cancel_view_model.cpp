/*
 * Fills the texts and buttons of a confirm-or-cancel dialog from its model, and answers a press of
 * the confirm button. A new model sets the texts, which buttons are seen and the confirm button's
 * colour. The press is subscribed to once, at the start, and reads the model only when it comes,
 * so it acts on the current one. The closing is left to RequestButton.
 */
#include "confirm_cancel_view_model.h"

#include <algorithm>

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "ui/popups/request_button.h"

namespace OrvikGames::Tamsic {
namespace {

// Pairs texts and values by index and stops at the shorter list: with three texts and two values,
// the third text keeps what it showed before.
template <class Value, class Show>
void ShowEach(const std::vector<Ref<LocalisedText>>& texts, const std::vector<Value>& values, Show show) {
  for (std::size_t i = 0; i < std::min(texts.size(), values.size()); ++i) show(*texts[i], values[i]);
}

}  // namespace

void ConfirmCancelViewModel::Describe(Fields<ConfirmCancelViewModel>& fields) {
  using View = ConfirmCancelViewModel;
  fields("localisedTexts", &View::localised_texts_)("unlocalisedTexts", &View::unlocalised_texts_);
  fields("localisedParams", &View::localised_params_);
  fields("confirmButton", &View::confirm_button_)("cancelButton", &View::cancel_button_);
  fields("confirmButtonImage", &View::confirm_button_image_);
  fields("yellowButton", &View::yellow_button_)("redButton", &View::red_button_);
}

void ConfirmCancelViewModel::OnStart() {
  confirm_button_->Clicked().Subscribe([this] { Confirm(); }).AddTo(Lifetime());
}

void ConfirmCancelViewModel::OnModelChanged() {
  ShowTexts();
  // Both flags are false by default, so a model has to ask for each button that it wants seen.
  confirm_button_->Object().SetActive(Model()->show_confirm_button);
  cancel_button_->Object().SetActive(Model()->show_cancel_button);
  confirm_button_image_->SetColour(Model()->show_confirm_button_as_red ? red_button_ : yellow_button_);
}

void ConfirmCancelViewModel::ShowTexts() const {
  ShowEach(localised_texts_, Model()->localised_texts, [](LocalisedText& text, const LocalisedTextData& data) {
    text.SetLocalisedText(data.string_id, data.values, data.fallback_string, data.use_fallback_string);
  });
  ShowEach(unlocalised_texts_, Model()->unlocalised_texts,
           [](LocalisedText& text, const std::string& literal) { text.SetUnlocalisedText(literal); });
  // These texts get values only; their key is not touched here.
  ShowEach(localised_params_, Model()->localised_params,
           [](LocalisedText& text, const LocalisedValues& values) { text.SetLocalisedParams(values); });
}

void ConfirmCancelViewModel::Confirm() {
  const Shared<ConfirmCancelModel> model = Model();
  const bool has_request = model && model->on_confirm_clicked;
  // Without a request, Return(Unit()) yields at once, so Send closes the dialog with Ok by the
  // same path as after a real answer.
  confirm_button_->Send(has_request ? model->on_confirm_clicked() : Return(Unit()), DialogResult::Ok);
}

}  // namespace OrvikGames::Tamsic
