#pragma once

#include <optional>
#include <string>
#include <vector>

#include "api/records/clan_chat.h"
#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {

struct NamePlateModel;

// How far a message of the player's own has come.
enum class ClanMessageState { Sending, Sent, Success, Fail };

struct FriendlyPvPRequestModel;

// An entry of a clan's chat. It is changed in place, and keeps its object for as long as the chat knows it.
struct ClanMessageModel {
  virtual ~ClanMessageModel() = default;
  // Null for all others. The whole chat is asked for these at each change of it.
  virtual FriendlyPvPRequestModel* AsInvitation() { return nullptr; }

  ClanMessage message;
  std::string display_name;  // of the author
  bool is_player = false;    // he is the player himself
  bool deleted = false;
};

// What somebody has written.
struct ClanTextMessageModel final : ClanMessageModel {
  std::string text;
  Shared<NamePlateModel> player_widget;
  std::optional<ClanPower> member_power;
  ClanMessageState state = ClanMessageState::Success;
  // Whether the player may read it although it is deleted, and undo that.
  bool may_moderate = false;
  // Leads to what can be done about the message. One that has failed is sent again.
  Delegate<> on_message_clicked;
};

// Something that has happened to the members.
struct ClanActionMessageModel final : ClanMessageModel {
  const char* key = "";
  std::string player_name;
};

// An invitation to a friendly battle.
struct FriendlyPvPRequestModel final : ClanMessageModel {
  FriendlyPvPRequestModel* AsInvitation() override { return this; }

  std::string war_id;
  std::optional<Instant> deadline;
  bool deck_set = false;  // the player has a deck for it
  Delegate<> on_accept_clicked;
};

struct FriendlyPvPResultModel final : ClanMessageModel {
  struct Side {
    std::string player_id, name, avatar_id;
    Delegate<> on_clicked;
  };

  Side first, second;
  bool first_won = false;
};

// Stands behind the oldest message for as long as there are older ones.
struct ClanOlderMessagesModel final : ClanMessageModel {
  bool has_failed = false;  // until then, they come by themselves
  Delegate<> on_retry_clicked;
};

struct ClanChatModel {
  enum class LoadState { Loading, NoMessages, Loaded };

  LoadState load_state = LoadState::Loading;
  std::vector<Shared<ClanMessageModel>> messages;  // the newest first
  bool shows_newest = false;                       // the player has just written something, and wants to see it
  Delegate<> on_end_reached;                       // asks for older ones, if there are any
  Delegate<> on_newest_clicked;
};

}  // namespace OrvikGames::Tamsic
