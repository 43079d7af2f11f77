/*
 * Groups shared links to read-only assets into plain structs, one for each family of screens or
 * services. The fields are Shared pointers to const, so several users can hold the same asset and
 * none can change it through its holder. Each struct has a Describe that gives the fields their
 * string keys; it is static because it works on pointers to members and needs no instance. Adding
 * a field therefore takes two steps, the member here and its key in Describe.
 */
#pragma once

#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"

// What the scene "Entry" sets for each family of screens: mostly the templates of which the bindings make pools. The
// holders that services read themselves lie with those services.
namespace OrvikGames::Tamsic {

// Names are enough for the Shared members below; code that looks inside an asset needs the full
// type.
class Sprite;
class Template;
struct ClanPowerToLocKeyMapping;
struct ErrorCodeMapping;

struct FrontendRegistrationOptions {
  Shared<const Template> objective_slot_view_model, page_indicator_template, rank_up_reward_template,
      account_info_template, customisation_item_template;
  // Set through the key errorCodeMapping, and typed apart from the templates above, so the
  // compiler tells the two kinds from each other.
  Shared<const ErrorCodeMapping> error_code_mapping;

  static void Describe(Fields<FrontendRegistrationOptions>& fields);
};

struct StoreScreenOptions {
  // The order of the names has no bearing on the keys, as Describe pairs each member with its key
  // by name.
  Shared<const Template> store_list_header_template, wildcard_collection_set_template, shop_sub_tab_template,
      timer_heading_template, large_shop_item_template, regular_shop_item_template, item_row_container_template,
      large_item_row_container_template, gacha_pool_contents_item_template, gacha_reward_contents_item_template;

  static void Describe(Fields<StoreScreenOptions>& fields);
};

struct DeckScreenOptions {
  Shared<const Template> deck_tab_template;

  static void Describe(Fields<DeckScreenOptions>& fields);
};

struct CollectionScreenOptions {
  Shared<const Template> single_line_heading_template, multi_line_heading_template, collection_filter_control_template,
      collection_clear_filter_control_template, large_item_list_template, small_item_list_template, large_item_template,
      small_item_template, simplified_item_template, context_menu_template;

  static void Describe(Fields<CollectionScreenOptions>& fields);
};

// Separate from DeckScreenOptions: the two are described independently and share no field.
struct DeckEditorOptions {
  Shared<const Template> deck_filter_control_template;

  static void Describe(Fields<DeckEditorOptions>& fields);
};

struct AudioOptions {
  Shared<const Template> mixer_audio_service_template;

  static void Describe(Fields<AudioOptions>& fields);
};

struct CardViewerOptions {
  Shared<const Template> upgrade_item_template, character_card_3d_template, status_effect_summary_template;

  static void Describe(Fields<CardViewerOptions>& fields);
};

struct CampaignScreenOptions {
  Shared<const Template> prize_item_template, leaderboard_bracket_template, leaderboard_entry_template,
      energy_pip_template, strike_template, milestone_prize_template, gameplay_modifier_template;

  static void Describe(Fields<CampaignScreenOptions>& fields);
};

struct TrainingCageOptions {
  Shared<const Template> battle_pip_template, battle_briefing_widget_template;

  static void Describe(Fields<TrainingCageOptions>& fields);
};

struct LiveEventScreenOptions {
  Shared<const Template> mission_summary_template, campaign_summary_template, exploration_summary_template,
      exploration_stage_template, season_arena_template, season_arena_stage_template, season_arena_spacing_template,
      faction_trophy_count_template, reward_template;

  static void Describe(Fields<LiveEventScreenOptions>& fields);
};

struct MissionScreenOptions {
  Shared<const Template> mission_reward_template;

  static void Describe(Fields<MissionScreenOptions>& fields);
};

struct BattlepassScreenOptions {
  Shared<const Template> reward_track_stage_template, level_template;

  static void Describe(Fields<BattlepassScreenOptions>& fields);
};

// The one holder here without a template: both fields are sprites.
struct ResourceAssetLoaderOptions {
  Shared<const Sprite> default_campaign_background_sprite, default_campaign_pack_sprite;

  static void Describe(Fields<ResourceAssetLoaderOptions>& fields);
};

struct ClanOptions {
  Shared<const Template> clan_message_template, friendly_pvp_request_template, friendly_pvp_result_template,
      clan_action_message_template, player_widget_template, ban_widget_template, clan_widget_template,
      clan_icon_template, clan_dedication_item_template;
  // Set through the key powerMappings; the other fields of this holder are templates.
  Shared<const ClanPowerToLocKeyMapping> power_mappings;

  static void Describe(Fields<ClanOptions>& fields);
};

}  // namespace OrvikGames::Tamsic
