/*
 * Draws small panels that work on the services passed to them and keep no state of their own
 * between frames, so a control starts from what its service reports now. Some effects are
 * immediate, such as the time scale or an error report. Start delays and the choice of a cluster
 * are written to the game config instead and count from the next start.
 */
#include "service_cheats.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "api/clusters_config.h"
#include "api/i_api_provider.h"
#include "engine/devgui/dev_gui.h"
#include "engine/device/device.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/runtime/engine.h"
#include "engine/text/format.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/texts/localisation_options.h"
#include "foundation/types/init_flags.h"
#include "foundation/types/scene_names.h"
#include "game/settings/i_game_config.h"
#include "platform/i_rewarded_ad_service.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/errors/error_code_mapping.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char ad_placement[] = "cheat_menu";
constexpr Colour green = {0, 1, 0, 1}, red = {1, 0, 0, 1};

// The delay panel has one row per pair. A stage that is not listed gets no row, though a delay
// stored for it stays until a reset.
constexpr std::pair<const char*, InitFlags> stages[] = {{"CachedProfile", InitFlags::CachedProfile},
                                                        {"ServerProfile", InitFlags::ServerProfile},
                                                        {"CardDatabase", InitFlags::CardDatabase},
                                                        {"Store", InitFlags::Store},
                                                        {"Tournament", InitFlags::Tournament},
                                                        {"Login", InitFlags::Login},
                                                        {"LiveEvents", InitFlags::LiveEvents},
                                                        {"GameConfig", InitFlags::GameConfig},
                                                        {"Leaderboards", InitFlags::Leaderboards},
                                                        {"Customisations", InitFlags::Customisations},
                                                        {"Offset", InitFlags::Offset}};

void ShowDialogNamed(IDialogService& dialogs, const char* name) {
  dialogs.ShowDialog({.content_scene_name = name, .blur_background = true, .fade_background = true});
}

RequestException ErrorWith(const std::string& code) {
  RequestException error("A request exception occurred.", code);
  // This code alone gets a params body, with sample numbers: a balance of 1 where 200 are
  // required.
  if (code == "insufficient_currency") {
    const Json::Object params = {{"itemId", "PACK_AURELAN"}, {"currencyType", "GM"}, {"balance", 1}, {"required", 200}};
    error.params_body = ToText(Json(params));
  }
  return error;
}

// Gives the delay by reference, and adds an entry of 0 for a stage that has none. Adding can move
// the vector's storage, so a reference holds only until the next call.
int& DelayOf(PersistentGameConfig& settings, InitFlags stage) {
  const int id = static_cast<int>(stage);
  const auto known = std::ranges::find(settings.init_delays, id, &InitDelayConfig::stage);
  return known != settings.init_delays.end() ? known->delay : settings.init_delays.emplace_back(id, 0).delay;
}

}  // namespace

void ServiceCheats::ApiProviderGUI(IApiProvider& api, DevGui& gui) {
  if (gui.Button("Invalidate Session")) api.EndSession();
}

void ServiceCheats::TimeGUI(Clock& clock, DevGui& gui) {
  if (gui.Button("1x")) clock.SetScale(1);
  gui.SameLine();
  gui.Label(Format("The game runs at {0}x", static_cast<float>(clock.Scale())));
  // The slider works on the logarithm, so slow and fast get equal room: 1x is at 0, 0.01x at -2
  // and 100x at 2.
  const float exponent = static_cast<float>(std::log10(clock.Scale()));
  const float wanted = gui.Slider("As a power of ten", exponent, -2, 2);
  // While the slider rests, the scale is left alone, or it would be rounded anew each frame.
  if (wanted != exponent) clock.SetScale(std::pow(10, wanted));
}

void ServiceCheats::RateGameGUI(IDialogService& dialogs, DevGui& gui) {
  if (gui.Button("Rate the Game")) ShowDialogNamed(dialogs, ContentSceneNames::rate_app);
}

void ServiceCheats::AllowNotificationsIosGUI(IDialogService& dialogs, DevGui& gui) {
  if (gui.Button("Allow Ios Notifications UI")) ShowDialogNamed(dialogs, ContentSceneNames::allow_notifications_ios);
}

void ServiceCheats::ShowAd(IRewardedAdService& ads, DevGui& gui) {
  const bool is_available = ads.IsRewardedVideoAvailableForPlacement(ad_placement);
  gui.Label(is_available ? "A video is available." : "No video is available.", is_available ? green : red);
  if (gui.Button("Show Ad")) ads.PlayRewardedVideo(ad_placement);
}

void ServiceCheats::CheatError(IErrorService& errors, const ErrorCodeMapping& codes, DevGui& gui) {
  // This one is thrown out of the panel itself, while the buttons below hand theirs to the error
  // service.
  if (gui.Button("Unhandled Exception")) throw std::runtime_error("Test exception");
  const auto report = [&](const std::string& code) {
    errors.ReportException(std::make_exception_ptr(ErrorWith(code)));
  };
  if (gui.Button("Unknown Error")) report("okearngfpiasehrfig");
  for (const ErrorInfo& info : codes.error_info_list) {
    if (gui.Button(info.error_code)) report(info.error_code);
  }
}

void ServiceCheats::InitDelays(IGameConfig& game_config, DevGui& gui) {
  constexpr float longest = 600;
  // The rows work on a copy, since DelayOf adds zero entries for stages without one. They reach
  // the config only along with a real change.
  PersistentGameConfig settings = game_config.Current();
  // The rows compare against the values after the clearing and so see no change from it; the
  // button's own result has to mark it.
  bool has_changed = gui.Button("Reset All");
  if (has_changed) settings.init_delays.clear();
  for (const auto& [name, stage] : stages) {
    int& delay = DelayOf(settings, stage);
    const int before = delay;
    if (gui.Button(Format("{0} = {1}s", name, delay))) delay = 0;
    // The cast drops the fraction: 12.7 is stored as 12 seconds. After a click on the button
    // above, the slider starts from 0.
    delay = static_cast<int>(gui.Slider(Format("##{0}", name), static_cast<float>(delay), 0, longest));
    has_changed |= delay != before;
  }
  if (has_changed) game_config.Change().init_delays = settings.init_delays;
}

void ServiceCheats::ChangeLanguage(IGameConfig& game_config, ILocalisationHelper& localisation,
                                   const LocalisationOptions& options, const IDevice& device, DevGui& gui) {
  std::vector<std::string> keys = {LanguageDefinition::system};
  for (const LanguageDefinition& language : options.language_definitions) {
    if (language.language_key != LanguageDefinition::system) keys.push_back(language.language_key);
  }
  const auto choice = gui.Picker("Change Language", "Select Language", keys);
  if (!choice) return;
  // Index 0 means the language that the device reports. With keys of system, de and fr, choice 2
  // sets and stores fr.
  localisation.SetCurrentLanguage(*choice == 0 ? device.Facts().language : keys[*choice]);
  game_config.Change().selected_language = *choice == 0 ? "" : keys[*choice];
}

void ServiceCheats::ChangeCluster(IGameConfig& game_config, IConfigService& config, Engine& engine, DevGui& gui) {
  const auto clusters = PresentValue(ClustersConfig::FromConfigService(config));
  // Until the clusters have been read there is nothing to choose from, so nothing is drawn.
  if (!clusters) return;
  const std::optional<std::string>& target = game_config.Current().target_cluster;
  const std::string current = target && !target->empty() ? *target : clusters->default_cluster;
  gui.Label("Environment: " + current);
  std::vector<std::string> others;
  for (const auto& [name, cluster] : clusters->clusters) {
    // The current cluster is left out, so a choice is a real change and worth a restart. With
    // clusters dev, live and test, no target stored and test as the default, the list has dev and
    // live.
    if (name != current) others.push_back(name);
  }
  const auto choice = gui.Picker("Change Environment", "Pick Environment", others);
  if (!choice) return;
  game_config.Change().target_cluster = others[*choice];
  engine.RequestRestart();  // which saves the settings first
}

}  // namespace OrvikGames::Tamsic
