/*
 * Opens the community screen, and rewards the player for visiting the places it links to. The
 * configuration is mapped to a model whose click handlers lead to Visit, which opens the address,
 * reports the click and claims the reward. Reports and claims go on in subscriptions_, which the
 * service holds until Dispose, so they don't depend on the screen staying open.
 */
#include "community_service.h"

#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "api/send_report.h"
#include "engine/device/link_opener.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/scene_names.h"
#include "ui/dialogs/dialog_content_root.h"
#include "ui/dialogs/i_dialog_service.h"

#include "community_screen_model.h"

namespace OrvikGames::Tamsic {
namespace {

struct CommunityScreenLink {
  bool is_enabled = false;
  std::string url;

  static void Describe(Fields<CommunityScreenLink>& fields) {
    fields("isEnabled", &CommunityScreenLink::is_enabled)("url", &CommunityScreenLink::url);
  }

  // An enabled link without an address is treated as disabled, so its button is hidden.
  bool CanBeVisited() const { return is_enabled && !url.empty(); }
};

struct CommunityScreenConfiguration {
  using ComparedByValue = void;

  CommunityScreenLink discord_link, facebook_link, twitch_link;

  static void Describe(Fields<CommunityScreenConfiguration>& fields) {
    using Self = CommunityScreenConfiguration;
    fields("discordLink", &Self::discord_link)("facebookLink", &Self::facebook_link);
    fields("twitchLink", &Self::twitch_link);
  }
};

}  // namespace

void CommunityService::ShowCommunityScreen() {
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::community_screen, CreateCommunityScreenModel()));
  SendReport(*api_, "view_socials", {}).AddTo(subscriptions_);
}

Observable<Shared<CommunityScreenModel>> CommunityService::CreateCommunityScreenModel() {
  const auto visit = [this](const char* channel, const CommunityScreenLink& link, PlayerRequests& rewards) {
    // The address is copied, since the handler outlives the configuration it came from. The
    // requests are captured by reference, as they belong to the service.
    return [this, channel, address = link.url, &rewards] { Visit(channel, address, rewards); };
  };
  const auto make = [=, this](const CommunityScreenConfiguration& links) {
    const auto model = std::make_shared<CommunityScreenModel>();
    model->discord_link_enabled = links.discord_link.CanBeVisited();
    model->facebook_link_enabled = links.facebook_link.CanBeVisited();
    model->twitch_link_enabled = links.twitch_link.CanBeVisited();
    model->discord_link_clicked = visit("discord", links.discord_link, *discord_);
    model->facebook_link_clicked = visit("facebook", links.facebook_link, *facebook_);
    model->twitch_link_clicked = visit("twitch", links.twitch_link, *twitch_);
    return model;
  };
  // A model is made from each configuration that arrives, so changed links reach the screen as a
  // new model.
  return config_->GetConfig<CommunityScreenConfiguration>("/communityScreen") | Map(make);
}

void CommunityService::Visit(const std::string& channel, const std::string& address, PlayerRequests& rewards) {
  links_->Open(address);
  SendReport(*api_, "social_link_click", {{"social_channel", channel}}).AddTo(subscriptions_);
  // The claim doesn't wait for any result of opening the link. It goes through the requests of
  // this one channel, the same that ClaimReward then asks for the profile.
  rewards.Send(ClaimReward(channel, rewards) | UseLoadingCounter(*loading_)).Subscribe().AddTo(subscriptions_);
}

// The new profile brings the reward. That there is only one for each place is no error for the player.
Observable<Unit> CommunityService::ClaimReward(const std::string& channel, PlayerRequests& rewards) {
  // Runs after a fresh reward and also after the refusal named below, which is turned into a plain
  // success. Other failures skip it and reach the subscriber.
  const auto refresh = [&rewards](Unit) { return rewards.AwaitProfile(); };
  return api_->Player().RewardCommunityLink(channel) | InsteadOfRefusal({"community_link_already_rewarded"}, Unit()) |
         FlatMap(refresh);
}

}  // namespace OrvikGames::Tamsic
