/*
 * Fills the preview dialog from its model and carries out the purchase. A new model refreshes the
 * picture, texts, strip and price, then sets up the closing at the end of the offer. The purchase
 * flags and the model's purchase action together decide whether the button works, so
 * ShowPurchaseButton has to follow each change to them. A purchase can outlast its dialog, which
 * is why Purchase remembers the dialog and EndPurchase compares it with the present one.
 */
#include "store_item_preview_view_model.h"

#include "engine/controls/button.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/helpers/look_until.h"
#include "foundation/requests/request_operators.h"
#include "foundation/texts/localised_text.h"
#include "frontend/store/shop/price_label.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/dialogs/dialog_content_root.h"

#include "store_content_strip_view_model.h"
#include "store_item_picture_view_model.h"

namespace OrvikGames::Tamsic {
namespace {

// The backend writes them in the player's language; what is a key of ours stands for its text.
void ShowText(const Ref<LocalisedText>& label, const std::string& text) {
  // An empty text hides the label, so whatever it held before is not seen.
  label->Object().SetActive(!text.empty());
  if (!text.empty()) label->SetKeyOrText(text);
}

}  // namespace

void StoreItemPreviewViewModel::Describe(Fields<StoreItemPreviewViewModel>& fields) {
  using View = StoreItemPreviewViewModel;
  fields("picture", &View::picture_)("titleText", &View::title_text_)("descriptionText", &View::description_text_);
  fields("secondaryDescriptionText", &View::secondary_description_text_);
  fields("storeContentStrip", &View::store_content_strip_);
  fields("priceText", &View::price_text_)("purchaseButton", &View::purchase_button_);
  fields("countDownLayout", &View::count_down_layout_)("countDownText", &View::count_down_text_);
}

void StoreItemPreviewViewModel::OnModelChanged() {
  picture_->SetModel(Model());
  ShowText(title_text_, Model()->title);
  ShowText(description_text_, Model()->description);
  ShowText(secondary_description_text_, Model()->secondary_description);
  // This pointer shares ownership of the whole model but points at its strip, so the strip stays
  // alive as long as its view holds it.
  store_content_strip_->SetModel({Model(), &Model()->content_strip});
  store_content_strip_->Object().SetActive(!Model()->hide_content_strip && !Model()->content_strip.items.empty());
  StorePriceHelper::SetLabel(*price_text_, "", Model()->price);
  ShowPurchaseButton();
  CloseAtEnd();
}

void StoreItemPreviewViewModel::CloseAtEnd() {
  const std::optional<Instant> end = Model()->end_date;
  count_down_layout_->SetActive(end.has_value());
  // The old wait is dropped before the early return; otherwise a model without an end would still
  // be closed at the time of the one before.
  end_.Clear();
  if (!end) return;
  count_down_text_->SetTimestamp(*end);
  // Also while another one covers it.
  const auto close = [dialog = DialogContentRoot::DialogFor(Object())] {
    // The dialog was looked up when the model came, so the one that closes is the one that showed
    // this offer.
    if (dialog) dialog->Close(DialogResult::Abort);
  };
  // An end that has already passed starts no wait, and the dialog stays open.
  if (*end >= clock_->Now()) end_.SubscribeTo(When(*end, *clock_), close);
}

// --- Buying

void StoreItemPreviewViewModel::OnStart() {
  purchase_button_->Clicked().Subscribe([this] { Purchase(); }).AddTo(Lifetime());
}

void StoreItemPreviewViewModel::OnEnable() {
  // Only the finished purchase is forgotten here. One that is still running keeps the button off
  // until EndPurchase.
  is_purchased_ = false;
  ShowPurchaseButton();
}

void StoreItemPreviewViewModel::ShowPurchaseButton() const {
  // OnEnable also leads here, so there may be no model yet.
  purchase_button_->SetInteractable(!is_purchasing_ && !is_purchased_ && Model() && Model()->on_item_purchase_clicked);
}

void StoreItemPreviewViewModel::Purchase() {
  is_purchasing_ = true;
  ShowPurchaseButton();
  const Shared<IDialog> dialog = DialogContentRoot::DialogFor(Object());
  // EndPurchase is handed no error, so the flag carries the outcome to it. It is shared because
  // two lambdas use it after this method has returned.
  const auto has_failed = std::make_shared<bool>(false);
  const auto note_failure = [has_failed](const std::exception_ptr&) { *has_failed = true; };
  (Defer(Model()->on_item_purchase_clicked) | DelayFrames(2) | DoOnError(note_failure) | UseLoadingCounter(Object()) |
   UseErrorService(Object()))
      .Subscribe([] {}, nullptr, [=, this] { EndPurchase(dialog, *has_failed); })
      .AddTo(Lifetime());
}

void StoreItemPreviewViewModel::EndPurchase(const Shared<IDialog>& dialog, bool has_failed) {
  is_purchasing_ = false;
  // If another dialog has taken the view meanwhile, the flag stays false and that dialog's button
  // works again.
  is_purchased_ = !has_failed && DialogContentRoot::DialogFor(Object()) == dialog;
  ShowPurchaseButton();
  // After a failure the dialog stays open, so the player can try again.
  if (!has_failed && dialog) dialog->Close(DialogResult::Abort);
}

}  // namespace OrvikGames::Tamsic
