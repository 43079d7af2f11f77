#include "browser_help_desk.h"

#include "engine/device/link_opener.h"
#include "engine/text/percent.h"
#include "foundation/config/i_config_service.h"

namespace OrvikGames::Tamsic {

void BrowserHelpDesk::Pages::Describe(Fields<Pages>& fields) {
  fields("helpCentre", &Pages::help_centre)("requests", &Pages::requests)("newRequest", &Pages::new_request);
}

void BrowserHelpDesk::OnInitialise() {
  subscription_ = config_->Keep("/support", pages_);
}

void BrowserHelpDesk::ShowHelpCentre() {
  links_->Open(pages_.help_centre);
}

void BrowserHelpDesk::ShowRequests() {
  links_->Open(pages_.requests);
}

void BrowserHelpDesk::ShowNewRequest(const std::string& tag) {
  links_->Open(pages_.new_request + EscapeForUrl(tag));
}

}  // namespace OrvikGames::Tamsic
