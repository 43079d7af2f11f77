/*
 * Fills two headings from their models: a category's title, and a countdown to the card shop's
 * refresh time.
 */
#include "store_headings.h"

#include "engine/scene/links.h"
#include "foundation/texts/localised_text.h"
#include "ui/controls/localised_countdown.h"

namespace OrvikGames::Tamsic {

void StoreListHeadingViewModel::Describe(Fields<StoreListHeadingViewModel>& fields) {
  fields("titleText", &StoreListHeadingViewModel::title_text_);
}

void StoreListHeadingViewModel::OnModelChanged() {
  // The title may be a text key or plain text, so it isn't set as either one outright.
  title_text_->SetKeyOrText(Model()->title);
}

void TimerHeadingViewModel::Describe(Fields<TimerHeadingViewModel>& fields) {
  fields("countdown", &TimerHeadingViewModel::countdown_);
}

void TimerHeadingViewModel::OnModelChanged() {
  countdown_->SetDeadline(Model()->refresh_time, /*use_network_time=*/false);
}

}  // namespace OrvikGames::Tamsic
