/*
 * Declares the single call that installs campaigns into a game.
 */
#pragma once

namespace OrvikGames::Tamsic {

class Installation;

void InstallCampaigns(Installation& game);

}  // namespace OrvikGames::Tamsic
