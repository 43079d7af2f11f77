/*
 * Declares the view of one dot below a carousel: its model tells whether the page is focused and
 * carries the delegate for clicks.
 */
#pragma once

#include "engine/geometry/colour.h"
#include "engine/lifetime/delegate.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"

namespace OrvikGames::Tamsic {

class Button;
class Image;

struct PageIndicatorModel {
  bool focused = false;
  Delegate<> on_page_indicator_clicked;
};

// A dot that stands for a page.
class PageIndicatorViewModel final : public ViewModelOf<PageIndicatorModel> {
 public:
  // Defined after the class, because its base is a template over this view, which must be complete
  // by then.
  class Pool;

  static void Describe(Fields<PageIndicatorViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<Image> page_icon_;
  Ref<Button> button_;
  Colour on_color_ = {0, 1, 0}, off_color_ = {1, 0, 0};
  float off_scale_ = 0.75f;
};

class PageIndicatorViewModel::Pool final : public CustomComponentMemoryPool<PageIndicatorViewModel> {};

}  // namespace OrvikGames::Tamsic
