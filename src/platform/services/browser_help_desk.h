#pragma once

#include "engine/container/need.h"
#include "engine/lifetime/subscription.h"
#include "engine/records/record.h"
#include "platform/i_help_desk.h"

namespace OrvikGames::Tamsic {

class IConfigService;
class IErrorService;
class LinkOpener;

// Its pages in the browser. Who asks is not told there: an address is no place for that.
class BrowserHelpDesk final : public IHelpDesk, public IDisposable, public HasNeeds {
 public:
  void ShowHelpCentre() override;
  void ShowRequests() override;
  void ShowNewRequest(const std::string& tag) override;
  void SetHiddenFields(HiddenFields) override {}
  void AddHiddenField(const std::string&, const std::string&) override {}

  void Dispose() override { subscription_.Dispose(); }

 private:
  struct Pages {
    std::string help_centre, requests;
    std::string new_request;  // ends where the tag belongs

    static void Describe(Fields<Pages>& fields);
  };

  void OnInitialise() override;
  void Open(const std::string& page, const std::string& tag = {});

  Need<IConfigService> config_{this};
  Need<IErrorService> errors_{this};
  Need<const LinkOpener> links_{this};
  Pages pages_;
  Subscription subscription_;
};

}  // namespace OrvikGames::Tamsic
