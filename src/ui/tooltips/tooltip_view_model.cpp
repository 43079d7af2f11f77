/*
 * Shows the current tooltip model and reports back when the player is done with it. Buttons, a
 * press elsewhere, the back button and the end of the view all go through the model's on_closed;
 * the view is hidden only when the model is then reported missing.
 */
#include "tooltip_view_model.h"

#include "engine/input/input.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void TooltipViewModel::Describe(Fields<TooltipViewModel>& fields) {
  fields("text", &TooltipViewModel::text_)("tooltip", &TooltipViewModel::tooltip_);
  fields("continueButton", &TooltipViewModel::continue_button_)("clearButton", &TooltipViewModel::clear_button_);
  fields("inputBlocker", &TooltipViewModel::input_blocker_);
}

void TooltipViewModel::OnStart() {
  Forward(continue_button_->Clicked(), &TooltipModel::on_closed);
  Forward(clear_button_->Clicked(), &TooltipModel::on_closed);
}

void TooltipViewModel::OnUpdate() {
  // The press that has brought it up is over, or holds it.
  if (std::exchange(is_new_, false) || !shown_ || shown_->config.blocking || !input_->PointerWentDown()) return;
  const SceneObject* const pressed = input_->HitAt(input_->PointerPosition().value_or(Vec2()));
  // While one main scene is loaded behind another, each has its view.
  if (!pressed || !pressed->FindAbove<TooltipViewModel>()) Close();
}

void TooltipViewModel::OnDestroy() {
  // The handler goes first, so the back button cannot reach a view that is being destroyed.
  back_button_service_->RemoveBackButtonHandler(*this);
  // What it points at goes with its scene.
  Close();
}

void TooltipViewModel::OnModelChanged() {
  // This also runs when the same model comes again with a moved target. Only another model sets
  // the mark, and |= keeps it until the next update has seen it.
  is_new_ |= std::exchange(shown_, Model()) != Model();
  const auto& [config, target_rect, on_closed] = *shown_;
  text_->SetLocalisedText(config.text, config.loc_params, config.text);
  input_blocker_->SetActive(config.blocking);
  continue_button_->Object().SetActive(config.blocking);
  // A blocking tooltip is left by the continue button, any other by the clear button.
  clear_button_->SetInteractable(!config.blocking);
  tooltip_->SetPosition(target_rect, config.positioning_type);
  tooltip_->Object().SetActive(true);
  back_button_service_->AddBackButtonHandler(*this);
}

void TooltipViewModel::OnModelMissing() {
  shown_ = nullptr;
  tooltip_->Object().SetActive(false);
  input_blocker_->SetActive(false);
  back_button_service_->RemoveBackButtonHandler(*this);
}

HandleBackButtonResult TooltipViewModel::HandleBackButtonPressed() {
  Close();
  return HandleBackButtonResult::Handled;
}

void TooltipViewModel::Close() {
  // Closing can lead to OnModelMissing, which resets shown_; the copy keeps the model, and the
  // delegate in it, alive during the call.
  if (const Shared<TooltipModel> model = shown_) model->on_closed();
}

}  // namespace OrvikGames::Tamsic
