/*
 * Offers the one function that installs the reminders, without exposing their types.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallReminders(Installation& game);

}  // namespace OrvikGames::Tamsic
