/*
 * Follows the player's clan and carries out what he can do about clans. A config switch and the
 * profile decide whether he has one; each change of its id clears tab, clan and channel and
 * fetches them anew, while changes pushed by the backend go into the same subjects. The rest
 * builds models whose handlers open screens, invite players or ask before a clan is left.
 */
#include "clans_service.h"

#include <functional>

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/card_data.h"
#include "api/records/player_changes.h"
#include "api/records/player_profile.h"
#include "api/records/profile_summary.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/config/switches.h"
#include "foundation/requests/request_operators.h"
#include "frontend/clans/officers/clan_officers.h"
#include "frontend/clans/page/clan_pages.h"
#include "frontend/contracts/i_profile_service.h"
#include "frontend/plates/clan_power_to_loc_key_mapping.h"
#include "frontend/plates/clan_widget_model.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/plates/player_profile_clan_model.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_player_changes_service.h"
#include "ui/popups/are_you_sure.h"

namespace OrvikGames::Tamsic {
namespace {

// What the player reads before he leaves his clan. Its last member takes the clan along, and an owner must first hand
// it over.
ConfirmCancelModel LeaveClanModel(const ClanWidget& clan, const ClanPowerToLocKeyMapping& powers) {
  const bool must_stay = clan.is_owner && clan.num_members > 1;
  // The first match counts. The owner of a clan of 1 reads that it will be deleted; among 5
  // members he reads that he cannot leave, somebody else above Member reads about his role, and a
  // plain member gets the simple question.
  const char* const question = clan.num_members <= 1              ? "WILL_DELETE_CLAN_DESC"
                               : must_stay                        ? "CLAN_OWNER_CANNOT_LEAVE_DESC"
                               : clan.Power() > ClanPower::Member ? "CLAN_ROLE_LEAVE_DESC"
                                                                  : "CLAN_LEAVE_DESC";
  const char* const title = must_stay ? "LEAVE_CLAN" : "ARE_YOU_SURE_TITLE";
  const LocalisedValues role = {{"Role", TextKey(powers.GetDataForId(clan.Power()))}};
  // Exactly one of the two buttons is shown: confirm if he may leave, cancel if he must stay.
  return {.localised_texts = {{question, role}, {"LEAVE_CLAN"}, {"OK"}, {title}},
          .show_confirm_button = !must_stay,
          .show_cancel_button = must_stay,
          .show_confirm_button_as_red = true};
}

}  // namespace

void ClansService::OnInitialise() {
  const Observable<bool> enabled = IsSwitchedOn(*config_, "/clans/isEnabled") | Distinct();
  // While clans are switched off, the player counts as having none, even if his profile names one.
  const auto has_clan = [](bool is_enabled, const Shared<const PlayerProfile>& profile) {
    return is_enabled && !profile->ClanId().empty();
  };
  CombineLatest(enabled, repository_->PlayerProfile(), has_clan)
      .Subscribe([this](bool has) { player_has_clan_.Set(has); })
      .AddTo(subscriptions_);
  player_changes_->PlayerChangeObservable()
      .Subscribe([this](const Shared<const PlayerChangeResponse>& change) { TakeChange(*change); })
      .AddTo(subscriptions_);

  // These lists are needed by whoever founds a clan, or changes his own. One that is missing then is asked for again.
  const auto keep = [this](const Observable<bool>& wanted, Observable<Unit> (ClansService::*refresh)()) {
    const auto fetch = [=, this](bool is_wanted) {
      // A failure is swallowed here because it would otherwise end the outer stream, and the next
      // turn of the switch would fetch nothing. Switching off replaces a request that is still
      // running with an empty one.
      return is_wanted ? (this->*refresh)() | Catch([](const std::exception_ptr&) {}) : Empty<Unit>();
    };
    (wanted | Distinct() | SwitchMap(fetch)).Subscribe().AddTo(subscriptions_);
  };
  keep(enabled, &ClansService::RefreshClanIcons);
  keep(CombineLatest(enabled, IsSwitchedOn(*config_, "/clans/isDedicationsEnabled"), std::logical_and()),
       &ClansService::RefreshClanDedications);
  FollowClan();
}

// Works on the clan's id alone. A profile that changes in other ways yields the same id, which
// Distinct() drops, so the tab and the clan are not reset. When the id does change, SwitchMap()
// lets go of the requests for the last clan, whose late answers would otherwise overwrite what
// belongs to the new one.
void ClansService::FollowClan() {
  const auto find_clan = [](bool has_clan, const Shared<const PlayerProfile>& profile) {
    return has_clan ? profile->ClanId() : "";
  };
  (CombineLatest(player_has_clan_, repository_->PlayerProfile(), find_clan) | Distinct() |
   SwitchMap([this](const std::string& clan_id) { return OpenFor(clan_id); }))
      .Subscribe()
      .AddTo(subscriptions_);
}

// Whoever joins or leaves a clan finds himself on the first page of what is there now. What the last clan has told its
// members is not for those of the next one.
Observable<Unit> ClansService::OpenFor(const std::string& clan_id) {
  tab_.Set(ClansScreenTab::Invalid);
  player_clan_.OnNext(std::nullopt);
  // Nullopt means not known yet, an empty response means known to be nothing. Without a clan the
  // channel is therefore settled at once; with one it stays open until RefreshChannel() or a
  // pushed change fills it.
  channel_.OnNext(clan_id.empty() ? std::optional(GetChannelResponse()) : std::nullopt);
  // The two requests run side by side, and each has its own retry, so a failure of one does not
  // repeat the other.
  return clan_id.empty() ? Empty<Unit>()
                         : Merge(RefreshChannel() | RetryQuietly(), FetchPlayerClan(clan_id) | RetryQuietly());
}

// Takes over pushed changes of the channel and the clan without another request. Other types of
// change are passed over.
void ClansService::TakeChange(const PlayerChangeResponse& change) {
  if (change.type == PlayerChangeType::ChannelChanged) {
    channel_.OnNext(FromJson<GetChannelResponse>(change.payload));
  } else if (change.type == PlayerChangeType::ClanChanged) {
    auto clan = FromJson<GetClanResponse>(change.payload);
    // Must happen before the clan is moved into the subject. A response without a clan is
    // published as it is, and tells subscribers that there is none.
    if (clan.clan) clan.CalculateTimes(clock_->Now());
    player_clan_.OnNext(std::move(clan));
  }
}

// True until the card data hold all that the clan screens need: an archetype, a price for founding
// a clan, and at least one rank.
Observable<bool> ClansService::GetIsLoadingObservable() const {
  const auto lacks_rules = [](const Shared<const CardData>& cards) {
    const ClanSettings& rules = cards->consts.clan_settings;
    return rules.archetype_id.empty() || !rules.create_price || cards->ranks.empty();
  };
  return repository_->CardData() | Map(lacks_rules) | Distinct();
}

// The list itself goes to the repository; the caller only learns that it has arrived, or gets the
// error.
Observable<Unit> ClansService::RefreshClanIcons() {
  const auto store = [this](const ClanIconsResponse& icons) { repository_->SetClanIcons(icons); };
  return api_->Clans().GetClanIcons() | Do(store) | ToUnit();
}

Observable<Unit> ClansService::RefreshClanDedications() {
  const auto store = [this](const ClanDedicationsResponse& dedications) {
    repository_->SetClanDedications(dedications);
  };
  return api_->Clans().GetClanDedications() | Do(store) | ToUnit();
}

Observable<Unit> ClansService::RefreshChannel() {
  const auto publish = [this](const GetChannelResponse& channel) { channel_.OnNext(channel); };
  // These refusals are answers too: there is no channel for this player, so an empty one is
  // published. Other errors go on to the subscriber. The replacement has to come before Do(), or
  // it would never reach channel_.
  return api_->Clans().GetChannel() |
         InsteadOfRefusal({"channel_not_found", "player_not_in_clan", "clan_not_found"}, GetChannelResponse()) |
         Do(publish) | ToUnit();
}

// For callers who want failures reported. OpenFor() uses FetchPlayerClan() directly, and retries
// instead.
Observable<Unit> ClansService::RefreshPlayerClan(const std::string& clan_id) {
  return FetchPlayerClan(clan_id) | UseErrorService(*errors_);
}

Observable<Unit> ClansService::FetchPlayerClan(const std::string& clan_id) {
  const auto publish = [this](const GetClanResponse& clan) { player_clan_.OnNext(clan); };
  return api_->Clans().GetClan(clan_id) | InsteadOfRefusal({"clan_not_found"}, GetClanResponse()) | Do(publish) |
         ToUnit();
}

Shared<ClanWidgetModel> ClansService::CreateClanWidgetModel(const ClanWidget& widget) {
  const auto model = std::make_shared<ClanWidgetModel>(widget);
  // A widget without a name gets no handler, so a click on it leads nowhere. The id is copied, as
  // the handler may run long after the widget passed in is gone.
  if (!widget.name.empty()) model->on_widget_clicked = [this, id = widget.clan_id] { pages_->ShowClanScreen(id); };
  return model;
}

Shared<NamePlateModel> ClansService::CreateNamePlateModel(const GetNamePlateResponse& name_plate) {
  const auto model = std::make_shared<NamePlateModel>(name_plate);
  model->on_view_profile_clicked = [this, id = name_plate.id] {
    // Kept with the service's subscriptions, so it does not depend on the plate that was clicked.
    profiles_->ShowPlayerProfile(id).Subscribe().AddTo(subscriptions_);
  };
  return model;
}

Observable<Shared<PlayerProfileClanModel>> ClansService::CreatePlayerProfileClanModel(
    const Shared<const PlayerProfile>& viewer, const GetProfileSummaryResponse& profile, bool inbox_enabled,
    const BehaviourSubject<bool>& invite_sent) {
  const auto model = std::make_shared<PlayerProfileClanModel>();
  const bool has_clan = profile.clan && !profile.clan->clan_id.empty();
  if (has_clan) model->clan_widget = CreateClanWidgetModel(*profile.clan);
  // The viewer's clan is only looked into when he has an id for one.
  if (!viewer->ClanId().empty()) model->SetViewer(viewer->clan->archetype.permissions, viewer->clan->clan);
  model->is_banned = profile.ban && profile.ban->IsValid(clock_->Now());
  model->is_player = viewer->id == profile.id;
  // Without has_clan, two players who have no clan at all would match by their empty ids.
  model->same_clan = has_clan && profile.clan->clan_id == viewer->ClanId();
  model->inbox_enabled = inbox_enabled;
  model->on_change_role_clicked = [=, this] { officers_->ShowChangeRoleScreen(profile); };
  model->on_ban_clicked = [=, this] { officers_->ShowClanBanMemberScreen(profile); };
  model->on_unban_clicked = [=, this] { officers_->ShowUnbanConfirm(profile.id, profile.display_name); };
  model->on_invite_clicked = [this, id = profile.id, sent = invite_sent.AsObserver()] { Invite(id, sent); };
  // The same model object is handed out each time; only its invite_sent changes. Whoever compares
  // pointers will see no difference.
  return invite_sent | Map([model](bool is_sent) {
           model->invite_sent = is_sent;
           return model;
         });
}

void ClansService::Invite(const std::string& player_id, const Observer<bool>& invite_sent) {
  // One invitation at a time: while one is under way, further clicks are dropped, whichever player
  // they are for.
  if (!invitation_.IsDisposed()) return;
  const auto mark = [invite_sent] { invite_sent.OnNext(true); };
  // The player is told, but another try would only be refused again.
  const auto mark_if_known = [mark](const std::exception_ptr& error) {
    // These two refusals count as sent, so the model shows the invitation as made. DoOnError()
    // only looks on; the error still reaches the error service.
    if (IsRefusal(error, {"duplicate_detected", "spam_detected"})) mark();
  };
  invitation_ = (api_->Clans().InviteMember(player_id) | DoOnError(mark_if_known) | UseLoadingCounter(*loading_) |
                 UseErrorService(*errors_))
                    .Subscribe(mark);
}

Observable<Unit> ClansService::ShowLeaveClanConfirm(const Observable<Unit>& confirmed, const ClanWidget& player_clan) {
  ConfirmCancelModel question = LeaveClanModel(player_clan, *power_mappings_);
  // Meanwhile the loss of the clan is the answer, and not what makes the question pointless.
  const BehaviourSubject<bool> is_leaving(false);
  // Runs when the confirmed request is subscribed to, and the subscription it returns lowers the
  // flag again when the request ends, whether it succeeds or fails.
  const auto leave = [leaving = is_leaving.AsObserver()] {
    leaving.OnNext(true);
    return Subscription([leaving] { leaving.OnNext(false); });
  };
  const auto refresh = [this](Unit) { return repository_->AwaitPlayerProfile(); };
  question.on_confirm_clicked = [=, this] {
    // Using() stands last and so encloses the whole chain: the flag is up before the clan is left,
    // and stays up until the awaited profile has come.
    return confirmed | FlatMap(refresh) | UseLoadingCounter(*loading_) | UseErrorService(*errors_) | Using(leave);
  };
  const auto is_pointless = [id = player_clan.clan_id](bool leaves, const Shared<const PlayerProfile>& player) {
    // If the question is about clan "a" and a profile arrives with "b" or no clan, the question is
    // withdrawn, unless the player's own leaving is under way.
    return !leaves && player->ClanId() != id;
  };
  const auto withdrawn =
      CombineLatest(is_leaving, repository_->PlayerProfile(), is_pointless) | Filter(std::identity()) | ToUnit();
  return AskWhetherSure(*dialogs_, std::move(question), withdrawn);
}

}  // namespace OrvikGames::Tamsic
