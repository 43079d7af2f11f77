#pragma once

#include <string>
#include <string_view>

namespace OrvikGames::Tamsic {

struct Character;

// What the enemy's warlord has to say, in the language of this code.
struct WarlordIntroModel {
  WarlordIntroModel() = default;
  WarlordIntroModel(const Character& warlord, bool show_intro, std::string_view language);

  // Before the battle; otherwise after it.
  bool intro = true;
  std::string asset_id, name, faction, intro_text;
  // Each is a text, or the key of one.
  std::string strength_text, weakness_text;
};

}  // namespace OrvikGames::Tamsic
