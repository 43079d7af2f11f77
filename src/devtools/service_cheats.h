#pragma once

namespace OrvikGames::Tamsic {

class Clock;
class DevGui;
class Engine;
class IApiProvider;
class IConfigService;
class IDevice;
class IDialogService;
class IErrorService;
class IGameConfig;
class ILocalisationHelper;
class IRewardedAdService;
struct ErrorCodeMapping;
struct LocalisationOptions;

// Panels that turn the knobs of single services.
namespace ServiceCheats {

void ApiProviderGUI(IApiProvider& api, DevGui& gui);
void TimeGUI(Clock& clock, DevGui& gui);
void RateGameGUI(IDialogService& dialogs, DevGui& gui);
void AllowNotificationsIosGUI(IDialogService& dialogs, DevGui& gui);
void ShowAd(IRewardedAdService& ads, DevGui& gui);
void CheatError(IErrorService& errors, const ErrorCodeMapping& codes, DevGui& gui);
// Takes effect with the next start.
void InitDelays(IGameConfig& game_config, DevGui& gui);
void ChangeLanguage(IGameConfig& game_config, ILocalisationHelper& localisation, const LocalisationOptions& options,
                    const IDevice& device, DevGui& gui);
// The game restarts there.
void ChangeCluster(IGameConfig& game_config, IConfigService& config, Engine& engine, DevGui& gui);

}  // namespace ServiceCheats
}  // namespace OrvikGames::Tamsic
