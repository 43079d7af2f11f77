#pragma once

#include <span>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "foundation/config/i_config_provider.h"
#include "frontend/tutorial/i_ftue_service.h"

#include "ftue_overlay.h"

namespace OrvikGames::Tamsic {

class Container;
class DevGui;
class GameStateRepository;
class IDeckService;
class IDialogService;
class IPlatformLoginService;
class ITamsicApi;
class IZentarSdkService;
struct PlayerProfile;

// Keeps the stages that are complete, completes those that the player's data shows to have happened, and makes a layer
// of the configuration of them.
class FtueServiceV2 final : public IFtueService, public IConfigProvider, public IDisposable, public HasNeeds {
 public:
  void CompleteFtueStage(const std::string& stage, bool stage_skipped) override;

  int ConfigurationWeight() const override { return 100; }
  Observable<Shared<const Json>> Configuration() override { return configuration_; }

  // The developers' switch that takes the layer away.
  static void ShowDebugUI(Container& container, DevGui& gui);

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  // A stage that is due once a counter of the profile has come so far.
  struct CountedStage {
    int count;
    const char* stage;
  };

  void FollowStages();
  void WatchProfile();
  void WatchRank();
  void WatchPlayer();
  // Completes the stage, if it is pending, as soon as the stream says yes.
  void WatchFtueStage(const char* stage, const Observable<bool>& has_happened);
  void WatchCounter(const Observable<Shared<const PlayerProfile>>& profiles, const char* tracker,
                    std::span<const CountedStage> stages);
  Observable<Shared<const Json>> Layers() const;

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IDeckService> decks_{this};
  Need<IZentarSdkService> zentar_sdk_{this};
  Need<IDialogService> dialogs_{this};
  Need<IPlatformLoginService> platform_login_{this};

  BehaviourSubject<FtueStages> completed_in_this_run_{FtueStages()};
  // Those, and the ones of the profile. It begins with the first profile.
  BehaviourSubject<Shared<const FtueStages>> stages_;
  Property<bool> enabled_{true};
  Observable<Shared<const Json>> configuration_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
