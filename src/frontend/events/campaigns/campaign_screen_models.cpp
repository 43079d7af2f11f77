/*
 * Builds the stream of models behind the campaign screen and carries out what the player asks for
 * there. Create follows the newest form of the event and, for each, lets CreateFor join the
 * player's news, the store offers, the prizes and a tick each minute into one model. That model is
 * shared and updated in place, so the same object is emitted again until the event changes.
 * SetCallbacks wires the buttons that need no news; the war button is set anew at each refresh, as
 * Fight depends on the latest news and offers.
 */
#include "campaign_screen_models.h"

#include <algorithm>

#include "api/records/live_event_progress.h"
#include "api/records/player_profile.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/types/element_at.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/contracts/i_deck_service.h"
#include "frontend/events/campaigns/campaign_milestones.h"
#include "frontend/events/campaigns/event_campaign.h"
#include "frontend/events/prizes/event_boards.h"
#include "frontend/events/prizes/event_rewards.h"
#include "frontend/events/rules/event_rules.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/events/state/live_event_state.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "campaign_offers.h"
#include "campaign_popup_models.h"
#include "campaign_screen_model.h"
#include "campaign_upsells.h"

namespace OrvikGames::Tamsic {
namespace {

using Save = Shared<const LiveEventCampaignSaveData>;

// What the player would begin with grows by itself.
Observable<Unit> EachMinute() {
  // CombineLatest waits for a first value from each source, so without StartWith the screen would
  // have no model for a minute.
  return Interval(1min) | StartWith(Unit());
}

bool HaveSameMilestones(const Save& left, const Save& right) {
  const auto milestones = [](const Save& save) {
    // The pair of -1 keeps not joined apart from joined with 0 wins and 0 claimed, so joining
    // counts as a change and the prizes are made anew.
    return save ? std::pair(save->num_wins, save->milestone_prizes_claimed) : std::pair(-1, -1);
  };
  return milestones(left) == milestones(right);
}

}  // namespace

Observable<Shared<CampaignScreenModel>> CampaignScreenModels::Create(const EventCampaign& event,
                                                                     const std::optional<ClientScoring>& scoring) {
  // Taken once, before the stream starts: an event that ends while the screen is open keeps true,
  // and one opened after its end keeps false, also in the models that SwitchMap creates later.
  const bool closes_at_end = clock_->Now() < event.term.end_date;
  const auto create = [=, this](const EventCampaign& newest) { return CreateFor(newest, scoring, closes_at_end); };
  return NewestOf(event) | SwitchMap(create);
}

Observable<EventCampaign> CampaignScreenModels::NewestOf(const EventCampaign& event) const {
  const Observable<bool> is_known = state_->IsKnown(event.live_event->id);
  // was_known is read once, here. An event that was known at first and has since vanished is cut
  // off at the present: an end at 18:00 becomes 15:00 if it vanishes at 15:00, while an end
  // already past stays. One that was not known at first keeps its end.
  const auto update = [=, this, was_known = PresentValue(is_known)](const Shared<const LiveEvent>& live_event,
                                                                    bool is_still_known) {
    EventCampaign newest = EventCampaign::In(live_event, event.stage_index).value_or(event);
    if (was_known == true && !is_still_known) newest.term.end_date = std::min(newest.term.end_date, clock_->Now());
    return newest;
  };
  return CombineLatest(state_->NewestOf(event.live_event), is_known, update);
}

Observable<Shared<CampaignScreenModel>> CampaignScreenModels::CreateFor(const EventCampaign& event,
                                                                        const std::optional<ClientScoring>& scoring,
                                                                        bool closes_at_end) {
  const auto model = std::make_shared<CampaignScreenModel>(event);
  model->closes_at_end = closes_at_end;
  model->event_modifiers_active = rules_->HasEventModifiers(event.live_event, event.stage_index);
  model->has_victory_point_info_popup = scoring && !model->hide_leaderboard;
  SetCallbacks(event, scoring, *model);
  const auto refresh = [=, this](const CampaignNews& news, const CampaignOffers& offers,
                                 const std::vector<Shared<MilestonePrizeModel>>& prizes, Unit) {
    model->Update(event, scoring, news, clock_->Now());
    model->milestone_prizes = prizes;
    model->upsell_model = upsells_->CreateSmallPackUpsellModel(offers.upsell_item);
    model->on_war_clicked = [=, this] { Fight(event, news, offers); };
    return model;
  };
  return CombineLatest(NewsOf(event), OffersFor(event), MilestonePrizesOf(event), EachMinute(), refresh);
}

Observable<CampaignNews> CampaignScreenModels::NewsOf(const EventCampaign& event) const {
  // The parameters must follow the order of the sources below. The two boards share a type, as do
  // the two ids, so a swap would still compile.
  const auto combine = [](const Save& save, const Shared<const LiveEventLeaderboard>& board,
                          const Shared<const LiveEventLeaderboard>& clan_board, const std::string& player_id,
                          const std::string& clan_id, const std::optional<Instant>& clan_join_time,
                          const CampaignConfiguration& configuration) {
    return CampaignNews{save, board, clan_board, player_id, clan_id, clan_join_time, configuration};
  };
  return CombineLatest(state_->GetCampaignSaveData(event.id), state_->GetLeaderboard(event.id),
                       state_->GetClanLeaderboard(event.id), state_->GetPlayerID(), state_->GetClanID(),
                       state_->GetClanJoinTime(), config_->GetConfig<CampaignConfiguration>("/liveEvents/campaigns"),
                       combine);
}

Observable<CampaignOffers> CampaignScreenModels::OffersFor(const EventCampaign& event) const {
  // Before joining, difficulty 0 counts. Distinct keeps changes of the save that leave the level
  // alone from testing the cards again.
  const auto difficulty = state_->GetCampaignSaveData(event.id) |
                          Map([](const Save& save) { return save ? save->difficulty_level : 0; }) | Distinct();
  const auto has_warlord = [campaign = event.campaign](const CharacterModels& cards, int level,
                                                       const Shared<const CardData>& card_data) {
    return HasWarlordFor(*campaign, level, cards, *card_data);
  };
  // is_equipped is the answer of HasWarlordFor.
  const auto choose = [campaign = event.campaign](bool is_equipped, const StoreItemModels& store,
                                                  const Amounts& items_bought) {
    return CampaignOffers::In(store, items_bought, *campaign, is_equipped);
  };
  // The inner Distinct lets a change of cards through only if it changes whether there is a
  // warlord; the outer one compares the two items of CampaignOffers.
  return CombineLatest(
             CombineLatest(collection_->Items(), difficulty, repository_->CardData(), has_warlord) | Distinct(),
             store_->StoreVisibleItems(), repository_->PlayerProfile() | Map(&PlayerProfile::items_bought) | Distinct(),
             choose) |
         Distinct();
}

// The newest one that can be claimed shows itself.
Observable<std::vector<Shared<MilestonePrizeModel>>> CampaignScreenModels::MilestonePrizesOf(
    const EventCampaign& event) const {
  // Shared by the prize models and kept across saves: create moves it to the last claimable
  // milestone before it builds the prizes, or to no_preview if there is none.
  const auto previews = std::make_shared<BehaviourSubject<int>>(no_preview);
  const auto create = [=, this](const Save& save) {
    const CampaignMilestones milestones = CampaignMilestones::Of(*event.campaign, save.get());
    previews->OnNext(milestones.last_claimable.value_or(no_preview));
    std::vector<Observable<Shared<MilestonePrizeModel>>> prizes;
    for (int i = 0; i < milestones.count; ++i) {
      const MilestonePrize& prize = (*event.campaign->milestone_prizes)[i];
      // Claims are counted from the front, so the first num_claimed prizes are done. A prize for 5
      // wins with 7 won has -2 missing and can be claimed; with 3 won it has 2 missing and cannot.
      // Without a save no prize can be claimed.
      const bool is_claimed = i < milestones.num_claimed;
      const int missing_wins = prize.wins_required - (save ? save->num_wins : 0);
      const MilestoneState state = {is_claimed, save && !is_claimed && missing_wins <= 0, missing_wins};
      prizes.push_back(
          rewards_->CreateMilestonePrizeModel(prize, state, i, *previews, event.live_event->id, event.stage_index));
    }
    return CombineLatest(prizes);
  };
  return state_->GetCampaignSaveData(event.id) | Distinct(&HaveSameMilestones) | SwitchMap(create);
}

// --- What the player asks for

void CampaignScreenModels::SetCallbacks(const EventCampaign& event, const std::optional<ClientScoring>& scoring,
                                        CampaignScreenModel& model) {
  // The closures hold copies of the event and the scoring, since they run after this call has
  // returned.
  model.on_reward_clicked = [=, this] { boards_->ShowPrizes(event.live_event, event.stage_index); };
  // Explorations have no board to be seen.
  if (!event.stage_index) {
    model.on_leaderboard_clicked = [=, this] { boards_->ShowLeaderboard(event.live_event, scoring); };
  }
  model.on_entry_clicked = [=, this] { requests_->JoinCampaign(event.live_event->id, event.stage_index); };
  model.on_event_modifiers_clicked = [=, this] {
    rules_->ShowEventModifiersScreen(event.live_event, event.stage_index);
  };
  model.on_victory_point_info_clicked = [=, this] { rules_->ShowVictoryPointInfoScreen(scoring); };
  model.on_reset_strikes_clicked = [=, this, price = model.reset_price] { AskToResetStrikes(event, price); };
}

void CampaignScreenModels::Fight(const EventCampaign& event, const CampaignNews& news, const CampaignOffers& offers) {
  // The order decides: a required pack comes first, as the campaign cannot be played without its
  // warlord; then a deck with defeated cards goes to the editor; only a deck that passes both gets
  // the summary.
  if (offers.required_item) return OfferRequiredPack(offers.required_item);
  const DeckPurpose purpose = {.live_event = event.live_event, .stage_index = event.stage_index};
  if (HasDefeatedCards(event, news)) return deck_edit_->ShowEditDeckScreen(purpose);
  deck_edit_->ShowDeckSummary(purpose);
  // The modifiers open after the summary, and only for someone who has not joined or not yet
  // fought a battle here.
  const bool is_new_to_rules = !news.save || !news.save->has_played_battle;
  if (is_new_to_rules && rules_->HasEventModifiers(event.live_event, event.stage_index)) {
    rules_->ShowEventModifiersScreen(event.live_event, event.stage_index);
  }
}

bool CampaignScreenModels::HasDefeatedCards(const EventCampaign& event, const CampaignNews& news) const {
  // deck points into the list held by decks, which must therefore live as long. Without a save, a
  // deck list or a selected deck the answer is false.
  const auto decks = PresentValue(decks_->GetDeckObservable(event.id));
  const Shared<DeckModel>* const deck = decks && *decks ? At((*decks)->decks, (*decks)->selected_deck_tab) : nullptr;
  if (!news.save || !deck) return false;
  const auto is_in_deck = [&](const std::string& card) {
    return card == (*deck)->warlord || std::ranges::count((*deck)->bodyguards, card) > 0;
  };
  return std::ranges::any_of(news.save->defeated_characters, is_in_deck);
}

void CampaignScreenModels::OfferRequiredPack(const Shared<const StoreItemModel>& item) {
  dialogs_->ShowDialog(
      DialogOf(ContentSceneNames::campaign_upsell, Return(upsells_->CreateCampaignUpsellPopupModel(item))));
}

void CampaignScreenModels::AskToResetStrikes(const EventCampaign& event, const std::optional<Price>& price) {
  const auto model = std::make_shared<ResetStrikesModel>(ResetStrikesModel{price});
  const Shared<IDialog> dialog = dialogs_->ShowDialog(DialogOf(ContentSceneNames::reset_strikes_screen, Return(model)));
  // Without a dialog there is no answer to wait for, and the strikes stay.
  if (!dialog) return;
  const auto reset = [this, event_id = event.live_event->id, stage = event.stage_index](DialogResult result) {
    // Any result but Ok, such as Abort from the cancel button, leaves the strikes as they are.
    if (result == DialogResult::Ok) requests_->ResetStrikes(event_id, stage);
  };
  dialog->Result().Subscribe(reset).AddTo(answers_);
}

}  // namespace OrvikGames::Tamsic
