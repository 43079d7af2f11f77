/*
 * Shows one page dot by its model: the focused flag decides the colour and scale of the icon, and
 * clicks go to the callback that PaginatedScroller puts into the model.
 */
#include "ui/lists/page_indicator_view_model.h"

#include "engine/controls/button.h"
#include "engine/scene/links.h"
#include "engine/ui/image.h"

namespace OrvikGames::Tamsic {

void PageIndicatorViewModel::Describe(Fields<PageIndicatorViewModel>& fields) {
  fields("pageIcon", &PageIndicatorViewModel::page_icon_)("button", &PageIndicatorViewModel::button_);
  fields("onColor", &PageIndicatorViewModel::on_color_)("offColor", &PageIndicatorViewModel::off_color_);
  fields("offScale", &PageIndicatorViewModel::off_scale_);
}

void PageIndicatorViewModel::OnStart() {
  Forward(button_->Clicked(), &PageIndicatorModel::on_page_indicator_clicked);
}

void PageIndicatorViewModel::OnModelChanged() {
  // Scale and colour are set for both states, so nothing of the former one remains.
  const float scale = Model()->focused ? 1 : off_scale_;
  page_icon_->SetColour(Model()->focused ? on_color_ : off_color_);
  page_icon_->Object().Set(&Placement::scale, {scale, scale, 1});
}

}  // namespace OrvikGames::Tamsic
