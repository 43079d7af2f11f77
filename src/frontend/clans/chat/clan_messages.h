#pragma once

#include "frontend/clans/chat/clan_message_models.h"

namespace OrvikGames::Tamsic {

struct PlayerProfile;

// Invalid for one that this client does not know, and for contents that are damaged.
ClanMessageType GetMessageType(const ClanMessageContents& contents);
// Null for these.
Shared<ClanMessageModel> CreateNewMessageModel(const ClanMessage& message);
// Others are the player's own, have not come back from the backend yet, and are known to nobody else.
bool IsConfirmed(const Shared<ClanMessageModel>& model);

// Makes it like a newer model of the same message, but for who reads it.
void Renew(ClanMessageModel& model, const ClanMessageModel& news);
// What depends on who reads it.
void SetReader(ClanMessageModel& model, const PlayerProfile& reader);

}  // namespace OrvikGames::Tamsic
