#pragma once

#include "engine/container/need.h"
#include "engine/geometry/vectors.h"
#include "engine/lifetime/delegate.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

class Canvases;

// What the view of a scene shows.
struct TooltipModel {
  TooltipConfig config;
  // On the screen, in pixels. None if there is no target, or if it has gone.
  std::optional<Rect> target_rect = {};
  // The player is done with it.
  Delegate<> on_closed;
};

class TooltipService final : public ITooltipService, public HasNeeds {
 public:
  TooltipHandle ShowTooltip(TooltipConfig config) override;
  void ClearCurrentTooltip() override;

  // Null while there is none. The same model comes again when its target has moved.
  Observable<Shared<Tamsic::TooltipModel>> TooltipModel() const { return model_; }

 private:
  std::optional<Rect> AreaOf(const Ref<SceneObject>& target) const;

  Need<const Canvases> canvases_{this};
  BehaviourSubject<Shared<Tamsic::TooltipModel>> model_{nullptr};
  // For as long as the present one is shown.
  Subscriptions showing_;
};

}  // namespace OrvikGames::Tamsic
