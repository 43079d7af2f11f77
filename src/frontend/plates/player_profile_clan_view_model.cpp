/*
 * Shows the clan section of an open profile and works out what the viewer may do there.
 * SetViewer() stores the viewer's power and the thresholds of his clan, the Can...() questions of
 * the model weigh them, and OnModelChanged() turns the answers into visible buttons. Presses go
 * out through the delegates of the model, so the view itself changes no clan.
 */
#include "frontend/plates/player_profile_clan_view_model.h"

#include "api/records/clans.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"
#include "frontend/plates/clan_widget_view_model.h"

namespace OrvikGames::Tamsic {

void PlayerProfileClanModel::SetViewer(const ClanPermissions& permissions, const ClanWidget& clan) {
  // Until these are filled, CanAct() refuses everything, so no button shows.
  min_promote_power = permissions.min_promote_power;
  min_invite_power = permissions.min_invite_power;
  min_ban_power = permissions.min_ban_power;
  power = clan.Power();
}

bool PlayerProfileClanModel::Outranks() const {
  // Strictly greater: a viewer of power 3 outranks a 2 but not another 3. Reading *power relies on
  // CanAct() having passed, so callers must ask that first.
  return clan_widget && clan_widget->power && *power > *clan_widget->power;
}

void PlayerProfileClanViewModel::Describe(Fields<PlayerProfileClanViewModel>& fields) {
  using View = PlayerProfileClanViewModel;
  fields("clanContainer", &View::clan_container_)("clanWidget", &View::clan_widget_);
  fields("clanButtons", &View::clan_buttons_)("changeRoleButton", &View::change_role_button_);
  fields("inviteButton", &View::invite_button_)("inviteButtonText", &View::invite_button_text_);
  fields("unbanButton", &View::unban_button_)("banButton", &View::ban_button_);
}

void PlayerProfileClanViewModel::OnStart() {
  Forward(change_role_button_->Clicked(), &PlayerProfileClanModel::on_change_role_clicked);
  Forward(invite_button_->Clicked(), &PlayerProfileClanModel::on_invite_clicked);
  Forward(unban_button_->Clicked(), &PlayerProfileClanModel::on_unban_clicked);
  Forward(ban_button_->Clicked(), &PlayerProfileClanModel::on_ban_clicked);
}

void PlayerProfileClanViewModel::OnModelChanged() {
  const PlayerProfileClanModel& clan = *Model();
  clan_widget_->SetModel(clan.clan_widget);
  change_role_button_->Object().SetActive(clan.CanChangeRole());
  invite_button_->Object().SetActive(clan.CanInvite());
  invite_button_->SetInteractable(!clan.invite_sent);
  invite_button_text_->SetLocalisedText(clan.invite_sent ? "CLANS_INVITE_SENT" : "CLANS_INVITE");
  unban_button_->Object().SetActive(clan.CanUnban());
  ban_button_->Object().SetActive(clan.CanBan());
  const bool has_buttons = clan.CanChangeRole() || clan.CanInvite() || clan.CanUnban() || clan.CanBan();
  clan_buttons_->SetActive(has_buttons);
  // A player without a clan who can be invited has no widget but does have a button, so the
  // section still shows.
  clan_container_->SetActive(clan.clan_widget || has_buttons);
}

}  // namespace OrvikGames::Tamsic
