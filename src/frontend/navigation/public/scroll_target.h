#pragma once

#include <optional>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

struct ScrollTargetDefinition;

// A place on a screen of the menu, to which tabs, buttons and messages can lead by its definition.
class ScrollTarget final : public Component {
 public:
  static void Describe(Fields<ScrollTarget>& fields);

  // From now on it stands for this one; for none, it leads nowhere.
  void Bind(Shared<const ScrollTargetDefinition> definition) { scroll_target_definition_ = std::move(definition); }
  void Unbind() { Bind(nullptr); }
  const ScrollTargetDefinition* Definition() const { return scroll_target_definition_.get(); }

  // How far its screen has to scroll.
  float GetScrollPosition() const;

 private:
  Shared<const ScrollTargetDefinition> scroll_target_definition_;
};

// For a component of a screen whose places are not all there at once, such as one with tabs of its own.
class IPlaceFinder {
 public:
  virtual ~IPlaceFinder() = default;
  // Turns to the place, and tells how far the screen has to scroll for that; nothing if it has no such place.
  virtual std::optional<float> TurnTo(const ScrollTargetDefinition& place) = 0;
};

}  // namespace OrvikGames::Tamsic
