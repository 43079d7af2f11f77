#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/data_asset.h"
#include "foundation/types/rows.h"

namespace OrvikGames::Tamsic {

// <IdToTextMapping><factionIdToText id="Battle" text="LOADING_BATTLE"/></IdToTextMapping>
struct IdToTextMapping final : DataAsset<IdToTextMapping> {
  struct IdToText {
    std::string id, text;

    static void Describe(Fields<IdToText>& fields) { fields("id", &IdToText::id)("text", &IdToText::text); }
  };

  std::vector<IdToText> faction_id_to_text;

  static void Describe(Fields<IdToTextMapping>& fields) {
    fields("factionIdToText", &IdToTextMapping::faction_id_to_text);
  }

  // Of the first row with exactly this id; empty if there is none.
  std::string GetTextForFactionId(std::string_view id) const {
    return DataFor(faction_id_to_text, id, &IdToText::text, {});
  }
};

}  // namespace OrvikGames::Tamsic
