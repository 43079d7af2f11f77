#pragma once

#include <string>

#include "engine/records/ordered_map.h"
#include "engine/scene/component.h"
#include "engine/scene/data_asset.h"
#include "frontend/social/cosmetics/cosmetic_parts.h"

namespace OrvikGames::Tamsic {

class CardViewerHelper;
class DownloadedSprite;
class Image;
class LocalisedText;
class Sprite;
struct IdToIconMapping;
struct IdToTextMapping;
struct RankUpRewardModel;

// The drawings of what a rank can bring: content/tables/rankUpSprites.xml.
struct RankUpSprites final : DataAsset<RankUpSprites> {
  Shared<const Sprite> campaign_unlock_sprite, season_unlock_sprite, tamsic_unlock_sprite, clans_unlock_sprite,
      honour_ranks_unlock_sprite, deck_slots_sprite, deck_points_sprite, deck_points_inner_sprite, wildcard_fan_icon;

  static void Describe(Fields<RankUpSprites>& fields);
};

// What shows a reward of a rank-up: the screen has a large one, and each tile a small one.
struct RankUpRewardParts : CosmeticParts {
  Shared<const RankUpSprites> sprites;
  Shared<const IdToIconMapping> currency_icon_mapping;
  Shared<const IdToTextMapping> currency_name_mapping;

  Ref<Image> reward_image, reward_inner_image;
  Ref<DownloadedSprite> reward_asset;
  Ref<CardViewerHelper> reward_character;
  Ref<LocalisedText> reward_image_text;
  Ref<SceneObject> reward_customisation_bg;

  static void Describe(Fields<RankUpRewardParts>& fields);

  void ShowPicture(const RankUpRewardModel& reward) const;
  // The key of what it is called; that of a currency or a cosmetic depends on which it is.
  std::string TitleOf(const RankUpRewardModel& reward) const;
  // Lets go of the downloaded pictures.
  void UnloadResources() const;

 private:
  void ShowDrawing(const RankUpRewardModel& reward) const;
};

// The key of what is said about it; empty for a currency or a cosmetic.
std::string DescriptionOf(const RankUpRewardModel& reward);

// What the card database has for the key goes before our own text.
void ShowText(const Ref<LocalisedText>& label, const std::string& key,
              const OrderedMap<std::string, std::string>& localisations);

}  // namespace OrvikGames::Tamsic
