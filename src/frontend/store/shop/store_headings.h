#pragma once

#include "foundation/views/view_model.h"
#include "frontend/store/shop/shop_models.h"

namespace OrvikGames::Tamsic {

class LocalisedCountdown;
class LocalisedText;

// The name of a category.
class StoreListHeadingViewModel final : public ViewModelOf<StoreListHeadingModel> {
 public:
  static void Describe(Fields<StoreListHeadingViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> title_text_;
};

// When the card shop will have other cards.
class TimerHeadingViewModel final : public ViewModelOf<TimerHeadingModel> {
 public:
  static void Describe(Fields<TimerHeadingViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedCountdown> countdown_;
};

}  // namespace OrvikGames::Tamsic
