#pragma once

#include "engine/lifetime/subscription.h"

namespace OrvikGames::Tamsic {

class IClanChatService;
class IClansService;
struct Notification;
struct NotificationItemModel;

// What is shown of an entry; its buttons are left to the caller. Null for one of no kind that is known.
Shared<NotificationItemModel> ItemOf(const Notification& notification, IClansService& clans, IClanChatService& chat);

}  // namespace OrvikGames::Tamsic
