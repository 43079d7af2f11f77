/*
 * Ties the button on the page to its model: clicks go to the model's delegate, and the badge shows
 * only when there is news and the button can be pressed. A new model and a change of
 * interactability both end in OnModelChanged.
 */
#include "objectives_button_view_model.h"

#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "ui/controls/configurable_button.h"

namespace OrvikGames::Tamsic {

void ObjectivesButtonViewModel::Describe(Fields<ObjectivesButtonViewModel>& fields) {
  fields("objectivesButton", &ObjectivesButtonViewModel::objectives_button_);
  fields("objectivesNotification", &ObjectivesButtonViewModel::objectives_notification_);
}

void ObjectivesButtonViewModel::OnStart() {
  Forward(objectives_button_->Clicked(), &ObjectivesButtonModel::on_objectives_clicked);
  objectives_button_->ButtonInteractable().Subscribe([this] { OnModelChanged(); }).AddTo(Lifetime());
}

// A badge on a button that the tutorial keeps locked would lead nowhere.
void ObjectivesButtonViewModel::OnModelChanged() {
  // The button's subscription can also lead here before there is a model.
  const bool has_news = Model() && Model()->objectives_badge;
  objectives_notification_->SetActive(has_news && objectives_button_->IsInteractable());
}

}  // namespace OrvikGames::Tamsic
