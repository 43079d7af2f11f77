#pragma once

#include "engine/records/enum_names.h"

namespace OrvikGames::Tamsic {

// What a live asset shows. With its id, that gives the name of its file; see content/tables/assetLoader.xml.
enum class AssetType {
  CharacterImage,
  CharacterTexture,
  CharacterMesh,
  CampaignBanner,
  ShopPackImage,
  ObjectiveIcon,
  SeasonBackground,
  ProfileAvatar,
  ProfileBorder,
  ProfileBanner,
  ClanIcon,
  TraitIcon,
  CardSleeve,
  StatusEffectIcon,
  TraitMesh,
  WarlordFrame,
  DedicationIcon,
  DedicationBanner,
  DedicationStamp,
  GameplayModifierBanner,
  TrainingCageBanner,
  TrainingCageFactionBanner,
  BattlepassUpsellBanner,
  GameSpeedModifierIcon,
  TamsSeasonBackground,
  WildcardIcon,
  WildcardHero,
  LocalisationSet,
};

void Describe(EnumNames<AssetType>& names);

}  // namespace OrvikGames::Tamsic
