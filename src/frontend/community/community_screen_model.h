/*
 * Tells the community screen which of three links to show and what a click on them runs.
 */
#pragma once

#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {

struct CommunityScreenModel {
  bool discord_link_enabled = false, facebook_link_enabled = false, twitch_link_enabled = false;
  Delegate<> discord_link_clicked, facebook_link_clicked, twitch_link_clicked;
};

}  // namespace OrvikGames::Tamsic
