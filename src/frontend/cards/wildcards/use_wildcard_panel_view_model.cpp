/*
 * Lets the player pick which of two kinds of wildcards to spend on a card, and starts the
 * spending. A new model and a tap on a kind take the same path: the choice is settled against what
 * the player holds, fresh small models go to the panels, and the button and headings follow. A
 * small panel only draws its model and passes its click back through on_selected, so the choice
 * itself is kept in currently_selected_type_ alone.
 */
#include "use_wildcard_panel_view_model.h"

#include <algorithm>

#include "assets/downloaded_assets.h"
#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "foundation/texts/id_to_text_mapping.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/countup_text.h"

#include "wildcard_amounts.h"
#include "wildcard_id.h"

namespace OrvikGames::Tamsic {

void WildcardSelectPanelViewModel::Describe(Fields<WildcardSelectPanelViewModel>& fields) {
  using View = WildcardSelectPanelViewModel;
  fields("selectedPanel", &View::selected_panel_)("wildcardTypeText", &View::wildcard_type_text_);
  fields("wildcardAmountText", &View::wildcard_amount_text_)("wildcardIcon", &View::wildcard_icon_);
  fields("selectButton", &View::select_button_)("factionToTextMapping", &View::faction_to_text_mapping_);
}

void WildcardSelectPanelViewModel::OnStart() {
  Forward(select_button_->Clicked(), &WildcardSelectPanelModel::on_selected);
}

void WildcardSelectPanelViewModel::OnModelChanged() {
  const WildcardSelectPanelModel& kind = *Model();
  const Faction faction = WildcardId::FactionOf(kind.wildcard_type);
  if (faction == Faction::Invalid) {
    wildcard_type_text_->SetLocalisedText("WILDCARD_ANY_FACTION");
  } else if (faction_to_text_mapping_) {
    wildcard_type_text_->SetUnlocalisedText(faction_to_text_mapping_->GetTextForFactionId(NameOf(faction)));
  }
  wildcard_amount_text_->SetProgress(kind.current_amount, kind.max_amount);
  wildcard_icon_->SetAsset(kind.wildcard_type, AssetType::WildcardIcon);
  selected_panel_->SetActive(kind.is_selected);
  select_button_->SetInteractable(kind.is_selectable);
}

void UseWildcardPanelViewModel::Describe(Fields<UseWildcardPanelViewModel>& fields) {
  using View = UseWildcardPanelViewModel;
  fields("wildcardSelectPanels", &View::wildcard_select_panels_)("useButton", &View::use_button_);
  fields("wildcardSelectPanel", &View::wildcard_select_panel_);
  fields("alternateHeadingPanel", &View::alternate_heading_panel_);
}

void UseWildcardPanelViewModel::OnStart() {
  const auto use = [this] {
    // Choice and card are both read at the click, not when the view starts.
    wildcard_service_->ShowWildcardSpendSequence(currently_selected_type_, Model()->character,
                                                 /*is_from_upgrade_screen=*/true);
  };
  use_button_->Clicked().Subscribe(use).AddTo(Lifetime());
}

void UseWildcardPanelViewModel::OnModelChanged() {
  const CharacterModel& card = *Model()->character;
  // For an epic card of Vharn these are "EPIC" and "EPIC_VHARN". The order counts: if the choice
  // has to be made anew and both are held, the first wins.
  const std::string kinds[] = {WildcardId::Of(card.rarity), WildcardId::Of(card.rarity, card.faction)};
  // This has to come before the panels are filled, since ShowKind marks a panel by comparing its
  // id with the choice.
  KeepOrChoose(kinds);
  for (std::size_t i = 0; i < std::min(std::size(kinds), wildcard_select_panels_.size()); ++i) {
    ShowKind(*wildcard_select_panels_[i], kinds[i]);
  }
  const bool has_any = std::ranges::any_of(kinds, [this](const std::string& id) { return Has(id); });
  wildcard_select_panel_->SetActive(has_any);
  alternate_heading_panel_->SetActive(!has_any);
  // With neither kind held, the choice may still name one from an earlier card, so has_any is
  // asked too. If 7 copies are missing and 10 wildcards are held, the count is 7.
  use_button_->SetInteractable(has_any && WildcardsToSpend(card, Held(), currently_selected_type_) > 0);
}

const Wildcards& UseWildcardPanelViewModel::Held() const {
  // Static, because the method returns a reference that must outlive the call.
  static const Wildcards none;
  return Model()->profile_wildcards ? *Model()->profile_wildcards : none;
}

bool UseWildcardPanelViewModel::Has(const std::string& id) const {
  return BalanceOf(Held(), id).current_amount > 0;
}

void UseWildcardPanelViewModel::KeepOrChoose(std::span<const std::string> kinds) {
  if (std::ranges::count(kinds, currently_selected_type_) && Has(currently_selected_type_)) return;
  const auto held = std::ranges::find_if(kinds, [this](const std::string& id) { return Has(id); });
  if (held != kinds.end()) currently_selected_type_ = *held;
}

void UseWildcardPanelViewModel::ShowKind(WildcardSelectPanelViewModel& panel, const std::string& id) {
  const auto [current, max] = BalanceOf(Held(), id);
  // The id is copied, as the one passed in belongs to an array that is gone once OnModelChanged
  // returns.
  const auto select = [this, id] {
    currently_selected_type_ = id;
    OnModelChanged();
  };
  panel.SetModel(std::make_shared<WildcardSelectPanelModel>(
      WildcardSelectPanelModel{id, id == currently_selected_type_, current > 0, current, max, select}));
}

}  // namespace OrvikGames::Tamsic
