/*
 * Keeps one faction's button up to date with TrainingSelection. OnStart sets up three
 * subscriptions: the selected faction switches the highlight, a click selects this button's
 * faction, and the cage standings drive Show. A click does not touch the highlight itself; that
 * follows when the selection tells of the new faction.
 */
#include "faction_selection_button.h"

#include "engine/controls/button.h"
#include "engine/draw/texture.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/image.h"
#include "foundation/texts/localised_text.h"

#include "training_selection.h"

namespace OrvikGames::Tamsic {

void FactionSelectionButton::Describe(Fields<FactionSelectionButton>& fields) {
  using Self = FactionSelectionButton;
  fields("button", &Self::button_)("faction", &Self::faction_)("selectedEffect", &Self::selected_effect_);
  fields("icon", &Self::icon_)("inProgressSprite", &Self::in_progress_sprite_);
  fields("completedSprite", &Self::completed_sprite_)("callToAction", &Self::call_to_action_);
  fields("callToActionText", &Self::call_to_action_text_);
}

void FactionSelectionButton::OnStart() {
  const auto mark = [this](Faction selected) { selected_effect_->SetActive(selected == faction_); };
  selection_->GetSelectedFaction().Subscribe(mark).AddTo(Lifetime());
  const auto select = [this] {
    // A button whose faction is still the default Invalid ignores clicks.
    if (faction_ != Faction::Invalid) selection_->SelectFaction(faction_);
  };
  button_->Clicked().Subscribe(select).AddTo(Lifetime());
  const auto show = [this](const Shared<const CageStandings>& cages) { Show(cages->Of(faction_)); };
  selection_->GetCages().Subscribe(show).AddTo(Lifetime());
}

void FactionSelectionButton::Show(const Shared<const CageStanding>& cage) {
  Object().SetActive(cage != nullptr);
  // The subscriptions last as long as the component, so a hidden button appears again once
  // standings with its cage arrive.
  if (!cage) return;
  const int pending = cage->NumPendingPrizes();
  icon_->SetSprite(cage->IsCompleted() ? completed_sprite_ : in_progress_sprite_);
  // With 2 prizes waiting the badge is shown and reads 2; at 0 it is hidden.
  call_to_action_->SetActive(pending > 0);
  call_to_action_text_->SetUnlocalisedText(ToText(pending));
}

}  // namespace OrvikGames::Tamsic
