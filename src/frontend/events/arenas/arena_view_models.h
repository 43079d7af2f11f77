/*
 * Declares the views for the arena information and for the rewards at a season's end. Both take a
 * model from arena_models.h and, when it changes, write it into linked texts, pictures and reward
 * tiles.
 */
#pragma once

#include "foundation/views/view_model.h"

#include "arena_models.h"

namespace OrvikGames::Tamsic {

// Named only, as the fields below merely refer to them; the source file includes the definitions.
class DownloadedSprite;
class LocalisedText;
class MappedSpriteImage;
class RewardTiles;

class ArenaInformationScreenViewModel final : public ViewModelOf<ArenaInformationScreenModel> {
 public:
  static void Describe(Fields<ArenaInformationScreenViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> title_, arena_index_text_, description_;
  Ref<DownloadedSprite> arena_image_;
  Ref<MappedSpriteImage> trophy_icon_;
  // Hidden without any.
  Ref<SceneObject> reward_panel_;
  Ref<RewardTiles> rewards_;
};

class SeasonRewardsViewModel final : public ViewModelOf<SeasonRewardsModel> {
 public:
  static void Describe(Fields<SeasonRewardsViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> trophy_count_text_, leaderboard_position_text_;
  Ref<DownloadedSprite> arena_image_;
  Ref<RewardTiles> rewards_;
};

}  // namespace OrvikGames::Tamsic
