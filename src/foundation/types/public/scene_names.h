/*
 * Gives the names of scenes as constants, so that a misspelt one fails to compile instead of
 * failing when the scene is wanted. They are grouped by the part a scene plays: main scenes, the
 * controls that hold dialogs, the tabs of the menu, and the content that goes into dialogs and
 * screens. A constant and its string often differ, so a search for one may miss the other. Each
 * constant is a char array: == between two of them compares addresses, not text.
 */
#pragma once

namespace OrvikGames::Tamsic {

namespace MainSceneNames {
inline constexpr char scene_cache[] = "SceneCache";
// The string has a prefix that the constant lacks: GameInit, not Init.
inline constexpr char init[] = "GameInit";
// The string shares no word with the constant: look for GameMain, not Frontend.
inline constexpr char frontend[] = "GameMain";
inline constexpr char battle[] = "Battle";
inline constexpr char entry[] = "Entry";
inline constexpr char splash[] = "Splash";
inline constexpr char battle_reconnect[] = "BattleReconnect";
inline constexpr char account_deletion[] = "AccountDeletion";
}  // namespace MainSceneNames

namespace ControlSceneNames {
inline constexpr char dialog[] = "Dialog";
// A scene of its own beside Dialog, so the two names cannot stand in for each other.
inline constexpr char full_screen_overlay_dialog[] = "FullScreenOverlayDialog";
}  // namespace ControlSceneNames

// The tabs of the main menu.
namespace MenuSceneName {
// The strings of the tabs end in Control, except for that of campaign_screen.
inline constexpr char shop_screen[] = "MainShopControl";
inline constexpr char collection_screen[] = "MainCardsCollectionControl";
inline constexpr char battle_screen[] = "MainBattleControl";
// ContentSceneNames has a campaign_screen too, with the string "CampaignScreen". The namespace
// alone tells them apart, so a using-directive for both would make the bare name ambiguous.
inline constexpr char campaign_screen[] = "LiveEventScreen";
// Says guild where the content scenes below say clan; clan_screen is another scene, "ClanScreen".
inline constexpr char guild_screen[] = "MainGuildControl";
}  // namespace MenuSceneName

// What dialogs and screens load.
namespace ContentSceneNames {
inline constexpr char about_this_faction[] = "AboutThisFaction";
// The suffix is dropped from the string here but kept in the next one, "AccountLoginScreen", so a
// string cannot be derived from its constant by a fixed rule.
inline constexpr char account_choice_screen[] = "AccountChoice";
inline constexpr char account_login_screen[] = "AccountLoginScreen";
inline constexpr char account_retrieval[] = "AccountRetrieval";
inline constexpr char account_settings[] = "AccountSettings";
inline constexpr char account_viewer_screen[] = "AccountViewer";
inline constexpr char ad_tracking_permission_screen[] = "AdTrackingPermissionScreen";
inline constexpr char allow_notifications_ios[] = "AllowNotificationsIos";
inline constexpr char are_you_sure_screen[] = "AreYouSureScreen";
// Shortened in the constant only: the string spells out Information.
inline constexpr char arena_info_screen[] = "ArenaInformationScreen";
inline constexpr char battle_briefing[] = "BattleBriefing";
// Differs from card_viewer_content, whose string is "CardViewer"; in both, the constant's ending
// is missing from the string.
inline constexpr char battle_card_viewer_content[] = "BattleCardViewer";
inline constexpr char battle_selection_screen[] = "BattleSelectionScreen";
// The string has no Screen at its end, while that of battlepass_screen has.
inline constexpr char battlepass_info_screen[] = "BattlepassInfo";
inline constexpr char battlepass_screen[] = "BattlepassScreen";
inline constexpr char battlepass_upsell_popup[] = "BattlepassUpsellPopup";
inline constexpr char campaign_first_time[] = "CampaignFirstTime";
// The string ends in PrizeList, not PrizeScreen.
inline constexpr char campaign_prize_screen[] = "CampaignPrizeList";
inline constexpr char campaign_report[] = "CampaignReport";
inline constexpr char campaign_rewards[] = "CampaignRewards";
inline constexpr char campaign_screen[] = "CampaignScreen";
// Spelt PopUp with a capital U, unlike "BattlepassUpsellPopup" above. Strings compare by case, so
// the two endings must not be made alike here alone.
inline constexpr char campaign_upsell[] = "CampaignUpsellPopUp";
inline constexpr char card_filter_options[] = "CardFilterOptions";
inline constexpr char card_viewer_content[] = "CardViewer";
inline constexpr char cheat_menu_content[] = "CheatMenu";
inline constexpr char clan_ban_list[] = "ClanBanList";
inline constexpr char clan_ban_member[] = "ClanBanMember";
inline constexpr char clan_change_role[] = "ClanChangeRole";
inline constexpr char clan_dedication_confirm[] = "ClanDedicationConfirm";
inline constexpr char clan_dedication_dialog[] = "ClanDedicationDialog";
inline constexpr char clan_dedication_info_dialog[] = "ClanDedicationInfoDialog";
inline constexpr char clan_icon_picker[] = "ClanIconPicker";
inline constexpr char clan_message_context[] = "ClanMessageContext";
// One word shorter than "ClanMessageContext", which is a scene of its own.
inline constexpr char clan_message_screen[] = "ClanMessage";
inline constexpr char clan_screen[] = "ClanScreen";
inline constexpr char clan_sticky_message_screen[] = "ClanStickyMessage";
// Plural in the constant and in the string, unlike the other clan scenes.
inline constexpr char clans_welcome_screen[] = "ClansWelcomeScreen";
inline constexpr char code_entry[] = "CodeEntry";
inline constexpr char community_screen[] = "CommunityScreen";
inline constexpr char confirm_delete_account[] = "ConfirmDeleteAccount";
inline constexpr char confirmation_screen[] = "ConfirmationScreen";
inline constexpr char copied_to_clipboard_confirmation[] = "CopiedToClipboardConfirmation";
inline constexpr char create_clan_confirm[] = "CreateClanConfirm";
inline constexpr char deck_summary[] = "DeckSummary";
inline constexpr char edit_clan[] = "EditClan";
inline constexpr char edit_customisation_screen[] = "EditCustomisationScreen";
inline constexpr char edit_deck[] = "EditDeck";
inline constexpr char error_display[] = "ErrorDisplay";
inline constexpr char event_modifier_screen[] = "EventModifierScreen";
inline constexpr char faction_selection_screen[] = "FactionSelectionScreen";
inline constexpr char ftue_campaign_preview[] = "FTUECampaignPreview";
// The string says MetaLoop where the constant says game_goals.
inline constexpr char ftue_game_goals[] = "FTUEMetaLoop";
inline constexpr char ftue_name_entry[] = "FTUENameEntry";
// Has no FTUE in its string, unlike the three above, so a search of the strings for that prefix
// misses it. It is also not upgrade_screen, whose string is "UpgradeScreen".
inline constexpr char ftue_upgrade_cards[] = "UpgradeCards";
inline constexpr char gacha_content[] = "Gacha";
inline constexpr char in_app_message[] = "InAppMessage";
// The string names the campaign, which the constant leaves out.
inline constexpr char leaderboard_screen[] = "CampaignLeaderboard";
inline constexpr char legal_settings[] = "LegalSettings";
inline constexpr char message_popup[] = "MessagePopup";
inline constexpr char mission_screen[] = "MissionScreen";
inline constexpr char not_enough_currency[] = "NotEnoughCurrency";
// The other way round from most differences here: the string has the ending Screen and the
// constant does not.
inline constexpr char objectives[] = "ObjectivesScreen";
inline constexpr char player_profile[] = "PlayerProfile";
// PVP is all capitals in the string, whereas the enum entry FriendlyPvP has a small v.
inline constexpr char pvp_campaign_match_retry[] = "PVPCampaignMatchRetry";
inline constexpr char quit_confirmation[] = "QuitConfirmation";
inline constexpr char rank_up_content[] = "RankUp";
inline constexpr char rate_app[] = "RateApp";
inline constexpr char reset_strikes_screen[] = "ResetStrikesScreen";
inline constexpr char restore_token_screen[] = "RestoreTokenScreen";
inline constexpr char season_first_time[] = "SeasonFirstTime";
// Singular in the constant, plural in the string.
inline constexpr char season_reward_screen[] = "SeasonRewards";
inline constexpr char season_screen[] = "SeasonScreen";
inline constexpr char season_trophy_reset_screen[] = "SeasonTrophyReset";
inline constexpr char settings[] = "Settings";
inline constexpr char shop_drop_chance[] = "ShopDropChance";
inline constexpr char shop_gacha_pool_contents[] = "ShopGachaPoolContents";
inline constexpr char shop_item_preview_content[] = "ShopItemPreview";
// Mini comes last in the string, but before the ending in the constant.
inline constexpr char shop_item_preview_mini_content[] = "ShopItemPreviewMini";
inline constexpr char skip_pack_timer[] = "SkipPackTimer";
inline constexpr char spend_wildcard_screen[] = "SpendWildcard";
inline constexpr char status_effect_screen[] = "StatusEffectScreen";
inline constexpr char support_center[] = "SupportCenter";
inline constexpr char support_ticket_creation[] = "SupportTicketCreation";
inline constexpr char surrender_confirmation[] = "SurrenderConfirmation";
inline constexpr char token_display_popup[] = "TokenDisplayPopup";
inline constexpr char trait_details[] = "TraitDetails";
// Its string begins with Season, so it sorts beside "SeasonTrophyReset" by string but not by
// constant.
inline constexpr char trophy_count_screen[] = "SeasonTrophyCount";
inline constexpr char tutorial_traits[] = "TutorialTraits";
inline constexpr char upgrade_screen[] = "UpgradeScreen";
inline constexpr char user_account_restoration_screen[] = "UserAccountRestorationScreen";
inline constexpr char victory_point_info_screen[] = "VictoryPointInfo";
inline constexpr char warlord_intro[] = "WarlordIntro";
inline constexpr char wildcard_choose_card_screen[] = "WildcardChooseCardScreen";
inline constexpr char wildcard_collection_screen[] = "WildcardCollectionScreen";
inline constexpr char windows_store_close_popup[] = "WindowsStoreClosePopup";
}  // namespace ContentSceneNames

}  // namespace OrvikGames::Tamsic
