/*
 * Fills the leaderboard dialog from its model. LeaderboardViewModel passes the model on to the
 * board view, settles the description, the player's own entry and the empty state, then hands the
 * mixed rows to the list and scrolls last. Each row, a bracket heading or an entry, fills itself
 * from its own model. Presses travel the other way, from an entry's button to a delegate in that
 * entry's model.
 */
#include "leaderboard_view_model.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/text/whole_numbers.h"
#include "foundation/texts/localised_text.h"
#include "ui/lists/layout_group_pooler.h"

#include "board_view_model.h"

namespace OrvikGames::Tamsic {

void LeaderboardBracketViewModel::Describe(Fields<LeaderboardBracketViewModel>& fields) {
  fields("bracketText", &LeaderboardBracketViewModel::bracket_text_);
}

void LeaderboardBracketViewModel::OnModelChanged() {
  bracket_text_->SetLocalisedText("TIER_NUMBER", {{"Tier", Model()->tier}});
}

// A row that goes back to the pool gives up its clan icon, so that idle rows do not hold on to
// images.
void LeaderboardEntryViewModel::Pool::OnDespawned(LeaderboardEntryViewModel& row) {
  row.clan_icon_->UnloadResources();
}

void LeaderboardEntryViewModel::Describe(Fields<LeaderboardEntryViewModel>& fields) {
  using View = LeaderboardEntryViewModel;
  fields("playerObjects", &View::player_objects_)("playerNameText", &View::player_name_text_);
  fields("positionText", &View::position_text_)("scoreText", &View::score_text_)("clanIcon", &View::clan_icon_);
  fields("victoryPointInfoButton", &View::victory_point_info_button_);
}

void LeaderboardEntryViewModel::OnStart() {
  // Names the member of the model and not one delegate, so the link needs no model yet when the
  // view starts.
  Forward(victory_point_info_button_->Clicked(), &LeaderboardEntryModel::on_victory_point_info_clicked);
}

void LeaderboardEntryViewModel::OnModelChanged() {
  const LeaderboardEntryModel& entry = *Model();
  // Set in both directions, because a pooled row may have shown the player's own entry before.
  for (const Ref<SceneObject>& object : player_objects_) object->SetActive(entry.is_player);
  // Only a clan without a name is told as deleted. A player without one just gets an empty text.
  if (entry.is_clan && entry.display_name.empty()) {
    player_name_text_->SetLocalisedText("CLAN_DELETED");
  } else {
    player_name_text_->SetUnlocalisedText(entry.display_name);
  }
  // The position is shown as it stands, with nothing added: 5 gives "5", or "5%" if the entry is a
  // percentage.
  position_text_->SetUnlocalisedText(ToText(entry.position) + (entry.is_percentage ? "%" : ""));
  score_text_->SetAmount(entry.score);
  clan_icon_->Object().SetActive(!entry.clan_icon.empty());
  clan_icon_->SetAsset(entry.clan_icon, AssetType::ClanIcon);
  // The delegate doubles as the switch: an entry that has none shows no button.
  victory_point_info_button_->Object().SetActive(static_cast<bool>(entry.on_victory_point_info_clicked));
}

void LeaderboardViewModel::Describe(Fields<LeaderboardViewModel>& fields) {
  using View = LeaderboardViewModel;
  fields("board", &View::board_)("description", &View::description_)("entries", &View::entries_);
  fields("emptyLeaderboardText", &View::empty_leaderboard_text_)("entriesLayout", &View::entries_layout_);
  fields("emptyLeaderboardLayout", &View::empty_leaderboard_layout_);
  fields("playerEntryObjects", &View::player_entry_objects_)("playerEntry", &View::player_entry_);
}

void LeaderboardViewModel::OnModelChanged() {
  const LeaderboardModel& board = *Model();
  board_->SetModel(Model());
  // The description stands in for a missing own entry, and only on the tab of the players. It
  // needs a text as well.
  const bool is_described =
      !board.player_entry && !board.description.empty() && board.current_tab == LeaderboardScreenTab::Player;
  description_->Object().SetActive(is_described);
  if (is_described) description_->SetLocalisedText(board.description);
  for (const Ref<SceneObject>& object : player_entry_objects_) object->SetActive(board.player_entry != nullptr);
  player_entry_->SetModel(board.player_entry);

  // The list and the notice for an empty board exclude each other, so exactly one of the two
  // layouts is active.
  entries_layout_->SetActive(!board.rows.empty());
  empty_leaderboard_layout_->SetActive(board.rows.empty());
  empty_leaderboard_text_->SetLocalisedText(board.empty_leaderboard_text, {{"Index", board.empty_leaderboard_value}});
  if (entries_) rows_.Show(*entries_, board.rows);
  ScrollToPlayerEntry();
}

// Remembers the model and tab it last scrolled for, so another change of the same model leaves the
// list where the player has moved it. A new model or another tab scrolls again. An empty list
// returns before anything is remembered, which keeps the scroll pending until rows arrive.
void LeaderboardViewModel::ScrollToPlayerEntry() {
  const bool has_scrolled = scrolled_model_ == Model() && scrolled_tab_ == Model()->current_tab;
  if (has_scrolled || Model()->rows.empty()) return;
  scrolled_model_ = Model();
  scrolled_tab_ = Model()->current_tab;
  // The rows are of two kinds. For a bracket heading the cast gives null, so only entries can
  // match.
  const auto is_own = [](const Shared<LeaderboardRow>& row) {
    const auto* const entry = dynamic_cast<const LeaderboardEntryModel*>(row.get());
    return entry && entry->is_player;
  };
  const auto own = std::ranges::find_if(Model()->rows, is_own);
  // Counts headings too, since it is an index into all rows: heading, entry, heading, own entry
  // gives 3. Without an own entry the list goes to its top.
  const auto index = own == Model()->rows.end() ? 0 : own - Model()->rows.begin();
  entries_->ScrollTo(static_cast<int>(index));
}

}  // namespace OrvikGames::Tamsic
