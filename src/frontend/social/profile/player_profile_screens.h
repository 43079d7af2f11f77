#pragma once

#include <string>

#include "api/records/profile_summary.h"
#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "foundation/types/enums.h"

#include "player_profile_screen_model.h"

namespace OrvikGames::Tamsic {

class ArenaScreens;
class GameStateRepository;
class IClansService;
class IConfigService;
class ICustomisationService;
class IErrorService;
class INotificationsService;
class ITamsicApi;
class LiveEventState;
struct CardData;
struct LiveEvent;
struct PlayerProfile;

// What one profile remembers for as long as it is open, while other dialogs come and go above it.
struct OpenProfile {
  explicit OpenProfile(std::string player_id) : player_id(std::move(player_id)) {}

  const std::string player_id;
  BehaviourSubject<ProfileTab> tab{ProfileTab::Profile};
  BehaviourSubject<bool> invite_sent{false};
  // None until the first answer.
  BehaviourSubject<Shared<const GetProfileSummaryResponse>> summary{nullptr};
  BehaviourSubject<bool> has_failed{false};
};

// Makes the models of the dialog "PlayerProfile".
class PlayerProfileScreens final : public HasNeeds {
 public:
  // Asks for the profile each time that somebody subscribes.
  Observable<Shared<PlayerProfileScreenModel>> CreatePlayerProfileScreenModel(const Shared<OpenProfile>& opened) const;

 private:
  struct Settings;
  struct Attention;
  using Summary = Shared<const GetProfileSummaryResponse>;
  using Profile = Shared<const PlayerProfile>;
  using Model = Shared<PlayerProfileScreenModel>;

  Observable<Unit> Fetch(const Shared<OpenProfile>& opened) const;
  Observable<Settings> FollowSettings() const;
  Observable<Attention> FollowAttention(const OpenProfile& opened) const;
  Model MakeModel(const Shared<OpenProfile>& opened, GetProfileSummaryResponse summary, const Profile& viewer,
                  const Settings& settings) const;
  // What nobody sees but the player himself.
  void ShowOwn(PlayerProfileScreenModel& model, const Settings& settings) const;
  void ShowTrophies(PlayerProfileScreenModel& model, const Shared<const LiveEvent>& season,
                    const GetProfileSummaryResponse& summary) const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<LiveEventState> events_{this};
  Need<ArenaScreens> arenas_{this};
  Need<ICustomisationService> customisations_{this};
  Need<INotificationsService, NotificationInboxType::Player> inbox_{this};
  Need<IClansService> clans_{this};
  Need<IConfigService> config_{this};
  Need<IErrorService> errors_{this};
};

}  // namespace OrvikGames::Tamsic
