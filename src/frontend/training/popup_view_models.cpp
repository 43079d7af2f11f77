/*
 * Fills the two reading dialogs from their models. The briefing hands its list of advice to pooled
 * rows, and each row then gets a model of its own and shows it as a text, a trait or a card. As
 * rows are used again, each change of model sets all three views, and a row that goes back to the
 * pool unloads what its viewers hold.
 */
#include "popup_view_models.h"

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "foundation/texts/localised_text.h"
#include "frontend/rewards/card_viewer_helper.h"
#include "frontend/rewards/trait_views.h"
#include "ui/controls/mapped_sprite_image.h"

namespace OrvikGames::Tamsic {

void AboutThisFactionViewModel::Describe(Fields<AboutThisFactionViewModel>& fields) {
  fields("factionDescription", &AboutThisFactionViewModel::faction_description_);
  fields("factionIcon", &AboutThisFactionViewModel::faction_icon_);
}

void AboutThisFactionViewModel::OnModelChanged() {
  faction_description_->SetUnlocalisedText(Model()->faction_description);
  faction_icon_->SetSprite(NameOf(Model()->faction));
}

void BattleBriefingWidgetViewModel::Describe(Fields<BattleBriefingWidgetViewModel>& fields) {
  using Self = BattleBriefingWidgetViewModel;
  fields("textView", &Self::text_view_)("traitView", &Self::trait_view_)("cardView", &Self::card_view_);
  fields("text", &Self::text_)("traitViewer", &Self::trait_viewer_)("cardViewer", &Self::card_viewer_);
}

// One view is switched on and the other two off, since a pooled widget may have shown another kind
// before. The value is read according to the type: as the text itself, or as the id of a trait or
// a card.
void BattleBriefingWidgetViewModel::OnModelChanged() {
  using enum BattleBriefingWidgetModel::DescriptionType;
  const auto& [type, value] = *Model();
  text_view_->SetActive(type == text);
  trait_view_->SetActive(type == traitIcon);
  card_view_->SetActive(type == card);
  if (type == text) text_->SetUnlocalisedText(value);
  if (type == traitIcon && trait_view_) ShowTrait(value);
  if (type == card) card_viewer_->SetCharacter(value);
}

// Its icon, its name and what it does.
void BattleBriefingWidgetViewModel::ShowTrait(const std::string& trait_id) const {
  // Hidden views are included, as they would otherwise keep the trait of an earlier use and show
  // it when they are switched on.
  for (TraitView* const view : trait_view_->FindAllBelow<TraitView>(Hidden::Include)) view->SetTrait(trait_id);
}

// Both viewers are unloaded, whichever kind was shown, so the pool need not ask for the type.
void BattleBriefingWidgetViewModel::Release() const {
  trait_viewer_->UnloadResources();
  card_viewer_->UnloadResources();
}

void BattleBriefingViewModel::Describe(Fields<BattleBriefingViewModel>& fields) {
  fields("battleBriefingWidgetContainer", &BattleBriefingViewModel::battle_briefing_widget_container_);
}

void BattleBriefingViewModel::OnModelChanged() {
  if (!battle_briefing_widget_container_) return;
  widgets_.Show(*battle_briefing_widget_pool_, *battle_briefing_widget_container_, Model()->battle_briefing_widgets);
}

}  // namespace OrvikGames::Tamsic
