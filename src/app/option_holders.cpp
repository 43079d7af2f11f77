/*
 * Lists, for each holder of options, which string key sets which field. Every Describe hands its
 * Fields object pairs of a key and a pointer to a member and touches no instance, so no value is
 * read or set here. The pointer fixes the field's type at compile time, while the key is plain
 * text: renaming a member changes C++ alone, but a changed key no longer matches data written with
 * the old one. The keys are the members' names in camel case, apart from the capitals in 3D and
 * PvP.
 */
#include "option_holders.h"

#include "engine/draw/texture.h"
#include "engine/scene/links.h"
#include "engine/scene/template.h"
#include "frontend/clans/clan_power_to_loc_key_mapping.h"
#include "ui/errors/error_code_mapping.h"

namespace OrvikGames::Tamsic {

// Templates and a mapping go through the same call, since the member pointer carries the field's
// type.
void FrontendRegistrationOptions::Describe(Fields<FrontendRegistrationOptions>& fields) {
  // The key does not end in Template as its neighbours do, yet the field holds one.
  fields("objectiveSlotViewModel", &FrontendRegistrationOptions::objective_slot_view_model);
  fields("pageIndicatorTemplate", &FrontendRegistrationOptions::page_indicator_template);
  fields("rankUpRewardTemplate", &FrontendRegistrationOptions::rank_up_reward_template);
  fields("accountInfoTemplate", &FrontendRegistrationOptions::account_info_template);
  fields("customisationItemTemplate", &FrontendRegistrationOptions::customisation_item_template);
  fields("errorCodeMapping", &FrontendRegistrationOptions::error_code_mapping);
}

// All fields here share one type, so a key paired with the wrong member would still compile. Take
// care with pairs that differ by one word, such as itemRowContainerTemplate and
// largeItemRowContainerTemplate.
void StoreScreenOptions::Describe(Fields<StoreScreenOptions>& fields) {
  fields("storeListHeaderTemplate", &StoreScreenOptions::store_list_header_template);
  fields("wildcardCollectionSetTemplate", &StoreScreenOptions::wildcard_collection_set_template);
  fields("shopSubTabTemplate", &StoreScreenOptions::shop_sub_tab_template);
  fields("timerHeadingTemplate", &StoreScreenOptions::timer_heading_template);
  fields("largeShopItemTemplate", &StoreScreenOptions::large_shop_item_template);
  fields("regularShopItemTemplate", &StoreScreenOptions::regular_shop_item_template);
  fields("itemRowContainerTemplate", &StoreScreenOptions::item_row_container_template);
  fields("largeItemRowContainerTemplate", &StoreScreenOptions::large_item_row_container_template);
  fields("gachaPoolContentsItemTemplate", &StoreScreenOptions::gacha_pool_contents_item_template);
  fields("gachaRewardContentsItemTemplate", &StoreScreenOptions::gacha_reward_contents_item_template);
}

// The template for the deck editor's filter control is not listed here but under
// DeckEditorOptions, which has a Describe of its own.
void DeckScreenOptions::Describe(Fields<DeckScreenOptions>& fields) {
  fields("deckTabTemplate", &DeckScreenOptions::deck_tab_template);
}

// Some keys differ by the word List alone: largeItemListTemplate sets large_item_list_template,
// and largeItemTemplate sets large_item_template. Both fields have the same type, so the compiler
// does not notice a mix-up.
void CollectionScreenOptions::Describe(Fields<CollectionScreenOptions>& fields) {
  fields("singleLineHeadingTemplate", &CollectionScreenOptions::single_line_heading_template);
  fields("multiLineHeadingTemplate", &CollectionScreenOptions::multi_line_heading_template);
  fields("collectionFilterControlTemplate", &CollectionScreenOptions::collection_filter_control_template);
  fields("collectionClearFilterControlTemplate", &CollectionScreenOptions::collection_clear_filter_control_template);
  fields("largeItemListTemplate", &CollectionScreenOptions::large_item_list_template);
  fields("smallItemListTemplate", &CollectionScreenOptions::small_item_list_template);
  fields("largeItemTemplate", &CollectionScreenOptions::large_item_template);
  fields("smallItemTemplate", &CollectionScreenOptions::small_item_template);
  fields("simplifiedItemTemplate", &CollectionScreenOptions::simplified_item_template);
  fields("contextMenuTemplate", &CollectionScreenOptions::context_menu_template);
}

// A field added to the struct needs a line here too, as it has no key otherwise.
void DeckEditorOptions::Describe(Fields<DeckEditorOptions>& fields) {
  fields("deckFilterControlTemplate", &DeckEditorOptions::deck_filter_control_template);
}

void AudioOptions::Describe(Fields<AudioOptions>& fields) {
  fields("mixerAudioServiceTemplate", &AudioOptions::mixer_audio_service_template);
}

void CardViewerOptions::Describe(Fields<CardViewerOptions>& fields) {
  fields("upgradeItemTemplate", &CardViewerOptions::upgrade_item_template);
  // The capital D is not what a plain conversion gives: character_card_3d_template would turn into
  // characterCard3dTemplate.
  fields("characterCard3DTemplate", &CardViewerOptions::character_card_3d_template);
  fields("statusEffectSummaryTemplate", &CardViewerOptions::status_effect_summary_template);
}

void CampaignScreenOptions::Describe(Fields<CampaignScreenOptions>& fields) {
  fields("prizeItemTemplate", &CampaignScreenOptions::prize_item_template);
  fields("leaderboardBracketTemplate", &CampaignScreenOptions::leaderboard_bracket_template);
  fields("leaderboardEntryTemplate", &CampaignScreenOptions::leaderboard_entry_template);
  fields("energyPipTemplate", &CampaignScreenOptions::energy_pip_template);
  fields("strikeTemplate", &CampaignScreenOptions::strike_template);
  // Separate from prizeItemTemplate above: the two prizes have a template each.
  fields("milestonePrizeTemplate", &CampaignScreenOptions::milestone_prize_template);
  fields("gameplayModifierTemplate", &CampaignScreenOptions::gameplay_modifier_template);
}

void TrainingCageOptions::Describe(Fields<TrainingCageOptions>& fields) {
  fields("battlePipTemplate", &TrainingCageOptions::battle_pip_template);
  fields("battleBriefingWidgetTemplate", &TrainingCageOptions::battle_briefing_widget_template);
}

void LiveEventScreenOptions::Describe(Fields<LiveEventScreenOptions>& fields) {
  fields("missionSummaryTemplate", &LiveEventScreenOptions::mission_summary_template);
  fields("campaignSummaryTemplate", &LiveEventScreenOptions::campaign_summary_template);
  fields("explorationSummaryTemplate", &LiveEventScreenOptions::exploration_summary_template);
  fields("explorationStageTemplate", &LiveEventScreenOptions::exploration_stage_template);
  fields("seasonArenaTemplate", &LiveEventScreenOptions::season_arena_template);
  fields("seasonArenaStageTemplate", &LiveEventScreenOptions::season_arena_stage_template);
  fields("seasonArenaSpacingTemplate", &LiveEventScreenOptions::season_arena_spacing_template);
  fields("factionTrophyCountTemplate", &LiveEventScreenOptions::faction_trophy_count_template);
  // The similar key missionRewardTemplate belongs to another holder, MissionScreenOptions, and
  // sets a field of its own.
  fields("rewardTemplate", &LiveEventScreenOptions::reward_template);
}

void MissionScreenOptions::Describe(Fields<MissionScreenOptions>& fields) {
  fields("missionRewardTemplate", &MissionScreenOptions::mission_reward_template);
}

void BattlepassScreenOptions::Describe(Fields<BattlepassScreenOptions>& fields) {
  fields("rewardTrackStageTemplate", &BattlepassScreenOptions::reward_track_stage_template);
  fields("levelTemplate", &BattlepassScreenOptions::level_template);
}

// Links to sprites rather than templates, as the types of the members tell; the calls look no
// different.
void ResourceAssetLoaderOptions::Describe(Fields<ResourceAssetLoaderOptions>& fields) {
  fields("defaultCampaignBackgroundSprite", &ResourceAssetLoaderOptions::default_campaign_background_sprite);
  fields("defaultCampaignPackSprite", &ResourceAssetLoaderOptions::default_campaign_pack_sprite);
}

void ClanOptions::Describe(Fields<ClanOptions>& fields) {
  fields("clanMessageTemplate", &ClanOptions::clan_message_template);
  // PvP keeps both capitals in the key, although the member has pvp in small letters; a plain
  // conversion would give friendlyPvpRequestTemplate.
  fields("friendlyPvPRequestTemplate", &ClanOptions::friendly_pvp_request_template);
  fields("friendlyPvPResultTemplate", &ClanOptions::friendly_pvp_result_template);
  fields("clanActionMessageTemplate", &ClanOptions::clan_action_message_template);
  fields("playerWidgetTemplate", &ClanOptions::player_widget_template);
  fields("banWidgetTemplate", &ClanOptions::ban_widget_template);
  fields("clanWidgetTemplate", &ClanOptions::clan_widget_template);
  fields("clanIconTemplate", &ClanOptions::clan_icon_template);
  fields("clanDedicationItemTemplate", &ClanOptions::clan_dedication_item_template);
  // The one field of this holder that is not a template: it points to a ClanPowerToLocKeyMapping.
  fields("powerMappings", &ClanOptions::power_mappings);
}

}  // namespace OrvikGames::Tamsic
