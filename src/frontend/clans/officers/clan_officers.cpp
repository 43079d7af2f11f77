/*
 * Opens the dialogs in which officers change roles, ban members and lift bans, and sends what is
 * confirmed there. Dialogs and questions alike are tied to the right they need, and LossOf tells
 * when the player's own profile no longer grants it. Confirmed requests go through Send, which
 * renews that profile, and the renewed profile feeds the same streams that watch the rights.
 */
#include "frontend/clans/officers/clan_officers.h"

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "api/records/profile_summary.h"
#include "engine/reactive/reactive.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_profile_service.h"
#include "frontend/plates/clan_officer.h"
#include "frontend/plates/clan_power_to_loc_key_mapping.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/popups/are_you_sure.h"

#include "clan_ban_list.h"
#include "officer_models.h"

namespace OrvikGames::Tamsic {
namespace {

// confirmed is only handed over at the click. Callers pass a deferred request, so nothing is sent,
// or asked next, before the player has agreed.
ConfirmCancelModel Question(const std::string& key, const LocalisedValues& values, const char* button,
                            const Observable<Unit>& confirmed) {
  return {.localised_texts = {{key, values}, {button}, {""}, {"ARE_YOU_SURE_TITLE"}},
          .show_confirm_button = true,
          .on_confirm_clicked = [confirmed] { return confirmed; }};
}

std::optional<ClanPower> PowerIn(const std::optional<ClanWidget>& clan) {
  return clan ? std::optional(clan->Power()) : std::nullopt;
}

std::optional<ClanPower> PowerOf(const Shared<const PlayerProfile>& player) {
  return player->clan ? std::optional(player->clan->clan.Power()) : std::nullopt;
}

}  // namespace

void ClanOfficers::ShowChangeRoleScreen(const GetProfileSummaryResponse& member) {
  // Id, name and power are copied, since the callbacks run long after the reference to member has
  // ended.
  const auto make = [this, id = member.id, name = member.display_name,
                     power = PowerIn(member.clan)](const std::optional<ClanPower>& own_power) {
    const auto model = std::make_shared<ClanChangeRoleModel>();
    model->promoter_power = own_power;
    model->promotee_power = power;
    model->promotee_name = name;
    model->on_change_role_confirmed = [=, this](ClanPower wanted) { return ChangeRole(id, name, wanted); };
    return model;
  };
  // The player's own role can change while the dialog is open, so the model follows it. Distinct
  // keeps a renewed profile with the same power from making the model again.
  const auto models = repository_->PlayerProfile() | Map(&PowerOf) | Distinct() | Map(make);
  CloseWithout(&ClanPermissions::min_promote_power,
               dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_change_role, models)));
}

void ClanOfficers::ShowClanBanMemberScreen(const GetProfileSummaryResponse& member) {
  const auto model = std::make_shared<ClanBanMemberModel>();
  model->display_name = member.display_name;
  model->on_ban_confirmed = [this, id = member.id, name = member.display_name](const std::string& question,
                                                                               int duration) {
    return Ban(id, name, question, duration);
  };
  CloseWithout(&ClanPermissions::min_ban_power,
               dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_ban_member, Return(model))));
}

void ClanOfficers::ShowUnbanConfirm(const std::string& member_id, const std::string& member_name) {
  const Observable<Unit> unban = Defer([=, this] { return Send(api_->Clans().DeleteBan(member_id)); });
  // Subscribed here because no dialog waits for the outcome. ChangeRole and Ban return theirs to
  // the model that called them.
  AskWhetherSure(*dialogs_, Question("CLAN_UNBAN_CONFIRM_DESC", {{"Name", member_name}}, "CONFIRM", unban),
                 LossOf(&ClanPermissions::min_ban_power))
      .Subscribe()
      .AddTo(subscriptions_);
}

void ClanOfficers::ShowClanBanListScreen() {
  const auto list = std::make_shared<ClanBanList>(api_->Clans(), *errors_, *profiles_);
  // The dialog keeps the list. It is fetched anew whenever the player comes back to it, perhaps from lifting a ban.
  const auto models = Defer([list] { return list->CreateClanBanListModel(); });
  CloseWithout(&ClanPermissions::min_ban_power,
               dialogs_->ShowDialog(DialogOf(ContentSceneNames::clan_ban_list, models)));
}

// right points to the field of ClanPermissions that holds the power needed, so one method serves
// every kind of right. It signals for each profile that falls short, not just the first.
Observable<Unit> ClanOfficers::LossOf(ClanPower ClanPermissions::*right) const {
  const auto has_lost_it = [right](const Shared<const PlayerProfile>& player) { return !HasClanRight(*player, right); };
  return repository_->PlayerProfile() | Filter(has_lost_it) | ToUnit();
}

// Waits for whichever comes first, the loss of the right or the dialog's own result. Taking the
// result in as well ends the watch with the dialog; otherwise it would go on following the
// profile.
void ClanOfficers::CloseWithout(ClanPower ClanPermissions::*right, const Shared<IDialog>& dialog) {
  if (!dialog) return;
  (Merge(LossOf(right), dialog->Result() | ToUnit()) | First())
      .Subscribe([dialog] { dialog->Close(DialogResult::Abort); })
      .AddTo(subscriptions_);
}

Observable<Unit> ClanOfficers::ChangeRole(const std::string& member_id, const std::string& member_name,
                                          ClanPower power) {
  // Making someone else the owner goes its own way, with two questions in place of one.
  if (power == ClanPower::Owner) return TransferOwnership(member_id, member_name);
  const Observable<Unit> promote = Defer([=, this] { return Send(api_->Clans().PromoteMember({member_id, power})); });
  // The role goes into the question as a text key, while the member's name goes in as it is.
  const TextKey role(power_mappings_->GetDataForId(power));
  return AskWhetherSure(
      *dialogs_, Question("CLAN_PROMOTE_CONFIRM_DESC", {{"Name", member_name}, {"Role", role}}, "CONFIRM", promote),
      LossOf(&ClanPermissions::min_promote_power));
}

// Asks twice, and only the second answer counts.
Observable<Unit> ClanOfficers::TransferOwnership(const std::string& member_id, const std::string& member_name) {
  // Static, so the deferred functions can still use it after this method has returned.
  static constexpr char button[] = "TRANSFER_OWNERSHIP";
  const Observable<Unit> transfer = Defer([=, this] {
    return Send(api_->Clans().PromoteMember({member_id, ClanPower::Owner}));
  });
  // Confirming the first question leads to this one, and only confirming this one leads to
  // transfer. Deferring it keeps the second dialog from opening along with the first. Cancelling
  // either sends nothing.
  const Observable<Unit> ask_again = Defer([=, this] {
    return AskWhetherSure(*dialogs_, Question("CLAN_TRANSFER_OWNERSHIP_DOUBLE_DESC", {}, button, transfer),
                          LossOf(&ClanPermissions::min_promote_power));
  });
  return AskWhetherSure(*dialogs_, Question("CLAN_TRANSFER_OWNERSHIP_DESC", {{"Name", member_name}}, button, ask_again),
                        LossOf(&ClanPermissions::min_promote_power));
}

Observable<Unit> ClanOfficers::Ban(const std::string& member_id, const std::string& member_name,
                                   const std::string& question, int duration) {
  // The duration is in seconds, so 3600 bans for an hour. The question's text key comes from the
  // caller.
  const Observable<Unit> ban = Defer(
      [=, this] { return Send(api_->Clans().CreateBan({{.member_id = member_id, .duration_seconds = duration}})); });
  return AskWhetherSure(*dialogs_, Question(question, {{"Name", member_name}}, "CONFIRM", ban),
                        LossOf(&ClanPermissions::min_ban_power));
}

// The player's own profile holds the number of members and his role, and so is renewed.
Observable<Unit> ClanOfficers::Send(const Observable<Unit>& request) const {
  // Runs only after the request has succeeded; a failure skips it and goes to the error service.
  // The loading counter spans both, so loading ends when the new profile is there.
  const auto refresh = [this](Unit) { return repository_->AwaitPlayerProfile(); };
  return request | FlatMap(refresh) | UseLoadingCounter(*loading_) | UseErrorService(*errors_);
}

}  // namespace OrvikGames::Tamsic
