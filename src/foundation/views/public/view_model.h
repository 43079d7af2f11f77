#pragma once

#include "engine/container/container.h"
#include "engine/reactive/observable.h"
#include "engine/scene/scene_object.h"

namespace OrvikGames::Tamsic {

// Shows one model at a time.
template <class Model>
class IViewModel {
 public:
  virtual ~IViewModel() = default;
  virtual void SetModel(Shared<Model> model) = 0;
};

namespace ViewModel {

// Hands each model to the view, which must outlive the subscription.
template <class Model>
Subscription Bind(IViewModel<Model>& view, const Observable<Shared<Model>>& models) {
  return models.Subscribe([&view](const Shared<Model>& model) { view.SetModel(model); });
}

// Adds a copy of the template to the parent, and binds the first view of this model in it.
template <class Model>
Subscription CreateFromTemplate(SceneObject& parent, const Template& original,
                                const Observable<Shared<Model>>& models) {
  const Ref<IViewModel<Model>> view = parent.AddCopy(original).FindBelow<IViewModel<Model>>(Hidden::Include);
  if (!view) throw std::invalid_argument("The template has no view of a " + TypeName(typeid(Model)) + ".");
  return models.Subscribe([view](const Shared<Model>& model) {
    if (view) view->SetModel(model);
  });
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

  // None is ignored. The same model is drawn again, since services change theirs in place.
  void SetModel(Shared<ModelType> model) final {
    if (!model) return;
    model_ = std::move(model);
    OnModelChanged();
  }

  void BindTo(Container& container, const BindingId& id, Subscriptions& owner) final {
    const auto models = container.Resolve<const Observable<Shared<ModelType>>>(id);
    const auto show = [self = Ref<ViewModelOf>(this)](const Shared<ModelType>& model) {
      if (self) self->SetModel(model);
    };
    models->Subscribe(show).AddTo(owner);
  }

 private:
  // Also before its start, and while it is hidden.
  virtual void OnModelChanged() = 0;

  Shared<ModelType> model_;
};

}  // namespace OrvikGames::Tamsic
