/*
 * Declares the pooled view for the head of an arena. It keeps the model it last drew beside the
 * current one, so that a change redraws the parts concerned, and it holds the open or closed state
 * of the lore itself.
 */
#pragma once

#include <vector>

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

#include "season_screen_model.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class LocalisedText;
class MappedSpriteImage;
class SeasonPathView;

// The head of an arena, below its stages: content/events/seasons/arena.xml.
class SeasonArenaViewModel final : public ViewModelOf<SeasonArenaModel> {
 public:
  class Pool;

  static void Describe(Fields<SeasonArenaViewModel>& fields);

  // For its return to the pool.
  void Release();

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowArena();
  void ShowState();
  void ShowLore(bool is_shown);

  Ref<LocalisedText> arena_label_, arena_title_, arena_subtitle_, arena_description_, unlock_value_,
      leaderboard_position_;
  Ref<DownloadedSprite> background_;
  Ref<MappedSpriteImage> unlock_trophy_image_;
  Ref<SceneObject> locked_overlay_, completed_overlay_, current_arena_highlight_, arena_in_progress_glow_,
      leaderboard_layout_, gameplay_modifier_panel_, lore_panel_;
  Ref<Button> arena_info_button_, arena_leaderboard_button_, arena_leaderboard_prize_button_, arena_lore_button_,
      arena_gameplay_modifiers_button_;
  std::vector<Ref<SeasonPathView>> paths_;

  // The model last drawn, compared by pointer with the new one. Empty before the first drawing and
  // after Release.
  Shared<SeasonArenaModel> shown_;
  // Kept in step with the panel by ShowLore, which should be the one place to change it.
  bool lore_active_ = false;
};

class SeasonArenaViewModel::Pool final : public CustomComponentMemoryPool<SeasonArenaViewModel> {
  // Runs when the view goes back to the pool, so no arena's background or open lore is carried
  // over to the next.
  void OnDespawned(SeasonArenaViewModel& arena) override { arena.Release(); }
};

}  // namespace OrvikGames::Tamsic
