/*
 * Joins what one open profile remembers with the viewer's own profile, the season, the
 * configuration and the inbox, and builds a whole new model whenever one of them changes. The
 * request for the summary runs beside that: Fetch writes its answer or its failure into the
 * OpenProfile, and the joined streams pick it up from there. Clicks on tabs take the same way,
 * into the OpenProfile and back out as a new model.
 */
#include "player_profile_screens.h"

#include "api/i_profiles_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/card_data.h"
#include "api/records/live_events.h"
#include "api/records/player_profile.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/switches.h"
#include "foundation/requests/i_error_service.h"
#include "frontend/contracts/i_clans_service.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/events/arenas/arena_screens.h"
#include "frontend/events/state/live_event_state.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/plates/player_profile_clan_model.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

struct PlayerProfileScreens::Settings {
  bool has_notifications = false, has_clans = false;
  int honour_ranks_unlock_rank = 0;
  std::string honour_rank_title;
};

// What the player has turned to, and what calls for him there.
struct PlayerProfileScreens::Attention {
  ProfileTab tab;
  int notification_count;
  bool new_customisations;
};

Observable<Shared<PlayerProfileScreenModel>> PlayerProfileScreens::CreatePlayerProfileScreenModel(
    const Shared<OpenProfile>& opened) const {
  const auto make = [=, this](const Summary& summary, bool has_failed, const Profile& viewer,
                              const Shared<const LiveEvent>& season, const Settings& settings,
                              const Attention& attention) {
    using enum PlayerProfileScreenModel::LoadState;
    // The failure counts only while there is no summary at all, since the summary is looked at
    // first.
    if (!summary)
      return std::make_shared<PlayerProfileScreenModel>(
          PlayerProfileScreenModel{.load_state = has_failed ? Failed : Loading});
    const Model model = MakeModel(opened, *summary, viewer, settings);
    // Takes the summary as it was fetched; MakeModel changes only its own copy.
    ShowTrophies(*model, season, *summary);
    model->current_tab = attention.tab;
    model->notification_count = attention.notification_count;
    model->new_customisations = attention.new_customisations;
    return model;
  };
  // Yields nothing until each of the streams has given a value. The subjects of the OpenProfile
  // start with one, so the loading state waits only for the others. Using ties the request to the
  // subscription: it starts with it and is dropped with it.
  return CombineLatest(opened->summary, opened->has_failed, repository_->PlayerProfile(), events_->CurrentSeason(),
                       FollowSettings(), FollowAttention(*opened), make) |
         Using([=, this] { return Fetch(opened).Subscribe(); });
}

// What was there before stays in sight until the answer has come, and also if there is none.
Observable<Unit> PlayerProfileScreens::Fetch(const Shared<OpenProfile>& opened) const {
  const auto keep = [opened](const GetProfileSummaryResponse& summary) {
    opened->summary.OnNext(std::make_shared<const GetProfileSummaryResponse>(summary));
  };
  const auto give_up = [=, this](const std::exception_ptr& error) {
    errors_->ReportException(error);
    opened->has_failed.OnNext(true);
  };
  // Do stores the answer before ToUnit throws it away. Catch ends an error here, because the
  // subscription in CreatePlayerProfileScreenModel brings no handler for one.
  return api_->Profiles().GetProfileSummary(opened->player_id) | Do(keep) | ToUnit() | Catch(give_up);
}

Observable<PlayerProfileScreens::Settings> PlayerProfileScreens::FollowSettings() const {
  const auto make = [](bool has_notifications, bool has_clans, const Shared<const CardData>& cards) {
    static constexpr char title[] = "HONOUR_RANKS";
    // The key doubles as the fallback: without a translation the title reads HONOUR_RANKS.
    return Settings{has_notifications, has_clans, cards->consts.honour_ranks_unlock_rank,
                    cards->localisation.ValueOr(title, title)};
  };
  return CombineLatest(IsSwitchedOn(*config_, "/notifications/isEnabled"), IsSwitchedOn(*config_, "/clans/isEnabled"),
                       repository_->CardData(), make);
}

Observable<PlayerProfileScreens::Attention> PlayerProfileScreens::FollowAttention(const OpenProfile& opened) const {
  const auto make = [](ProfileTab tab, int notifications, const std::map<CustomisationType, int>& news) {
    // Goes by whether the map has entries, not by the counts in them.
    return Attention{tab, notifications, !news.empty()};
  };
  return CombineLatest(opened.tab, inbox_->TabCTAValue(), customisations_->NewCustomisationsCount(), make);
}

// Takes the summary by value because the clan in it may be replaced, while the shared one in the
// OpenProfile has to stay as it came.
PlayerProfileScreens::Model PlayerProfileScreens::MakeModel(const Shared<OpenProfile>& opened,
                                                            GetProfileSummaryResponse summary, const Profile& viewer,
                                                            const Settings& settings) const {
  const auto model = std::make_shared<PlayerProfileScreenModel>();
  model->load_state = PlayerProfileScreenModel::LoadState::Loaded;
  model->is_player = viewer->id == summary.id;
  // Of himself, the player's own profile knows sooner.
  if (model->is_player) summary.clan = viewer->clan ? std::optional(viewer->clan->clan) : std::nullopt;
  // Made after the clan has been replaced, so the plate gets the summary as corrected.
  model->name_plate = Return(std::make_shared<NamePlateModel>(summary));
  model->rank = summary.rank;
  // With an unlock rank of 30, rank 29 gives false and rank 30 gives true. An unlock rank of 0 or
  // less turns honour ranks off for everybody, where the second comparison alone would turn them
  // on.
  model->honour_rank = settings.honour_ranks_unlock_rank >= 1 && summary.rank >= settings.honour_ranks_unlock_rank;
  model->honour_rank_title = settings.honour_rank_title;
  model->basic_stats = summary.basic_stats;
  // The subject invite_sent belongs to the OpenProfile, so an invitation once sent is still known
  // to the next model. With clans switched off, an empty model keeps the stream filled.
  model->clan = settings.has_clans ? clans_->CreatePlayerProfileClanModel(viewer, summary, settings.has_notifications,
                                                                          opened->invite_sent)
                                   : Return(std::make_shared<PlayerProfileClanModel>());
  model->on_tab_clicked = [opened](ProfileTab tab) { opened->tab.OnNext(tab); };
  // Comes last, because it replaces the name plate set above.
  if (model->is_player) ShowOwn(*model, settings);
  return model;
}

void PlayerProfileScreens::ShowOwn(PlayerProfileScreenModel& model, const Settings& settings) const {
  model.name_plate = customisations_->CreateNameplateModel();
  model.has_inbox = settings.has_notifications;
  if (model.has_inbox) model.inbox = inbox_->CreateNotificationInboxModel();
  // Holds this object by a bare pointer, so it has to outlive the models it makes.
  model.on_edit_profile_clicked = [this] { customisations_->ShowEditCustomisationScreen(); };
}

void PlayerProfileScreens::ShowTrophies(PlayerProfileScreenModel& model, const Shared<const LiveEvent>& season,
                                        const GetProfileSummaryResponse& summary) const {
  // Leaves the trophies of the model as they are unless a season with arenas is running and the
  // player has a save for it.
  if (!season || !season->season || season->season->arenas.empty() || !summary.season_save) return;
  const LiveEventSeasonSaveData& save = *summary.season_save;
  model.trophies = CountingTrophies(save.faction_trophy_count, season->season->contributing_faction_count);
  // The save is copied into the callback, since the summary it refers to may be gone by the time
  // of the click.
  model.on_trophy_total_clicked = [this, rules = season->season, save] { arenas_->OpenTrophyCountScreen(rules, save); };
}

}  // namespace OrvikGames::Tamsic
