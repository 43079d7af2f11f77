/*
 * Fills a panel with the icon and the text that two mappings give for a faction's name, and hides
 * the panel for the invalid faction.
 */
#include "faction_label.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "ui/mappings/id_mappings.h"

namespace OrvikGames::Tamsic {

void FactionLabel::Describe(Fields<FactionLabel>& fields) {
  using Label = FactionLabel;
  fields("factionPanel", &Label::faction_panel)("factionTitle", &Label::faction_title);
  fields("factionIcon", &Label::faction_icon)("factionToIconMapping", &Label::faction_to_icon_mapping);
  fields("factionToTextMapping", &Label::faction_to_text_mapping);
}

void FactionLabel::ShowFaction(Faction faction) const {
  const std::string name = NameOf(faction);
  faction_panel->SetActive(faction != Faction::Invalid);
  // Each mapping is optional by itself: without one, its part of the label keeps what it showed
  // before, while the other is still updated.
  if (faction_to_icon_mapping) faction_icon->SetSprite(faction_to_icon_mapping->GetIconForObjectiveId(name));
  if (faction_to_text_mapping) faction_title->SetUnlocalisedText(faction_to_text_mapping->GetTextForFactionId(name));
}

}  // namespace OrvikGames::Tamsic
