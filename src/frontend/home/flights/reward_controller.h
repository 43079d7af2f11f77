#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/geometry/curve.h"
#include "engine/routines/routine_runner.h"
#include "engine/scene/component_type.h"
#include "engine/time/time.h"

#include "flock.h"
#include "previews.h"

namespace OrvikGames::Tamsic {

class BattlepassProgressWidgetViewModel;
class Clock;
class GachaPackAwardViewModel;
class GachaSlotViewModel;
class GameStateRepository;
class IAudioService;
class IGachaService;
class ILiveEventService;
class KillPackViewModel;
class SeasonSummaryViewModel;
class Template;
class UIPathFollower;
struct TrophiesAwardedEvent;

// How many trophies one that flies stands for, where fewer than so many are won or lost.
struct TrophyVisualsRange {
  int trophy_count_limit = 0, trophies_per_particle = 1;

  static void Describe(Fields<TrophyVisualsRange>& fields);
};

// Lets what a battle has brought fly to where it is counted: packs into their slots, skulls to the pack or the pass for
// which they count, trophies to their season. Each counter runs ahead until the next profile has come. Whatever the
// player cannot see arrives at once.
//
// It stands on the page with all of these places: content/home/flights/rewards.xml.
class RewardController final : public Component {
 public:
  static void Describe(Fields<RewardController>& fields);

  // These end when all has arrived.
  Routine AwardGachaPackReward(std::string pack_id, int slot_index);
  Routine AwardKillsReward(int num_kills);
  Routine AwardBattlepassXp(int num_xp);
  Routine AwardTrophies(Shared<const TrophiesAwardedEvent> event) { return ChangeTrophies(std::move(event)); }
  Routine RemoveTrophies(Shared<const TrophiesAwardedEvent> event) { return ChangeTrophies(std::move(event)); }

 private:
  void OnInitialise() override;
  void OnUpdate() override;
  void OnDestroy() override;

  // Lets the services wait for it.
  Routine Play(Routine flight);
  Routine Fly(Shared<Flock> flock);
  bool IsInView() const;
  bool IsFlying(const Ref<UIPathFollower>& flyer, float end_ratio) const;
  // Null without a template that can fly.
  UIPathFollower* Launch(const Shared<const Template>& original, const SceneObject& start, SceneObject& end);
  void ShowLanding(Vec3 position);

  Ref<UIPathFollower> LaunchPack(const std::string& pack_id);
  Routine Reveal(Ref<UIPathFollower> pack, bool is_missed);
  Routine FlyIntoSlot(Ref<UIPathFollower> pack, Ref<GachaSlotViewModel> slot, std::string pack_id);

  Routine SendSkulls(int count, const std::vector<Ref<SceneObject>>* ends);
  void LandSkull(int points);

  Routine ChangeTrophies(Shared<const TrophiesAwardedEvent> event);
  std::int64_t TrophiesPerParticle(std::int64_t count) const;
  UIPathFollower* LaunchTrophy(const TrophiesAwardedEvent& event);

  Need<IGachaService> gacha_{this};
  Need<ILiveEventService> live_events_{this};
  Need<IAudioService> audio_{this};
  Need<GameStateRepository> repository_{this};
  Need<const Clock> clock_{this};

  // The slots of the packs, in their order.
  std::vector<Ref<GachaSlotViewModel>> gacha_view_models_;
  Shared<const Template> gacha_pack_reward_template_;
  // A pack shows itself before it flies into its slot.
  Curve gacha_pack_reveal_position_curve_, gacha_pack_reveal_scale_curve_;
  Curve gacha_pack_position_curve_, gacha_pack_scale_curve_;
  Ref<SceneObject> gacha_pack_start_position_, gacha_pack_reveal_position_;
  float gacha_pack_landed_ratio_ = 0.9f, gacha_pack_delay_ = 0.5f;

  std::vector<Ref<KillPackViewModel>> kill_pack_view_models_;
  std::vector<Ref<BattlepassProgressWidgetViewModel>> battlepass_progress_widget_view_models_;
  Shared<const Template> kills_reward_template_;
  Curve kills_position_curve_, kills_scale_curve_, kills_alpha_curve_;
  Ref<SceneObject> kills_start_position_;
  // They fly to the first one that is there.
  std::vector<Ref<SceneObject>> kills_end_position_, battlepass_xp_end_position_;
  float kills_delay_ = 0.5f;

  Ref<SeasonSummaryViewModel> season_summary_view_model_, tamsic_season_summary_view_model_;
  Shared<const Template> trophy_reward_template_, tamsic_trophy_reward_template_;
  Ref<SceneObject> trophy_start_position_, trophy_end_position_;
  Ref<SceneObject> tamsic_trophy_start_position_, tamsic_trophy_end_position_;
  std::vector<TrophyVisualsRange> trophy_count_to_display_ratio_mapping_;
  float trophy_spawn_delay_ = 0.25f;
  // What is seen where a skull or a trophy arrives.
  Shared<const Template> landing_template_;

  Previews previews_;
  bool has_new_profile_ = false;
  // The services wait for these, also while the menu is hidden.
  RoutineRunner flights_{this};
};

}  // namespace OrvikGames::Tamsic
