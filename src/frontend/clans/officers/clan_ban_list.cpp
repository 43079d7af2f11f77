/*
 * Loads the clan's bans page by page, turns them into name plates and filters those by the
 * player's query. Fetch writes to bans_ and a search writes to query_, and a change in either
 * yields a fresh model. Searching uses the plates already loaded and sends no request.
 */
#include "clan_ban_list.h"

#include <algorithm>

#include "api/i_clans_api.h"
#include "engine/reactive/reactive.h"
#include "engine/text/letter_case.h"
#include "foundation/requests/all_pages.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/types/constants.h"
#include "frontend/contracts/i_profile_service.h"
#include "frontend/plates/name_plate_model.h"

namespace OrvikGames::Tamsic {

Observable<Shared<ClanBanListModel>> ClanBanList::CreateClanBanListModel() {
  // Deferred, so each subscription fetches, not the mere call. Bans and query live in the list and
  // outlast a subscription.
  return Defer([this] {
    Fetch();
    const auto make = [this](const Shared<const Plates>& bans, const std::string& query) {
      return MakeModel(bans, query);
    };
    return CombineLatest(bans_, query_, make);
  });
}

void ClanBanList::Fetch() {
  const auto give_up = [this](const std::exception_ptr& error) {
    errors_.ReportException(error);
    const Shared<const Plates> known = bans_.Value();
    // Putting the known plates out again, or an empty list if there are none, ends the wait after
    // a failure.
    bans_.OnNext(known ? known : std::make_shared<const Plates>());
  };
  const auto keep = [this](const Bans& bans) { bans_.OnNext(PlatesFor(bans)); };
  const auto page_after = [this](const std::string& member_id) {
    return clans_.ListBans({member_id, ClanConstants::bans_limit}) | Map(&ListBansResponse::bans);
  };
  fetch_.SubscribeTo(AllPages(page_after, &ClanBan::member_id), keep, give_up);
}

Shared<const ClanBanList::Plates> ClanBanList::PlatesFor(const Bans& bans) {
  Plates plates;
  for (const ClanBan& ban : bans) {
    // Bans without a time are left out, so the sort below has one for every plate.
    if (!ban.banned_at) continue;
    plates.push_back(std::make_shared<NamePlateModel>(ban));
    plates.back()->on_view_profile_clicked = [this, id = ban.member_id] {
      profiles_.ShowPlayerProfile(id).Subscribe().AddTo(profiles_shown_);
    };
  }
  // Times 10, 30, 20 become 30, 20, 10; equal ones keep their order.
  std::ranges::stable_sort(plates, std::greater(), [](const auto& plate) { return plate->banned_at; });
  return std::make_shared<const Plates>(std::move(plates));
}

Shared<ClanBanListModel> ClanBanList::MakeModel(const Shared<const Plates>& bans, const std::string& query) {
  using enum ClanBanListModel::LoadState;
  const auto model = std::make_shared<ClanBanListModel>();
  model->query = query;
  model->on_search = [this](const std::string& text) { query_.OnNext(text); };
  // Until there has been an answer, the model can be searched but not refreshed.
  if (!bans) return model;
  const auto is_wanted = [&](const Shared<NamePlateModel>& plate) {
    // Ignores case: "AN" finds "Dana". The empty query needs its own check, because searching for
    // nothing returns an empty range, which counts as false.
    return query.empty() || std::ranges::search(plate->display_name, query, {}, &ToLowerCase, &ToLowerCase);
  };
  std::ranges::copy_if(*bans, std::back_inserter(model->bans), is_wanted);
  model->load_state = model->bans.empty() ? NoResults : Loaded;
  model->on_refresh = [this] { Fetch(); };
  return model;
}

}  // namespace OrvikGames::Tamsic
