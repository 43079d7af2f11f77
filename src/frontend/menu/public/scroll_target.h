#pragma once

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

}  // namespace OrvikGames::Tamsic
