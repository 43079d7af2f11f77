/*
 * Shows a KillPackModel with the countdown, button and animated state of ReturningPackView, and
 * adds a text and a bar for the progress.
 */
#pragma once

#include "foundation/views/view_model.h"
#include "frontend/store/packs/gacha_models.h"
#include "frontend/store/packs/returning_pack_view.h"

namespace OrvikGames::Tamsic {

class LocalisedText;
class ProgressBar;

// The pack that is paid for with skulls.
class KillPackViewModel final : public ViewModelOf<KillPackModel, ReturningPackView> {
 public:
  static void Describe(Fields<KillPackViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> progress_text_;
  Ref<ProgressBar> progress_bar_;
};

}  // namespace OrvikGames::Tamsic
