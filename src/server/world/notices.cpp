/*
 * Supplies the fixed answers a client asks the server for: feature switches and unlock ranks,
 * device classes, news, and the rules, icons and dedications of clans. Except for the news, each
 * answer is a function-local static, built on the first call and handed out by reference from then
 * on. Values taken from the card data are thus read once and stay as they were at that moment. The
 * news depends on the language of the reader and is put together anew for each call.
 */
#include "server/world/notices.h"

#include "engine/text/format.h"
#include "server/world/cards.h"

#include "shorthand.h"

namespace OrvikGames::Tamsic::World {

const Json& RemoteConfig() {
  // The lambda runs once, on the first call, and lets the config be filled step by step yet be
  // const afterwards. Threads that arrive meanwhile wait for it. If it throws, nothing is stored
  // and the next call tries again.
  static const Json config = [] {
    const CardDataConstants& consts = Cards().consts;
    Json made;
    // Sets only the flags it is given and leaves the rest of the section alone, so a section can
    // be filled in several passes: "clans" gets isEnabled from the first loop, and its polling and
    // dedication flags further down.
    const auto enable = [](Json& section, std::initializer_list<const char*> flags) {
      for (const char* const flag : flags) section[flag] = true;
    };
    for (const char* const feature :
         {"playerChanges", "clans", "notifications", "profiles", "friendlyPvp", "trainingMode", "wildcards", "cardShop",
          "freePack", "speedModifier", "codeEntry"}) {
      enable(made[feature], {"isEnabled"});
    }
    for (const char* const kind : {"seasons", "tamsicRanked", "explorations", "futureEvents"}) {
      enable(made["liveEvents"][kind], {"isEnabled"});
    }
    enable(made["liveEvents"]["campaigns"], {"useStartingEnergy"});
    for (const char* const site : {"discord", "facebook", "twitch"}) {
      // The site's name serves twice: "discord" makes the key "discordLink" and also ends the url.
      made["communityScreen"][Format("{0}Link", site)] =
          Json::Object{{"isEnabled", true}, {"url", Format("https://tamsic.example/{0}", site)}};
    }
    enable(made["accountLinking"], {"isEnabled", "userRequestedEnabled"});
    enable(made["clans"], {"isPollingEnabled", "isDedicationsEnabled"});
    enable(made["notifications"], {"isPollingEnabled"});
    enable(made["gachaSlots"], {"isLockedChestSkipEnabled"});
    enable(made["customisation"], {"cardSleevesEnabled", "warlordFramesEnabled"});
    enable(made["frontend"], {"allowNotifications", "allowNotificationsSettingsOption", "helpButtonEnabled",
                              "isStoreCTAEnabled", "isFocusStoreEnabled", "isUIInterationTrackingEnabled"});
    enable(made["ftueConfig"], {"warlordPopupsEnabled"});
    enable(made["ftueConfig"]["popupsEnabled"],
           {"objective", "attack", "attackConfirmation", "endOfRound", "readying", "attackDirections", "specialRules",
            "psychic", "specialRulesTrigger", "metaLoop", "traitsUnlock", "deck", "crusadesPreview", "crusadesUnlocked",
            "seasonsUnlocked", "clansUnlocked"});

    made["battle"]["opponentsTurnTimeSeconds"] = 4;
    made["frontend"]["storeCTABatchTime"] = 1000;  // in milliseconds
    // count() drops the unit, so the number sent changes if dedication_term is ever expressed in
    // another one.
    made["clans"]["dedicationsUpdateLimit"] = dedication_term.count();
    made["trainingMode"]["unlockRank"] = consts.shop_unlock_rank;
    made["codeEntry"]["unlockRank"] = consts.shop_unlock_rank;
    made["liveEvents"]["tamsicRanked"]["unlockRank"] = consts.tamsic_unlock_rank;
    // Must be a reference, or the lines below would fill a copy and the battle pass would be
    // missing from the config.
    Json& pass = made["liveEvents"]["battlepass"];
    pass["unlockRank"] = consts.seasons_unlock_rank;
    pass["endTimeDisplay"] = 3 * day;
    pass["upsellRewardReachedCooldown"] = pass["upsellCompletedCurrentLevelsCooldown"] = day;
    // The two ranges meet without gap or overlap because both come from the same constant. With an
    // unlock rank of 10, Casual covers 0 to 9 and Ranked starts at 10, with no upper limit. It is
    // also the rank that unlocks the battle pass.
    made["defaultBattleMode"]["defaultBattleModes"] =
        Json::List{Json::Object{{"minRank", 0}, {"maxRank", consts.seasons_unlock_rank - 1}, {"battleMode", "Casual"}},
                   Json::Object{{"minRank", consts.seasons_unlock_rank}, {"battleMode", "Ranked"}}};
    return made;
  }();
  return config;
}

const DeviceConfigResponse& DeviceClasses() {
  static const DeviceConfigResponse classes = {{{"low", 0, 0}, {"medium", 1, 2048}, {"high", 2, 4096}}};
  return classes;
}

GetMessagesResponse News(std::string_view language) {
  using enum InAppMessageContentButtonAction;
  // Each text is given as a pair, English first and German second, and say picks by language.
  // Swapping the two compiles without complaint.
  const Speech say(language);
  return {{
      {"news_landing", "popup",
       InAppMessageContent{
           .headline = say("Smoke on the horizon", "Rauch am Horizont"),
           .body = say("The Vharn have landed on the coast. Drive them back, and their queen may be yours.",
                       "Die Vharn sind an der Küste gelandet. Wirf sie zurück, und ihre Königin gehört vielleicht bald "
                       "dir."),
           .image = Format("NewsImage/{0}.png", IdFor("NEWS_", Faction::Vharn)),
           .button = {{say("To the campaign", "Zum Feldzug"), OpenScreen, "Campaign", "campaign_smoke"}},
           .subtitle = say("A new campaign", "Ein neuer Feldzug")}},
      {"news_code", "popup",
       InAppMessageContent{.headline = say("A gift from the quartermaster", "Ein Geschenk des Quartiermeisters"),
                           .body = say("Enter the code WELCOME in the settings, and ask no questions.",
                                       "Gib in den Einstellungen den Code WELCOME ein, und stell keine Fragen."),
                           .button = {{say("Thank you", "Danke"), None}}}},
      {"news_tavern", "popup",
       InAppMessageContent{
           .headline = say("The tavern is open", "Die Taverne ist offen"),
           .body = say("Other warlords meet there every evening, to boast of their decks and to complain about yours.",
                       "Dort treffen sich jeden Abend andere Kriegsherren, prahlen mit ihren Decks und klagen über "
                       "deins."),
           .button = {{say("Take me there", "Bring mich hin"), OpenLink, "https://tamsic.example/discord"}}}},
  }};
}

const ClanArchetype& ClanRules() {
  using enum ClanPower;
  // Each entry is the lowest power that may do the thing: an Elder can invite, changing the clan's
  // info takes a Coowner, and the rest takes an Admin.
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
  // Makes one dedication per faction, in the order of Factions(). The id doubles as asset and
  // title, so nothing here depends on a language and one shared list serves every caller.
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
