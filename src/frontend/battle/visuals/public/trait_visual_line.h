#pragma once

#include <functional>
#include <optional>

#include "engine/geometry/vectors.h"
#include "engine/reactive/observable.h"
#include "engine/scene/component_type.h"
#include "engine/time/time.h"
#include "foundation/pools/memory_pool.h"

namespace OrvikGames::Tamsic {

class Camera;
class Canvases;
class Clock;
class IGameLogger;
class LinePointEffect;
class Random;
class Ribbon;
struct LineEffectDefinition;

// Draws a line over the board, from what acts to what it acts on. One at a time; see the pool for any number.
class TraitVisualLine final : public Component {
 public:
  class Pool;

  // Each comes once, and is heard however late somebody listens. A line that is cancelled sends what is left of them.
  struct TraitLineObservables {
    // None where nothing happens there.
    std::optional<Observable<Unit>> on_start_vfx, on_end_vfx;
    Observable<Unit> on_line_complete;
  };

  static void Describe(Fields<TraitVisualLine>& fields);

  TraitLineObservables DrawLine(Vec3 start, Vec3 end, Shared<const LineEffectDefinition> line);
  void CancelLine();

  // Where a line to this object ends: in its middle, wherever it is held.
  static Vec3 GetPosition(const SceneObject& object);
  // For one of the interface, that is the point of the table which is seen behind it.
  static Vec3 GetPosition(const SceneObject& object, bool is_in_ui, const Camera& camera);
  // As the camera sees it that sees the world.
  static Vec3 GetPosition(const SceneObject& object, bool is_in_ui, const Canvases& canvases);

 private:
  void OnUpdate() override;
  void OnDestroy() override { CancelLine(); }

  // Both give the seconds that the effect there takes from the ribbon.
  float PlanStart(Vec3 position, TraitLineObservables& signals);
  float PlanEnd(Vec3 position, TraitLineObservables& signals);
  void ShowRibbon(Vec3 start, Vec3 end);
  // Gives the end of all.
  Observable<Unit> Run(float delay, float rest);
  Vec3 PointAt(float share) const;
  Ref<LinePointEffect> AddEffect(const Shared<const Template>& effect, Vec3 position);
  static void Trigger(const Ref<LinePointEffect>& effect);
  // Does this when its time has come, and then says so.
  Observable<Unit> After(float seconds, std::function<void()> action);

  Need<const Clock> clock_{this};
  Need<const Canvases> canvases_{this};
  Need<Random> random_{this};
  Need<IGameLogger> logger_{this};
  Ref<Ribbon> line_renderer_;

  Shared<const LineEffectDefinition> line_definition_;
  Ref<LinePointEffect> follow_effect_;
  // Of the ribbon alone, between the effects at its ends.
  Duration start_time_{0};
  float line_seconds_ = 0;
  Subscriptions effect_disposables_;
};

// Belongs to the scene of a battle.
class TraitVisualLine::Pool final : public CustomComponentMemoryPool<TraitVisualLine> {
 public:
  // Comes when the line has arrived: with its end effect, or else when it is over.
  Observable<Unit> DrawLine(Vec3 start, Vec3 end, Shared<const LineEffectDefinition> line);

 private:
  void OnDespawned(TraitVisualLine& line) override { line.CancelLine(); }

  Subscriptions lines_;
};

}  // namespace OrvikGames::Tamsic
