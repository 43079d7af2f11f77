#pragma once

#include <string_view>

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/routines/routine.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IConfigService;
class ICustomisationService;
class IDialogService;
class IErrorService;
class IGachaService;
class IGameLogger;
class ILiveEventService;
class IRewardedAdService;
class IStoreService;
class ITopBarService;
enum class ProfileType;
struct AwardItemsEvent;
struct Event;
struct HonourRankUpEvent;
struct RankUpEvent;
struct RankUpModel;

// Shows the player what has happened, each kind of event in its own way.
class ProfileEvents final : public HasNeeds {
 public:
  // Ends when the player has seen it. What a battle has brought is only news in a profile that was fetched after it.
  Routine HandleEvent(Shared<const Event> profile_event, ProfileType profile_type);

 private:
  Routine Show(const Shared<const Event>& profile_event, ProfileType profile_type);
  Routine RevealAward(Shared<const AwardItemsEvent> award);
  Routine ShowRankUp(Shared<const RankUpEvent> rank_up);
  Routine ShowHonourRankUp(Shared<const HonourRankUpEvent> rank_up);
  Routine ShowRankUpDialog(Shared<RankUpModel> model);
  bool IsEnabled(std::string_view path) const;

  Need<GameStateRepository> repository_{this};
  Need<IConfigService> config_{this};
  Need<ICustomisationService> customisations_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};
  Need<IGachaService> gacha_{this};
  Need<IGameLogger> logger_{this};
  Need<ILiveEventService> live_events_{this};
  Need<IRewardedAdService> rewarded_ads_{this};
  Need<IStoreService> store_{this};
  Need<ITopBarService> top_bar_{this};

  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
