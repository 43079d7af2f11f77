/*
 * Ties the values of AssetType to the words that stand for them in described data, such as the
 * type of a row in the asset loader table. Each word is spelled like its enumerator, so changing
 * one here also means changing the data that uses it.
 */
#include "assets/asset_type.h"

namespace OrvikGames::Tamsic {

// The pairs follow the order of the enum and cover it completely. A new enumerator needs its pair
// here too, or data has no word for it.
void Describe(EnumNames<AssetType>& names) {
  using enum AssetType;
  names(CharacterImage, "CharacterImage")(CharacterTexture, "CharacterTexture")(CharacterMesh, "CharacterMesh");
  names(CampaignBanner, "CampaignBanner")(ShopPackImage, "ShopPackImage")(ObjectiveIcon, "ObjectiveIcon");
  names(SeasonBackground, "SeasonBackground")(ProfileAvatar, "ProfileAvatar")(ProfileBorder, "ProfileBorder");
  names(ProfileBanner, "ProfileBanner")(ClanIcon, "ClanIcon")(TraitIcon, "TraitIcon")(CardSleeve, "CardSleeve");
  names(StatusEffectIcon, "StatusEffectIcon")(TraitMesh, "TraitMesh")(WarlordFrame, "WarlordFrame");
  names(DedicationIcon, "DedicationIcon")(DedicationBanner, "DedicationBanner")(DedicationStamp, "DedicationStamp");
  names(GameplayModifierBanner, "GameplayModifierBanner")(TrainingCageBanner, "TrainingCageBanner");
  names(TrainingCageFactionBanner, "TrainingCageFactionBanner")(BattlepassUpsellBanner, "BattlepassUpsellBanner");
  names(GameSpeedModifierIcon, "GameSpeedModifierIcon")(TamsSeasonBackground, "TamsSeasonBackground");
  names(WildcardIcon, "WildcardIcon")(WildcardHero, "WildcardHero")(LocalisationSet, "LocalisationSet");
}

}  // namespace OrvikGames::Tamsic
