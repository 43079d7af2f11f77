#pragma once

namespace OrvikGames::Tamsic {

class Installation;

// For phones only. IAndroid and IPushMessaging lead to what they have.
void InstallNotificationsOnPhone(Installation& game);

}  // namespace OrvikGames::Tamsic
