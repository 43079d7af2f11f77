/*
 * Declares the view that redraws itself from a SeasonTrophyResetModel in two steps, one for the
 * arena and its pictures and one for the rule texts. Both steps are const, as they change the
 * linked objects and not the links.
 */
#pragma once

#include "foundation/views/view_model.h"

#include "season_trophy_reset_model.h"

namespace OrvikGames::Tamsic {

class DownloadedSprite;
class LocalisedText;
class MappedSpriteImage;

// The content of "SeasonTrophyReset".
class SeasonTrophyResetViewModel final : public ViewModelOf<SeasonTrophyResetModel> {
 public:
  static void Describe(Fields<SeasonTrophyResetViewModel>& fields);

 private:
  void OnModelChanged() override;
  void ShowArena() const;
  void ShowRules() const;

  Ref<LocalisedText> trophy_next_season_label_, trophy_reset_max_label_, trophy_reset_min_label_;
  Ref<LocalisedText> trophy_reset_multiplier_label_, trophy_starting_min_label_;
  Ref<LocalisedText> arena_index_text_;
  Ref<DownloadedSprite> season_background_;
  Ref<MappedSpriteImage> trophy_icon_;
  // Only for ranked seasons.
  Ref<SceneObject> text_layout_;
};

}  // namespace OrvikGames::Tamsic
