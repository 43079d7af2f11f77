/*
 * Opens a local server inside the program, publishes its address as a configuration layer and
 * offers debug buttons that act on it. OnInitialise tries to open the server; if that fails and
 * the default cluster is not this one, server_ stays empty, and the layer, the damage report and
 * the panels do without it. TellOfDamage waits for the settings and reports a restored or lost
 * world to those whose chosen cluster has the server's address. The panels send shortcuts to the
 * backend or switch on faults for single requests.
 */
#include "local_cluster.h"

#include <span>

#include "api/clusters_config.h"
#include "app/game.h"
#include "engine/devgui/dev_gui.h"
#include "engine/device/lifecycle.h"
#include "engine/log/log.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/storage/folders.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "game/settings/i_game_config.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char cluster_name[] = "local";

using ShortcutButton = std::pair<const char*, Shortcut>;

// Returns whether one was pressed.
bool OfferShortcuts(LocalServer& server, DevGui& gui, std::span<const ShortcutButton> buttons) {
  bool is_pressed = false;
  for (const auto& [label, shortcut] : buttons) {
    // A press does not end the loop, so the buttons after it are still offered in the same pass.
    if (!gui.Button(label)) continue;
    server.GetBackend().Take(shortcut);
    is_pressed = true;
  }
  return is_pressed;
}

}  // namespace

void LocalCluster::OnInitialise() {
  // Takes account only of a configuration that arrives during this call, as the subscription ends
  // with the function; if none does, this stays false. The subscription refers to this variable
  // and is declared after it, and so is gone first.
  bool is_used = false;
  const Subscription present = config_->GetConfig<ClustersConfig>("/").Subscribe(
      [&](const ClustersConfig& clusters) { is_used = clusters.default_cluster == cluster_name; });
  try {
    Open();
  } catch (const std::exception& problem) {
    // Whoever plays here by default cannot go on without a server, so the exception passes on.
    // Otherwise it is logged, and the failed emplace leaves server_ empty.
    if (is_used) throw;
    Log::Exception(problem);
  }
}

// The pointer to the time owns nothing, so the server can hold it without ever deleting the
// clock's source.
void LocalCluster::Open() {
  // The clock outlives every service.
  const Shared<const ITimeSource> time(Shared<void>(), &clock_->Source());
  server_.emplace(BackendOptions{.state_file = folders_->private_files / "localServer.json",
                                 .time = time,
                                 .days_ahead = options_->days_ahead,
                                 .battle_generation = options_->legacy_battles ? Generation::First : Generation::Second,
                                 .has_lively_extras = options_->has_lively_extras});
}

Observable<Shared<const Json>> LocalCluster::Configuration() {
  // An empty object is a layer that adds nothing. With a server, it gets an entry "local" under
  // "clusters", with the same address for all three uses.
  const auto layer = std::make_shared<Json>(Json::Object());
  if (!server_) return Return<Shared<const Json>>(layer);
  const std::string& address = server_->Address();
  (*layer)["clusters"][cluster_name] = Json::Object{{"api", address}, {"console", address}, {"updatesUrl", address}};
  return Return<Shared<const Json>>(layer);
}

void LocalCluster::TellOfDamage(LocalCluster& cluster, IGameConfig& settings, IErrorService& errors) {
  // A missing server counts as AsSaved, so the function returns before IsPlayedOn could look into
  // an empty server_.
  const Beginning beginning = cluster.server_ ? cluster.server_->GetBackend().HowItBegan() : Beginning::AsSaved;
  if (beginning == Beginning::AsSaved) return;
  // Who plays here is known only once the settings are loaded. The member settings_ keeps the
  // subscription after this static function returns; beginning is copied, as it is a local
  // variable.
  cluster.settings_ = settings.Loaded().Subscribe([=, &cluster, &settings, &errors] {
    if (!cluster.IsPlayedOn(settings)) return;
    errors.ReportException(ErrorDisplay{.code = beginning == Beginning::Restored ? "world_restored" : "world_lost"});
  });
}

bool LocalCluster::IsPlayedOn(const IGameConfig& settings) const {
  const auto clusters = PresentValue(ClustersConfig::FromConfigService(*config_)).value_or(ClustersConfig());
  const auto* const chosen = clusters.Find(settings.Current().target_cluster);
  // Compares addresses, not names: a cluster under another name counts too if it has the same
  // api_root. server_ must not be empty here.
  return chosen && chosen->api_root == server_->Address();
}

void LocalCluster::CheatUI(LocalCluster& cluster, DevGui& gui) {
  static constexpr ShortcutButton shortcuts[] = {{"All free slots get a pack", Shortcut::GivePacks},
                                                 {"All waits are over", Shortcut::EndWaits},
                                                 {"Three awards at once", Shortcut::GiveAwards},
                                                 {"One award of everything", Shortcut::GiveFeast},
                                                 {"Offers end in a minute", Shortcut::EndOffers}};
  // Each has times = 1, as the labels speak of a single request. Error carries a code, Nonsense a
  // body and Slow a delay; CutOff needs none of them.
  static const std::pair<const char*, Fault> faults[] = {
      {"Next search takes 10 s", {.kind = Fault::Slow, .path = "/find-match", .times = 1, .delay = 10s}},
      {"Next search finds nobody", {.kind = Fault::Nonsense, .path = "/find-match", .times = 1, .body = "{}"}},
      {"Next purchase is refused", {.kind = Fault::Error, .path = "/buy", .times = 1, .code = "item_not_available"}},
      {"Next card of the day is gone",
       {.kind = Fault::Error, .path = "/card-shop/purchase", .times = 1, .code = "card_shop_refresh_required"}},
      // These are done all the same.
      {"No answer: upgrade", {.kind = Fault::CutOff, .path = "/upgrade", .times = 1}},
      {"No answer: wildcards", {.kind = Fault::CutOff, .path = "/wildcards/", .times = 1}},
      {"No answer: purchase", {.kind = Fault::CutOff, .path = "/buy", .times = 1}},
      {"No answer: card of the day", {.kind = Fault::CutOff, .path = "/card-shop/purchase", .times = 1}},
      {"No answer: pack", {.kind = Fault::CutOff, .path = "/open", .times = 1}},
      {"No answer: video", {.kind = Fault::CutOff, .path = "/watched", .times = 1}},
  };
  if (!cluster.server_) return;
  OfferShortcuts(*cluster.server_, gui, shortcuts);
  for (const auto& [label, fault] : faults) {
    // What SwitchOn returns must outlast this statement, so the member faults_ keeps it.
    if (gui.Button(label)) cluster.faults_.Add(cluster.server_->SwitchOn(fault));
  }
}

void LocalCluster::ProgressCheatUI(LocalCluster& cluster, DevGui& gui) {
  static constexpr ShortcutButton shortcuts[] = {{"Objectives are done", Shortcut::FulfilGoals},
                                                 {"A rank higher", Shortcut::GiveRank},
                                                 {"Next training battles are won", Shortcut::WinCageBattles}};
  if (!cluster.server_) return;
  OfferShortcuts(*cluster.server_, gui, shortcuts);
}

void LocalCluster::PeopleCheatUI(LocalCluster& cluster, DevGui& gui) {
  static constexpr ShortcutButton shortcuts[] = {{"An invitation arrives", Shortcut::SendInvitation},
                                                 {"An invitation is withdrawn", Shortcut::DropInvitation},
                                                 {"Somebody asks to join", Shortcut::SendRequest},
                                                 {"Another role", Shortcut::ChangeRole},
                                                 {"Sent away", Shortcut::SendAway},
                                                 {"Banned for a week", Shortcut::Ban},
                                                 {"Your request is accepted", Shortcut::GrantRequest},
                                                 {"Your message is deleted", Shortcut::DeleteMessage},
                                                 {"A member writes", Shortcut::SendMessage},
                                                 {"A member wants a battle", Shortcut::SendChallenge},
                                                 {"A message is reported", Shortcut::ReportMessage},
                                                 {"The clan changes", Shortcut::ChangeClan}};
  // The result is dropped: unlike the event panel, this one does not make the client ask again.
  if (cluster.server_) OfferShortcuts(*cluster.server_, gui, shortcuts);
}

void LocalCluster::EventCheatUI(LocalCluster& cluster, Lifecycle& lifecycle, DevGui& gui) {
  static constexpr ShortcutButton shortcuts[] = {{"Victory in all events", Shortcut::GiveVictories},
                                                 {"Trophies +300", Shortcut::GiveTrophies},
                                                 {"Pass points +100", Shortcut::GivePassPoints},
                                                 {"Events end now", Shortcut::EndEvents},
                                                 {"Ended events expire", Shortcut::ExpireEvents},
                                                 {"A day passes", Shortcut::SkipDay},
                                                 {"A week passes", Shortcut::SkipWeek}};
  if (!cluster.server_) return;
  // One press is enough to send the client away and back, once for the whole row. Losing the focus
  // has to come first, or there would be no coming back.
  if (OfferShortcuts(*cluster.server_, gui, shortcuts)) {
    // The client asks for events when the player comes back to it.
    lifecycle.SetFocused(false);
    lifecycle.SetFocused(true);
  }
  // This changes a later answer, not the events themselves, so it stands outside the refresh
  // above.
  if (gui.Button("Next duel finds nobody")) {
    cluster.faults_.Add(cluster.server_->SwitchOn(
        {.kind = Fault::Error, .path = "/live-events/v3/campaign_duels", .times = 1, .code = "match_not_found"}));
  }
}

}  // namespace OrvikGames::Tamsic
