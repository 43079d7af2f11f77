/*
 * Draws a timed ribbon between two points, with optional effects at its start, at its end and
 * along its way. DrawLine first plans both end effects, which may take time from the ribbon, then
 * shapes the ribbon and starts its clock; OnUpdate moves it from there. Timers, effect copies and
 * pending signals all lie in effect_disposables_, so CancelLine ends everything by clearing that.
 * The pool takes a line for each call and gives it back when the line is complete.
 */
#include "frontend/battle/visuals/trait_visual_line.h"

#include <algorithm>
#include <cmath>

#include "engine/geometry/ray.h"
#include "engine/loop/main_loop.h"
#include "engine/random/random.h"
#include "engine/reactive/subject.h"
#include "engine/scene/links.h"
#include "engine/space/ribbon.h"
#include "engine/ui/camera.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvases.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/battle/visuals/line_effect_definition.h"
#include "frontend/battle/visuals/line_point_effect.h"

#include "line_points.h"

namespace OrvikGames::Tamsic {

void TraitVisualLine::Describe(Fields<TraitVisualLine>& fields) {
  fields("lineRenderer", &TraitVisualLine::line_renderer_);
}

auto TraitVisualLine::DrawLine(Vec3 start, Vec3 end, Shared<const LineEffectDefinition> line) -> TraitLineObservables {
  // Must come before the new definition is stored, since it sets line_definition_ to null and
  // clears what the last line left.
  CancelLine();
  line_definition_ = std::move(line);
  TraitLineObservables signals;
  const float delay = PlanStart(start, signals), rest = PlanEnd(end, signals);
  follow_effect_ = AddEffect(line_definition_->follow_effect, start);
  Trigger(follow_effect_);
  // Run updates the line at once and the follow effect reads the ribbon's points, so these must be
  // set before.
  ShowRibbon(start, end);
  signals.on_line_complete = Run(delay, rest);
  return signals;
}

float TraitVisualLine::PlanStart(Vec3 position, TraitLineObservables& signals) {
  const Ref<LinePointEffect> effect = AddEffect(line_definition_->start_effect, position);
  if (!effect) return 0;
  signals.on_start_vfx = After(line_definition_->start_effect_delay, [effect] { Trigger(effect); });
  // Only a negative delay costs the ribbon time: at -0.5 it starts half a second late, behind the
  // effect. At 0.5 the ribbon starts at once and the effect follows.
  return std::max(-line_definition_->start_effect_delay, 0.f);
}

float TraitVisualLine::PlanEnd(Vec3 position, TraitLineObservables& signals) {
  const float total = line_definition_->animation_timing, delay = line_definition_->end_effect_delay;
  const Ref<LinePointEffect> effect = AddEffect(line_definition_->end_effect, position);
  if (!effect) {
    // Without an effect, a negative delay still gives an early signal: a total of 2 and a delay of
    // -0.5 signal at 1.5. Otherwise the signal stays empty.
    if (delay < 0) signals.on_end_vfx = After(total + delay, [] {});
    return 0;
  }
  const float effect_time = effect->CalculateEffectTime(), rest = effect_time + delay;
  // The effect is triggered end_effect_delay seconds after the ribbon arrives. With a total of 2,
  // an effect time of 0.3 and a delay of 0.5, rest is 0.8: the ribbon arrives at 1.2 and the
  // effect comes at 1.7, to end at 2. With a delay of -0.5, rest is negative, the ribbon keeps all
  // its time and the effect comes at 1.5.
  signals.on_end_vfx = After(total + std::min(rest, 0.f) - effect_time, [effect] { Trigger(effect); });
  return std::max(rest, 0.f);
}

void TraitVisualLine::CancelLine() {
  // Without a definition, OnUpdate does nothing until the next DrawLine.
  line_definition_ = nullptr;
  line_renderer_->Object().SetActive(false);
  effect_disposables_.Clear();
}

Vec3 TraitVisualLine::GetPosition(const SceneObject& object) {
  return object.LocalToWorld(Vec3(object.GetRect().Centre()));
}

Vec3 TraitVisualLine::GetPosition(const SceneObject& object, bool is_in_ui, const Camera& camera) {
  const Vec3 place = GetPosition(object);
  const Canvas* const canvas = is_in_ui ? object.FindAbove<Canvas>() : nullptr;
  const auto seen = canvas ? canvas->WorldToScreen(place) : std::nullopt;
  if (!seen) return place;
  const Ray ray = camera.RayThrough(*seen);
  // A ray that does not meet the plane gives its own origin. An object without a canvas or a
  // screen point has already been answered with its world position.
  return ray.At(Plane().Meet(ray).value_or(0));
}

Vec3 TraitVisualLine::GetPosition(const SceneObject& object, bool is_in_ui, const Canvases& canvases) {
  const Camera* const camera = canvases.WorldCamera();
  return camera ? GetPosition(object, is_in_ui, *camera) : GetPosition(object);
}

void TraitVisualLine::ShowRibbon(Vec3 start, Vec3 end) {
  const LineEffectDefinition& look = *line_definition_;
  const Camera* const camera = canvases_->WorldCamera();
  // LinePoints is told whether the middle of the line lies in the right half of the view. Without
  // a camera or a visible point the answer is no.
  const auto middle = camera ? camera->WorldToViewport(Lerp(start, end, 0.5f)) : std::nullopt;
  line_renderer_->SetPoints(LinePoints(look, start, end, middle && middle->x > 0.5f, *random_));
  line_renderer_->SetWidth(look.line_shape);
  line_renderer_->SetWidthFactor(DrawFrom(look.line_width, *random_));
  line_renderer_->SetGradient(look.line_gradient);
  line_renderer_->SetSharedMaterial(look.line_material);
}

Observable<Unit> TraitVisualLine::Run(float delay, float rest) {
  start_time_ = clock_->Time(ClockKind::Game) + FromSeconds(delay);
  // What the effects leave of the total. It turns negative when they need more: a total of 1 with
  // 0.7 and 0.5 taken leaves -0.2, the ribbon stays hidden, and the line completes after 1.2.
  line_seconds_ = line_definition_->animation_timing - delay - rest;
  if (line_seconds_ < 0) {
    logger_->ErrorFormat(
        "TraitVisualLine: {0} start and end vfx are longer than the total time, no time for line render",
        line_definition_->name);
  }
  line_renderer_->Object().SetActive(line_seconds_ >= 0);
  // Sets the first state now, so that the ribbon does not show an old one until the next update.
  OnUpdate();
  return After(delay + std::max(line_seconds_, 0.f) + rest, [this] { line_renderer_->Object().SetActive(false); });
}

void TraitVisualLine::OnUpdate() {
  if (!line_definition_ || line_seconds_ < 0) return;
  const auto passed = static_cast<float>(Seconds(clock_->Time(ClockKind::Game) - start_time_));
  // Before start_time_ the share is held at 0. A ribbon with no time at all counts as arrived,
  // which also avoids dividing by zero.
  const float share = line_seconds_ > 0 ? std::clamp(passed / line_seconds_, 0.f, 1.f) : 1;
  const float drive = line_definition_->animation_curve.At(share);
  line_renderer_->OwnMaterial().Set("_UVDriver", drive);
  // At half of the drive, all of the line is seen.
  if (follow_effect_) follow_effect_->Object().SetWorldPosition(PointAt(drive * 2));
}

Vec3 TraitVisualLine::PointAt(float share) const {
  const std::vector<Vec3>& points = line_renderer_->Points();
  const float last = static_cast<float>(points.size() - 1);
  // Interpolates between neighbouring points and stops at the last. With 5 points, a share of 0.5
  // gives place 2.5, halfway between points 2 and 3; from 0.8 on it is point 4. The ribbon needs
  // at least one point.
  const float place = std::clamp(share * static_cast<float>(points.size()), 0.f, last), before = std::floor(place);
  return Lerp(points[static_cast<std::size_t>(before)], points[static_cast<std::size_t>(std::ceil(place))],
              place - before);
}

Ref<LinePointEffect> TraitVisualLine::AddEffect(const Shared<const Template>& effect, Vec3 position) {
  if (!effect) return {};
  // The copy stays inactive until Trigger, and lives until the line is cancelled or drawn anew.
  const Ref<SceneObject> copy = Object().AddCopy(*effect, {.active = false, .world_position = position});
  effect_disposables_.Add(Subscription([copy] { copy->Destroy(); }));
  return copy->GetComponent<LinePointEffect>();
}

void TraitVisualLine::Trigger(const Ref<LinePointEffect>& effect) {
  if (!effect) return;
  effect->Object().SetActive(true);
  effect->TriggerEffect();
}

Observable<Unit> TraitVisualLine::After(float seconds, std::function<void()> action) {
  const auto signal = std::make_shared<LastValueSubject<Unit>>();
  const auto happen = [signal, action = std::move(action)] {
    // The action goes first, so that a listener finds the effect already triggered or the ribbon
    // already hidden.
    action();
    signal->Yield({});
  };
  effect_disposables_.Add(MainLoop::Current().After(FromSeconds(seconds), ClockKind::Game, happen));
  // Whoever waits for a line that is cancelled must go on.
  effect_disposables_.Add(Subscription([signal] { signal->Yield({}); }));
  return *signal;
}

Observable<Unit> TraitVisualLine::Pool::DrawLine(Vec3 start, Vec3 end, Shared<const LineEffectDefinition> line) {
  TraitVisualLine& drawn = Spawn();
  const TraitLineObservables signals = drawn.DrawLine(start, end, std::move(line));
  // The item goes back on completion, not at the end signal, which may come earlier while the
  // ribbon is still to be seen.
  signals.on_line_complete.Subscribe([this, item = Ref(drawn)] { Despawn(item); }).AddTo(lines_);
  return signals.on_end_vfx.value_or(signals.on_line_complete);
}

}  // namespace OrvikGames::Tamsic
