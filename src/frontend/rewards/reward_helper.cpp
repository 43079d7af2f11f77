/*
 * Lays out a reward tile from its model: pictures first, then icons, texts, background, badges and
 * fading. These steps share no state but the model and the parts, and each decides for itself
 * which parts the type of reward needs. Parts are switched off as well as on, so that a tile can
 * take another model without a reset in between. Layout only hides pictures that are not needed;
 * letting go of them is a separate call.
 */
#include "frontend/rewards/reward_helper.h"

#include <algorithm>
#include <initializer_list>
#include <optional>
#include <string>

#include "assets/downloaded_assets.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/plates/customisation_description_text.h"
#include "frontend/rewards/card_viewer_helper.h"
#include "frontend/rewards/reward_model.h"
#include "ui/controls/faded_image.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {
namespace {

bool IsOneOf(RewardType type, std::initializer_list<RewardType> types) {
  return std::ranges::count(types, type) > 0;
}

// Of the picture in the middle of the tile. A banner is too wide for that, and has a place of its own.
std::optional<AssetType> PictureOf(RewardType type) {
  switch (type) {
    case RewardType::Character:
      return AssetType::CharacterImage;
    case RewardType::Pack:
      return AssetType::ShopPackImage;
    case RewardType::Wildcard:
      return AssetType::WildcardIcon;
    case RewardType::Banner:
      return std::nullopt;
    default:
      // Any other type has a picture only if it is a cosmetic, and even then the service may know
      // no asset type for it. Both cases end as an empty result, which hides the image.
      const auto cosmetic = ICustomisationService::GetCustomisationTypeFromRewardType(type);
      return cosmetic ? ICustomisationService::GetAssetTypeForCustomisation(*cosmetic) : std::nullopt;
  }
}

// The parts do not exclude each other: a character sets the main image and the card viewer, both
// from the same asset id.
void ShowPictures(const RewardModel& model, const RewardParts& parts) {
  const auto picture = PictureOf(model.reward_type);
  parts.reward_image->Object().SetActive(picture.has_value());
  // Without a picture the image is just hidden, and no asset is asked for.
  if (picture) parts.reward_image->SetAsset(model.asset_id, *picture);

  // Whether something is framed depends on the model, and the type only decides what: a border
  // goes around an avatar, and other rewards frame a character.
  const bool is_frame = !model.framed.empty(), is_border = model.reward_type == RewardType::Border;
  parts.framed_image->Object().SetActive(is_frame);
  if (is_frame)
    parts.framed_image->SetAsset(model.framed, is_border ? AssetType::ProfileAvatar : AssetType::CharacterImage);

  const bool is_card = model.reward_type == RewardType::Character;
  parts.card_viewer->Object().SetActive(is_card);
  if (is_card) parts.card_viewer->SetCharacter(model.asset_id);

  // Takes the place of the main image, for which PictureOf returns nothing in the case of a
  // banner.
  const bool is_banner = model.reward_type == RewardType::Banner;
  parts.reward_swatch_panel->SetActive(is_banner);
  if (is_banner) parts.reward_swatch_image->SetAsset(model.asset_id, AssetType::ProfileBanner);
}

void ShowIcons(const RewardModel& model, const RewardParts& parts) {
  // Both mappings are optional. Where one is missing, its image is not touched at all and stays as
  // the layout of the tile has it.
  if (parts.currency_id_to_icon_mapping) {
    const bool is_currency = model.reward_type == RewardType::Currency;
    parts.reward_currency_image->Object().SetActive(is_currency);
    const auto icon = parts.currency_id_to_icon_mapping->GetIconForObjectiveId(model.asset_id);
    // The id belongs to a currency only in this case, so an icon found for another type is not
    // used.
    if (is_currency) parts.reward_currency_image->SetSprite(icon);
  }
  if (parts.kind_to_icon_mapping) {
    // Looked up by the name of the reward type, not by the id of the reward: two packs get the
    // same icon. A type without an icon hides the image.
    const auto icon = parts.kind_to_icon_mapping->GetIconForObjectiveId(NameOf(model.reward_type));
    parts.reward_kind_image->Object().SetActive(icon != nullptr);
    parts.reward_kind_image->SetSprite(icon);
  }
}

// The models of wildcards bring no title, but a tile without a word looks unfinished beside the others.
std::string TitleOf(const RewardModel& model) {
  // A title in the model always wins; the fallback is for wildcards alone, and other rewards
  // without a title hide the text.
  const bool is_untitled = model.reward_title.empty() && model.reward_type == RewardType::Wildcard;
  return is_untitled ? "TRUE_WILD_CARDS" : model.reward_title;
}

void ShowTexts(const RewardModel& model, const RewardParts& parts) {
  const bool is_title = model.reward_type == RewardType::Title;
  // For a title the reward is itself a text, so the asset id goes to the text part instead of an
  // image.
  parts.reward_text->Object().SetActive(is_title);
  if (is_title) parts.reward_text->SetText(model.asset_id, CustomisationType::Title);

  const std::string title = TitleOf(model);
  parts.title_text->Object().SetActive(!title.empty());
  const bool is_card = model.reward_type == RewardType::Character;
  if (!title.empty()) parts.title_text->SetLocalisedText(title, {}, title, false, is_card);
  // The number is set even if the layout below stays hidden.
  parts.amount_text->SetLocalisedParams({{"Number", model.amount}});
  // A single pack shows its 1, while a single avatar shows no amount and two of them do.
  // always_hide_amount overrules the rest, always_show_amount included.
  const bool counts = IsOneOf(model.reward_type, {RewardType::Currency, RewardType::Character, RewardType::Pack}) ||
                      model.amount > 1 || model.always_show_amount;
  parts.amount_layout->SetActive(counts && !model.always_hide_amount);
}

}  // namespace

void RewardParts::Describe(Fields<RewardParts>& fields) {
  using Parts = RewardParts;
  fields("rewardImage", &Parts::reward_image)("framedImage", &Parts::framed_image);
  fields("rewardText", &Parts::reward_text)("cardViewer", &Parts::card_viewer);
  fields("rewardCurrencyImage", &Parts::reward_currency_image);
  fields("currencyIdToIconMapping", &Parts::currency_id_to_icon_mapping);
  fields("rewardKindImage", &Parts::reward_kind_image)("kindToIconMapping", &Parts::kind_to_icon_mapping);
  fields("amountLayout", &Parts::amount_layout)("titleText", &Parts::title_text)("amountText", &Parts::amount_text);
  fields("customisationBG", &Parts::customisation_bg)("rewardSwatchPanel", &Parts::reward_swatch_panel);
  fields("rewardSwatchImage", &Parts::reward_swatch_image);
  fields("newBanner", &Parts::new_banner)("claimedIcon", &Parts::claimed_icon);
  fields("defaultFadedMultiplier", &Parts::default_faded_multiplier);
  fields("claimedFadedMultiplier", &Parts::claimed_faded_multiplier);
}

// Only the parts that are given assets need this. The currency and kind icons are sprites from the
// mappings, and are not unloaded here.
void RewardParts::UnloadResources() const {
  reward_image->UnloadResources();
  framed_image->UnloadResources();
  card_viewer->UnloadResources();
  reward_swatch_image->UnloadResources();
}

void RewardHelper::RewardLayout(const RewardModel& model, const RewardParts& parts, const SceneObject& root) {
  ShowPictures(model, parts);
  ShowIcons(model, parts);
  ShowTexts(model, parts);
  // Asks for the cosmetic type itself rather than for a picture, since a cosmetic without a
  // picture in the middle should have its background too.
  const auto cosmetic = ICustomisationService::GetCustomisationTypeFromRewardType(model.reward_type);
  parts.customisation_bg->SetActive(cosmetic.has_value());
  parts.new_banner->SetActive(model.is_new_card);
  parts.claimed_icon->SetActive(model.claimed);
  // Reaches each faded image below the root, so the root must be the tile itself: an object
  // further up would fade its neighbours as well. The multiplier is set in both cases, or a tile
  // used again would keep the claimed look.
  for (FadedImage* const image : root.FindAllBelow<FadedImage>()) {
    image->SetMultiplier(model.claimed ? parts.claimed_faded_multiplier : parts.default_faded_multiplier);
  }
}

}  // namespace OrvikGames::Tamsic
