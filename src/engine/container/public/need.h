#pragma once

#include "engine/container/dependency.h"

namespace OrvikGames::Tamsic {

class AnyNeed;

// The base of classes that use services, as every component is one. They name what they need as members:
//
//   class ClansService final : public IClansService, public HasNeeds {
//     void OnInitialise() override;
//
//     Need<ITamsicApi> api_{this};
//     Need<INotificationsService, NotificationInboxType::Clan> inbox_{this};
//     OptionalNeed<IPlatformLoginService> platform_login_{this};
//   };
class HasNeeds {
 public:
  HasNeeds() = default;
  HasNeeds(const HasNeeds&) = delete;
  HasNeeds& operator=(const HasNeeds&) = delete;
  virtual ~HasNeeds() = default;

 protected:
  // All that it needs is there. It comes once, before anybody else calls the object.
  virtual void OnInitialise() {}
  bool NamesNeeds() const { return last_need_ != nullptr; }

 private:
  friend class AnyNeed;
  friend class Container;

  AnyNeed* last_need_ = nullptr;
};

// The untyped half of Need.
class AnyNeed {
 public:
  AnyNeed(const AnyNeed&) = delete;
  AnyNeed& operator=(const AnyNeed&) = delete;

 protected:
  AnyNeed(HasNeeds* owner, const Dependency& dependency)
      : dependency_(dependency), earlier_(std::exchange(owner->last_need_, this)) {}

  void* object_ = nullptr;

 private:
  friend class Container;

  const Dependency& dependency_;
  AnyNeed* const earlier_;
};

template <class T, Dependency::Form form, ConstantId... id>
class NeedAs final : public AnyNeed {
 public:
  explicit NeedAs(HasNeeds* owner) : AnyNeed(owner, dependency) {}

  operator T*() const { return static_cast<T*>(object_); }
  T* operator->() const { return *this; }

 private:
  static constexpr auto MakeId() -> BindingId (*)() {
    if constexpr (sizeof...(id) == 0)
      return nullptr;
    else
      return [] { return BindingId(id.value...); };
  }
  static constexpr Dependency dependency = DependencyOn<T>(form, MakeId());
};

// Must be bound, under the id if there is one.
template <class T, ConstantId... id>
using Need = NeedAs<T, Dependency::Form::Reference, id...>;
// May be missing.
template <class T, ConstantId... id>
using OptionalNeed = NeedAs<T, Dependency::Form::Pointer, id...>;

}  // namespace OrvikGames::Tamsic
