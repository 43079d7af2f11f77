/*
 * Builds the tiles for rewards, leaderboard prizes and milestones as streams of models. What is
 * known at once goes into the model; a card's face, a cosmetic's frame or a pack's picture is
 * filled in from the collection, the player profile or the store, and the same model is sent
 * again. Older prizes pass through InTodaysForm first, so that one overload handles both kinds.
 * The claim callbacks of milestones use this object's requests, so it must outlive those models.
 */
#include "frontend/events/prizes/event_rewards.h"

#include <algorithm>

#include "api/records/player_profile.h"
#include "engine/log/log.h"
#include "engine/reactive/reactive.h"
#include "foundation/types/constants.h"
#include "foundation/types/localisation_keys.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/contracts/i_customisation_service.h"
#include "frontend/events/prizes/milestone_prize_model.h"
#include "frontend/events/prizes/prize_item_model.h"
#include "frontend/events/state/live_event_requests.h"
#include "frontend/rewards/reward_model.h"
#include "frontend/store/shop/i_store_service.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"

namespace OrvikGames::Tamsic {
namespace {

std::string CurrencyTitle(const std::string& id) {
  if (id == CurrencyIds::coins) return "COIN_NAME";
  if (id == CurrencyIds::gems) return "PLASMA_NAME";
  Log::Error("Missing prize id title");
  return "";
}

// The title of a card is told by the collection.
std::string TitleOf(const Reward& reward) {
  if (reward.type == RewardType::Currency) return CurrencyTitle(reward.id);
  if (reward.type == RewardType::Pack) return reward.title.empty() ? "SHOP_CATEGORY_CARDS" : reward.title;
  const auto cosmetic = ICustomisationService::GetCustomisationTypeFromRewardType(reward.type);
  return cosmetic ? ConvertIdToLocalisationKey::Customisation().ValueOr(*cosmetic, "") : "";
}

// The picture of a pack is told by the store.
std::string PictureOf(const Reward& reward) {
  using enum RewardType;
  const bool has_none = reward.type == None || reward.type == Pack || reward.type == CharacterTable ||
                        reward.type == CurrencyTable || reward.type == Battlepass;
  return has_none ? "" : reward.id;
}

// What a tile tells of a card.
struct CardFace {
  std::string title;
  Tamsic::Rarity rarity = Tamsic::Rarity::Invalid;
  // True if the collection lists the card with a quantity of 0 or less; a card that is not found
  // keeps these defaults.
  bool is_new = false;

  // Distinct compares faces by this, so a new field here also decides when a tile is told again.
  bool operator==(const CardFace&) const = default;
};

// Tells again only if this card has changed, since the collection does with each profile. There it stays in its place,
// so that a screen full of rewards need not search for each anew.
Observable<CardFace> FaceOf(const ICollectionService& collection, const std::string& card_id) {
  const auto find = [card_id, place = std::size_t()](const CharacterModels& cards) mutable {
    const auto is_it = [&](const Shared<CharacterModel>& card) { return card->id == card_id; };
    // The size is checked before the index is used, since the list may have shrunk. A card not
    // found leaves place at the size, and the next list is searched again.
    if (place >= cards.size() || !is_it(cards[place])) place = std::ranges::find_if(cards, is_it) - cards.begin();
    if (place == cards.size()) return CardFace();
    const CharacterModel& card = *cards[place];
    return CardFace{card.character->name, card.rarity, card.quantity <= 0};
  };
  return collection.Items() | Map(find) | Distinct();
}

// Fills type, id and count from the older fields if the type is None. The first that applies wins,
// in the order card, pack, gems, coins: 50 gems and 100 coins become 50 gems. The copy keeps the
// ranges of positions and percentages.
LeaderboardPrize InTodaysForm(const Prize& prize) {
  LeaderboardPrize result = prize;
  const auto set = [&](RewardType type, const std::string& id, int count) {
    result.type = type;
    result.id = id;
    result.count = count;
  };
  if (prize.type != RewardType::None) return result;
  if (!prize.card_id.empty()) {
    set(RewardType::Character, prize.card_id, prize.card_amount);
  } else if (!prize.pack.empty()) {
    set(RewardType::Pack, prize.pack, 1);
  } else if (prize.gems > 0) {
    set(RewardType::Currency, CurrencyIds::gems, prize.gems);
  } else {
    set(RewardType::Currency, CurrencyIds::coins, prize.coins);
  }
  return result;
}

// Positions count from 0 and a lower one is better. For a prize from 3 to 9, position 12 is
// Locked, 5 is Current and 1 is Unlocked. A negative position_max leaves the range open, and a
// player without a position gets Locked.
PrizeItemState StateOf(const LeaderboardPrize& prize, int position) {
  const bool is_below = prize.position_max >= 0 && position > prize.position_max;
  if (position < 0 || is_below) return PrizeItemState::Locked;
  return position < prize.position_min ? PrizeItemState::Unlocked : PrizeItemState::Current;
}

}  // namespace

Observable<Shared<RewardModel>> EventRewards::CreateRewardModel(const Reward& reward, RewardLook look) const {
  const bool shows_amount = look.always_show_amount && !look.always_hide_amount && reward.type != RewardType::None;
  // One model is shared by the lambdas below and changed in place, so each value of the stream is
  // the same object.
  const auto model = std::make_shared<RewardModel>(RewardModel{.reward_title = TitleOf(reward),
                                                               .reward_type = reward.type,
                                                               .asset_id = PictureOf(reward),
                                                               .amount = reward.count,
                                                               .always_show_amount = shows_amount,
                                                               .always_hide_amount = look.always_hide_amount,
                                                               .claimed = look.prize_claimed});
  const auto show_card = [model](const CardFace& card) {
    model->reward_title = card.title;
    model->rarity = card.rarity;
    model->is_new_card = card.is_new;
    return model;
  };
  const auto show_picture = [model](const std::string& asset_id) {
    model->asset_id = asset_id;
    return model;
  };
  const auto cosmetic = ICustomisationService::GetCustomisationTypeFromRewardType(reward.type);
  const auto framed_by = [cosmetic](const Shared<const PlayerProfile>& player) {
    // The kind is dereferenced unchecked, so this may only be used in the branch that has tested
    // it.
    return ICustomisationService::FramedBy(*cosmetic, *player, player->customisation.value_or(PlayerCustomisations()));
  };
  const auto show_framed = [model](const std::string& framed) {
    model->framed = framed;
    return model;
  };
  const auto picture_of = [](const Shared<const StoreItemModel>& item) { return item ? item->asset_id : ""; };
  if (reward.type == RewardType::Character) return FaceOf(*collection_, reward.id) | Map(show_card);
  // StartWith lets the tile appear before the profile has come; Distinct then holds back profiles
  // that leave the frame as it was.
  if (cosmetic) return repository_->PlayerProfile() | Map(framed_by) | StartWith("") | Distinct() | Map(show_framed);
  if (reward.type != RewardType::Pack) return Return(model);
  return store_->GetModelOrDefault(reward.id) | Map(picture_of) | Distinct() | Map(show_picture);
}

std::vector<Observable<Shared<RewardModel>>> EventRewards::CreateRewardModels(
    const std::vector<Reward>& rewards) const {
  std::vector<Observable<Shared<RewardModel>>> models;
  for (const Reward& reward : rewards) models.push_back(CreateRewardModel(reward));
  return models;
}

std::optional<Observable<Shared<PrizeItemModel>>> EventRewards::CreatePrizeItemModel(const Prize& prize,
                                                                                     int position) const {
  return CreatePrizeItemModel(InTodaysForm(prize), position);
}

std::optional<Observable<Shared<PrizeItemModel>>> EventRewards::CreatePrizeItemModel(const LeaderboardPrize& prize,
                                                                                     int position) const {
  // With neither bound set the prize has no places to show, so the caller gets no row.
  if (prize.position_min < 0 && prize.position_max < 0) return {};
  // StateOf takes the positions from 0, while the tile counts from 1: 0 to 2 is shown as 1 to 3,
  // and an open end of -1 becomes 0.
  const auto model = std::make_shared<PrizeItemModel>(
      PrizeItemModel{.state = StateOf(prize, position),
                     .percentage_min = prize.percentage_min,
                     .percentage_max = prize.percentage_max,
                     .position_min = prize.position_min + 1,
                     .position_max = prize.position_max + 1,
                     .reward = CreateRewardModel({.type = prize.type, .id = prize.id, .count = prize.count})});
  // Only a card can be marked as new, so the tiles of other prizes need not watch the collection.
  if (prize.type != RewardType::Character) return Return(model);
  const auto mark = [model](bool is_new) {
    model->is_new_card = is_new;
    return model;
  };
  return FaceOf(*collection_, prize.id) | Map(&CardFace::is_new) | Distinct() | Map(mark);
}

Observable<Shared<MilestonePrizeModel>> EventRewards::CreateMilestonePrizeModel(
    const MilestonePrize& prize, const MilestoneState& state, int prize_index, const BehaviourSubject<int>& previews,
    const std::string& event_id, std::optional<int> stage_index) const {
  // The claim state is taken once, so a later state needs a new model.
  const auto model =
      std::make_shared<MilestonePrizeModel>(MilestonePrizeModel{.prize_claimed = state.prize_claimed,
                                                                .can_claim = state.prize_claimable,
                                                                .wins_required_to_claim = state.wins_required});
  // The model owns the callback, which so may know it.
  model->on_preview_clicked = [own = model.get(), prize_index, open = previews.AsObserver()] {
    // The subject holds the index of the one open preview. With 2 open, a click on 4 sends 4,
    // which closes 2 and opens 4; a second click on 4 sends no_preview.
    open.OnNext(own->show_preview ? no_preview : prize_index);
  };
  // The event id and stage are copied, since the click may come long after this call returns.
  model->on_claim_clicked = [this, event_id, stage_index] { requests_->ClaimMilestonePrizes(event_id, stage_index); };
  const auto show = [model, prize_index](int open, const Shared<RewardModel>& reward) {
    model->show_preview = open == prize_index;
    model->reward_model = reward;
    return model;
  };
  return CombineLatest(previews, CreateRewardModel(prize), show);
}

}  // namespace OrvikGames::Tamsic
