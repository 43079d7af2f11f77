#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

// On the object that holds the content of dialogs: knows which of them it serves now.
class DialogContentRoot final : public Component {
 public:
  static void Declare(ComponentRules& rules) { rules.OnlyOne<DialogContentRoot>(); }

  // The dialog that the object lies in; null if there is none.
  static Shared<IDialog> DialogFor(const SceneObject& source);
  // Closes the dialog that the object lies in, if any. So views close their own:
  //
  //   DialogContentRoot::Close(Object(), DialogResult::Ok);
  static void Close(const SceneObject& source, DialogResult result);

  void PushDialog(Shared<IDialog> dialog) { dialogs_.push_back(std::move(dialog)); }
  void PopDialog(const IDialog& dialog);
  Shared<IDialog> CurrentDialog() const { return dialogs_.empty() ? nullptr : dialogs_.back(); }

 private:
  std::vector<Shared<IDialog>> dialogs_;
};

// For ShowDialogParameters::focus: has the view in the content draw this model.
template <class Model>
ShowDialogParameters::Callback ShowsModel(Shared<Model> model) {
  return [model = std::move(model)](SceneObject& content) {
    IViewModel<Model>* const view = content.FindBelow<IViewModel<Model>>(Hidden::Include);
    if (view) view->SetModel(model);
  };
}

// A dialog whose view draws each model of the stream, for as long as it is seen.
template <class Model>
ShowDialogParameters DialogOf(const char* content_scene_name, const Observable<Shared<Model>>& models) {
  const auto following = std::make_shared<SubscriptionSlot>();
  const auto follow = [following, models](SceneObject& content) {
    IViewModel<Model>* const view = content.FindBelow<IViewModel<Model>>(Hidden::Include);
    if (view) following->Set([&] { return ViewModel::Bind(*view, models); });
  };
  return {.content_scene_name = content_scene_name,
          .focus = follow,
          .hidden = [following](SceneObject&) { following->Clear(); },
          .blur_background = true,
          .fade_background = true};
}

// For ShowDialogParameters::finished: has the view let go of its downloaded pictures. If it is seen, the content shows
// another dialog by now.
template <class View>
void UnloadResources(SceneObject& content) {
  const auto* const view = content.FindBelow<View>(Hidden::Include);
  if (view && !content.IsActive()) view->UnloadResources();
}

// One that fills the screen. Its view follows the models also while another dialog covers it.
template <class Model>
ShowDialogParameters ScreenOf(const char* content_scene_name, const Observable<Shared<Model>>& models) {
  ShowDialogParameters parameters = DialogOf(content_scene_name, models);
  parameters.configure = std::exchange(parameters.focus, nullptr);
  parameters.finished = std::exchange(parameters.hidden, nullptr);
  parameters.show_background_image = true;
  parameters.blur_background = false;
  parameters.is_screen = true;
  return parameters;
}

}  // namespace OrvikGames::Tamsic
