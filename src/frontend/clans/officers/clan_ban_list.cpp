#include "clan_ban_list.h"

#include <algorithm>

#include "api/i_clans_api.h"
#include "engine/reactive/reactive.h"
#include "engine/text/letter_case.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/types/constants.h"
#include "frontend/social/profile/i_profile_service.h"
#include "frontend/social/profile/name_plate_model.h"

namespace OrvikGames::Tamsic {

Observable<Shared<ClanBanListModel>> ClanBanList::CreateClanBanListModel() {
  return Defer([this] {
    Fetch();
    const auto make = [this](const std::optional<Bans>& bans, const std::string& query) {
      return MakeModel(bans, query);
    };
    return CombineLatest(bans_, query_, make);
  });
}

void ClanBanList::Fetch() {
  bans_.OnNext(std::nullopt);
  const auto give_up = [this](const std::exception_ptr& error) {
    errors_.ReportException(error);
    return Return(Bans());
  };
  fetch_.Set((PagesAfter({}) | Catch(give_up)).Subscribe([this](const Bans& bans) { bans_.OnNext(bans); }));
}

// A page that ends where an earlier one did is the last one, whatever the backend makes of the cursor.
Observable<ClanBanList::Bans> ClanBanList::PagesAfter(Bans so_far) const {
  const std::string last_id = so_far.empty() ? "" : so_far.back().member_id;
  const auto go_on = [this, so_far = std::move(so_far)](const ListBansResponse& page) {
    const bool has_news =
        !page.bans.empty() && std::ranges::count(so_far, page.bans.back().member_id, &ClanBan::member_id) == 0;
    if (!has_news) return Return(so_far);
    Bans all = so_far;
    all.insert(all.end(), page.bans.begin(), page.bans.end());
    return PagesAfter(std::move(all));
  };
  return clans_.ListBans({last_id, ClanConstants::bans_limit}) | FlatMap(go_on);
}

Shared<ClanBanListModel> ClanBanList::MakeModel(const std::optional<Bans>& bans, const std::string& query) {
  using enum ClanBanListModel::LoadState;
  const auto model = std::make_shared<ClanBanListModel>();
  if (!bans) return model;
  const auto is_wanted = [&](const ClanBan& ban) {
    const bool is_found =
        query.empty() || !std::ranges::search(ban.display_name, query, {}, &ToLowerCase, &ToLowerCase).empty();
    return ban.banned_at && is_found;
  };
  Bans wanted;
  std::ranges::copy_if(*bans, std::back_inserter(wanted), is_wanted);
  std::ranges::stable_sort(wanted, std::greater(), &ClanBan::banned_at);
  for (const ClanBan& ban : wanted) {
    const auto plate = std::make_shared<NamePlateModel>(ban);
    plate->on_view_profile_clicked = [this, id = ban.member_id] {
      profiles_.ShowPlayerProfile(id).Subscribe().AddTo(profiles_shown_);
    };
    model->bans.push_back(plate);
  }
  model->load_state = wanted.empty() ? NoResults : Loaded;
  model->is_search = !query.empty();
  model->on_search = [this](const std::string& text) { query_.OnNext(text); };
  model->on_refresh = [this] { Fetch(); };
  return model;
}

}  // namespace OrvikGames::Tamsic
