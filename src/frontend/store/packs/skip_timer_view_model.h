#pragma once

#include "foundation/views/view_model.h"
#include "frontend/store/packs/gacha_models.h"

namespace OrvikGames::Tamsic {

class DownloadedSprite;
class LocalisedText;
class RequestButton;

// Offers to open a pack at once, at a price that falls with the time that is left.
class SkipTimerViewModel final : public ViewModelOf<SkipTimerModel> {
 public:
  static void Describe(Fields<SkipTimerViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<DownloadedSprite> pack_image_;
  Ref<LocalisedText> price_label_;
  Ref<RequestButton> price_button_;
};

}  // namespace OrvikGames::Tamsic
