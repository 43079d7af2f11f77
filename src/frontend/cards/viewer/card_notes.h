#pragma once

#include <string>

#include "engine/scene/component_type.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class LocalisedText;
struct IdToColourMapping;

// What stands beside a card that is shown from near: its level, its rarity, and the icons of its traits to press.
struct CardNotes {
  Ref<LocalisedText> level_text, rarity_text;
  Shared<const IdToColourMapping> rarity_background_colour_mapping;
  Ref<Button> special_rule_button, trait_button, secondary_trait_button;
  Ref<DownloadedSprite> special_rule_icon_image, trait_icon_image, secondary_trait_icon_image;

  static void Describe(Fields<CardNotes>& fields);

  // The level counts from 0.
  void ShowLevel(int level, Rarity rarity) const;
  // By their assets; an empty one has no icon.
  void ShowTraits(const std::string& special_rule, const std::string& trait, const std::string& secondary_trait) const;
};

}  // namespace OrvikGames::Tamsic
