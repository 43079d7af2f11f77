#pragma once

#include "engine/container/container.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

// For a component that shows one model at a time.
template <class Model>
class IViewModel {
 public:
  virtual ~IViewModel() = default;
  virtual void SetModel(Shared<Model> model) = 0;
};

namespace ViewModel {

// Hands each model to the view, for as long as that is there.
template <class Model>
Subscription Bind(IViewModel<Model>& view, const Observable<Shared<Model>>& models) {
  return models.Subscribe([view = Ref(view)](const Shared<Model>& model) {
    if (view) view->SetModel(model);
  });
}

// Adds a copy of the template to the parent, and binds the first view of this model in it.
template <class Model>
Subscription CreateFromTemplate(SceneObject& parent, const Template& original,
                                const Observable<Shared<Model>>& models) {
  IViewModel<Model>* const view = parent.AddCopy(original).FindBelow<IViewModel<Model>>(Hidden::Include);
  if (!view) throw std::invalid_argument("The template has no view of a " + TypeName(typeid(Model)) + ".");
  return Bind(*view, models);
}

}  // namespace ViewModel

// A view, whatever its model.
class IBindableViewModel {
 public:
  virtual ~IBindableViewModel() = default;
  // To the stream of its models that the container has under the id. Throws if there is none.
  virtual void BindTo(Container& container, const BindingId& id, Subscriptions& owner) = 0;
};

// The base of views. A service publishes models, and the view draws the whole of each:
//
//   class ClanWidgetViewModel final : public ViewModelOf<ClanWidgetModel> {
//     void OnModelChanged() override { name_text_->SetText(Model()->name); }
//   };
template <class ModelType, class Base = Component>
class ViewModelOf : public Base, public IViewModel<ModelType>, public IBindableViewModel {
 public:
  // None before the first one.
  const Shared<ModelType>& Model() const { return model_; }

  // The same model is drawn again, since services change theirs in place. Once the view is gone, none is.
  void SetModel(Shared<ModelType> model) final {
    if (this->IsGone()) return;
    if (!model) return OnModelMissing();
    model_ = std::move(model);
    OnModelChanged();
  }

  void BindTo(Container& container, const BindingId& id, Subscriptions& owner) final {
    ViewModel::Bind<ModelType>(*this, *container.Resolve<const Observable<Shared<ModelType>>>(id)).AddTo(owner);
  }

 protected:
  // Each event, such as a click, calls this callback of the model that is shown by then.
  void Forward(const Observable<Unit>& events, Delegate<> ModelType::*callback) {
    const auto call = [this, callback] {
      if (const Shared<ModelType> model = model_) ((*model).*callback)();
    };
    events.Subscribe(call).AddTo(this->Lifetime());
  }

 private:
  // Also before its start, and while it is hidden.
  virtual void OnModelChanged() = 0;
  // There is nothing to show, or nothing yet: for a view that is to hide then. The last model can still be read.
  virtual void OnModelMissing() {}

  Shared<ModelType> model_;
};

}  // namespace OrvikGames::Tamsic
