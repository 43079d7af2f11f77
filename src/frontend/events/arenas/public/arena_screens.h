#pragma once

#include "api/records/live_event_progress.h"
#include "api/records/live_events.h"
#include "engine/container/need.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

class EventRewards;
class IDialogService;
struct AwardItemsEvent;

// The highest arena that so many trophies have reached, or else the first. -1 in a season without arenas.
int ArenaIndexFor(const Season& season, int trophies);
// The id of its picture. Empty in a season without arenas.
std::string ArenaPictureFor(const Season& season, int trophies);

// Of a player's trophies, those of so many factions count: the best ones.
int CountingTrophies(const OrderedMap<Faction, int>& trophies, int faction_count);

// What the player can read about a season, each in a dialog.
class ArenaScreens final : public HasNeeds {
 public:
  void OpenArenaInfoScreen(const SeasonArena& arena, int index, bool is_tamsic) const;
  // His trophies by faction.
  void OpenTrophyCountScreen(const Shared<const Season>& season, const LiveEventSeasonSaveData& save) const;
  // How many he takes into this season.
  void OpenTrophyResetInfoScreen(const Shared<const Season>& new_season, int current_trophy_count) const;
  // What a season has paid at its end. Ends when the player has seen it, or at once if that is nothing.
  Routine RevealSeasonRewards(const Shared<const AwardItemsEvent>& award) const;

 private:
  Need<IDialogService> dialogs_{this};
  Need<EventRewards> rewards_{this};
};

}  // namespace OrvikGames::Tamsic
