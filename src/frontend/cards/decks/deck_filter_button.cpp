/*
 * Carries the choice of filter in a circle between the buttons and the edit service. A press only
 * passes the button's own filter on and does not mark the button. The mark comes back when the
 * view model's Show is called with the current filter and hands it to the buttons below it.
 */
#include "deck_filter_button.h"

#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "ui/controls/mapped_sprite_image.h"

namespace OrvikGames::Tamsic {

void Describe(EnumNames<DeckFilter>& names) {
  names(DeckFilter::FactionOnly, "FactionOnly")(DeckFilter::IncludeAllies, "IncludeAllies");
}

void DeckFilterButton::Describe(Fields<DeckFilterButton>& fields) {
  fields("deckFilter", &DeckFilterButton::deck_filter_);
  fields("selectedBackground", &DeckFilterButton::selected_background_);
}

void DeckFilterButton::OnStart() {
  const auto choose = [this] { deck_edit_service_->SetFilter(deck_filter_); };
  Ref(Object().GetComponent<Button>())->Clicked().Subscribe(choose).AddTo(Lifetime());
}

void DeckFilterButton::ShowFilter(DeckFilter current) {
  selected_background_->SetActive(current == deck_filter_);
}

void DeckFilterViewModel::Describe(Fields<DeckFilterViewModel>& fields) {
  fields("factionLogoImage", &DeckFilterViewModel::faction_logo_image_);
}

void DeckFilterViewModel::Show(DeckFilter current, Faction faction) {
  faction_logo_image_->Object().SetActive(faction != Faction::Invalid);
  faction_logo_image_->SetSprite(std::string(NameOf(faction)));
  // Includes hidden buttons, so that one that appears later already has the right background.
  for (DeckFilterButton* const button : Object().FindAllBelow<DeckFilterButton>(Hidden::Include)) {
    button->ShowFilter(current);
  }
}

}  // namespace OrvikGames::Tamsic
