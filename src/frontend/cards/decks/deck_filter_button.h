#pragma once

#include "engine/scene/component_type.h"
#include "frontend/cards/decks/i_deck_edit_service.h"

namespace OrvikGames::Tamsic {

class MappedSpriteImage;

void Describe(EnumNames<DeckFilter>& names);

// Makes the button beside it choose which bodyguards the editor offers.
class DeckFilterButton final : public Component {
 public:
  static void Describe(Fields<DeckFilterButton>& fields);

  void ShowFilter(DeckFilter current);

 private:
  void OnStart() override;

  Need<IDeckEditService> deck_edit_service_{this};
  DeckFilter deck_filter_ = DeckFilter::FactionOnly;
  Ref<SceneObject> selected_background_;
};

// All of these buttons.
class DeckFilterViewModel final : public Component {
 public:
  static void Describe(Fields<DeckFilterViewModel>& fields);

  // The faction is that of the warlord.
  void Show(DeckFilter current, Faction faction);

 private:
  Ref<MappedSpriteImage> faction_logo_image_;
};

}  // namespace OrvikGames::Tamsic
