/*
 * Searches for clans page by page and publishes a fresh model after each step. A search drops the
 * old results, publishes the loading state and fetches the first page; answers are added to the
 * results and published in turn. The handlers in the model lead back here for a new search, the
 * next page or another try.
 */
#include "clan_search.h"

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/card_data.h"
#include "engine/reactive/reactive.h"
#include "engine/text/split.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/types/constants.h"
#include "frontend/plates/clan_widget_model.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

void ClanSearch::OnInitialise() {
  const auto take = [this](bool has_clan) {
    has_clan_ = has_clan;
    // Joining or leaving a clan changes what an empty search yields, so a page that is being
    // watched starts over. Otherwise the next subscription does so anyway.
    if (model_.HasObservers()) Begin();
  };
  (clans_->PlayerHasClan() | Distinct()).Subscribe(take).AddTo(subscriptions_);
}

void ClanSearch::Dispose() {
  request_.Dispose();
  subscriptions_.Dispose();
}

Observable<Shared<ClanSearchModel>> ClanSearch::CreateClanSearchModel() {
  // Deferred, so that Begin() runs for each subscriber before he sees model_, and he does not
  // first get the results of the last visit. When he leaves, the running request is dropped.
  return Defer([this] {
    Begin();
    return model_ | Finally([this] { request_.Clear(); });
  });
}

void ClanSearch::Begin() {
  was_asked_for_ = false;
  Search("");
}

void ClanSearch::Search(const std::string& query) {
  query_ = query;
  results_ = {};
  has_failed_ = false;
  // Comes before the fetch, because Page() may answer at once.
  Publish(/*is_new=*/true);
  FetchPage();
}

// What was there stays, and the rest follows.
void ClanSearch::Retry() {
  was_asked_for_ = true;
  has_failed_ = false;
  Publish();
  FetchPage();
}

void ClanSearch::FetchPage() {
  const auto take = [this](const ListClansResponse& page) { TakePage(page); };
  const auto fail = [this](const std::exception_ptr& error) {
    // With has_more down, the next model has no on_end_reached: scrolling does not repeat the
    // failed request, but Retry() does.
    has_failed_ = true;
    results_.has_more = false;  // until the answer says otherwise
    Publish();
    if (was_asked_for_) errors_->ReportException(error);
  };
  request_.SubscribeTo(Page(), take, fail);
}

// A member is not led away from his clan: he only finds what he looks for.
Observable<ListClansResponse> ClanSearch::Page() const {
  if (query_.empty() && has_clan_) return Return(ListClansResponse());
  // Takes the present card data and does not wait for them, so they must have been loaded before a
  // search begins.
  const std::string archetype = PresentValue(repository_->CardData()).value()->consts.clan_settings.archetype_id;
  return query_.empty() ? api_->Clans().RecommendedClans({archetype, results_.last, ClanConstants::search_limit})
                        : api_->Clans().SearchForClan({archetype, results_.last, ClanConstants::search_limit, query_});
}

// A page that ends like the one before is the last, whatever the backend makes of the cursor.
void ClanSearch::TakePage(const ListClansResponse& page) {
  ++results_.pages;
  // If the last page ended with id "c9" and this one does too, it is dropped whole, and no clan is
  // listed twice.
  const bool has_news =
      !page.clans.empty() && !(results_.last && results_.last->id == page.clans.back().search_after.id);
  // A page that is not full is the last. This page is already counted: if the maximum were 3, page
  // 3 would still allow another, and page 4 would end the search.
  results_.has_more = has_news && std::ssize(page.clans) >= ClanConstants::search_limit &&
                      results_.pages <= ClanConstants::max_search_responses;
  if (has_news) {
    results_.last = page.clans.back().search_after;
    for (const ListClanResponse& entry : page.clans)
      results_.clans.push_back(clans_->CreateClanWidgetModel(entry.clan));
  }
  Publish();
}

void ClanSearch::Publish(bool is_new) {
  using enum ClanSearchModel::LoadState;
  const auto model = std::make_shared<ClanSearchModel>();
  const bool has_answer = results_.pages > 0;
  model->clans = results_.clans;
  model->is_recommendation = query_.empty() && !has_clan_;
  // The order matters. Clans already found stay visible when a later page fails, and only on_retry
  // tells of it. Failed comes before Loading, as a first page that fails leaves the count at 0.
  model->load_state = !results_.clans.empty()       ? Loaded
                      : has_failed_                 ? Failed
                      : !has_answer                 ? Loading
                      : has_clan_ && query_.empty() ? EmptyResults
                                                    : NoResults;
  model->clears_search = is_new && query_.empty();
  model->on_search = [this](const std::string& query) {
    was_asked_for_ = true;
    // A query of nothing but spaces becomes empty, and so the same as no search.
    Search(std::string(Trim(query)));
  };
  // Keeps its own copy of the query this model was made for.
  model->on_refresh = [on_search = model->on_search, query = query_] { on_search(query); };
  if (results_.has_more) model->on_end_reached = [this] { FetchPage(); };
  if (has_failed_) model->on_retry = [this] { Retry(); };
  model_.OnNext(model);
}

}  // namespace OrvikGames::Tamsic
