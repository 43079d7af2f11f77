/*
 * Declares the view that draws the picture part of a store preview. It is driven by its model: a
 * change arrives in OnModelChanged, and the helpers work on the scene parts referenced by the
 * fields. Apart from OnModelChanged the instance methods are const, so they cannot reassign those
 * fields.
 */
#pragma once

#include <string>
#include <vector>

#include "foundation/views/view_model.h"
#include "frontend/store/shop/shop_models.h"

namespace OrvikGames::Tamsic {

// Forward declarations are enough here because the fields hold these types only through Ref and
// Shared; code that calls into them needs their headers.
class CardViewerHelper;
class DownloadedSprite;
class Image;
class LocalisedText;
class ParticleSystem;
class ProgressBar;
struct IdToRarityVisualMapping;

// What is on offer, as large as it can be: a card, or a pack with something beside it.
class StoreItemPictureViewModel final : public ViewModelOf<StoreItemPreviewModel> {
 public:
  enum class LayoutType { Pack, GuaranteedItems, CurrencyRange, SingleCard };

  static void Describe(Fields<StoreItemPictureViewModel>& fields);

 private:
  // StoreItemPreviewViewModel passes its own model on through SetModel, so the picture and the
  // surrounding dialog read the same one.
  void OnModelChanged() override;

  LayoutType ChooseLayout() const;
  // The layout comes in as an argument because no field remembers the last choice.
  void ShowPack(LayoutType layout) const;
  // Whether some of the currency is in it.
  bool UpdateCurrencyRange(const std::string& currency_key, const Ref<LocalisedText>& range_label) const;
  void ShowCard() const;
  void ShowRarity() const;
  void ShowSurroundings() const;

  Ref<DownloadedSprite> background_;
  Ref<Image> background_overlay_;
  Ref<SceneObject> badge_layout_, new_banner_;
  Ref<LocalisedText> badge_text_;

  Ref<SceneObject> pack_layout_, pack_highlight_;
  Ref<DownloadedSprite> pack_image_;
  std::vector<Ref<SceneObject>> pack_vfx_;
  Ref<SceneObject> guaranteed_item_layout_;
  Ref<CardViewerHelper> guaranteed_item_image_;
  Ref<LocalisedText> guaranteed_item_amount_;
  Ref<SceneObject> currency_range_layout_, gems_range_container_, coins_range_container_;
  Ref<LocalisedText> gems_range_text_, coins_range_text_;

  Ref<SceneObject> single_card_layout_, upgrade_bar_panel_;
  Ref<CardViewerHelper> single_card_item_image_;
  Ref<LocalisedText> single_card_item_amount_, single_card_upgrade_text_;
  Ref<ProgressBar> single_card_upgrade_bar_;
  Ref<Image> card_glow_image_, card_highlight_image_;
  Ref<ParticleSystem> rarity_particle_system_, nebula_particle_system_, environment_particle_system_;
  Shared<const IdToRarityVisualMapping> rarity_visual_mapping_;
};

}  // namespace OrvikGames::Tamsic
