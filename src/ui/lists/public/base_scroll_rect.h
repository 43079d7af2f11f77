#pragma once

#include "engine/controls/scroll_view.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IContentScroller;
class IDialogService;
class IDragListener;

// The scroll view of the main menu. It holds still while a dialog is open, and tells the menu of each drag.
class BaseScrollRect : public ScrollView {
 public:
  static void Describe(Fields<BaseScrollRect>& fields);

  void OnPointer(const PointerEvent& event) override;
  // So far from the top, at once, and never beyond what there is.
  void ScrollTo(float depth);

 protected:
  void OnEnable() override;

 private:
  void Lock(bool locked);
  void TellOf(void (IDragListener::*event)());

  Need<IDialogService> dialog_service_{this};
  OptionalNeed<IContentScroller> content_scroller_{this};
  bool lock_scrolling_ = false;
};

}  // namespace OrvikGames::Tamsic
