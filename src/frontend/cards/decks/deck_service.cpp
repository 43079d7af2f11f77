/*
 * Keeps the decks in memory, applies the player's changes and brings them into line with the
 * backend. A profile replaces a deck only where IsNews allows it, so edits and recent saves are
 * not undone. Changes are made to the tabs in place, marked with has_changes and told to the
 * observers; they are sent with the next save, and saves take turns through InTurn. While a lent
 * deck stands in for the player's own at the backend, is_replaced blocks ordinary saves until
 * ReturnOwnDeck.
 */
#include "deck_service.h"

#include <algorithm>
#include <set>
#include <utility>

#include "api/i_player_api.h"
#include "api/i_tamsic_api.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/logging/i_game_logger.h"
#include "foundation/requests/request_operators.h"
#include "foundation/types/constants.h"
#include "foundation/types/element_at.h"
#include "game/state/game_state_repository.h"

#include "deck_purpose.h"
#include "kept_decks.h"

namespace OrvikGames::Tamsic {
namespace {

Shared<DeckModel> MakeTab(const std::string& deck_id, int index, const Deck& record) {
  const auto tab = std::make_shared<DeckModel>();
  // Names count from one: index 0 without a name becomes "Deck 1".
  tab->deck_name = record.deck_tab_name.empty() ? Format("Deck {0}", index + 1) : record.deck_tab_name;
  tab->deck_id = deck_id;
  tab->tab_id = index;
  tab->warlord = record.warlord;
  tab->bodyguards = record.bodyguards;
  return tab;
}

// There is a tab in any case, and a selected one.
Shared<DecksModel> MakeDecks(const std::string& deck_id, ProfileDecks record) {
  if (record.decks.empty()) record.decks.emplace_back();
  const auto decks = std::make_shared<DecksModel>();
  decks->deck_id = deck_id;
  // The size is read before the tab is added, so it is the index of that tab.
  for (const Deck& tab : record.decks) decks->decks.push_back(MakeTab(deck_id, std::ssize(decks->decks), tab));
  // An index outside the tabs is ignored, and the model keeps the selection it began with.
  if (At(decks->decks, record.current_deck_tab)) decks->selected_deck_tab = record.current_deck_tab;
  return decks;
}

// Takes away one copy for each time that a card is named: removing {"a"} from {"a", "b", "a"}
// leaves {"b", "a"}. Ids that are not there are passed over.
void RemoveOneOfEach(const std::vector<std::string>& ids, std::vector<std::string>& from) {
  for (const std::string& id : ids) {
    const auto found = std::ranges::find(from, id);
    if (found != from.end()) from.erase(found);
  }
}

template <class Request>
void NameBattle(const std::optional<TrainingCageBattleDeckEdit>& battle, Request& request) {
  if (!battle) return;
  request.training_cage_id = battle->cage_id;
  request.training_cage_battle_index = battle->battle_index;
}

Deck LineUpOf(const DeckOverride& lent) {
  Deck cards = {.warlord = lent.warlord ? lent.warlord->id : ""};
  std::ranges::transform(lent.bodyguard_deck, std::back_inserter(cards.bodyguards), &CardOverride::id);
  return cards;
}

// A request names one warlord for all its tabs, so each line-up gets him.
std::vector<Deck> LineUpsOf(const PlayerUpdateDecksRequest& save) {
  std::vector<Deck> tabs;
  for (const auto& bodyguards : save.decks) tabs.push_back({.warlord = save.warlord, .bodyguards = bodyguards});
  return tabs;
}

// Whether the backend has the deck as it was saved by this.
bool Holds(const ProfileDecks& record, const PlayerUpdateDecksRequest& save) {
  // Only the selected tab is compared, and its bodyguards must be in the same order.
  const Deck* const tab = At(record.decks, save.selected_tab);
  const auto* const bodyguards = At(save.decks, save.selected_tab);
  return tab && bodyguards && tab->warlord == save.warlord && tab->bodyguards == *bodyguards;
}

}  // namespace

void DeckService::OnInitialise() {
  const auto take_data = [this](const Shared<const CardData>& data) {
    logger_->Info("DeckService::SubscribeToCardData - Card data received.");
    card_data_ = data;
    RecalculateDeckLimits();
  };
  // Only remembered, without touching a deck. Refilling and recalling line-ups read it, while the
  // decks themselves follow the stream below.
  repository_->LatestPlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { latest_profile_ = profile; })
      .AddTo(subscriptions_);
  repository_->PlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { TakeProfile(profile); })
      .AddTo(subscriptions_);
  repository_->CardData().Subscribe(take_data).AddTo(subscriptions_);
  (repository_->PlayerProfile() | Map(&PlayerProfile::rank) | Distinct())
      .Subscribe([this] { RecalculateDeckLimits(); })
      .AddTo(subscriptions_);
  const auto take_kept = [this](const std::vector<KeptDeck>& decks, const Shared<const PlayerProfile>& profile) {
    for (const KeptDeck& kept : decks) TakeKeptDeck(kept, *profile);
    return Unit();
  };
  // Kept decks can only be judged against a profile, so they wait for the first one.
  Zip(kept_decks_->Load(), repository_->LatestPlayerProfile(), take_kept).Subscribe().AddTo(subscriptions_);
}

void DeckService::Dispose() {
  is_saving_.Dispose();
  warlord_change_.Dispose();
  subscriptions_.Dispose();
}

// --- What the backend tells

void DeckService::TakeProfile(const Shared<const PlayerProfile>& profile) {
  logger_->Info("DeckService::SubscribeToDeckInProfile - Decks received.");
  profile_ = profile;
  // Makes entries for decks that are new, so that the loop below covers them together with those
  // that the profile lacks.
  for (const auto& [deck_id, record] : profile->decks) DeckWith(deck_id);
  for (auto& [deck_id, deck] : decks_) {
    const Shared<DecksModel> present = deck.model.Value();
    const bool is_news = IsNews(deck_id, deck);
    // A deck that is missing from the profile becomes an empty one if this counts as news.
    const Shared<DecksModel> next = is_news ? MakeDecks(deck_id, profile->decks.ValueOr(deck_id, {})) : present;
    // The profile knows the selected tab only if no update is on its way and it was fetched no
    // earlier than the last one ended. If an update ended at 12s, a profile from 10s may still
    // have the old tab, so the player's choice stays as long as that tab exists.
    const bool knows_tab = deck.tab_updates_under_way == 0 && profile->fetched_at >= deck.tab_sent_at;
    if (!knows_tab && At(next->decks, present->selected_deck_tab)) next->selected_deck_tab = present->selected_deck_tab;
    // Their cards may have been upgraded, also where the deck stays.
    for (const Shared<DeckModel>& tab : next->decks) Summarise(*tab);
    if (is_news) deck.model.OnNext(next);
  }
  card_items_.Set(ModelsOf(profile->cards, card_items_.Value()));
}

// The deck that was edited has not taken what came meanwhile, perhaps from another device.
void DeckService::SetEditingDeck(bool is_editing) {
  is_editing_ = is_editing;
  // Has to follow the change of the flag, or IsNews would turn the deck away again.
  if (!is_editing && profile_) TakeProfile(profile_);
}

// The game ended between the two saves. Whoever has built another deck since, elsewhere, has no use for this one.
void DeckService::TakeKeptDeck(const KeptDeck& kept, const PlayerProfile& profile) {
  if (kept.player_id != profile.id) return;
  const std::string& deck_id = kept.own.deck_id;
  const ProfileDecks* const record = profile.decks.Find(deck_id);
  if (!record || !Holds(*record, kept.lent)) return kept_decks_->Forget(profile.id, deck_id);
  Entry& deck = DeckWith(deck_id);
  deck.model.OnNext(MakeDecks(deck_id, *record));
  // The battle has to be known before the deck is returned, since RequestFor names it in the save.
  if (const std::string& cage = kept.own.training_cage_id; !cage.empty()) {
    deck.training_battle = {{cage, kept.own.training_cage_battle_index.value_or(0)}};
  }
  Fill(deck, kept.own.warlord, LineUpsOf(kept.own));
  // ReturnOwnDeck does nothing without this flag, and clears it again.
  deck.is_replaced = true;
  ReturnOwnDeck(deck_id);
}

bool DeckService::IsNews(const std::string& deck_id, const Entry& deck) const {
  if (is_editing_ && deck_id == current_deck_id_) return false;
  // A profile that was fetched before the last save ended may still have the deck as it was.
  if (profile_->fetched_at < deck.saved_at) return false;
  // One unsaved tab is enough to hold back the whole deck, as its tabs are replaced together.
  return std::ranges::none_of(deck.model.Value()->decks, &DeckModel::has_changes);
}

// --- What the deck is for

void DeckService::SetCurrentLiveEvent(Shared<const LiveEvent> live_event) {
  purpose_.live_event = std::move(live_event);
  RecalculateDeckLimits();
}

void DeckService::SetCurrentPvpConfig(std::optional<FriendlyPvpConfigResponse> config) {
  purpose_.friendly_pvp_config = std::move(config);
  RecalculateDeckLimits();
}

void DeckService::SetCurrentTrainingCageBattle(std::optional<TrainingCageBattleDeckEdit> battle) {
  // Kept with the deck as well, so that a later save can name the battle even when another deck
  // has been opened since.
  if (battle) DeckWith(DeckIdOf({.training_battle = battle})).training_battle = battle;
  purpose_.training_battle = std::move(battle);
  RecalculateDeckLimits();
}

void DeckService::SetCurrentStageIndex(std::optional<int> stage_index) {
  purpose_.stage_index = stage_index;
  RecalculateDeckLimits();
}

void DeckService::RecalculateDeckLimits() {
  // Until there are characters and ranks, the earlier limits stay. LimitsFor cannot work with an
  // empty table of ranks.
  if (!card_data_ || card_data_->characters.empty() || card_data_->ranks.empty()) return;
  limits_ = LimitsFor(purpose_, *card_data_, profile_ ? profile_->rank : 0);
  // Follows the change of limits_, because the check in HasValidDeck runs on this signal and reads
  // them from there.
  max_deck_points_.OnNext(limits_.points);
  max_deck_slots_.OnNext(limits_.slots);
  logger_->InfoFormat("DeckService::RecalculateDeckLimits - Max deck points: {0}, Max deck slots: {1}", limits_.points,
                      limits_.slots);
}

// --- The decks

Observable<Shared<DecksModel>> DeckService::GetDeckObservable(const std::string& deck_id) {
  return DeckWith(deck_id).model;
}

Observable<Shared<DecksModel>> DeckService::EnsureDeckObservable(const std::string& deck_id) {
  return DeckWith(deck_id).model;
}

// Finds the deck or makes a blank one. The number of tabs counts only for a new deck; one that
// exists keeps its own. There is at least one tab either way, which is why others may use the
// front one without asking.
DeckService::Entry& DeckService::DeckWith(const std::string& deck_id, int tabs) {
  const auto [place, is_new] = decks_.try_emplace(deck_id);
  Entry& deck = place->second;
  if (is_new) deck.model.OnNext(MakeDecks(deck_id, {.decks = std::vector<Deck>(std::max(tabs, 1))}));
  return deck;
}

// Fills in what the caller has left open: an empty id stands for the current deck, and -1 for the
// selected tab. It does not check that the tab exists; TabAt does that.
std::optional<DeckService::Place> DeckService::Locate(const std::string& deck_id, int tab,
                                                      std::string_view operation) const {
  Place place = {deck_id.empty() ? current_deck_id_ : deck_id, tab};
  if (place.deck_id.empty()) {
    logger_->WarningFormat("DeckService::{0} - No DeckID nor ActiveDeck specified!", operation);
    return std::nullopt;
  }
  if (place.tab != -1) return place;
  const auto deck = decks_.find(place.deck_id);
  // A deck that is not known yet has no model to ask, so it is treated like the current one. This
  // also keeps the end iterator from being read below.
  const bool is_current = place.deck_id == current_deck_id_ || deck == decks_.end();
  place.tab = is_current ? current_deck_tab_ : deck->second.model.Value()->selected_deck_tab;
  if (place.tab != -1) return place;
  logger_->WarningFormat("DeckService::{0} - Invalid deck tab specified", operation);
  return std::nullopt;
}

// Makes the deck if it is unknown, and gives null for a tab out of range. The tab belongs to the
// deck's present model, so the pointer should not be kept once another model may have come.
DeckModel* DeckService::TabAt(const Place& place) {
  const Shared<DecksModel> decks = DeckWith(place.deck_id).model.Value();
  const Shared<DeckModel>* const tab = At(decks->decks, place.tab);
  return tab ? tab->get() : nullptr;
}

// The warlord takes one of the places.
bool DeckService::HasRoomIn(const DeckModel& tab) const {
  // With 5 slots, 3 bodyguards leave room for one more (4 < 5), and 4 do not.
  return std::ssize(tab.bodyguards) + 1 < limits_.slots;
}

// Each card counts once, however often the deck holds it.
void DeckService::Summarise(DeckModel& tab) const {
  // The views point into the tab's own strings, which must not change before the loop has ended.
  std::set<std::string_view> ids(tab.bodyguards.begin(), tab.bodyguards.end());
  ids.insert(tab.warlord);
  tab.points = tab.ranged = tab.psychic = tab.melee = tab.wounds = tab.initiative = 0;
  int count = 0;
  for (const std::string_view id : ids) {
    const Shared<const Character>* const record = profile_ ? profile_->cards.Find(id) : nullptr;
    // Cards that the profile does not have add nothing and do not count for the average.
    if (!record) continue;
    const CharacterModel card(*record);
    tab.points += card.points;
    tab.ranged += card.RangedAttackPoints();
    tab.psychic += card.PsychicAttackPoints();
    tab.melee += card.MeleeAttackPoints();
    tab.wounds += card.Wounds();
    tab.initiative += card.initiative;
    ++count;
  }
  // The other values are sums, but this is the mean: 30, 40 and 50 give 40. At least 1 as the
  // divisor covers a deck without known cards.
  tab.initiative /= std::max(count, 1);
}

Observable<bool> DeckService::HasValidDeck(const std::string& deck_id, int selected_tab) {
  // The last two arguments are not used. Their streams are there so that a change of the limit or
  // of the friendly config leads to a new check, for which MaxPointsOf reads the values itself. A
  // deck that has exactly the limit is valid.
  const auto is_valid = [=, this](const Shared<DecksModel>& decks, int,
                                  const Shared<const FriendlyPvpConfigResponse>&) {
    const int tab = selected_tab == -1 ? decks->selected_deck_tab : selected_tab;
    const Shared<DeckModel>* const deck = At(decks->decks, tab);
    return deck && !(*deck)->warlord.empty() && (*deck)->points <= MaxPointsOf(deck_id);
  };
  return CombineLatest(GetDeckObservable(deck_id), max_deck_points_, repository_->FriendlyPvpConfig(), is_valid);
}

// The limits are those of whatever deck was opened last. That for friends is asked for at any time, and has its own.
int DeckService::MaxPointsOf(const std::string& deck_id) const {
  if (deck_id != DeckType::friendly_pvp || !card_data_ || card_data_->ranks.empty()) return limits_.points;
  const DeckPurpose purpose = {.friendly_pvp = true,
                               .friendly_pvp_config = *PresentValue(repository_->FriendlyPvpConfig()).value()};
  return LimitsFor(purpose, *card_data_, profile_ ? profile_->rank : 0).points;
}

// --- What the player changes

void DeckService::SetLent(const std::string& deck_id, bool is_lent) {
  Entry& deck = DeckWith(deck_id);
  // own_tabs is filled only while the deck is lent, so this returns when the deck already is as
  // asked.
  if (is_lent != deck.own_tabs.empty()) return;
  if (!is_lent) {
    // Emptied before the fill, so that the deck no longer counts as lent when the observers hear
    // of it.
    const std::vector<Deck> own_tabs = std::exchange(deck.own_tabs, {});
    return Fill(deck, own_tabs.front().warlord, own_tabs);
  }
  const Shared<DecksModel> decks = deck.model.Value();
  // Without a warlord there is nothing to miss.
  if (decks->decks.front()->warlord.empty()) return;
  for (const Shared<DeckModel>& tab : decks->decks) {
    deck.own_tabs.push_back({.warlord = tab->warlord, .bodyguards = tab->bodyguards});
  }
}

// Among those that the backend keeps, the newest is the last one. A deck that was never changed is not there, and began
// like the usual one.
void DeckService::RecallOwnDeck(const std::string& deck_id) {
  if (!latest_profile_) return;
  Entry& deck = DeckWith(deck_id);
  // The first tab speaks for all, as they share a warlord. Line-ups with him are left out below,
  // since they may be the lent ones.
  const std::string lent_warlord = deck.model.Value()->decks.front()->warlord;
  std::vector<Deck> line_ups = latest_profile_->saved_decks.ValueOr(deck_id, {});
  std::erase_if(line_ups, [&](const Deck& own) { return own.warlord.empty() || own.warlord == lent_warlord; });
  if (line_ups.empty()) line_ups = latest_profile_->decks.ValueOr(DeckType::war, {}).decks;
  // Fill keeps only those of the newest warlord: from line-ups of A, B and B it takes the two of
  // B.
  if (!line_ups.empty()) Fill(deck, line_ups.back().warlord, line_ups);
}

void DeckService::SetWarlord(const std::string& warlord_id, const std::string& deck_id, bool silent) {
  const std::optional<Place> place = Locate(deck_id, 0, "SetWarlord");
  if (!place) return;
  const auto change = [=, this] { ChangeWarlord(warlord_id, place->deck_id); };
  if (silent) return change();
  const auto save = SaveDeck("", -1) | UseLoadingCounter(*loading_) | UseErrorService(*errors_);
  // The current deck is saved first and the change waits for it, because Fill overwrites the
  // bodyguards in the tabs. A silent change skips the save.
  warlord_change_.SubscribeTo(save, change);
}

void DeckService::ChangeWarlord(const std::string& warlord_id, const std::string& deck_id) {
  std::vector<Deck> line_ups;
  if (latest_profile_) line_ups = latest_profile_->saved_decks.ValueOr(deck_id, {});
  // If the deck is made here, it gets a tab for each saved line-up of this warlord.
  Fill(DeckWith(deck_id, std::ranges::count(line_ups, warlord_id, &Deck::warlord)), warlord_id, line_ups);
}

// All tabs have the same warlord, and each gets the bodyguards that it had with him.
void DeckService::Fill(Entry& deck, const std::string& warlord_id, std::vector<Deck> line_ups) {
  // What is left is matched to the tabs by position: of saved line-ups A, B and A, warlord A gets
  // the first in tab 0 and the third in tab 1. Further tabs are left without bodyguards.
  std::erase_if(line_ups, [&](const Deck& line_up) { return line_up.warlord != warlord_id; });
  const Shared<DecksModel> decks = deck.model.Value();
  for (const Shared<DeckModel>& tab : decks->decks) {
    const Deck* const line_up = At(line_ups, tab->tab_id);
    tab->warlord = warlord_id;
    tab->bodyguards = line_up ? line_up->bodyguards : std::vector<std::string>();
    OnChanged(*tab);
  }
  // Told once, after the loop, so that nobody sees tabs with different warlords.
  Tell(deck);
}

bool DeckService::HasRoom(const std::string& deck_id, int selected_tab) {
  const std::optional<Place> place = Locate(deck_id, selected_tab, "HasRoom");
  const DeckModel* const tab = place ? TabAt(*place) : nullptr;
  return tab && HasRoomIn(*tab);
}

void DeckService::AddBodyguard(const std::string& bodyguard_id, const std::string& deck_id, int selected_tab) {
  const std::optional<Place> place = Locate(deck_id, selected_tab, "AddBodyguard");
  if (!place) return;
  if (bodyguard_id.empty()) return logger_->Warning("DeckService::AddBodyguard - No valid bodyguard ID specified!");
  DeckModel* const tab = TabAt(*place);
  if (!tab) return;
  if (!HasRoomIn(*tab)) return logger_->Warning("DeckService::AddBodyguard - All deck slots full");
  tab->bodyguards.push_back(bodyguard_id);
  OnChanged(*tab);
  Tell(DeckWith(place->deck_id));
  // Comes after the model has been told, so that whoever looks for the new card finds it there.
  added_bodyguard_.OnNext(bodyguard_id);
}

void DeckService::DeleteBodyguard(const std::string& bodyguard_id, const std::string& deck_id, int selected_tab) {
  DeleteBodyguards({bodyguard_id}, deck_id, selected_tab);
}

void DeckService::DeleteBodyguards(const std::vector<std::string>& bodyguard_ids, const std::string& deck_id,
                                   int selected_tab) {
  const std::optional<Place> place = Locate(deck_id, selected_tab, "DeleteBodyguards");
  DeckModel* const tab = place ? TabAt(*place) : nullptr;
  if (!tab) return;
  RemoveOneOfEach(bodyguard_ids, tab->bodyguards);
  OnChanged(*tab);
  Tell(DeckWith(place->deck_id));
}

void DeckService::DeleteBodyguardsFromAllDecks(const std::vector<std::string>& bodyguard_ids,
                                               const std::string& deck_id) {
  const std::optional<Place> place = Locate(deck_id, 0, "DeleteBodyguardsFromAllDecks");
  if (!place) return;
  Entry& deck = DeckWith(place->deck_id);
  const Shared<DecksModel> decks = deck.model.Value();
  for (const Shared<DeckModel>& tab : decks->decks) {
    RemoveOneOfEach(bodyguard_ids, tab->bodyguards);
    OnChanged(*tab);
  }
  Tell(deck);
}

void DeckService::OnChanged(DeckModel& tab) const {
  // Keeps profiles from replacing the deck and lets SaveNow send it. OnSaved takes it back.
  tab.has_changes = true;
  Summarise(tab);
}

void DeckService::Tell(Entry& deck) {
  // Sends the same pointer again, as the tabs were changed in place; an observer that compares
  // pointers would see no difference.
  deck.model.OnNext(deck.model.Value());
}

// --- What the backend is told

Observable<Unit> DeckService::SaveDeck(const std::string& deck_id, int selected_tab) {
  const std::optional<Place> place = Locate(deck_id, selected_tab, "SaveDeck");
  // The request is built only when its turn comes, so it has the changes that were made while it
  // waited. Without a deck or tab to save, the result is an immediate success.
  return place ? InTurn([=, this] { return SaveNow(*place); }) : Return(Unit());
}

Observable<Unit> DeckService::SaveLentDeck(const std::string& deck_id, const DeckOverride& lent) {
  const std::optional<Place> place = Locate(deck_id, -1, "SaveLentDeck");
  return place ? InTurn([=, this, cards = LineUpOf(lent)] { return SaveLentNow(*place, cards); }) : Return(Unit());
}

void DeckService::ReturnOwnDeck(const std::string& deck_id) {
  // Has to be cleared before the save, which SaveNow would otherwise skip. A second call then
  // finds nothing to do.
  if (!std::exchange(DeckWith(deck_id).is_replaced, false)) return;
  // If the backend does not take it, trying again is of no use.
  (SaveDeck(deck_id, -1) | InsteadOfRefusal({"invalid_deck", "card_not_found"}, Unit()) | RetryQuietly())
      .Subscribe()
      .AddTo(subscriptions_);
}

// Of several that wait, the first one has begun by the time that the next one hears of the end.
Observable<Unit> DeckService::InTurn(std::function<Observable<Unit>()> save) {
  // Reads the present value, since the one that is passed along may be out of date by then.
  const auto is_its_turn = [this](bool) { return !is_saving_.Value(); };
  return is_saving_ | Filter(is_its_turn) | First() | FlatMap([save = std::move(save)](bool) { return save(); });
}

Observable<Unit> DeckService::SaveNow(const Place& place) {
  const Entry& deck = DeckWith(place.deck_id);
  const DeckModel* const selected = TabAt(place);
  const bool has_changes = std::ranges::any_of(deck.model.Value()->decks, &DeckModel::has_changes);
  // A change in any tab is enough to send them all, but the selected one must have a warlord. A
  // replaced deck is skipped, as saving it would put the player's own back too early.
  if (!selected || selected->warlord.empty() || !has_changes || deck.is_replaced) return Return(Unit());
  // The connection belongs to the service, so the save goes on when the caller stops listening.
  // Success is reported only after the profile has been fetched again.
  return Send(RequestFor(place)) | FlatMap([this](Unit) { return repository_->RefreshPlayerProfile(); }) |
         PublishLast() | Connect(subscriptions_);
}

// From now on, the player's own is a change that is still to be saved.
Observable<Unit> DeckService::SaveLentNow(const Place& place, const Deck& lent) {
  if (!TabAt(place)) return Return(Unit());
  const PlayerUpdateDecksRequest own = RequestFor(place);
  PlayerUpdateDecksRequest request = own;
  request.warlord = lent.warlord;
  // Every tab gets the lent bodyguards, so it does not matter which one is selected.
  std::ranges::fill(request.decks, lent.bodyguards);
  if (own.warlord == request.warlord && own.decks == request.decks) return Return(Unit());
  // Without a warlord there is nothing to miss.
  if (own.warlord.empty()) return Send(request);

  Entry& deck = DeckWith(place.deck_id);
  deck.is_replaced = true;
  // The marks stop a profile that has the lent cards from overwriting the player's own, and let
  // ReturnOwnDeck send these later.
  for (const Shared<DeckModel>& tab : deck.model.Value()->decks) tab->has_changes = true;
  // Noted down before the lent deck is sent. In the other order, a game that ended in between
  // would leave no trace of the player's own deck.
  return kept_decks_->Keep({latest_profile_ ? latest_profile_->id : "", own, request}) |
         FlatMap([=, this](Unit) { return Send(request); });
}

// The tab must exist, as its warlord is read without a check; both callers ask TabAt first.
PlayerUpdateDecksRequest DeckService::RequestFor(const Place& place) {
  const Entry& deck = DeckWith(place.deck_id);
  PlayerUpdateDecksRequest request = {
      .deck_id = place.deck_id, .selected_tab = place.tab, .warlord = TabAt(place)->warlord};
  for (const Shared<DeckModel>& tab : deck.model.Value()->decks) request.decks.push_back(tab->bodyguards);
  NameBattle(deck.training_battle, request);
  return request;
}

Observable<Unit> DeckService::Send(const PlayerUpdateDecksRequest& request) {
  // Held from the start of the request until it ends, also by failing, so that a failed save does
  // not block those that wait. OnSaved runs while it is still held, and the next save finds the
  // marks up to date.
  const auto hold_others = [this] {
    is_saving_.Set(true);
    return Subscription([this] { is_saving_.Set(false); });
  };
  return api_->Player().UpdateDecks(request) | Do([=, this](Unit) { OnSaved(request); }) | Using(hold_others) |
         PublishLast() | Connect(subscriptions_);
}

// What was changed meanwhile has still to be saved.
void DeckService::OnSaved(const PlayerUpdateDecksRequest& request) {
  Entry& deck = DeckWith(request.deck_id);
  deck.saved_at = clock_->Source().Elapsed();
  const Shared<DecksModel> decks = deck.model.Value();
  for (const Shared<DeckModel>& tab : decks->decks) {
    const std::vector<std::string>* const saved = At(request.decks, tab->tab_id);
    // If {a, b} was sent and the tab has become {a, b, c} meanwhile, the lists differ and the mark
    // stays.
    if (saved && tab->warlord == request.warlord && tab->bodyguards == *saved) tab->has_changes = false;
  }
  const bool is_all_saved = std::ranges::none_of(decks->decks, &DeckModel::has_changes);
  // After a lent deck has been sent, the player's own still differs from it in some tab, so the
  // note stays until that has been saved too.
  if (is_all_saved && latest_profile_) kept_decks_->Forget(latest_profile_->id, request.deck_id);
}

Observable<Unit> DeckService::UpdateSelectedDeckTab(const std::string& deck_id, int selected_tab) {
  const std::optional<Place> place = Locate(deck_id, selected_tab, "UpdateSelectedDeckTab");
  if (!place) return Return(Unit());
  // A new deck is made with enough tabs for this index: tab 2 asks for 3. One that exists may
  // still have too few, hence the check that follows.
  Entry& deck = DeckWith(place->deck_id, place->tab + 1);
  if (!TabAt(*place)) {
    logger_->Warning("DeckService::UpdateSelectedDeckTab - Invalid deck tab specified");
    return Return(Unit());
  }
  // Takes effect at once, before the backend has answered, and is not taken back if the request
  // fails.
  deck.model.Value()->selected_deck_tab = current_deck_tab_ = place->tab;
  Tell(deck);

  PlayerUpdateSelectedDeckTabRequest request = {.deck_id = place->deck_id, .selected_tab = place->tab};
  NameBattle(deck.training_battle, request);
  // Makes TakeProfile keep the local tab until a profile is recent enough to know it. It is a
  // count and not a flag because updates may overlap. The entry is held by reference, so it must
  // not be removed or moved while a request runs.
  const auto keep_from_profiles = [this, &deck] {
    ++deck.tab_updates_under_way;
    return Subscription([this, &deck] {
      --deck.tab_updates_under_way;
      deck.tab_sent_at = clock_->Source().Elapsed();
    });
  };
  // Does not wait its turn among the saves, nor is it connected to the service as they are.
  return api_->Player().UpdateSelectedDeckTab(request) | Using(keep_from_profiles);
}

}  // namespace OrvikGames::Tamsic
