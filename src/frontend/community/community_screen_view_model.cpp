/*
 * Shows up to three link buttons and passes their clicks to the model. OnStart wires the clicks
 * once, and OnModelChanged decides from the model's flags which buttons can be seen.
 */
#include "community_screen_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

void CommunityScreenViewModel::Describe(Fields<CommunityScreenViewModel>& fields) {
  using View = CommunityScreenViewModel;
  fields("discordButton", &View::discord_button_)("facebookButton", &View::facebook_button_);
  fields("twitchButton", &View::twitch_button_);
}

void CommunityScreenViewModel::OnStart() {
  Forward(discord_button_->Clicked(), &CommunityScreenModel::discord_link_clicked);
  Forward(facebook_button_->Clicked(), &CommunityScreenModel::facebook_link_clicked);
  Forward(twitch_button_->Clicked(), &CommunityScreenModel::twitch_link_clicked);
}

void CommunityScreenViewModel::OnModelChanged() {
  const CommunityScreenModel& links = *Model();
  // Links that can't be visited are hidden altogether, not greyed out. Setting both states lets a
  // button return with a later model.
  discord_button_->Object().SetActive(links.discord_link_enabled);
  facebook_button_->Object().SetActive(links.facebook_link_enabled);
  twitch_button_->Object().SetActive(links.twitch_link_enabled);
}

}  // namespace OrvikGames::Tamsic
