#pragma once

#include <optional>

#include "engine/lifetime/delegate.h"
#include "engine/lifetime/subscription.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

struct ClanPermissions;
struct ClanWidget;
struct ClanWidgetModel;

// The clan of a player whose profile is open, and what an officer of the viewer's clan may do about him there.
struct PlayerProfileClanModel {
  // What the viewer may do depends on his own clan; without one, it is nothing.
  void SetViewer(const ClanPermissions& permissions, const ClanWidget& clan);

  bool CanChangeRole() const { return CanAct(min_promote_power) && Outranks() && same_clan; }
  bool CanInvite() const { return CanAct(min_invite_power) && !same_clan && !is_banned && inbox_enabled; }
  bool CanBan() const { return CanAct(min_ban_power) && Outranks() && same_clan && !is_banned; }
  bool CanUnban() const { return CanAct(min_ban_power) && is_banned; }

  Shared<ClanWidgetModel> clan_widget;  // null without a clan
  std::optional<ClanPower> min_promote_power, min_invite_power, min_ban_power;
  std::optional<ClanPower> power;  // of the viewer
  // From the viewer's clan.
  bool is_banned = false;
  bool is_player = false;  // it is the viewer himself
  bool same_clan = false, inbox_enabled = false, invite_sent = false;
  Delegate<> on_change_role_clicked, on_invite_clicked, on_unban_clicked, on_ban_clicked;

 private:
  bool CanAct(const std::optional<ClanPower>& least) const { return !is_player && power && least && *power >= *least; }
  bool Outranks() const;
};

}  // namespace OrvikGames::Tamsic
