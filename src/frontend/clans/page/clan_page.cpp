/*
 * Keeps one open clan page up to date and carries out what the player does there. The subjects
 * hold its state, and Models combines them with the player's profile and the settings into a new
 * ClanPageModel at each change. Fetch and TakeChange both write to page_, so an answer and a
 * change from the feed reach the view by the same path. Each model carries delegates for its
 * buttons. These hold the page through shared_from_this, so the page must already belong to a
 * shared pointer when a model is made.
 */
#include "clan_page.h"

#include <algorithm>

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_changes.h"
#include "api/records/player_profile.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/switches.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/texts/localisation_options.h"
#include "frontend/clans/officers/clan_officers.h"
#include "frontend/clans/page/clan_pages.h"
#include "frontend/clans/settings/clan_dedications.h"
#include "frontend/clans/settings/clan_forms.h"
#include "frontend/contracts/i_clans_service.h"
#include "frontend/plates/name_plate_model.h"
#include "frontend/social/inbox/i_notifications_service.h"
#include "game/state/game_state_repository.h"
#include "game/state/i_player_changes_service.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

// What a model needs besides the clan and the player, gathered so that it enters Models as one
// source.
struct ClanPage::Settings {
  bool inbox_enabled = false, dedications_enabled = false;
  ClanDedication dedication;
  int notification_count = 0;
};

Observable<Shared<ClanPageModel>> ClanPage::Models() {
  const auto make = [this](const std::optional<GetClanResponse>& page, bool has_failed, const Profile& player,
                           ClanScreenTab tab, bool is_sent, const Settings& settings) {
    using enum ClanPageModel::LoadState;
    // An answer without a clan means Gone, and so does a failure before the first answer; with
    // neither, the page is still loading. A clan that is already there wins over has_failed_, so a
    // later fetch that fails leaves it on display.
    if (!page || !page->clan || page->clan->clan_id.empty()) {
      return std::make_shared<ClanPageModel>(ClanPageModel{.load_state = page || has_failed ? Gone : Loading});
    }
    const auto model = MakeModel(*page, player, settings);
    model->current_tab = tab;
    model->join_request_sent = is_sent;
    return model;
  };
  // CombineLatest waits until each source has a value, which the page's own subjects have from the
  // start. Using ties the fetching and the feed to the subscription of whoever listens.
  return CombineLatest(page_, has_failed_, services_.repository_->PlayerProfile(), tab_, join_request_sent_,
                       FollowSettings(), make) |
         Using([this] { return FollowPlayer(); }) | Using([this] { return FollowChanges(); });
}

Observable<ClanPage::Settings> ClanPage::FollowSettings() const {
  const auto dedication_id = [](const std::optional<GetClanResponse>& page) {
    return page && page->clan ? page->clan->display_info.dedication : "";
  };
  // An invitation that comes or goes changes what the player can do, so each makes a new model.
  const auto make = [](bool inbox_enabled, bool dedications_enabled, const ClanDedication& dedication, int count,
                       int /*invitations*/) {
    // With the inbox switched off, a count of 3 becomes 0, so no number is shown for a tab that is
    // not there.
    return Settings{inbox_enabled, dedications_enabled, dedication, inbox_enabled ? count : 0};
  };
  return CombineLatest(IsSwitchedOn(*services_.config_, "/notifications/isEnabled"),
                       IsSwitchedOn(*services_.config_, "/clans/isDedicationsEnabled"),
                       services_.dedications_->Find(page_ | Map(dedication_id)), services_.clan_inbox_->TabCTAValue(),
                       services_.player_inbox_->TabCTAValue(), make);
}

Subscription ClanPage::FollowChanges() {
  return services_.player_changes_->PlayerChangeObservable().Subscribe(
      [this](const Shared<const PlayerChangeResponse>& change) { TakeChange(*change); });
}

// Of a clan that the player has just joined or left, the feed does not tell.
Subscription ClanPage::FollowPlayer() {
  // Reduced to whether the player belongs to this clan, so other changes of the profile fetch
  // nothing. The first value always passes Distinct and makes the first request; joining turns
  // false into true and makes another. SwitchMap drops an answer that is still on its way.
  const auto is_member = [this](const Profile& player) { return player->ClanId() == clan_id_; };
  const auto fetch = [this](bool) { return Fetch(); };
  return (services_.repository_->PlayerProfile() | Map(is_member) | Distinct() | SwitchMap(fetch)).Subscribe();
}

void ClanPage::TakeChange(const PlayerChangeResponse& change) {
  if (change.type != PlayerChangeType::ClanChanged) return;
  auto page = FromJson<GetClanResponse>(change.payload);
  // The feed may tell of another clan than the one that is open.
  if (!page.clan || page.clan->clan_id != clan_id_) return;
  // Has to come before OnNext, which moves the page away and passes it to the listeners.
  page.CalculateTimes(services_.clock_->Now());
  page_.OnNext(std::move(page));
}

Observable<Unit> ClanPage::Fetch() {
  const auto keep = [this](const GetClanResponse& page) { page_.OnNext(page); };
  const auto give_up = [this](const std::exception_ptr& error) {
    services_.errors_->ReportException(error);
    has_failed_.OnNext(true);
  };
  // A clan that no longer exists becomes an empty answer, which Models turns into Gone without an
  // error being reported. Other errors are reported and set has_failed_.
  return services_.api_->Clans().GetClan(clan_id_) | InsteadOfRefusal({"clan_not_found"}, GetClanResponse()) |
         Do(keep) | ToUnit() | Catch(give_up);
}

Shared<ClanPageModel> ClanPage::MakeModel(const GetClanResponse& page, const Profile& player,
                                          const Settings& settings) {
  const auto model = std::make_shared<ClanPageModel>();
  model->load_state = ClanPageModel::LoadState::Loaded;
  model->clan = *page.clan;
  model->language = services_.languages_->GetLocalisationString(
      services_.localisation_->GetLocalisationLanguage(page.clan->language));
  model->dedication = settings.dedication;
  model->dedications_enabled = settings.dedications_enabled;
  model->player_rank = player->rank;
  model->inbox_enabled = settings.inbox_enabled;
  model->notification_count = settings.notification_count;
  model->inbox = services_.clan_inbox_->CreateNotificationInboxModel();
  // A ban that is no longer valid is left out, and then does not keep the player from joining.
  if (page.ban && page.ban->IsValid(services_.clock_->Now()))
    model->banned = std::make_shared<NamePlateModel>(*page.ban);
  // Power stays empty for everybody outside this clan, and that is how the rest of the code tells
  // members from outsiders.
  if (player->ClanId() == clan_id_) {
    model->permissions = player->clan->archetype.permissions;
    model->power = player->clan->clan.Power();
  }
  ShowMembers(*model, page);
  // Comes last, since it reads the power, clan and dedication set above.
  OfferActions(*model, player);
  return model;
}

void ClanPage::ShowMembers(ClanPageModel& model, const GetClanResponse& page) const {
  for (const GetNamePlateResponse& member : page.members) {
    model.members.push_back(services_.clans_->CreateNamePlateModel(member));
    // The total stays empty until a member has a count, so "unknown" differs from 0. Counts of
    // 300, none and 200 give 500.
    if (const auto& trophies = model.members.back()->total_trophy_count)
      model.total_trophy_count = model.total_trophy_count.value_or(0) + *trophies;
  }
  // Trophies decide first, then power. With std::greater the highest come first, and members
  // without a count come last, as an empty optional is less than any value. Equal members keep the
  // order of the answer.
  const auto merits = [](const Shared<NamePlateModel>& plate) {
    return std::pair(plate->total_trophy_count, plate->power);
  };
  std::ranges::stable_sort(model.members, std::greater(), merits);
}

void ClanPage::OfferActions(ClanPageModel& model, const Profile& player) {
  model.on_tab_clicked = [page = shared_from_this()](ClanScreenTab tab) { page->tab_.OnNext(tab); };
  // Takes the dedication of this model, so a click explains the one that is on display.
  model.on_dedication_clicked = [page = shared_from_this(), dedication = model.dedication] {
    page->services_.dedications_->ShowClanDedicationInfo(dedication);
  };
  // Power is set just when the player's own clan is this one, so player->clan can be read for a
  // member.
  model.power ? OfferToMember(model, player->clan->clan) : OfferToOutsider(model, player);
}

void ClanPage::OfferToMember(ClanPageModel& model, const ClanWidget& clan) {
  const auto page = shared_from_this();
  model.on_settings_clicked = [page, clan = model.clan] {
    const Shared<IDialog> form = page->services_.forms_->ShowEditClanScreen(clan);
    // The form is closed if the player loses the right to edit while it is open.
    page->services_.officers_->CloseWithout(&ClanPermissions::min_update_info_power, form);
  };
  model.on_bans_clicked = [page] { page->services_.officers_->ShowClanBanListScreen(); };
  model.on_leave_clicked = [page, clan] { page->Leave(clan); };
}

void ClanPage::OfferToOutsider(ClanPageModel& model, const Profile& player) {
  const auto page = shared_from_this();
  const auto invitation =
      services_.player_inbox_->GetPendingNotificationId(NotificationMetadataType::ClanInvite, clan_id_);
  model.has_pending_invite = invitation.has_value();
  model.on_request_clicked = [page] { page->Join(); };
  // An invitation is accepted through the inbox instead of a join request. Without one, a player
  // in no clan joins at once, and one who is in another clan is first asked about leaving it.
  model.on_join_clicked = [page, player, invitation] {
    if (invitation) return page->services_.player_inbox_->ProcessNotification(*invitation);
    player->ClanId().empty() ? page->Join() : page->MoveFrom(player->clan->clan);
  };
}

void ClanPage::Join() {
  const auto refresh = [this](Unit) { return services_.repository_->AwaitPlayerProfile(); };
  services_.SendOne(SendJoin() | FlatMap(refresh) | UseLoadingCounter(*services_.loading_) |
                    UseErrorService(*services_.errors_));
}

void ClanPage::MoveFrom(const ClanWidget& old_clan) {
  // SendJoin is deferred, so nothing is sent until the confirmation subscribes to it. The old clan
  // is captured by copy, since the reference may not last that long.
  services_.SendOne(Defer([=, this] { return services_.clans_->ShowLeaveClanConfirm(SendJoin(), old_clan); }));
}

void ClanPage::Leave(const ClanWidget& clan) {
  const auto close = [page = shared_from_this()] { page->Close(); };
  // A second try may come after an answer that was lost.
  const Observable<Unit> leave = Defer([this] { return services_.api_->Clans().LeaveClan(); }) |
                                 InsteadOfRefusal({"player_not_in_clan"}, Unit()) | Do(close);
  services_.SendOne(Defer([=, this] { return services_.clans_->ShowLeaveClanConfirm(leave, clan); }));
}

Observable<Unit> ClanPage::SendJoin() {
  // Deferred so that the type in the request is that of the latest page when it is sent, not when
  // the button was offered.
  return Defer([page = shared_from_this()] {
    // The player is told, but another try would only be refused again.
    const auto mark_if_known = [page](const std::exception_ptr& error) {
      if (IsRefusal(error, {"duplicate_detected", "spam_detected"})) page->join_request_sent_.OnNext(true);
    };
    const auto take = [page](const JoinClanResponse& answer) { return page->TakeJoined(answer); };
    const JoinClanRequest request = {page->page_.Value()->clan->type};
    return page->services_.api_->Clans().JoinClan(page->clan_id_, request) | DoOnError(mark_if_known) | FlatMap(take);
  });
}

// Only the answer counts: the clan may have changed its mind about who can join while the page was open.
Observable<Unit> ClanPage::TakeJoined(const JoinClanResponse& answer) {
  // Not having joined means that the request waits for an officer. Return after Fetch makes sure
  // that one value comes even if the fetch fails, and First stops it from becoming two.
  if (!answer.did_join) {
    join_request_sent_.OnNext(true);
    return Concat(Fetch(), Return(Unit())) | First();
  }
  Close();
  return Return(Unit());
}

void ClanPage::Close() const {
  // The page does not own its dialog, which may be gone by the time an answer arrives.
  if (const auto dialog = dialog_.lock()) dialog->Close(DialogResult::Ok);
}

}  // namespace OrvikGames::Tamsic
