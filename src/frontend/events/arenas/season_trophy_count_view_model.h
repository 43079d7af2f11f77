/*
 * Two bound views for trophy counts, one for a season as a whole and one for a single faction. The
 * season view needs the faction view's pool and keeps the rows taken from it, while both learn of
 * new data through OnModelChanged.
 */
#pragma once

#include <vector>

#include "foundation/pools/memory_pool.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"

#include "season_trophy_count_model.h"

namespace OrvikGames::Tamsic {

// The fields below hold these types through Ref or Shared, so naming them is enough here; code
// that calls into them must include their headers.
class DownloadedSprite;
class LocalisedText;
class MappedSpriteImage;
struct IdToTextMapping;

struct FactionTrophyCountModel {
  // An entry made without values names no faction and does not count, so whoever makes one has to
  // fill it in.
  Faction faction = Faction::Invalid;
  int trophy_count = 0;
  bool active = false;  // whether it counts
};

// All there are, the best first, also those without trophies.
std::vector<Shared<FactionTrophyCountModel>> FactionsOf(const SeasonTrophyCountModel& model);

class FactionTrophyCountViewModel final : public ViewModelOf<FactionTrophyCountModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<FactionTrophyCountViewModel> {};

  static void Describe(Fields<FactionTrophyCountViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<MappedSpriteImage> faction_icon_;
  Ref<LocalisedText> faction_name_, trophy_count_text_;
  Shared<const IdToTextMapping> faction_name_mapping_;
  Ref<SceneObject> faction_active_layout_;
};

class SeasonTrophyCountViewModel final : public ViewModelOf<SeasonTrophyCountModel> {
 public:
  static void Describe(Fields<SeasonTrophyCountViewModel>& fields);

 private:
  void OnModelChanged() override;
  void ShowFactions();

  Need<FactionTrophyCountViewModel::Pool> faction_trophy_pool_{this};

  Ref<LocalisedText> title_text_, trophy_description_, total_trophy_text_;
  Ref<SceneObject> faction_count_layout_;
  Ref<DownloadedSprite> arena_image_;
  Ref<MappedSpriteImage> trophy_icon_;
  PooledRows<FactionTrophyCountViewModel::Pool> factions_;
};

}  // namespace OrvikGames::Tamsic
