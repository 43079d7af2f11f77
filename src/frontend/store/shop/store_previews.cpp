/*
 * Opens the preview dialogs and keeps what they show current. Preview buys express items at once
 * and otherwise gives Show a stream from ModelsOf, which builds a new model whenever the player's
 * rank or the card concerned changes. Each model carries a purchase action that leads to
 * StorePurchases. Entries of the content strip can open a further dialog, which lists the contents
 * of a gacha pool beside the player's cards.
 */
#include "store_previews.h"

#include <algorithm>

#include "api/records/player_profile.h"
#include "engine/localisation/text_tables.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/navigation/ui_interaction_tracking.h"
#include "frontend/store/shop/store_item_model.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

#include "store_item_preview_data_provider.h"
#include "store_purchases.h"

namespace OrvikGames::Tamsic {
namespace {

// The higher the player, the more is in it.
OrderedMap<std::string, Range> RangesAt(int rank, const StoreItemAward& award) {
  OrderedMap<std::string, Range> ranges;
  for (const auto& [currency_id, by_rank] : award.currency_ranges) {
    // The rank is the index, held within the list: with three ranges, rank 1 takes the second,
    // rank 7 the third and rank -1 the first. An empty list is skipped because it has no valid
    // index.
    if (!by_rank.empty()) ranges[currency_id] = by_rank[std::clamp<std::ptrdiff_t>(rank, 0, std::ssize(by_rank) - 1)];
  }
  return ranges;
}

// The player's cards are not part of this; ShowPoolContents adds them when the dialog is opened.
ShopGachaPoolContentsModel ContentsOf(const StoreGachaPoolContents& contents) {
  return {contents.title, contents.description, contents.characters, contents.rarity_odds, {}};
}

}  // namespace

Observable<Unit> StorePreviews::Preview(const Shared<const StoreItemModel>& item) {
  // Here the result follows the purchase, whereas the dialog path below returns its value as soon
  // as the dialog has been asked for.
  if (item->ExpressPurchase()) return purchases_->Buy(item->id, /*return_reward=*/false) | ToUnit();
  const bool is_mini = item->UseMiniPreview();
  Show(is_mini ? ContentSceneNames::shop_item_preview_mini_content : ContentSceneNames::shop_item_preview_content,
       ModelsOf(item), [item](StoreItemPreviewDataProvider& reports) {
         reports.InitialiseTrackingData(item->id, item->ShowCTA(), item->Price());
       });
  return Return(Unit());
}

void StorePreviews::Preview(const CardShopItem& item, Instant refresh_time) {
  Show(ContentSceneNames::shop_item_preview_content, ModelsOf(item, refresh_time),
       [id = item.character->id](StoreItemPreviewDataProvider& reports) { reports.InitialiseTrackingData(id); });
}

void StorePreviews::Show(const char* content, const Observable<Shared<StoreItemPreviewModel>>& models,
                         std::function<void(StoreItemPreviewDataProvider&)> describe) {
  ShowDialogParameters dialog = DialogOf(content, models);
  dialog.allow_duplicates_in_stack = true;
  // The focus action from DialogOf is wrapped, not replaced, so it has to be called first.
  // is_reported lives in the lambda and so belongs to this one dialog.
  dialog.focus = [describe, show = dialog.focus, is_reported = false](SceneObject& root) mutable {
    show(root);
    // The payload is filled before the event goes out, and again at each later focus, though the
    // event is sent only at the first.
    if (auto* const reports = root.FindBelow<StoreItemPreviewDataProvider>(Hidden::Include)) describe(*reports);
    if (std::exchange(is_reported, true)) return;  // whatever lay over it has gone
    if (auto* const tracking = root.FindBelow<UiInteractionTracking>(Hidden::Include)) tracking->SendTrackingEvent();
  };
  dialogs_->ShowDialog(std::move(dialog));
}

Observable<Shared<StoreItemPreviewModel>> StorePreviews::ModelsOf(const Shared<const StoreItemModel>& item) {
  const auto make = [=, this](int rank, const CharacterModels& cards) {
    const auto model = std::make_shared<StoreItemPreviewModel>(*item, StripOf(*item, item->UseMiniPreview()));
    // The constructor took its figures from the card in the offer. The player's own card replaces
    // them when there is one, otherwise they stand.
    if (!cards.empty()) model->ShowProgress(*cards.front());
    model->currency_ranges = RangesAt(rank, item->awards);
    model->on_item_purchase_clicked = [=, this] {
      return purchases_->Buy(item->id, /*return_reward=*/false) | ToUnit();
    };
    return model;
  };
  // Only the first guaranteed card is followed, as it is the one whose progress the model shows.
  std::vector<std::string> first_card;
  if (!item->guaranteed_items.empty()) first_card = {item->guaranteed_items.front().first->id};
  // Distinct on the rank keeps other changes of the profile from rebuilding the model.
  return CombineLatest(repository_->PlayerProfile() | Map(&PlayerProfile::rank) | Distinct(), CardsWith(first_card),
                       make);
}

// Nothing in a card shop item depends on the rank, so the card alone drives this stream. The
// language is read anew for each model.
Observable<Shared<StoreItemPreviewModel>> StorePreviews::ModelsOf(const CardShopItem& item, Instant refresh_time) {
  return CardsWith({item.character->id}) | Map([=, this](const CharacterModels& cards) {
           const auto model =
               std::make_shared<StoreItemPreviewModel>(item, refresh_time, texts_->CurrentLanguageCode());
           if (!cards.empty()) model->ShowProgress(*cards.front());
           model->on_item_purchase_clicked = [=, this] { return purchases_->BuyFromCardShop(item); };
           return model;
         });
}

Observable<CharacterModels> StorePreviews::CardsWith(const std::vector<std::string>& ids) const {
  // One empty list is given at once. Without it CombineLatest in ModelsOf would have nothing to
  // join for items that guarantee no card.
  if (ids.empty()) return Return(CharacterModels());
  const auto choose = [ids](const CharacterModels& cards) {
    CharacterModels chosen;
    // The result keeps the order of the collection, not of the ids, and leaves out ids that are
    // not in it.
    std::ranges::copy_if(cards, std::back_inserter(chosen),
                         [&](const auto& card) { return std::ranges::count(ids, card->id) > 0; });
    return chosen;
  };
  return collection_->Items() | Map(choose) | Distinct();
}

StoreContentStripModel StorePreviews::StripOf(const StoreItemModel& item, bool show_full_rewards) {
  StoreContentStripModel strip;
  for (const Reward& reward : item.rewards) {
    // Rewards other than packs are left to the item's own strip entries below.
    if (!show_full_rewards || reward.type != RewardType::Pack) continue;
    strip.items.push_back({.reward_type = reward.type, .asset_id = reward.id, .amount = reward.count});
  }
  for (const StoreContentStripItem& entry : item.store_content_strip_items) {
    strip.items.push_back(
        {.reward_type = entry.reward_type,
         .asset_id = entry.asset_id,
         .amount = entry.amount,
         .rarity = entry.rarity,
         .is_new_card = entry.is_new_card,
         .gacha_pool_contents = ContentsOf(entry.gacha_pool_contents.value_or(StoreGachaPoolContents())),
         .on_show_gacha_pool_contents_clicked = [this](const ShopGachaPoolContentsModel& contents) {
           ShowPoolContents(contents);
         }});
  }
  // Overrides are applied after both loops, so they reach the packs taken from the rewards too.
  for (StoreContentStripItemModel& entry : strip.items) {
    // Each entry is looked up once: if "a" is mapped to "b", the entry becomes a pack with the
    // asset "b", and an override for "b" itself is not followed.
    const std::string* const picture = item.content_strip_asset_overrides.Find(entry.asset_id);
    if (entry.asset_id.empty() || !picture) continue;
    entry.reward_type = RewardType::Pack;
    entry.asset_id = *picture;
  }
  return strip;
}

void StorePreviews::ShowPoolContents(const ShopGachaPoolContentsModel& contents) {
  // The contents are captured by value, since the dialog can outlive the strip entry. Each change
  // of the collection gets its own copy with the new cards.
  const auto with_cards = [contents](const CharacterModels& cards) {
    const auto model = std::make_shared<ShopGachaPoolContentsModel>(contents);
    model->character_models = cards;
    return model;
  };
  dialogs_->ShowDialog(DialogOf(ContentSceneNames::shop_gacha_pool_contents, collection_->Items() | Map(with_cards)));
}

}  // namespace OrvikGames::Tamsic
