/*
 * Draws dialogs for the dialog service in one content host, above three background layers: an
 * image, a blurred picture of the screen and a fade. CanProcess adds the content if needed,
 * showing and hiding run as routines, and EndHideDialog and FinishDialog then let the content go.
 * These steps share current_content_, screens_ and the state of the layers, so the service has to
 * await one before it starts the next.
 */
#include "fullscreen_overlay_dialog.h"

#include <algorithm>

#include "engine/content/assets.h"
#include "engine/controls/scroll_view.h"
#include "engine/layout/aspect_ratio_fitter.h"
#include "engine/log/log.h"
#include "engine/routines/routines.h"
#include "engine/scene/links.h"
#include "engine/scene/template.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/views/state_animation.h"
#include "foundation/views/state_animations.h"
#include "ui/dialogs/blur_screenshot.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/i_frontend_service.h"

#include "ui_content_anim.h"

namespace OrvikGames::Tamsic {
namespace {

using LayerState = FullscreenDialogBackgroundState;

void Call(const ShowDialogParameters::Callback& callback, SceneObject& content) {
  if (callback) Log::Guard([&] { callback(content); });
}

// The last dialog with this content may have been read to its end.
void ScrollBack(const SceneObject& content) {
  for (ScrollView* const view : content.FindAllBelow<ScrollView>(Hidden::Include)) view->SetContentPosition({});
}

}  // namespace

void FullscreenOverlayDialog::Describe(Fields<FullscreenOverlayDialog>& fields) {
  using Host = FullscreenOverlayDialog;
  fields("contentHost", &Host::content_host_);
  fields("imageBackground", &Host::image_background_)("blurBackground", &Host::blur_background_);
  fields("fadeBackground", &Host::fade_background_);
  fields("imageCanvas", &Host::image_canvas_)("blurCanvas", &Host::blur_canvas_)("hostCanvas", &Host::host_canvas_);
  fields("blurImage", &Host::blur_image_)("inputBlocker", &Host::input_blocker_);
  fields("friendlyPvPInputBlocker", &Host::friendly_pvp_input_blocker_);
}

void FullscreenOverlayDialog::OnEnable() {
  // Clears away what an earlier period left before the service can hand over a dialog. When the
  // period ends, the service closes the dialogs shown by this processor.
  Reset();
  dialog_service_->RegisterProcessor(*this).AddTo(EnablePeriod());
}

void FullscreenOverlayDialog::Reset() {
  for (UiContentRoot* const root : frontend_service_->GetContentRoots(*content_host_)) root->Object().SetActive(false);
  // An empty background wants no layer, so all three go, and the pictures with them.
  RemoveLayers({});
  input_blocker_->SetActive(false);
  HideFriendlyPvPInputBlocker();
  current_content_ = {};
}

bool FullscreenOverlayDialog::CanProcess(const IDialog& dialog) {
  const std::string& content_id = dialog.ShowParameters().content_scene_name;
  return frontend_service_->GetLoadedContentInHostById(content_id, *content_host_) || AddContent(content_id);
}

bool FullscreenOverlayDialog::AddContent(const std::string& content_id) {
  // Becomes true only after the last step, so a content that is not found counts as not added.
  bool is_added = false;
  Log::Guard([&] {
    const auto original = content_id.empty() ? nullptr : assets_->Find<Template>("dialogs/" + content_id);
    if (!original) return;
    // Added switched off, so that Show can configure it before it is seen.
    content_host_->Object().AddCopy(*original, {.active = false}).SetName(content_id);
    is_added = true;
  });
  return is_added;
}

DialogContentRoot* FullscreenOverlayDialog::FindContentRoot(const IDialog& dialog) const {
  const std::string& content_id = dialog.ShowParameters().content_scene_name;
  UiContentRoot* const root = frontend_service_->GetLoadedContentInHostById(content_id, *content_host_);
  // Runs anew for each step of a dialog, and IsCurrent compares addresses, so it relies on getting
  // the same component for the same content each time.
  return root ? &root->Object().AddComponent<DialogContentRoot>() : nullptr;
}

bool FullscreenOverlayDialog::IsCurrent(const DialogContentRoot& content, const IDialog& dialog) const {
  // Both tests are needed, as two dialogs may use the same content one above the other.
  return current_content_.Get() == &content && content.CurrentDialog().get() == &dialog;
}

RoutineHandle FullscreenOverlayDialog::ShowDialog(Shared<IDialog> dialog, DialogBackground background, bool instant) {
  return Routines().Start(Show(std::move(dialog), background, instant));
}

Routine FullscreenOverlayDialog::Show(Shared<IDialog> dialog, DialogBackground background, bool instant) {
  // The routine holds the dialog by value, so this reference lasts through the waits.
  const ShowDialogParameters& parameters = dialog->ShowParameters();
  // Input stays blocked until the content and the layers have come to rest.
  input_blocker_->SetActive(true);
  logger_->InfoFormat("Dialog - Show content: {0}", parameters.content_scene_name);
  ShowLayers(background, instant);

  const Ref<DialogContentRoot> content = FindContentRoot(*dialog);
  current_content_ = content;
  // Differs when the dialog is first shown. One that comes back from beneath another is still the
  // current one, so it is neither scrolled back nor configured again; focus is called both times.
  if (content->CurrentDialog() != dialog) {
    content->PushDialog(dialog);
    ScrollBack(content->Object());
    Call(parameters.configure, content->Object());
  }
  Call(parameters.focus, content->Object());
  content->Object().SetActive(true);
  audio_service_->TriggerEvent("ui_popup_show");

  const Ref<UiContentAnim> animation = content->Object().FindBelow<UiContentAnim>();
  // The layers move at the same time, and the loop below waits for those that take longer than the
  // content.
  if (animation) co_await animation->ShowDialog(instant);
  while (AreLayersMoving()) co_await NextFrame();
  input_blocker_->SetActive(false);
}

RoutineHandle FullscreenOverlayDialog::HideDialog(DialogBackground background) {
  return Routines().Start(Hide(background));
}

Routine FullscreenOverlayDialog::Hide(DialogBackground background) {
  logger_->InfoFormat("Dialog - HideTask {0}", Object().Name());
  input_blocker_->SetActive(true);
  // The background is that of the dialogs that remain, so a layer which one of them still wants
  // does not fade.
  FadeLayers(background);
  const Ref<UiContentAnim> animation = current_content_->Object().FindBelow<UiContentAnim>();
  // Without an animation there is no wait, and the layers are removed at once.
  if (animation) {
    co_await animation->HideDialog();
    co_await WaitFor(200ms, ClockKind::Real);
  }
  // Takes away layers and surplus pictures only; the content is switched off in EndHideDialog.
  RemoveLayers(background);
  input_blocker_->SetActive(false);
}

void FullscreenOverlayDialog::HideDialogInstant(DialogBackground background) {
  logger_->InfoFormat("Dialog - HideTask {0}", Object().Name());
  RemoveLayers(background);
  input_blocker_->SetActive(false);
}

std::array<FullscreenOverlayDialog::Layer, 3> FullscreenOverlayDialog::Layers(DialogBackground background) const {
  // The fade has no canvas here, so ShowLayers leaves its order alone.
  return {{{image_background_, background.image, image_canvas_},
           {blur_background_, background.blurs > 0, blur_canvas_},
           {fade_background_, background.fade, {}}}};
}

void FullscreenOverlayDialog::ShowLayers(DialogBackground background, bool instant) {
  for (const Layer& layer : Layers(background)) {
    // A layer that is already active is not animated again and keeps its place.
    if (!layer.is_wanted || layer.animation->Object().IsActive()) continue;
    if (layer.canvas) PutInFront(*layer.canvas);
    layer.animation->Object().SetActive(true);
    instant ? layer.animation->SetAnimationStateInstant(LayerState::Show, true)
            : layer.animation->SetAnimationState(LayerState::Show, true);
  }
}

void FullscreenOverlayDialog::PutInFront(Canvas& canvas) {
  // Both canvases go below the host, the given one nearer to it: with a host at 10 they get 8,
  // then the given one 9. A host without an order counts as 0.
  const int host_order = host_canvas_->SortingOrder().value_or(0);
  for (const Ref<Canvas>& other : {image_canvas_, blur_canvas_}) other->SetSortingOrder(host_order - 2);
  canvas.SetSortingOrder(host_order - 1);
}

void FullscreenOverlayDialog::FadeLayers(DialogBackground background) {
  for (const Layer& layer : Layers(background)) {
    if (!layer.is_wanted) layer.animation->SetAnimationState(LayerState::Hide);
  }
}

void FullscreenOverlayDialog::RemoveLayers(DialogBackground background) {
  for (const Layer& layer : Layers(background)) {
    if (!layer.is_wanted) layer.animation->Object().SetActive(false);
  }
  // There is one picture for each dialog that blurs, the newest last. With three pictures and 2
  // blurs left, the third is dropped and the second is seen again.
  if (screens_.size() <= background.blurs) return;
  screens_.resize(background.blurs);
  ShowBlurredScreen();
}

bool FullscreenOverlayDialog::AreLayersMoving() const {
  // Any background would do here, as only the animations are read.
  const std::array<Layer, 3> layers = Layers({});
  return std::ranges::any_of(layers, [](const Layer& layer) { return layer.animation->IsStateInProgress(); });
}

RoutineHandle FullscreenOverlayDialog::BlurBackground() {
  return Routines().Start(Blur());
}

Routine FullscreenOverlayDialog::Blur() {
  // A scene that has just been switched on was not drawn yet, and the loading screen is about to go.
  co_await EndOfFrame();
  screens_.push_back(screenshot_->ScreenshotToTexture());
  ShowBlurredScreen();
}

void FullscreenOverlayDialog::ShowBlurredScreen() {
  const Shared<const Texture> screen = screens_.empty() ? nullptr : screens_.back();
  blur_image_->SetTexture(screen);
  // Should the window get another shape while it is seen, it is cut and not squeezed.
  AspectRatioFitter* const fitter = blur_image_->Object().GetComponent<AspectRatioFitter>();
  if (fitter && screen) fitter->SetAspectRatio(screen->Size().x / screen->Size().y);
}

void FullscreenOverlayDialog::EndHideDialog(const Shared<IDialog>& dialog) {
  DialogContentRoot* const content = FindContentRoot(*dialog);
  if (!content) return;
  // If another dialog has taken over the content, it stays switched on, but the callback is still
  // called.
  if (IsCurrent(*content, *dialog)) content->Object().SetActive(false);
  Call(dialog->ShowParameters().hidden, content->Object());
}

void FullscreenOverlayDialog::FinishDialog(const Shared<IDialog>& dialog) {
  DialogContentRoot* const content = FindContentRoot(*dialog);
  if (!content) return;
  // Has to come before PopDialog, which removes the dialog that IsCurrent compares with.
  if (IsCurrent(*content, *dialog)) current_content_ = {};
  content->PopDialog(*dialog);
  Call(dialog->ShowParameters().finished, content->Object());
}

void FullscreenOverlayDialog::ShowFriendlyPvPInputBlocker() {
  // Separate from input_blocker_, so that the end of a dialog's animation does not lift it.
  friendly_pvp_input_blocker_->SetActive(true);
}

void FullscreenOverlayDialog::HideFriendlyPvPInputBlocker() {
  friendly_pvp_input_blocker_->SetActive(false);
}

}  // namespace OrvikGames::Tamsic
