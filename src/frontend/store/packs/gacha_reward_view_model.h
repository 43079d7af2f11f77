#pragma once

#include <vector>

#include "engine/lifetime/delegate.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/rewards/reward_helper.h"

#include "gacha_rewards_model.h"

namespace OrvikGames::Tamsic {

class Animation;
class Button;
class CountupText;
class Graphic;
class IWildcardService;
class ProgressBar;
struct Clip;
struct IdToColourMapping;
struct IdToSceneObjectMapping;
struct IdToTextMapping;

// One card of a reveal: content/packs/reward.xml. It is dealt face down, with a light in the colour of what is beneath,
// and turns over when it is pressed. The rarer it is, the more becomes of that: "openLegendary" among the clips of its
// animation goes before the plain one, and the effects of a rarity are a template of their own.
class GachaRewardViewModel final : public ViewModelOf<GachaRewardModel>, public RewardParts {
 public:
  class Pool final : public CustomComponentMemoryPool<GachaRewardViewModel> {
    void OnDespawned(GachaRewardViewModel& card) override { card.UnloadAssets(); }
  };

  static void Describe(Fields<GachaRewardViewModel>& fields);
  static void Declare(ComponentRules& rules);

  // Whether it has no part in the page.
  bool IsHidden() const { return !Object().IsActive(); }
  bool IsOpen() const { return state_ == State::Open; }

  // Deals it; returns false for one that lies there already, or is hidden.
  bool Show();
  void Hide() const { Object().SetActive(false); }
  // Turns it over, in front of all others where their group sorts by depth; returns false for one that is open, or
  // hidden. If that is to go faster, no card makes more of it than another.
  bool Open(float playback_speed = 1);
  // Whether it has had its moment, and the next card can have its own.
  bool HasGivenWay() const;
  void UnloadAssets() const;

  // The player has opened it by hand.
  Delegate<>& OnOpenClicked() { return open_clicked_; }

  // These two are called by the clips that open it: when its face is seen, and when the next card may follow.
  void Celebrate();
  void GiveWay();

 private:
  enum class State { Waiting, Shown, Open };

  void OnStart() override;
  void OnEnable() override;
  void OnModelChanged() override;
  // Its clips move the spotlight.
  void OnAnimated() override;

  void DrawName() const;
  void DrawWildcard() const;
  void DrawRarity();
  // That of its rarity, if it has one.
  Shared<const Clip> GreatOpening() const;
  void Hurry();

  Need<IWildcardService> wildcard_service_{this};

  Ref<LocalisedText> item_name_text_, item_caption_text_;
  Shared<const IdToTextMapping> currency_name_mapping_;
  Ref<DownloadedSprite> card_back_, dedication_reward_icon_;
  Ref<SceneObject> progress_container_, call_to_action_;
  Ref<CountupText> progress_text_;
  Ref<ProgressBar> progress_image_;

  std::vector<Ref<Graphic>> rarity_graphics_;
  Shared<const IdToColourMapping> rarity_colour_mapping_;
  Shared<const IdToSceneObjectMapping> rarity_particle_mapping_;
  Ref<SceneObject> rarity_particle_container_;

  Ref<Button> open_button_, hurry_button_;
  Ref<Animation> animation_component_;
  Shared<const Clip> show_animation_, open_animation_;
  // How far its clip has brought it from its place to the middle of the page, where it is large.
  Ref<SceneObject> spot_;
  float spotlight_ = 0;

  State state_ = State::Waiting;
  bool has_given_way_ = false;
  Shared<const Clip> opening_;
  Shared<const Template> effect_template_;
  Ref<Animation> effect_;
  Delegate<> open_clicked_;
};

}  // namespace OrvikGames::Tamsic
