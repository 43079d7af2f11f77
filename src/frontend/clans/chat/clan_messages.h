#pragma once

#include "frontend/clans/chat/clan_message_models.h"

namespace OrvikGames::Tamsic {

struct PlayerProfile;

// Invalid for one that this client does not know, and for contents that are damaged.
ClanMessageType GetMessageType(const ClanMessageContents& contents);
// Null for these.
Shared<ClanMessageModel> CreateNewMessageModel(const ClanMessage& message);

// Takes over what the backend tells anew of a message.
void UpdateMessageModel(ClanMessageModel& model, const ClanMessage& message);
// What depends on who reads it.
void SetReader(ClanMessageModel& model, const PlayerProfile& reader);

}  // namespace OrvikGames::Tamsic
