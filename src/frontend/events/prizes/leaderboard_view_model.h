/*
 * Declares the views of a leaderboard: two kinds of row, each with its own pool, and the dialog
 * content that mixes both in one list. Describe ties the names of fields to the members, and
 * OnModelChanged writes the model into them.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "ui/lists/pooled_list.h"

#include "board_models.h"

namespace OrvikGames::Tamsic {

// Declarations are enough here, as the members only hold these types through Ref.
class BoardViewModel;
class Button;
class DownloadedSprite;
class LayoutGroupPooler;
class LocalisedText;

// The heading of a bracket.
class LeaderboardBracketViewModel final : public ViewModelOf<LeaderboardBracketModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<LeaderboardBracketViewModel> {};

  static void Describe(Fields<LeaderboardBracketViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> bracket_text_;
};

// A row for a player or a clan. The dialog also uses one outside the list, for the player's own
// entry.
class LeaderboardEntryViewModel final : public ViewModelOf<LeaderboardEntryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<LeaderboardEntryViewModel> {
    void OnDespawned(LeaderboardEntryViewModel& row) override;
  };

  static void Describe(Fields<LeaderboardEntryViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  // Active only on the entry that is the player's.
  std::vector<Ref<SceneObject>> player_objects_;
  Ref<LocalisedText> player_name_text_, position_text_, score_text_;
  Ref<DownloadedSprite> clan_icon_;
  Ref<Button> victory_point_info_button_;
};

// The content of the dialog "CampaignLeaderboard".
class LeaderboardViewModel final : public ViewModelOf<LeaderboardModel> {
 public:
  static void Describe(Fields<LeaderboardViewModel>& fields);

 private:
  void OnModelChanged() override;
  // Once for each list, as soon as that is there.
  void ScrollToPlayerEntry();

  Ref<BoardViewModel> board_;
  Ref<LocalisedText> description_, empty_leaderboard_text_;
  Ref<LayoutGroupPooler> entries_;
  Ref<SceneObject> entries_layout_, empty_leaderboard_layout_;
  // Shown together with player_entry_, and only while the model has such an entry.
  std::vector<Ref<SceneObject>> player_entry_objects_;
  Ref<LeaderboardEntryViewModel> player_entry_;
  // Takes headings and entries from separate pools but keeps them in the one order of the model's
  // rows.
  MixedList<LeaderboardRow, LeaderboardEntryViewModel::Pool, LeaderboardBracketViewModel::Pool> rows_{this};
  // Where it has done so.
  Shared<const LeaderboardModel> scrolled_model_;
  // The initial tab has no effect: until the first scroll scrolled_model_ is null, and both must
  // match to count as scrolled.
  LeaderboardScreenTab scrolled_tab_ = LeaderboardScreenTab::Player;
};

}  // namespace OrvikGames::Tamsic
