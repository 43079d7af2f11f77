#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

// The name of a place on a screen of the menu: what counts is which definition it is, so whoever leads there and the
// place itself name the same file.
struct ScrollTargetDefinition final : DataAsset<ScrollTargetDefinition> {
  float offset = 0;
  bool inverse = true;
  // Not a file, but a thing that a screen shows now and then, such as an offer: its id, or that of its asset.
  std::string thing;

  static void Describe(Fields<ScrollTargetDefinition>& fields);

  float ModifyPosition(float position) const { return offset + (inverse ? -position : position); }
};

// Leads from an id, such as that of a currency, to a place where a screen shows it:
//
//   <IdToScrollTargetMapping><idToScrollTarget id="GM" scrollTarget="tables/targets/gems"/></IdToScrollTargetMapping>
struct IdToScrollTargetMapping final : DataAsset<IdToScrollTargetMapping> {
  struct IdToScrollTarget {
    std::string id;
    Shared<const ScrollTargetDefinition> scroll_target;

    static void Describe(Fields<IdToScrollTarget>& fields);
  };

  std::vector<IdToScrollTarget> id_to_scroll_target;

  static void Describe(Fields<IdToScrollTargetMapping>& fields);

  Shared<const ScrollTargetDefinition> GetScrollTargetForId(std::string_view id) const;
  // One that is not listed is that of a thing.
  Shared<const ScrollTargetDefinition> GetOrAddScrollTargetForId(const std::string& id);
  void Clear() { id_to_scroll_target.clear(); }
};

}  // namespace OrvikGames::Tamsic
