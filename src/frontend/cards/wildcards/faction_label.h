#pragma once

#include "engine/scene/component.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class Image;
class LocalisedText;
template <class T>
class Fields;
struct IdToIconMapping;
struct IdToTextMapping;

// Where a view names a faction, with its sign. Hidden for none.
struct FactionLabel {
  static void Describe(Fields<FactionLabel>& fields);

  void ShowFaction(Faction faction) const;

  Ref<SceneObject> faction_panel;
  Ref<LocalisedText> faction_title;
  Ref<Image> faction_icon;
  Shared<const IdToIconMapping> faction_to_icon_mapping;
  Shared<const IdToTextMapping> faction_to_text_mapping;
};

}  // namespace OrvikGames::Tamsic
