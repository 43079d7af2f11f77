/*
 * Declares the view of a season's tile, which is driven by a SeasonSummaryModel. A change of model
 * leads to OnModelChanged, and the layout, a SeasonLayout, is handed to the helpers that depend on
 * it. The scene objects are held as references that Describe makes known by name.
 */
#pragma once

#include <vector>

#include "foundation/views/view_model.h"
#include "frontend/events/seasons/season_summary_model.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class LocalisedCountdown;
class LocalisedText;
class MappedSpriteImage;

// The tile of a season: content/events/seasons/tile.xml.
class SeasonSummaryViewModel final : public ViewModelOf<SeasonSummaryModel> {
 public:
  static void Describe(Fields<SeasonSummaryViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  // Without a model the whole tile goes, rather than standing there with old content.
  void OnModelMissing() override { Object().SetActive(false); }
  void ShowLayouts(SeasonLayout layout);
  void ShowArena();
  void ShowTrophies(SeasonLayout layout);

  Ref<SceneObject> loading_layout_, locked_layout_, coming_soon_layout_, coming_soon_text_, next_season_text_,
      played_layout_, ended_layout_, expiring_layout_, expired_layout_;
  Ref<LocalisedText> locked_rank_text_;
  Ref<LocalisedCountdown> next_season_timer_, expiry_timer_;

  Ref<LocalisedText> arena_index_text_, arena_title_text_, arena_description_text_, trophy_count_text_;
  Ref<SceneObject> played_title_panel_, emblem_panel_, trophy_count_panel_, arena_button_layout_, reward_cta_layout_;
  Ref<MappedSpriteImage> trophy_icon_;

  Ref<Button> trophy_button_;
  std::vector<Ref<Button>> season_buttons_;
};

}  // namespace OrvikGames::Tamsic
