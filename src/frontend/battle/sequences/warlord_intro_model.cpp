/*
 * Gathers from a warlord's record what the dialog shows, in one language, with either the intro or
 * the outro as his speech.
 */
#include "warlord_intro_model.h"

#include "api/records/card_data.h"

namespace OrvikGames::Tamsic {
namespace {

// An empty text is replaced by a key: without a strength text, the trait "BRAVE" gives
// "BRAVE_STRENGTH".
std::string OrKey(const std::string& text, const std::string& key) {
  return text.empty() ? key : text;
}

}  // namespace

WarlordIntroModel::WarlordIntroModel(const Character& warlord, bool show_intro, std::string_view language)
    : intro(show_intro),
      asset_id(warlord.id),
      name(warlord.Name(language)),
      faction(warlord.faction),
      intro_text(show_intro ? warlord.WarlordIntro(language) : warlord.WarlordOutro(language)),
      strength_text(OrKey(warlord.WarlordStrength(language), warlord.warlord_trait + "_STRENGTH")),
      weakness_text(OrKey(warlord.WarlordWeakness(language), warlord.warlord_trait + "_WEAKNESS")) {}

}  // namespace OrvikGames::Tamsic
