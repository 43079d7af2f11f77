#pragma once

#include <optional>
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
  // Each subscription begins anew. There is one at a time.
  Observable<Shared<ClanSearchModel>> CreateClanSearchModel();

  void Dispose() override;

 private:
  // All pages so far.
  struct Results {
    std::vector<Shared<ClanWidgetModel>> clans;
    int pages = 0;
    std::optional<SearchAfter> last;  // where the next one begins
    bool has_more = false;
  };

  void OnInitialise() override;
  // What the page looks for by itself: who has not asked for it only hears there if it fails.
  void Begin();
  // From the first page on.
  void Search(const std::string& query);
  void Retry();
  void FetchPage();
  Observable<ListClansResponse> Page() const;
  void TakePage(const ListClansResponse& page);
  void Publish(bool is_new = false);

  Need<ITamsicApi> api_{this};
  Need<GameStateRepository> repository_{this};
  Need<IClansService> clans_{this};
  Need<IErrorService> errors_{this};

  bool has_clan_ = false, has_failed_ = false, was_asked_for_ = false;
  std::string query_;
  Results results_;
  BehaviourSubject<Shared<ClanSearchModel>> model_{std::make_shared<ClanSearchModel>()};
  SubscriptionSlot request_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
