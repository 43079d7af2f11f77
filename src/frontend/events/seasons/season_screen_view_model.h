#pragma once

#include "foundation/views/view_model.h"
#include "ui/lists/pooled_list.h"

#include "season_arena_stage_view_model.h"
#include "season_arena_view_model.h"
#include "season_screen_model.h"

namespace OrvikGames::Tamsic {

class DownloadedSprite;
class LayoutGroupPooler;
class LocalisedCountdown;

// The ladder of a season, from its first arena at the bottom to the last one at the top.
class SeasonScreenViewModel final : public ViewModelOf<SeasonScreenModel> {
 public:
  static void Describe(Fields<SeasonScreenViewModel>& fields);

  // With the next model.
  void ScrollToCurrentStage() { is_scroll_due_ = true; }
  // Lets go of the pictures until the next model.
  void UnloadArenaResources();

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> current_arena_title_, current_arena_label_, trophy_count_text_;
  Ref<SceneObject> current_arena_frame_;
  Ref<DownloadedSprite> current_arena_picture_;
  Ref<MappedSpriteImage> trophy_icon_;
  Ref<LocalisedCountdown> season_end_countdown_;
  Ref<Button> current_arena_info_button_, trophy_count_button_, trophy_reset_info_button_, claim_all_button_;
  Ref<SceneObject> no_arenas_text_;
  Ref<LayoutGroupPooler> ladder_list_;
  MixedList<SeasonRowModel, SeasonArenaViewModel::Pool, SeasonArenaStageViewModel::Pool> ladder_{this};
  bool is_scroll_due_ = false;
};

}  // namespace OrvikGames::Tamsic
