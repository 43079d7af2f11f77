/*
 * Views for the summary on the page of battles and for the two screens on which a cage and then a
 * battle is chosen. Each takes its data from one model and holds no selection of its own: a click
 * goes to the model's delegates, and the result comes back as a new model. CageParts is a plain
 * base beside ViewModelOf, which gives both screens the same title, icon, popup button and reward.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "frontend/training/i_training_cages_service.h"

#include "training_models.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class Image;
class LocalisedText;
class MappedSpriteImage;
class ProgressBar;
class RewardViewModel;
class Sprite;

// The cages on the page of battles.
class TrainingSummaryViewModel final : public ViewModelOf<TrainingSummaryModel> {
 public:
  static void Describe(Fields<TrainingSummaryViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> factions_completed_text_;
};

// What the screens of a cage and of its battles have in common. They inherit it.
struct CageParts {
  Ref<LocalisedText> faction_title;
  Ref<MappedSpriteImage> faction_icon;
  Ref<Button> faction_popup_button;
  Ref<RewardViewModel> reward_icon;

  static void Describe(Fields<CageParts>& fields);

  void ShowFaction(const std::string& title, Faction faction) const;
  // Replaces the reward shown before. An empty optional hides the icon, and the stream inside is
  // followed until the next call.
  void ShowReward(const std::optional<Observable<Shared<RewardModel>>>& reward);

 private:
  // Holds the binding of reward_icon to the present reward. There is one slot, so at most one
  // reward feeds the icon.
  SubscriptionSlot reward_model_;
};

// The content of "FactionSelectionScreen".
class FactionSelectionViewModel final : public ViewModelOf<FactionSelectionModel>, public CageParts {
 public:
  static void Describe(Fields<FactionSelectionViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> faction_description_, progress_text_;
  Ref<DownloadedSprite> faction_background_;
  Ref<ProgressBar> progress_bar_;
  Ref<Button> next_faction_button_, previous_faction_button_, faction_select_button_;
};

// A battle among those of its cage.
class BattlePipViewModel final : public ViewModelOf<BattlePipModel> {
 public:
  // Adds nothing to the base: unlike a piece of advice, a pip has no resources to unload when it
  // is given back.
  class Pool final : public CustomComponentMemoryPool<BattlePipViewModel> {};

  static void Describe(Fields<BattlePipViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<SceneObject> selected_, complete_, not_available_, available_, call_to_action_;
  Ref<Button> pip_button_;
};

// The content of "BattleSelectionScreen".
class BattleSelectionViewModel final : public ViewModelOf<BattleSelectionModel>, public CageParts {
 public:
  static void Describe(Fields<BattleSelectionViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  // The part of OnModelChanged that depends on the prize: reward, texts, button and XP icon.
  void ShowPrize();

  Need<BattlePipViewModel::Pool> battle_pip_pool_{this};

  Ref<LocalisedText> battle_title_, battle_description_, reward_text_, xp_text_, suggested_rank_;
  Ref<DownloadedSprite> battle_background_;
  Ref<Button> previous_battle_button_, next_battle_button_, battle_popup_button_, war_button_, reward_button_;
  Ref<SceneObject> battle_pip_layout_;
  // The pips now in battle_pip_layout_, taken from battle_pip_pool_.
  PooledRows<BattlePipViewModel::Pool> battle_pips_;
  Ref<Image> xp_icon_;
  // Used as a pair: while either is missing, the XP icon is left as it is.
  Shared<const Sprite> claimable_xp_sprite_, claimed_xp_sprite_;
};

}  // namespace OrvikGames::Tamsic
