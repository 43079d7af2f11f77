/*
 * Fills a ranking, a collection of cards and a chat with invented entries, through pools and
 * pooled lists. EntryModel holds the data of a row and EntryView writes it into the widgets, while
 * each row type has a pool of its own. GalleryLists binds the pools to their templates first, and
 * fills the three lists when it starts. AddMessages can later lengthen the chat at both ends.
 */
#pragma once

#include <string>
#include <vector>

#include "assets/downloaded_assets.h"
#include "engine/scene/installation.h"
#include "engine/scene/links.h"
#include "engine/ui/text.h"
#include "foundation/texts/localised_text.h"
#include "ui/lists/grid_layout_group_optimised.h"
#include "ui/lists/layout_group_pooler.h"
#include "ui/lists/pooled_list.h"

namespace OrvikGames::Tamsic {

// The lists of the gallery, made as screens make theirs.

struct EntryModel {
  EntryModel(int number, std::string name, std::string text = "")
      : number(number), name(std::move(name)), text(std::move(text)) {}
  // Makes the type polymorphic, so an own entry can be told from another's at run time behind a
  // pointer to EntryModel.
  virtual ~EntryModel() = default;

  // Points fall as the number rises: entry 1 has 89,993 and entry 10,000 has 20,000, so the
  // ranking is in order.
  const int number, points = 90'000 - 7 * number;
  const std::string name, text;
};
// Of the player himself.
struct OwnEntryModel final : EntryModel {
  using EntryModel::EntryModel;
};

template <class Model>
class EntryView : public ViewModelOf<Model> {
 public:
  // Ties the names used in the scene files to the members. Renaming one here means renaming it in
  // the templates too.
  static void Describe(Fields<EntryView>& fields) {
    fields("numberText", &EntryView::number_text_)("nameText", &EntryView::name_text_)("text", &EntryView::text_);
    fields("amountText", &EntryView::amount_text_)("portrait", &EntryView::portrait_);
  }

 private:
  // A pooled row can be given another model later, so each text is written anew, even when it is
  // empty.
  void OnModelChanged() override {
    const Model& model = *this->Model();
    number_text_->SetText(ToText(model.number));
    name_text_->SetText(model.name);
    text_->SetText(model.text);
    amount_text_->SetAmount(model.points);
    // The portrait is the one link that a template may leave out.
    if (portrait_) portrait_->SetAsset(CardOf(model.number), AssetType::CharacterImage);
  }

  // Adding 10,001 and cutting off the first digit keeps the leading zeros: 7 gives 10008 and then
  // CHAR_0008. From 0 upwards the ids repeat after CHAR_0060.
  static std::string CardOf(int number) { return "CHAR_" + ToText(10'001 + number % 60).substr(1); }

  Ref<Text> number_text_, name_text_, text_;
  Ref<LocalisedText> amount_text_;
  Ref<DownloadedSprite> portrait_;
};

// The rows differ in type and not in behaviour, so that each template can have its own pool.
class RankRow final : public EntryView<EntryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<RankRow> {};
};
class MessageRow final : public EntryView<EntryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<MessageRow> {};
};
// Takes the derived model, by which the chat gives the player's own messages another template.
class OwnMessageRow final : public EntryView<OwnEntryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<OwnMessageRow> {};
};
class CardCell final : public EntryView<EntryModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<CardCell> {};
};

// Fills those of the lists that its scene has.
class GalleryLists final : public Component, public IInstaller {
 public:
  static void Describe(Fields<GalleryLists>& fields) {
    fields("ranking", &GalleryLists::ranking_)("chat", &GalleryLists::chat_);
    fields("collection", &GalleryLists::collection_);
  }

  static void Install(Installation& game) {
    game.Components<CardCell, GalleryLists, MessageRow, OwnMessageRow, RankRow>();
  }

  void InstallBindings(Bindings& scene) override {
    BindPool<CardCell::Pool>(scene, "scenes/rows/Card", {.initial_size = 60});
    BindPool<MessageRow::Pool>(scene, "scenes/rows/Message", {.initial_size = 15});
    BindPool<OwnMessageRow::Pool>(scene, "scenes/rows/OwnMessage", {.initial_size = 15});
    BindPool<RankRow::Pool>(scene, "scenes/rows/Rank", {.initial_size = 20});
  }

  // The newest message comes first.
  void AddMessages(int newer, int older) {
    // Puts together the newer messages, those already shown and the older ones, with numbers
    // falling throughout. The first call, with 1 and 200, gives 1 and then 0 down to -199. A
    // further call with 3 and 50 puts 4, 3, 2 in front and -200 to -249 at the end.
    std::vector<Shared<EntryModel>> messages;
    for (int i = newest_ + newer; i > newest_; --i) messages.push_back(Message(i));
    // The models already shown are passed on as they are and not made again.
    messages.insert(messages.end(), messages_.Models().begin(), messages_.Models().end());
    for (int i = 1; i <= older; ++i) messages.push_back(Message(oldest_ - i));
    // The bounds move only after both loops have counted from the old ones.
    newest_ += newer;
    oldest_ -= older;
    messages_.Show(*chat_, std::move(messages));
  }

 private:
  void OnStart() override {
    std::vector<Shared<EntryModel>> ranks, cards;
    for (int i = 1; i <= 10'000; ++i) ranks.push_back(std::make_shared<EntryModel>(i, NameOf(i)));
    for (int i = 0; i < 500; ++i) cards.push_back(std::make_shared<EntryModel>(i, NameOf(i)));
    ranks_.Show(*ranking_, std::move(ranks));
    cards_.Show(*collection_, std::move(cards));
    AddMessages(1, 200);
  }

  static std::string NameOf(int number) {
    static const std::vector<std::string> names = {"Bartholomew", "Old Marrow", "Ysolde of the Northern Marches",
                                                   "Pip",         "Wren",       "Shield-bearer Tamsin"};
    return names[static_cast<std::size_t>(number) % names.size()];
  }
  static Shared<EntryModel> Message(int number) {
    static const std::vector<std::string> texts = {
        "Who has a spare lancer? I can give two archers for it.", "On my way",
        "The bridge is lost. Fall back to the tower, and bring whoever can still stand.", "Thank you!",
        "We need three more skulls for the chest. Whoever has not fought today still has four hours, and the others "
        "can "
        "help with their decks."};
    // Older messages have numbers below zero, and the shift keeps the index positive down to
    // -100,000. Number -199 becomes 99,801, which 3 divides, so it is the player's own, with text
    // 1, "On my way".
    const auto place = static_cast<std::size_t>(number + 100'000);
    if (place % 3 == 0) return std::make_shared<OwnEntryModel>(number, "You", texts[place % texts.size()]);
    return std::make_shared<EntryModel>(number, NameOf(static_cast<int>(place)), texts[place % texts.size()]);
  }

  Ref<LayoutGroupPooler> ranking_, chat_;
  Ref<GridLayoutGroupOptimised> collection_;
  PooledList<RankRow::Pool> ranks_{this};
  PooledList<CardCell::Pool> cards_{this};
  MixedList<EntryModel, OwnMessageRow::Pool, MessageRow::Pool> messages_{this};
  // Newest below oldest means that there are no messages yet. The first newer one becomes 1 and
  // the first older one 0.
  int newest_ = 0, oldest_ = 1;
};

}  // namespace OrvikGames::Tamsic
