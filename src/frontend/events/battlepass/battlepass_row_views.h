/*
 * Declares five views for the parts of a battle pass, each with a pool of its own type, so that
 * whoever lists them can reuse them. A tier is itself such a user: it needs the reward pool and
 * keeps one tile for each track. Rewards and tiers hold resources, and their pools release these
 * when a view is despawned; the other three pools add nothing.
 */
#pragma once

#include <vector>

#include "foundation/pools/memory_pool.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "frontend/events/battlepass/battlepass_models.h"
#include "frontend/rewards/reward_helper.h"

namespace OrvikGames::Tamsic {

// Links alone do not need the full types; the source file includes them where it calls them.
class Button;
class Image;
class LocalisedText;
class LocalisedTimestamp;
class ProgressBar;
struct IdToColourMapping;

// The parts of the battle pass; see BattlepassRowModel. Their templates are in content/events/battlepass/.

class BattlepassHeadingViewModel final : public ViewModelOf<BattlepassHeadingModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<BattlepassHeadingViewModel> {};

  static void Describe(Fields<BattlepassHeadingViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> free_text_, sold_text_;
};

class BattlepassLevelViewModel final : public ViewModelOf<BattlepassLevelModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<BattlepassLevelViewModel> {};

  static void Describe(Fields<BattlepassLevelViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> level_text_;
  Ref<SceneObject> unlock_panel_;
  Ref<LocalisedTimestamp> unlock_timer_;
};

// A reward of one track.
class BattlepassRewardViewModel final : public ViewModelOf<BattlepassRewardModel>, public RewardParts {
 public:
  class Pool final : public CustomComponentMemoryPool<BattlepassRewardViewModel> {
    // A tile waiting in the pool would otherwise hold on to what its last reward loaded.
    void OnDespawned(BattlepassRewardViewModel& tile) override { tile.UnloadResources(); }
  };

  static void Describe(Fields<BattlepassRewardViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowRarity() const;

  Ref<Button> claim_button_;
  Ref<SceneObject> claimed_bg_, claimable_bg_, unclaimable_bg_, lock_icon_;
  Ref<Image> rarity_glow_image_;
  // May be null; then the glow is not recoloured.
  Shared<const IdToColourMapping> rarity_colours_;
};

class BattlepassTierViewModel final : public ViewModelOf<BattlepassTierModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<BattlepassTierViewModel> {
    // UnloadResources is private to the tier, but a nested class may call it. It also clears the
    // reward tiles, which stay with the tier while it waits in the pool.
    void OnDespawned(BattlepassTierViewModel& tier) override { tier.UnloadResources(); }
  };

  static void Describe(Fields<BattlepassTierViewModel>& fields);

 private:
  void OnModelChanged() override;
  void UnloadResources();

  Ref<ProgressBar> progress_bar_;
  Ref<LocalisedText> tier_text_;
  Ref<SceneObject> reward_layout_;

  // Shared by all redraws of the tier, which take their tiles from here.
  Need<BattlepassRewardViewModel::Pool> reward_pool_{this};
  PooledRows<BattlepassRewardViewModel::Pool> rewards_;  // one for each track

  // Its models never change, so that the same one need not be drawn again.
  Shared<const BattlepassTierModel> drawn_;
  // One binding for each tile. Declared after `rewards_` and so destroyed before it, which ends
  // the bindings while the tiles are still there.
  Subscriptions bindings_;
};

class BattlepassTreasuryViewModel final : public ViewModelOf<BattlepassTreasuryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<BattlepassTreasuryViewModel> {};

  static void Describe(Fields<BattlepassTreasuryViewModel>& fields);

 private:
  void OnStart() override;
  // Redraws the whole treasury, as its few values are cheap to set again.
  void OnModelChanged() override;

  Ref<ProgressBar> progress_bar_;
  Ref<LocalisedText> claimed_text_, available_text_, description_, call_to_action_text_;
  Ref<Button> claim_button_;
  Ref<SceneObject> call_to_action_;
};

}  // namespace OrvikGames::Tamsic
