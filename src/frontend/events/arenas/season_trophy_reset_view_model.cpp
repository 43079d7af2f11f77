/*
 * Shows what a season reset means for the player: the arena with its pictures, and the texts that
 * explain the rules. Both halves read the same model and run again at each model change. The rule
 * texts are chosen by the migration method of the season, and a label without a text for that
 * method is hidden.
 */
#include "season_trophy_reset_view_model.h"

#include "assets/downloaded_assets.h"
#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/element_at.h"
#include "frontend/events/arenas/season_looks.h"
#include "ui/controls/mapped_sprite_image.h"

namespace OrvikGames::Tamsic {

// The names are plain strings that the compiler cannot check, so a renamed entry has to be changed
// here by hand.
void SeasonTrophyResetViewModel::Describe(Fields<SeasonTrophyResetViewModel>& fields) {
  using View = SeasonTrophyResetViewModel;
  fields("trophyNextSeasonLabel", &View::trophy_next_season_label_);
  fields("trophyResetMaxLabel", &View::trophy_reset_max_label_)("trophyResetMinLabel", &View::trophy_reset_min_label_);
  fields("trophyResetMultiplierLabel", &View::trophy_reset_multiplier_label_);
  fields("trophyStartingMinLabel", &View::trophy_starting_min_label_)("arenaIndexText", &View::arena_index_text_);
  fields("seasonBackground", &View::season_background_)("trophyIcon", &View::trophy_icon_);
  fields("textLayout", &View::text_layout_);
}

void SeasonTrophyResetViewModel::OnModelChanged() {
  ShowArena();
  ShowRules();
}

void SeasonTrophyResetViewModel::ShowArena() const {
  const SeasonTrophyResetModel& reset = *Model();
  // The index counts from 0 and the text from 1, so index 0 reads as 1. For -1 the label is
  // hidden, and the 0 that it then gets is not seen.
  arena_index_text_->Object().SetActive(reset.current_arena_index >= 0);
  arena_index_text_->SetLocalisedText("ARENA_NUMBER", {{"Number", reset.current_arena_index + 1}});
  // A season without a picture of its own falls back to the default one.
  season_background_->SetAsset(reset.background_id.empty() ? "DEFAULT_SEASON" : reset.background_id,
                               SeasonBackgroundOf(reset.is_tamsic));
  trophy_icon_->SetSprite(TrophyOf(reset.is_tamsic));
  text_layout_->SetActive(!reset.is_tamsic);
}

void SeasonTrophyResetViewModel::ShowRules() const {
  const SeasonTrophyResetModel& reset = *Model();
  // All the texts get the same set of values, so that each can name the ones it needs.
  const LocalisedValues numbers = {{"Starting", reset.starting},
                                   {"AbsoluteMax", reset.absolute_max},
                                   {"Max", reset.max},
                                   {"Min", reset.min},
                                   {"Score", reset.score}};
  // One text for each method, in their order.
  const auto show = [&](const Ref<LocalisedText>& label, const std::vector<std::string>& keys) {
    // The value of the method is the position in the list. A method beyond the end of the list
    // finds no key, which hides the label just as an empty key does.
    const std::string* const key = At(keys, static_cast<int>(reset.trophy_migration_method));
    const bool is_shown = key && !key->empty();
    label->Object().SetActive(is_shown);
    if (is_shown) label->SetLocalisedText(*key, numbers);
  };
  // The first key belongs to method value 0, the second to value 1.
  show(trophy_next_season_label_, {"SEASON_RESET_DESC_2025_1", "TAMS_SEASON_RESET_PLAYER_CHANGE"});
  show(trophy_reset_max_label_, {"SEASON_RESET_DESC_2025_2", "SEASON_RESET_DESC_1"});
  show(trophy_reset_min_label_, {"SEASON_RESET_DESC_2025_3", "SEASON_RESET_DESC_2"});
  // The empty first key keeps this label and the next one hidden for method value 0.
  show(trophy_reset_multiplier_label_, {"", "SEASON_RESET_DESC_3"});
  show(trophy_starting_min_label_, {"", "SEASON_RESET_DESC_4"});
}

}  // namespace OrvikGames::Tamsic
