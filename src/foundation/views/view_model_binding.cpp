/*
 * Connects a view to a stream of models when the component starts. The view is the one set in the
 * scene or else the one on the same object, and the component's own lifetime holds the
 * subscription.
 */
#include "view_model_binding.h"

#include <stdexcept>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

void ViewModelBinding::Describe(Fields<ViewModelBinding>& fields) {
  fields("viewModel", &ViewModelBinding::view_model_)("bindingName", &ViewModelBinding::binding_name_);
}

void ViewModelBinding::OnStart() try {
  View()->BindTo(Object().GetContainer(), binding_name_, Lifetime());
} catch (const std::logic_error& error) {
  // Puts the object's path before the message, so that the scene object at fault can be found. Any
  // subclass of logic_error becomes a plain one here; other exceptions pass unchanged.
  throw std::logic_error(Object().Path() + ": " + error.what());
}

void ViewModelBinding::Verify(IMistakes& mistakes) const {
  if (!View()) mistakes.Add("There is no view model to bind.");
}

Ref<IBindableViewModel> ViewModelBinding::View() const {
  return view_model_ ? view_model_ : Object().GetComponent<IBindableViewModel>();
}

}  // namespace OrvikGames::Tamsic
