/*
 * Shows a bubble beside a card with the buttons that its model allows, and passes the player's
 * choice on to the deck or card viewer service. Show has to set model_, place_ and area_ before
 * the object becomes active, because the buttons and OnUpdate rely on them. Every way of closing
 * comes down to making the object inactive, and OnDisable then gives up the back button.
 */
#include "collection_item_context_menu_view_model.h"

#include <utility>

#include "engine/controls/button.h"
#include "engine/input/input.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "foundation/config/i_config_service.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "frontend/contracts/i_deck_service.h"
#include "ui/tooltips/tooltip_controller.h"

namespace OrvikGames::Tamsic {
namespace {

// The deck that is being edited, at the tab that is open.
constexpr const char* current_deck = "";
constexpr int current_tab = -1;

}  // namespace

void CollectionItemContextMenuViewModel::Describe(Fields<CollectionItemContextMenuViewModel>& fields) {
  using Self = CollectionItemContextMenuViewModel;
  fields("upgradeButton", &Self::upgrade_button_)("infoButton", &Self::info_button_);
  fields("selectButton", &Self::select_button_)("removeButton", &Self::remove_button_)("bubble", &Self::bubble_);
}

void CollectionItemContextMenuViewModel::Configuration::Describe(Fields<Configuration>& fields) {
  fields("disableDeckItemRemoval", &Configuration::disable_deck_item_removal);
}

void CollectionItemContextMenuViewModel::OnInitialise() {
  config_->Keep("/frontend", configuration_).AddTo(Lifetime());
}

void CollectionItemContextMenuViewModel::OnStart() {
  using Self = CollectionItemContextMenuViewModel;
  Connect(select_button_, "selectButton", &Self::Select);
  // Both buttons open the same screen; they differ only in the name that is logged and in when the
  // model shows them.
  Connect(upgrade_button_, "upgradeButton", &Self::ShowCard);
  Connect(info_button_, "infoButton", &Self::ShowCard);
  Connect(remove_button_, "removeButton", &Self::Remove);
}

void CollectionItemContextMenuViewModel::Show(SceneObject& place, Shared<const CollectionItemContextMenuModel> model) {
  Object().SetActive(false);  // so that it appears anew
  // The configuration can forbid removal whatever the model says.
  const bool can_remove = model->remove_button_enabled && !configuration_.disable_deck_item_removal;
  select_button_->Object().SetActive(model->select_button_enabled);
  // The button stays visible but cannot be pressed while the open tab is full. A warlord needs no
  // room there, as Select sets it for the deck and not at a tab.
  select_button_->SetInteractable(model->select_button_enabled &&
                                  (model->character->IsWarlord() || decks_->HasRoom(current_deck, current_tab)));
  upgrade_button_->Object().SetActive(model->upgrade_button_enabled);
  info_button_->Object().SetActive(model->info_button_enabled);
  remove_button_->Object().SetActive(can_remove);
  // The parameter is empty after this, so the steps below read model_.
  model_ = std::move(model);
  place_ = place;
  // Remembered as it is now, so that HasPlaceGone can tell later how far the card has moved.
  area_ = AreaOfPlace();
  bubble_->SetPosition(area_, TooltipPositioningType::Auto);
  // Without a single button to offer, the menu stays hidden.
  Object().SetActive(model_->select_button_enabled || model_->upgrade_button_enabled || model_->info_button_enabled ||
                     can_remove);
}

// --- What the player chooses

// The menu makes way first, since what follows may redraw the whole screen.
void CollectionItemContextMenuViewModel::Connect(const Ref<Button>& button, std::string_view name, Action act) {
  const auto choose = [this, name, act] {
    // Held by its own pointer, because the action may lead to Show being called for another card,
    // which replaces model_.
    const Shared<CharacterModel> card = model_->character;
    logger_->Info(name);
    Object().SetActive(false);
    (this->*act)(card);
  };
  button->Clicked().Subscribe(choose).AddTo(Lifetime());
}

void CollectionItemContextMenuViewModel::Select(const Shared<CharacterModel>& card) {
  if (card->IsWarlord()) return decks_->SetWarlord(card->id, current_deck, /*silent=*/false);
  decks_->AddBodyguard(card->id, current_deck, current_tab);
}

void CollectionItemContextMenuViewModel::ShowCard(const Shared<CharacterModel>& card) {
  card_viewer_->ShowUpgradeScreen(card, /*preview=*/false);
}

void CollectionItemContextMenuViewModel::Remove(const Shared<CharacterModel>& card) {
  if (card->IsWarlord()) return decks_->SetWarlord("", current_deck, /*silent=*/false);
  decks_->DeleteBodyguard(card->id, current_deck, current_tab);
}

// --- How long it stays

void CollectionItemContextMenuViewModel::OnEnable() {
  // Registered only while the menu is shown, so that a hidden one does not take the back button
  // from others.
  back_button_service_->AddBackButtonHandler(*this);
}

void CollectionItemContextMenuViewModel::OnUpdate() {
  // Looked at on each update, since a card can scroll away or vanish without telling the menu.
  if (HasPlaceGone() || IsPressedBeside()) Object().SetActive(false);
}

void CollectionItemContextMenuViewModel::OnDisable() {
  back_button_service_->RemoveBackButtonHandler(*this);
}

HandleBackButtonResult CollectionItemContextMenuViewModel::HandleBackButtonPressed() {
  Object().SetActive(false);
  // Tells the service that closing the menu has used up this press.
  return HandleBackButtonResult::Handled;
}

Rect CollectionItemContextMenuViewModel::AreaOfPlace() const {
  const Canvas& canvas = *place_->FindAbove<Canvas>();
  // Corners 0 and 2 lie opposite each other and so span the whole card. A corner that has no point
  // on the screen counts as the origin.
  const auto corners = place_->WorldCorners();
  return Rect::Between(canvas.WorldToScreen(corners[0]).value_or(Vec2()),
                       canvas.WorldToScreen(corners[2]).value_or(Vec2()));
}

bool CollectionItemContextMenuViewModel::HasPlaceGone() const {
  if (!place_ || !place_->IsActiveInHierarchy()) return true;
  // A small shift is allowed, up to a tenth of the card's width: at 200 wide, the menu closes once
  // the card has moved by more than 20 in any direction.
  return (AreaOfPlace().min - area_.min).Length() > area_.size.x / 10;
}

// A press on the card itself may become the tap that closes the menu.
bool CollectionItemContextMenuViewModel::IsPressedBeside() const {
  // Only the moment of pressing counts, not a pointer that is held down.
  if (!input_->PointerWentDown()) return false;
  const SceneObject* const pressed = input_->HitAt(input_->PointerPosition().value_or(Vec2()));
  // A press that hits nothing is beside the menu as well. If one on the card closed the menu here,
  // the tap that follows would find it hidden in ShowMenu and open it again.
  return !pressed || !(pressed->IsWithin(Object()) || pressed->IsWithin(*place_));
}

}  // namespace OrvikGames::Tamsic
