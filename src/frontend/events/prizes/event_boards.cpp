/*
 * Opens the leaderboard and prize dialogs of an event and feeds them. StandingsFor joins boards,
 * player, clan and tab changes into one stream; each dialog maps it onto a single model, which is
 * changed in place and sent again. The model's callbacks lead back here: a tab click sets
 * current_tab and makes the stream emit, and the join button leads to JoinClan.
 */
#include "frontend/events/prizes/event_boards.h"

#include <vector>

#include "api/records/leaderboards.h"
#include "api/send_report.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/scene_names.h"
#include "frontend/contracts/i_clans_service.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/prizes/prize_item_model.h"
#include "frontend/events/rules/event_rules.h"
#include "frontend/events/state/live_event_state.h"
#include "frontend/navigation/i_tab_provider.h"
#include "frontend/plates/clan_widget_model.h"
#include "ui/dialogs/dialog_content_root.h"

#include "board_models.h"
#include "standings.h"

namespace OrvikGames::Tamsic {

void EventBoards::ShowLeaderboard(const Shared<const LiveEvent>& live_event,
                                  const std::optional<ClientScoring>& scoring) {
  if (live_event->exploration) return;
  const auto model = std::make_shared<LeaderboardModel>(*live_event);
  // Must be set before the first standings arrive, because the entries copy this callback when
  // they are made.
  if (scoring) model->on_victory_point_info_clicked = [=, this] { rules_->ShowVictoryPointInfoScreen(scoring); };
  const auto show = [model](const Standings& standings) {
    model->SetStandings(standings);
    return model;
  };
  const auto models = StandingsFor(*model, live_event->id, "position") | Map(show);
  const Shared<IDialog> dialog = dialogs_->ShowDialog(DialogOf(ContentSceneNames::leaderboard_screen, models));
  // Without a dialog, the boards are not updated and no report is sent.
  if (!dialog) return;
  state_->UpdateLeaderboards();
  const auto report = [this, model, is_season = live_event->season != nullptr] {
    // Read when the dialog gives its result, so the flag covers the tabs seen until then.
    const Json::Object details = {{"leaderboard_type", is_season ? "ranked" : "campaign"},
                                  {"clans_tab_viewed", model->has_viewed_clan_tab && !is_season ? "t" : "f"}};
    SendReport(*api_, "viewed_leaderboard", details).AddTo(subscriptions_);
  };
  dialog->Result().Subscribe(report).AddTo(subscriptions_);
}

void EventBoards::ShowPrizes(const Shared<const LiveEvent>& live_event, std::optional<int> stage_index) {
  const auto model = std::make_shared<PrizesModel>(*live_event, live_event->StageAt(stage_index));
  const auto show = [=, this](const Standings& standings) { return WithPrizes(model, standings); };
  // The prize rows are streams themselves, so SwitchMap drops those of the former standings when
  // new ones come; a plain Map would hand on streams instead of models.
  const auto models = StandingsFor(*model, live_event->IdAt(stage_index), "rewards") | SwitchMap(show);
  if (dialogs_->ShowDialog(DialogOf(ContentSceneNames::campaign_prize_screen, models))) state_->UpdateLeaderboards();
}

Observable<Shared<PrizesModel>> EventBoards::WithPrizes(const Shared<PrizesModel>& model,
                                                        const Standings& standings) const {
  model->SetStandings(standings);
  const bool counts_for_former_clan = !standings.ClanOnBoard().empty() && standings.ClanOnBoard() != standings.clan_id;
  model->former_clan = counts_for_former_clan ? clans_->CreateClanWidgetModel(*standings.clans->player_clan) : nullptr;
  const LeaderboardEntry* const own = standings.OwnEntry(model->current_tab);
  std::vector<Observable<Shared<PrizeItemModel>>> rows;
  for (const Prize& prize : model->Prizes()) {
    // Without an entry the position is -1, which locks every prize. A prize without a range of
    // positions gives no row.
    const auto row = rewards_->CreatePrizeItemModel(prize, own ? own->position : -1);
    if (row) rows.push_back(*row);
  }
  const auto list = [model](const std::vector<Shared<PrizeItemModel>>& items) {
    model->prize_items = items;
    return model;
  };
  // The list is first sent when each row has had a value.
  return CombineLatest(rows) | Map(list);
}

Observable<Standings> EventBoards::StandingsFor(BoardModel& model, const std::string& board_id,
                                                const std::string& location) {
  // It starts with a value because CombineLatest waits for every source; otherwise nothing would
  // show until the first click on a tab.
  const BehaviourSubject<Unit> tab_changed{Unit()};
  // The model owns the callback, which so may know it.
  model.on_tab_clicked = [&model, changed = tab_changed.AsObserver()](LeaderboardScreenTab tab) {
    // The tab must be set before the signal, since the standings sent on by it are read for
    // current_tab.
    model.current_tab = tab;
    changed.OnNext({});
  };
  model.on_join_clan_clicked = [=, this] { JoinClan(location); };
  using Board = Shared<const LiveEventLeaderboard>;
  const auto combine = [](const Board& players, const Board& clans, const std::string& player_id,
                          const std::string& clan_id, const std::optional<Instant>& clan_join_time, Unit) {
    return Standings{players, clans, player_id, clan_id, clan_join_time};
  };
  return CombineLatest(state_->GetLeaderboard(board_id), state_->GetClanLeaderboard(board_id), state_->GetPlayerID(),
                       state_->GetClanID(), state_->GetClanJoinTime(), tab_changed, combine);
}

void EventBoards::JoinClan(const std::string& location) {
  // The search tab and the report follow only if the screen was reached.
  if (!tab_provider_ || !GoToScreen(*tab_provider_, *dialogs_, MenuSceneName::guild_screen)) return;
  clans_->SetClanTab(ClansScreenTab::Search);
  SendReport(*api_, "clan_leaderboard_join_clan", {{"location", location}}).AddTo(subscriptions_);
}

}  // namespace OrvikGames::Tamsic
