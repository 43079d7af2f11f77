#pragma once

#include "frontend/clans/chat/clan_message_models.h"

namespace OrvikGames::Tamsic {

struct PlayerProfile;

// Invalid for one that this client does not know, and for contents that are damaged.
ClanMessageType GetMessageType(const ClanMessageContents& contents);
// Null for a message whose type is Invalid.
Shared<ClanMessageModel> CreateNewMessageModel(const ClanMessage& message);
// Whether the backend has it. If not, it is one of the player's own that is still being sent, and nobody else knows of
// it.
bool IsConfirmed(const Shared<ClanMessageModel>& model);

// Takes over from a newer model of the same message all but what SetReader() sets.
void Renew(ClanMessageModel& model, const ClanMessageModel& news);
// Sets what depends on the player who reads the message.
void SetReader(ClanMessageModel& model, const PlayerProfile& reader);

}  // namespace OrvikGames::Tamsic
