#pragma once

#include "engine/layout/layout_groups.h"

namespace OrvikGames::Tamsic {

// Puts its children side by side, each as large as the window through which they are seen: the parent.
class PageStrip final : public LayoutGroup {
 public:
  static void Describe(Fields<PageStrip>& fields);

  void SetLayout(Axis axis) override;

 private:
  // Seen only while pages are turned.
  float spacing_ = 0;
};

}  // namespace OrvikGames::Tamsic
