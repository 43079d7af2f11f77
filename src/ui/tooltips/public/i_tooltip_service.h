#pragma once

#include <optional>
#include <string>
#include <utility>

#include "engine/reactive/sources.h"
#include "engine/reactive/subject.h"
#include "engine/scene/ref.h"
#include "engine/time/time.h"
#include "foundation/texts/i_localisation_helper.h"

namespace OrvikGames::Tamsic {

class SceneObject;

enum class TooltipPositioningType { Auto, Above, Below };

// What a tooltip says, and where.
struct TooltipConfig {
  // A key, or else the text itself.
  std::string text;
  LocalisedValues loc_params = {};
  // What it points at: a control, or anything that stands in the world. Without one it is in the middle of the screen.
  Ref<SceneObject> target = {};
  // Where there is no room on that side, it takes the other.
  TooltipPositioningType positioning_type = TooltipPositioningType::Auto;
  // The player can do nothing else before he has confirmed it.
  bool blocking = false;
  // After so long it goes by itself.
  std::optional<Duration> lifespan = {};
};

// A tooltip that was shown. Copies stand for the same one; an empty handle stands for one that has gone.
class TooltipHandle {
 public:
  using End = LastValueSubject<Unit>;

  TooltipHandle() = default;
  explicit TooltipHandle(Shared<End> end) : end_(std::move(end)) {}

  // Leaves one alone that came after it.
  void Clear() const {
    if (end_) end_->Yield({});
  }
  // Yields once it has gone, however late somebody subscribes: the player is done with it, or another took its place.
  Observable<Unit> Cleared() const { return end_ ? Observable<Unit>(*end_) : Return(Unit()); }

 private:
  Shared<End> end_;
};

// Explains things. There is one tooltip at a time, on whatever screen the player sees:
//
//   tooltips_->ShowTooltip({.text = "SEASON_UNLOCKS_AT_RANK", .loc_params = {{"Number", "5"}}, .target = lock_});
//
// A press elsewhere clears it, unless it is blocking. For what widgets say of themselves, see TooltipHelper.
class ITooltipService {
 public:
  virtual ~ITooltipService() = default;
  // In place of any other.
  virtual TooltipHandle ShowTooltip(TooltipConfig config) = 0;
  // For whoever changes the screen.
  virtual void ClearCurrentTooltip() = 0;
};

}  // namespace OrvikGames::Tamsic
