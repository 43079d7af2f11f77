/*
 * Shows a single rank-up reward and finds the words for it, on the large view and on the small
 * tiles alike. A constant table gives each type of reward its text keys and either a drawing or a
 * live asset. Currencies and cosmetics have bare rows there, because their names and pictures
 * depend on the id or the cosmetic type and are looked up elsewhere. The same parts serve one
 * reward after another, so showing a picture also switches off what the new reward does not use.
 */
#include "rank_up_reward_parts.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/localisation_keys.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/plates/customisation_description_text.h"
#include "frontend/rewards/card_viewer_helper.h"
#include "ui/mappings/id_mappings.h"

#include "rank_up_reward_model.h"

namespace OrvikGames::Tamsic {
namespace {

// A row may have neither drawing nor asset, as that of CardsUnlocked: then the main image is
// turned off and another part shows the reward.
struct Look {
  RankUpRewardType type;
  // Keys for localisation, not texts to show as they are.
  const char *title = "", *description = "";
  // Either of our own drawings, or a live asset.
  Shared<const Sprite> RankUpSprites::*drawing = nullptr;
  // Empty means that there is no live asset. It must not be null, since ShowDrawing reads its
  // first character.
  const char* asset_id = "";
  AssetType asset_type = {};
};

using enum RankUpRewardType;
using Drawings = RankUpSprites;

// Needs a row for each RankUpRewardType. Rows are found by their type, so their order is free and
// need not follow the enum.
constexpr Look looks[] = {
    {DeckSlots, "RANK_UP_DECK_SLOT", "RANK_UP_SLOTS_DESC", &Drawings::deck_slots_sprite},
    {DeckPoints, "RANK_UP_POINTS_TITLE", "RANK_UP_POINTS_DESC", &Drawings::deck_points_sprite},
    {CardsUnlocked, "RANK_UP_CARDS_UNLOCKED_TITLE", "RANK_UP_CARDS_UNLOCKED_TEXT"},
    {CampaignsUnlocked, "RANK_UP_LIVE_EVENTS_TITLE", "RANK_UP_CAMPAIGN_TEXT", &Drawings::campaign_unlock_sprite},
    {SeasonsUnlocked, "RANK_UP_SEASON_TITLE", "RANK_UP_SEASON_TEXT", &Drawings::season_unlock_sprite},
    {TamsicUnlocked, "RANK_UP_TAMS_TITLE", "RANK_UP_TAMS_TEXT", &Drawings::tamsic_unlock_sprite},
    {ShopUnlocked, "PACK_UNLOCKED", "RANK_UP_SHOP_TEXT", nullptr, "PACK_FTUE", AssetType::ShopPackImage},
    {GameSpeedModifierUnlocked, "RANK_UP_GAME_SPEED", "RANK_UP_GAME_SPEED_TEXT", nullptr, "GAMESPEED_MODIFIER",
     AssetType::GameSpeedModifierIcon},
    {Currency},
    {Customisation},
    {ClansUnlocked, "RANK_UP_CLANS_TITLE", "RANK_UP_CLANS_TEXT", &Drawings::clans_unlock_sprite},
    {HonourRanksUnlocked, "RANK_UP_HONOUR_TITLE", "RANK_UP_HONOUR_TEXT", &Drawings::honour_ranks_unlock_sprite},
    {WildcardChance, "WILD_CARDS", "WILDCARD_RANK_UP", &Drawings::wildcard_fan_icon},
    {WildcardCaps, "WILD_CARDS", "WILDCARD_RANK_UP_2", &Drawings::wildcard_fan_icon},
};

// A type without a row would make the search return the end of the table, which must not be
// dereferenced. So whoever adds a type has to add its row as well.
const Look& LookOf(RankUpRewardType type) {
  return *std::ranges::find(looks, type, &Look::type);
}

}  // namespace

void RankUpSprites::Describe(Fields<RankUpSprites>& fields) {
  using Table = RankUpSprites;
  fields("campaignUnlockSprite", &Table::campaign_unlock_sprite)("seasonUnlockSprite", &Table::season_unlock_sprite);
  fields("tamsicUnlockSprite", &Table::tamsic_unlock_sprite)("clansUnlockSprite", &Table::clans_unlock_sprite);
  fields("honourRanksUnlockSprite", &Table::honour_ranks_unlock_sprite)("deckSlotsSprite", &Table::deck_slots_sprite);
  fields("deckPointsSprite", &Table::deck_points_sprite)("deckPointsInnerSprite", &Table::deck_points_inner_sprite);
  fields("wildcardFanIcon", &Table::wildcard_fan_icon);
}

// The cosmetic, swatch and card sleeve members come from CosmeticParts, yet they are registered
// here, under names that suit a reward.
void RankUpRewardParts::Describe(Fields<RankUpRewardParts>& fields) {
  using Parts = RankUpRewardParts;
  fields("sprites", &Parts::sprites)("currencyIconMapping", &Parts::currency_icon_mapping);
  fields("currencyNameMapping", &Parts::currency_name_mapping);
  fields("rewardImage", &Parts::reward_image)("rewardInnerImage", &Parts::reward_inner_image);
  fields("rewardAsset", &Parts::reward_asset)("rewardCharacter", &Parts::reward_character);
  fields("rewardImageText", &Parts::reward_image_text);
  fields("rewardCustomisationImage", &Parts::cosmetic_image);
  fields("rewardCustomisationTransform", &Parts::cosmetic_transform);
  fields("rewardCustomisationText", &Parts::cosmetic_text);
  fields("rewardCustomisationBG", &Parts::reward_customisation_bg);
  fields("rewardSwatchPanel", &Parts::swatch_panel)("rewardSwatchImage", &Parts::swatch_image);
  fields("cardSleeveIconScale", &Parts::card_sleeve_icon_scale);
}

// Sets each part on or off whatever the reward is, because the parts may still show the one
// before.
void RankUpRewardParts::ShowPicture(const RankUpRewardModel& reward) const {
  ShowDrawing(reward);
  const bool is_card = reward.reward_type == CardsUnlocked;
  reward_character->Object().SetActive(is_card);
  if (is_card) reward_character->SetCharacter(reward.id);
  const bool is_cosmetic = reward.reward_type == Customisation;
  // Called for other rewards too, with Invalid for "no cosmetic", instead of being left out.
  ShowCosmetic(reward.id, is_cosmetic ? reward.customisation_type : CustomisationType::Invalid);
  reward_customisation_bg->SetActive(is_cosmetic);
}

void RankUpRewardParts::ShowDrawing(const RankUpRewardModel& reward) const {
  const Look& look = LookOf(reward.reward_type);
  const bool is_live = *look.asset_id != '\0';
  // Null if the sprites are not set or the row names no drawing. ShopUnlocked, for one, has no
  // drawing but the live asset "PACK_FTUE".
  Shared<const Sprite> drawing = sprites && look.drawing ? (*sprites).*look.drawing : nullptr;
  // The row for currencies is bare, so the icon comes from the id of the currency.
  if (reward.reward_type == Currency && currency_icon_mapping) {
    drawing = currency_icon_mapping->GetIconForObjectiveId(reward.id);
  }
  // The old asset has to go before the new one is asked for: unloading after SetAsset would drop
  // what was just requested.
  reward_asset->UnloadResources();
  reward_image->SetSprite(drawing);
  if (is_live) reward_asset->SetAsset(look.asset_id, look.asset_type);
  // A live asset keeps the image on although its drawing is null. With neither, as for a card, an
  // empty image would show.
  reward_image->SetEnabled(drawing || is_live);

  // Only deck points carry their amount within the picture: 5 points show as "+5" along with the
  // inner sprite.
  const bool is_points = reward.reward_type == DeckPoints;
  reward_inner_image->SetEnabled(is_points);
  if (is_points && sprites) reward_inner_image->SetSprite(sprites->deck_points_inner_sprite);
  reward_image_text->Object().SetActive(is_points);
  if (is_points) reward_image_text->SetUnlocalisedText("+" + ToText(reward.amount));
}

// Cosmetics are named by their type and currencies by their id. Without a name mapping the bare id
// of the currency serves as the key, and a cosmetic type without a key gives an empty one.
std::string RankUpRewardParts::TitleOf(const RankUpRewardModel& reward) const {
  if (reward.reward_type == Customisation) {
    return ConvertIdToLocalisationKey::Customisation().ValueOr(reward.customisation_type, "");
  }
  if (reward.reward_type != Currency) return LookOf(reward.reward_type).title;
  return currency_name_mapping ? currency_name_mapping->GetTextForFactionId(reward.id) : reward.id;
}

// Covers the three parts that can hold loaded pictures: the live asset, the card and the cosmetic.
// Tiles call this on their return to the pool, and the screen when it has finished.
void RankUpRewardParts::UnloadResources() const {
  reward_asset->UnloadResources();
  reward_character->UnloadResources();
  UnloadCosmetic();
}

// This is what tells the two wildcard rewards apart, as both have the title "WILD_CARDS".
std::string DescriptionOf(const RankUpRewardModel& reward) {
  return LookOf(reward.reward_type).description;
}

// Text found under the key is shown as it stands; only a key that is missing from the map goes to
// the label for localisation.
void ShowText(const Ref<LocalisedText>& label, const std::string& key,
              const OrderedMap<std::string, std::string>& localisations) {
  const std::string* const text = localisations.Find(key);
  text ? label->SetUnlocalisedText(*text) : label->SetLocalisedText(key);
}

}  // namespace OrvikGames::Tamsic
