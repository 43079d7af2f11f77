/*
 * Sends a tracking event and swallows its failure, so that a report that cannot be delivered
 * disturbs nobody.
 */
#include "api/send_report.h"

#include "api/i_tamsic_api.h"
#include "engine/reactive/reactive.h"

namespace OrvikGames::Tamsic {

Subscription SendReport(ITamsicApi& api, const std::string& event_id, const Json::Object& payload) {
  return (api.Track(event_id, payload) | Catch([](const std::exception_ptr&) {})).Subscribe();
}

}  // namespace OrvikGames::Tamsic
