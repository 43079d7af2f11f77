#pragma once

#include "api/i_api_provider.h"
#include "api/i_clans_api.h"
#include "api/i_customisation_api.h"
#include "api/i_gacha_api.h"
#include "api/i_items_api.h"
#include "api/i_live_events_api.h"
#include "api/i_match_making_api.h"
#include "api/i_message_api.h"
#include "api/i_notifications_api.h"
#include "api/i_player_api.h"
#include "api/i_profiles_api.h"
#include "api/i_store_api.h"
#include "api/i_tamsic_api.h"
#include "api/i_training_cages_api.h"
#include "api/i_wildcard_api.h"
#include "engine/container/bindings.h"
#include "engine/container/container.h"
#include "engine/content/assets.h"
#include "engine/localisation/text_tables.h"
#include "engine/net/http_client.h"
#include "engine/storage/folders.h"
#include "foundation/requests/request_exception.h"
#include "support/frames.h"
#include "support/log_book.h"
#include "support/recording.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {

// The real client of the backend without the engine: it needs only a main loop. Its version is "1.2.3".
class ApiClient {
  const TemporaryFolder home_;

 public:
  // With further services, some of which may take the place of those here.
  explicit ApiClient(IHttpClient& http, Bindings more = {});

  LogBook log;
  const Folders folders;

 private:
  Assets assets_;
  TextTables texts_;

 public:
  Container services;
  IApiProvider& provider;
  ITamsicApi& api;
  IWildcardApi& wildcards;
};

// The one answer of a call. Throws what the call fails with.
template <class T>
T Await(const Observable<T>& call) {
  const Recording answer(call);
  if (!RunFramesUntil(MainLoop::Current(), [&] { return answer.HasEnded(); }))
    throw std::logic_error("The call hangs.");
  if (answer.error) std::rethrow_exception(answer.error);
  if (answer.values.size() != 1) throw std::logic_error("The call has not yielded exactly one answer.");
  return answer.values.front();
}

// The backend's code for an error, or else its message.
inline std::string CodeOf(const std::exception_ptr& error) {
  if (!error) return "none";
  const ErrorDisplay display = ErrorDisplay::FromException(error);
  return display.code.value_or(display.description);
}

template <class T>
std::string ErrorOf(const Observable<T>& call) try {
  Await(call);
  return "none";
} catch (...) {
  return CodeOf(std::current_exception());
}

}  // namespace OrvikGames::Tamsic
