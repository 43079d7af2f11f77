/*
 * Declares the function that registers the account screens and services.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallAccounts(Installation& game);

}  // namespace OrvikGames::Tamsic
