#include "server/world/notices.h"

#include "server/world/cards.h"

namespace OrvikGames::Tamsic::World {

const Json& RemoteConfig() {
  static const Json config = [] {
    const CardDataConstants& consts = Cards().consts;
    Json made;
    for (const char* feature : {"playerChanges", "clans", "notifications", "friendlyPvp", "trainingMode"}) {
      made[feature]["isEnabled"] = true;
    }
    for (const char* kind : {"seasons", "tamsicRanked", "explorations", "futureEvents", "battlepass"}) {
      made["liveEvents"][kind]["isEnabled"] = true;
    }
    made["clans"]["isPollingEnabled"] = true;
    made["clans"]["isDedicationsEnabled"] = true;
    made["clans"]["dedicationsUpdateLimit"] = dedication_term.count();
    made["notifications"]["isPollingEnabled"] = true;
    made["trainingMode"]["rank"] = consts.shop_unlock_rank;
    made["liveEvents"]["battlepass"]["unlockRank"] = consts.seasons_unlock_rank;
    return made;
  }();
  return config;
}

const DeviceConfigResponse& DeviceClasses() {
  static const DeviceConfigResponse classes = {{{"low", 0, 0}, {"medium", 1, 2048}, {"high", 2, 4096}}};
  return classes;
}

const GetMessagesResponse& News() {
  using enum InAppMessageContentButtonAction;
  static const GetMessagesResponse news = {{
      {"news_landing", "popup",
       InAppMessageContent{.headline = "Smoke on the horizon",
                           .body = "The Vharn have landed on the coast. Drive them back, and their queen may be yours.",
                           .button = {{"To the campaign", OpenScreen, "Campaign", "campaign_smoke"}},
                           .subtitle = "A new campaign"}},
      {"news_code", "popup",
       InAppMessageContent{.headline = "A gift from the quartermaster",
                           .body = "Enter the code WELCOME in the settings, and ask no questions.",
                           .button = {{"Thank you", None}}}},
  }};
  return news;
}

const ClanArchetype& ClanRules() {
  using enum ClanPower;
  static const ClanArchetype rules = {.archetype_id = Cards().consts.clan_settings.archetype_id,
                                      .permissions = {.min_invite_power = Elder,
                                                      .min_dismiss_power = Admin,
                                                      .min_notice_power = Admin,
                                                      .min_promote_power = Admin,
                                                      .min_ban_power = Admin,
                                                      .min_update_info_power = Coowner,
                                                      .min_requests_power = Admin},
                                      .max_members = 15};
  return rules;
}

const ClanIconsResponse& ClanIcons() {
  static const ClanIconsResponse icons = {{"CLAN_SUN", "CLAN_TOWER", "CLAN_ANVIL", "CLAN_FLAME", "CLAN_TOAD",
                                           "CLAN_COMB", "CLAN_MOON", "CLAN_KEY", "CLAN_KITE", "CLAN_CROWN", "CLAN_OAK",
                                           "CLAN_STAR"}};
  return icons;
}

const ClanDedicationsResponse& ClanDedications() {
  static const ClanDedicationsResponse dedications = [] {
    ClanDedicationsResponse made;
    for (const FactionLore& lore : Factions()) {
      const std::string id = IdFor("DEDICATION_", lore.faction);
      made.dedications.push_back({.id = id, .asset_id = id, .title = id});
    }
    return made;
  }();
  return dedications;
}

}  // namespace OrvikGames::Tamsic::World
