#pragma once

#include <string>
#include <vector>

#include "api/records/clans.h"
#include "engine/container/need.h"
#include "engine/reactive/subject.h"

#include "clans_screen_models.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IErrorService;
class ITamsicApi;

// Finds clans by their names. Who has none is shown some that would suit him.
class ClanSearch final : public IDisposable, public HasNeeds {
 public:
  Observable<Shared<ClanSearchModel>> CreateClanSearchModel();

  void Dispose() override;

 private:
  void OnInitialise() override;
  // From the first page on.
  void Search(const std::string& query);
  void FetchPage();
  Observable<ListClansResponse> Page() const;
  void TakePage(const ListClansResponse& page);
  void Publish();

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IClansService> clans_{this};
  Need<IErrorService> errors_{this};

  bool has_clan_ = false, has_answer_ = false, has_more_ = false, is_new_ = true;
  std::string query_;
  int pages_ = 0;
  std::optional<SearchAfter> last_;
  std::vector<Shared<ClanWidgetModel>> found_;
  BehaviourSubject<Shared<ClanSearchModel>> model_{std::make_shared<ClanSearchModel>()};
  SubscriptionSlot request_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
