/*
 * Opens the help desk's pages in the browser, at addresses from the configuration under
 * "/support". The public methods each choose a page and meet in Open, which reports an error if
 * the address is empty.
 */
#include "browser_help_desk.h"

#include "engine/device/link_opener.h"
#include "engine/text/percent.h"
#include "foundation/config/i_config_service.h"
#include "foundation/requests/i_error_service.h"

namespace OrvikGames::Tamsic {

void BrowserHelpDesk::Pages::Describe(Fields<Pages>& fields) {
  fields("helpCentre", &Pages::help_centre)("requests", &Pages::requests)("newRequest", &Pages::new_request);
}

void BrowserHelpDesk::OnInitialise() {
  subscription_ = config_->Keep("/support", pages_);
}

void BrowserHelpDesk::ShowHelpCentre() {
  Open(pages_.help_centre);
}

void BrowserHelpDesk::ShowRequests() {
  Open(pages_.requests);
}

void BrowserHelpDesk::ShowNewRequest(const std::string& tag) {
  Open(pages_.new_request, tag);
}

void BrowserHelpDesk::Open(const std::string& page, const std::string& tag) {
  if (page.empty()) {
    errors_->ReportException(ErrorDisplay{.code = "help_page_missing"});
    return;
  }
  // Only the tag is escaped, as the page is already an address: "a&b" is appended as "a%26b", and
  // an empty tag adds nothing.
  links_->Open(page + EscapeForUrl(tag));
}

}  // namespace OrvikGames::Tamsic
