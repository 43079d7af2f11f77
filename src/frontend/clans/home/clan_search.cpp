#include "clan_search.h"

#include "api/i_clans_api.h"
#include "api/i_tamsic_api.h"
#include "api/records/card_data.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/types/constants.h"
#include "frontend/clans/clan_widget_model.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {

void ClanSearch::OnInitialise() {
  const auto begin_anew = [this](bool has_clan) {
    has_clan_ = has_clan;
    query_.clear();
    found_.clear();
    has_answer_ = false;
    request_.Clear();
    if (model_.HasObservers()) Search("");
  };
  (clans_->PlayerHasClan() | Distinct()).Subscribe(begin_anew).AddTo(subscriptions_);
}

void ClanSearch::Dispose() {
  request_.Dispose();
  subscriptions_.Dispose();
}

Observable<Shared<ClanSearchModel>> ClanSearch::CreateClanSearchModel() {
  return Defer([this] {
    if (!has_answer_) Search(query_);
    return Observable<Shared<ClanSearchModel>>(model_);
  });
}

void ClanSearch::Search(const std::string& query) {
  query_ = query;
  found_.clear();
  last_.reset();
  pages_ = 0;
  has_answer_ = has_more_ = false;
  is_new_ = true;
  Publish();
  FetchPage();
}

void ClanSearch::FetchPage() {
  const auto give_up = [this](const std::exception_ptr& error) {
    errors_->ReportException(error);
    return Return(ListClansResponse());
  };
  request_.Set((Page() | Catch(give_up)).Subscribe([this](const ListClansResponse& page) { TakePage(page); }));
}

// A member is not led away from his clan: he only finds what he looks for.
Observable<ListClansResponse> ClanSearch::Page() const {
  if (query_.empty() && has_clan_) return Return(ListClansResponse());
  const std::string archetype = PresentValue(repository_->CardData()).value()->consts.clan_settings.archetype_id;
  return query_.empty() ? api_->Clans().RecommendedClans({archetype, last_, ClanConstants::search_limit})
                        : api_->Clans().SearchForClan({archetype, last_, ClanConstants::search_limit, query_});
}

void ClanSearch::TakePage(const ListClansResponse& page) {
  has_answer_ = true;
  ++pages_;
  const bool has_news = !page.clans.empty() && !(last_ && last_->id == page.clans.back().search_after.id);
  has_more_ = has_news && std::ssize(page.clans) >= ClanConstants::search_limit &&
              pages_ <= ClanConstants::max_search_responses;
  if (has_news) {
    last_ = page.clans.back().search_after;
    for (const ListClanResponse& entry : page.clans) found_.push_back(clans_->CreateClanWidgetModel(entry.clan));
  }
  Publish();
}

void ClanSearch::Publish() {
  using enum ClanSearchModel::LoadState;
  const auto model = std::make_shared<ClanSearchModel>();
  model->clans = found_;
  model->load_state = !has_answer_ ? Loading
                      : !found_.empty() ? Loaded
                      : has_clan_ && query_.empty() ? EmptyResults
                                                    : NoResults;
  model->shows_recommended = query_.empty() && !has_clan_ && !found_.empty();
  model->clears_search = query_.empty() && std::exchange(is_new_, false);
  model->on_search = [this](const std::string& query) { Search(query); };
  model->on_refresh = [this] { Search(query_); };
  if (has_more_) model->on_end_reached = [this] { FetchPage(); };
  model_.OnNext(model);
}

}  // namespace OrvikGames::Tamsic
