#pragma once

#include <string_view>

#include "engine/geometry/vectors.h"
#include "engine/records/record.h"
#include "engine/scene/component.h"
#include "game/cards/character_model.h"
#include "ui/dialogs/i_back_button_service.h"

namespace OrvikGames::Tamsic {

class Button;
class ICardViewerService;
class IConfigService;
class IDeckService;
class IGameLogger;
class Input;
class TooltipController;

// What the player can do with a card of the deck that he edits: content/cards/cardMenu.xml. It goes when he has chosen,
// taps elsewhere or scrolls, and belongs to the back key until then.
class CollectionItemContextMenuViewModel final : public Component, public IBackButtonHandler {
 public:
  static void Describe(Fields<CollectionItemContextMenuViewModel>& fields);

  // Beside the place of the card. It stays hidden if there is nothing to choose.
  void Show(SceneObject& place, Shared<const CollectionItemContextMenuModel> model);
  const SceneObject* Place() const { return place_.Get(); }

  HandleBackButtonResult HandleBackButtonPressed() override;

 private:
  struct Configuration {
    using ComparedByValue = void;

    bool disable_deck_item_removal = false;

    static void Describe(Fields<Configuration>& fields);
  };
  using Action = void (CollectionItemContextMenuViewModel::*)(const Shared<CharacterModel>& card);

  void OnInitialise() override;
  void OnStart() override;
  void OnEnable() override;
  void OnUpdate() override;
  void OnDisable() override;

  void Connect(const Ref<Button>& button, std::string_view name, Action act);
  void Select(const Shared<CharacterModel>& card);
  void ShowCard(const Shared<CharacterModel>& card);
  void Remove(const Shared<CharacterModel>& card);

  Rect AreaOfPlace() const;
  bool HasPlaceGone() const;
  bool IsPressedBeside() const;

  Need<IBackButtonService> back_button_service_{this};
  Need<ICardViewerService> card_viewer_{this};
  Need<IConfigService> config_{this};
  Need<IDeckService> decks_{this};
  Need<IGameLogger> logger_{this};
  Need<const Input> input_{this};

  Ref<Button> select_button_, upgrade_button_, info_button_, remove_button_;
  Ref<TooltipController> bubble_;
  Configuration configuration_;
  Ref<SceneObject> place_;
  // Of the place, in pixels, when the menu opened.
  Rect area_;
  Shared<const CollectionItemContextMenuModel> model_;
};

}  // namespace OrvikGames::Tamsic
