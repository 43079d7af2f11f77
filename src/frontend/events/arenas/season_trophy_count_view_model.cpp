/*
 * Shows how a player's trophies are spread over the factions and how many of them count. A new
 * season model sets the title, pictures and total, and is then turned into sorted rows, one for
 * each faction, which pooled views display. The total and the active rows are worked out
 * separately from the same counts and the same limit, so a change to the rule for one must be made
 * to the other.
 */
#include "season_trophy_count_view_model.h"

#include <algorithm>
#include <tuple>

#include "assets/downloaded_assets.h"
#include "engine/scene/links.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "frontend/events/arenas/arena_screens.h"
#include "frontend/events/arenas/season_looks.h"
#include "ui/controls/mapped_sprite_image.h"

namespace OrvikGames::Tamsic {

std::vector<Shared<FactionTrophyCountModel>> FactionsOf(const SeasonTrophyCountModel& model) {
  std::vector<Shared<FactionTrophyCountModel>> rows;
  // Goes through the enum rather than the player's trophies, so that factions in which he has none
  // also get a row, with 0.
  for (const EnumMember& member : EnumTableOf<Faction>().members) {
    const auto faction = static_cast<Faction>(member.value);
    if (faction == Faction::Invalid) continue;
    rows.push_back(std::make_shared<FactionTrophyCountModel>(
        FactionTrophyCountModel{faction, model.faction_trophy_count.ValueOr(faction, 0)}));
  }
  const auto order = [](const Shared<FactionTrophyCountModel>& row) {
    // The minus puts the highest count first while names still sort upwards. Between equal counts
    // NameOf decides, so the order does not depend on that of the enum.
    return std::tuple(-row->trophy_count, NameOf(row->faction));
  };
  std::ranges::sort(rows, {}, order);
  // Needs the sorted order. With a limit of 2 and counts of 50, 30 and 20, the first two rows are
  // active. A row with 0 trophies can be active too, which leaves the total as it is.
  for (int i = 0; i < std::ssize(rows); ++i) rows[i]->active = i < model.contributing_faction_count;
  return rows;
}

void FactionTrophyCountViewModel::Describe(Fields<FactionTrophyCountViewModel>& fields) {
  using View = FactionTrophyCountViewModel;
  fields("factionIcon", &View::faction_icon_)("factionName", &View::faction_name_);
  fields("factionNameMapping", &View::faction_name_mapping_);
  fields("trophyCountText", &View::trophy_count_text_)("factionActiveLayout", &View::faction_active_layout_);
}

void FactionTrophyCountViewModel::OnModelChanged() {
  const auto& [faction, trophy_count, active] = *Model();
  const std::string id = NameOf(faction);
  faction_icon_->SetSprite(id);
  // The mapping is optional; without it the name keeps the text that it has.
  if (faction_name_mapping_) faction_name_->SetKeyOrText(faction_name_mapping_->GetTextForFactionId(id));
  trophy_count_text_->SetAmount(trophy_count);
  faction_active_layout_->SetActive(active);
}

void SeasonTrophyCountViewModel::Describe(Fields<SeasonTrophyCountViewModel>& fields) {
  using View = SeasonTrophyCountViewModel;
  fields("titleText", &View::title_text_)("trophyDescription", &View::trophy_description_);
  fields("totalTrophyText", &View::total_trophy_text_)("factionCountLayout", &View::faction_count_layout_);
  fields("arenaImage", &View::arena_image_)("trophyIcon", &View::trophy_icon_);
}

void SeasonTrophyCountViewModel::OnModelChanged() {
  const SeasonTrophyCountModel& model = *Model();
  title_text_->SetLocalisedText(model.is_tamsic ? "TAMSIC_INFO_TITLE" : "SEASON_INFO_TITLE");
  // Gives only the number; the text around it is not chosen here.
  trophy_description_->SetLocalisedParams({{"Number", model.contributing_faction_count}});
  arena_image_->SetAsset(model.asset_id, SeasonBackgroundOf(model.is_tamsic));
  trophy_icon_->SetSprite(TrophyOf(model.is_tamsic));
  ShowFactions();
}

void SeasonTrophyCountViewModel::ShowFactions() {
  // May be less than the sum of the rows: 50, 30 and 20 with a limit of 2 give 80, not 100.
  total_trophy_text_->SetAmount(CountingTrophies(Model()->faction_trophy_count, Model()->contributing_faction_count));
  // A screen may leave out the list of factions and still show the total.
  if (faction_count_layout_) factions_.Show(*faction_trophy_pool_, *faction_count_layout_, FactionsOf(*Model()));
}

}  // namespace OrvikGames::Tamsic
