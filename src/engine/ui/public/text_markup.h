#pragma once

#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/shaped_text.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

// The pictures that can stand between the letters of a text. Those of a set are counted from 0.
//
//   <TextPictures>
//     <picture name="currencyIcon_coins" sprite="art/coins"/>
//     <picture set="statIcons" name="ranged" sprite="art/ranged" takesTextColour="true"/>
//   </TextPictures>
struct TextPictures final : DataAsset<TextPictures> {
  struct Picture {
    std::string set, name;
    Shared<const Sprite> sprite;
    bool takes_text_colour = false;

    static void Describe(Fields<Picture>& fields);
  };

  std::vector<Picture> picture;

  static void Describe(Fields<TextPictures>& fields) { fields("picture", &TextPictures::picture); }
};

// What is written between angle brackets:
//
//   <color=#F0BE55>gold</color>        or with eight digits, where the last two fade it
//   <sprite name="currencyIcon_coins">
//   <sprite="statIcons" index=2>       of one set; also with a name
//
// Anything else, such as a picture that nobody knows, is a part of the text.
StyledText ReadMarkup(std::string_view text, const TextPictures* pictures);
// For what is put into a text with markup, and must be shown as it stands there.
std::string WithoutMarkup(std::string_view text);

}  // namespace OrvikGames::Tamsic
