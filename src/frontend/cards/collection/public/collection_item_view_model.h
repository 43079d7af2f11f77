#pragma once

#include <string>
#include <vector>

#include "engine/geometry/colour.h"
#include "engine/lifetime/delegate.h"
#include "engine/records/record.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/types/enums.h"

namespace OrvikGames::Tamsic {

class Button;
class CharacterModel;
class DownloadedSprite;
class EventTrigger;
class GameStateRepository;
class ICardViewerService;
class ICollectionItemContextMenuService;
class IConfigService;
class ITooltipService;
class IWildcardService;
class Image;
class LocalisedText;
class ProgressBar;
class TextTables;
struct IdToColourMapping;
struct IdToIconMapping;

// The tile of a card, or of a place for one in a deck: content/cards/tile.xml. Its role decides what it tells, and what
// a tap on it does. Lists make theirs from a pool; see CollectionItemListViewModel.
class CollectionItemViewModel final : public Component {
 public:
  class Pool;

  static void Describe(Fields<CollectionItemViewModel>& fields);

  // Without a card, it is an empty place. A card with one of the keywords is marked as boosted. The wildcard is what a
  // tap spends on the card, in the role WildcardChooseCard.
  void Show(Shared<CharacterModel> card, CollectionItemRole role, const std::vector<std::string>& boosted_keywords = {},
            const std::string& wildcard_id = {});
  // Marks a card that keeps its deck from fighting, until something else is shown.
  void MarkUnfit();
  // What a tap on an empty place does, until something else is shown.
  void OfferToFill(Delegate<> on_clicked);
  // A place that opens at this rank, which counts from 0; with 0, it says nothing of that.
  void ShowLockedSlot(int unlock_rank);

  const Shared<CharacterModel>& Card() const { return card_; }

  // Until it is shown anew. Also closes its menu.
  void UnloadCardImage();

 private:
  // What the tutorial wants the player to find.
  struct Configuration {
    using ComparedByValue = void;

    bool highlights_deck_options = false, highlights_upgradeable = false;

    static void Describe(Fields<Configuration>& fields);
  };

  void OnStart() override;
  void OnDestroy() override { UnloadCardImage(); }

  void SetCard(Shared<CharacterModel> card, CollectionItemRole role);
  void ShowPanels(bool is_locked_slot, bool is_boosted);
  void Draw();
  void DrawPicture();
  void DrawLevel();
  void DrawForDeck();
  void DrawProgress();
  void UpdateRankLock();
  void UpdateHighlight();

  bool IsNamed() const;
  // Whether the player can use the card for what the list is about.
  bool IsUnlocked() const;
  bool CanBeTapped() const;
  void OnTapped();
  void ShowMenu();

  Need<ICardViewerService> card_viewer_{this};
  Need<ICollectionItemContextMenuService> context_menu_{this};
  Need<IConfigService> config_{this};
  Need<ITooltipService> tooltips_{this};
  Need<IWildcardService> wildcards_{this};
  Need<const GameStateRepository> game_state_repository_{this};
  Need<TextTables> texts_{this};

  Ref<SceneObject> card_panel_, empty_slot_panel_, locked_slot_panel_, slot_unlock_rank_label_panel_;
  Ref<LocalisedText> slot_unlock_rank_label_;
  Ref<EventTrigger> slot_unlock_trigger_;
  Ref<Button> item_button_;

  Ref<DownloadedSprite> card_image_;
  Ref<LocalisedText> name_text_;
  Ref<Image> edge_;
  Shared<const IdToColourMapping> rarity_colours_;
  Ref<SceneObject> title_panel_;
  Ref<LocalisedText> title_text_;  // the level
  Ref<Image> level_background_;
  Shared<const IdToIconMapping> level_background_icon_mapping_;
  Ref<SceneObject> upgrade_progress_panel_, upgradeable_panel_;
  Ref<LocalisedText> upgrade_text_;
  Ref<ProgressBar> upgrade_progress_slider_;

  Ref<SceneObject> points_panel_, ready_panel_, ready_buff_sign_, ready_nerf_sign_;
  Ref<LocalisedText> points_text_;
  Ref<Image> ready_icon_;
  Shared<const IdToIconMapping> ready_icon_mapping_;

  Ref<SceneObject> new_panel_, boosted_highlight_, boosted_sign_, overriden_lock_, defeated_overlay_;
  Ref<SceneObject> unfit_sign_;
  Ref<SceneObject> locked_overlay_, unlock_rank_panel_, highlight_;
  Ref<LocalisedText> unlock_rank_label_;
  Colour locked_card_tint_, defeated_tint_;

  Shared<CharacterModel> card_;
  CollectionItemRole role_ = CollectionItemRole::Collection;
  std::string wildcard_id_;
  Delegate<> on_empty_slot_clicked_;
  // Of the card whose picture it has asked for.
  std::string pictured_id_;
  int slot_unlock_rank_ = 0, player_rank_ = 0;
  Configuration configuration_;
};

class CollectionItemViewModel::Pool final : public CustomComponentMemoryPool<CollectionItemViewModel> {
  void OnDespawned(CollectionItemViewModel& tile) override { tile.UnloadCardImage(); }
};

}  // namespace OrvikGames::Tamsic
