/*
 * Lists the art that the server offers, and draws a picture only when its bytes are asked for.
 * Cataloguer goes through the cards, traits, factions, store and events of the world, and enters
 * for each path a tag and a function that makes the content. Pictures are tagged by their recipe,
 * which needs no drawing, and ready files by their bytes. Catalogue keeps the list for the whole
 * run, while WritePackage makes every file of a list and writes it to a folder with a manifest.
 */
#include "server/art/live_art.h"

#include <algorithm>

#include "engine/pictures/pixels.h"
#include "engine/storage/files.h"
#include "engine/text/base64.h"
#include "engine/text/format.h"
#include "engine/text/sha1.h"
#include "engine/text/split.h"
#include "server/world/cards.h"
#include "server/world/events.h"
#include "server/world/notices.h"
#include "server/world/store.h"

#include "meshes.h"
#include "stencils.h"

namespace OrvikGames::Tamsic::Art {
namespace {

// Sixteen characters of Base64 stand for the first 12 bytes of the hash. The quotes are part of
// the tag, as HTTP writes an ETag.
std::string TagOf(std::string_view content) {
  return '"' + ToBase64(Sha1(content)).substr(0, 16) + '"';
}

Words operator+(Words words, const Words& more) {
  words.insert(words.end(), more.begin(), more.end());
  return words;
}

// Split gives views into the text; the words returned are copies and may outlive it.
Words WordsIn(std::string_view text, char separator) {
  const std::vector<std::string_view> words = Split(text, separator);
  return {words.begin(), words.end()};
}

// "PACK_VHARN" gives "PACK", "VHARN" and "Vharn", as the cards of that faction are described.
Words WordsOfId(std::string_view id) {
  Words words = WordsIn(id, '_');
  for (const World::FactionLore& lore : World::Factions()) {
    if (id.ends_with(World::IdFor("_", lore.faction))) words.push_back(NameOf(lore.faction));
  }
  return words;
}

Words WordsOf(const Character& card) {
  Words words = WordsIn(card.name, ' ');
  if (card.warlord) words.push_back("warlord");
  words = words + card.keywords + Words{card.body_type, NameOf(card.rarity)};
  // One such word is enough, and "he" is added once. The text is split at blanks only, so
  // punctuation stays on a word, as in "him.".
  for (const std::string& word : WordsIn(card.background_text, ' ')) {
    if (word != "He" && word != "he" && word != "his" && word != "him.") continue;
    words.push_back("he");
    break;
  }
  // Something that tells apart those who are alike in all else.
  return words + Words{Format("lot{0}", Sha1(card.id)[0] % 3), card.faction};
}

// Screens know them by the keys that follow from a card's id; battles, by the English texts.
Json TextsOfCards(std::string_view language) {
  Json texts;
  for (const auto& [id, card] : World::AllCardsIn("en").characters) {
    // The card itself yields its English texts as keys, and its copy the text keys; both lead to
    // the same translation. Where two cards share a text, the later one overwrites the entry.
    for (const auto& keys : {card, card->WithTextKeys()}) {
      texts[keys->name] = card->Name(language);
      texts[keys->subtitle] = card->Subtitle(language);
      texts[keys->background_text] = card->BackgroundText(language);
    }
  }
  return texts;
}

// Good for one use: Make can only be called on a temporary, and moves the files out of it.
class Cataloguer {
 public:
  Files Make() && {
    AddCards();
    AddTraits();
    AddFactions();
    AddStore();
    AddEvents();
    return std::move(files_);
  }

 private:
  // Each type of asset has a folder, and a picture of the stencils, of its own name.
  void AddPicture(const std::string& type, const std::string& id, const Words& words) {
    // Whatever decides the look must be in the recipe, or a changed picture would keep its tag.
    // For "NEWS_VHARN" it is the tag of the stencils, then "NewsImage NEWS VHARN Vharn".
    std::string recipe = stencils_tag_ + type;
    for (const std::string& word : words) recipe += ' ' + word;
    // Captured by value, since it runs long after the Cataloguer is gone. The stencils are read at
    // the first picture and shared by all later ones.
    const auto draw = [type, words] {
      static const Stencils stencils(StencilFiles());
      return EncodePng(DrawSvg(stencils.Draw(type, words)));
    };
    files_[Format("{0}/{1}.png", type, id)] = {TagOf(recipe), draw};
  }

  void AddPicture(const std::string& type, const std::string& id) { AddPicture(type, id, WordsOfId(id)); }

  void AddCards() {
    // Made once and shared by all cards of that build, as the relief does not depend on the card.
    const File slender = File::Of(Relief(0.25f)), massive = File::Of(Relief(0.5f));
    for (const auto& [id, card] : World::AllCardsIn("en").characters) {
      AddPicture("CharacterImage", id, WordsOf(*card));
      AddPicture("CharacterTexture", id, WordsOf(*card));
      // Rests on the order of BodyType: all up to Infantry are slender. A type that cannot be read
      // counts as Infantry.
      const bool is_slender = ParseOrDefault(card->body_type, BodyType::Infantry) <= BodyType::Infantry;
      files_["CharacterMesh/" + id + ".obj"] = is_slender ? slender : massive;
    }
    files_["LocalisationSet/EN.json"] = File::Of(ToText(TextsOfCards("en")), /*is_required=*/true);
    files_["LocalisationSet/DE.json"] = File::Of(ToText(TextsOfCards("de")));
    for (const auto& [id, limit] : World::WildcardLimits()) {
      // The first part of the id is read as a rarity and added by its name, as cards are
      // described. A part that is no rarity counts as Common.
      const Words words = WordsOfId(id) + Words{NameOf(ParseOrDefault(WordsOfId(id).front(), Rarity::Common))};
      AddPicture("WildcardIcon", id, words);
      AddPicture("WildcardHero", id, words);
    }
  }

  void AddTraits() {
    for (const auto& [id, trait] : World::Cards().traits) {
      AddPicture("TraitIcon", trait.asset_id);
      if (id.starts_with("MOD_")) AddPicture("GameplayModifierBanner", trait.asset_id);
    }
    for (int level = 0; level < 3; ++level) {
      // The levels 0, 1 and 2 give medals of 16, 24 and 32.
      files_[Format("TraitMesh/LEVEL_{0}.obj", level)] = File::Of(Medal(16 + 8 * level));
    }
    for (const auto& [id, effect] : World::Cards().status_effects) AddPicture("StatusEffectIcon", effect.asset_id);
  }

  void AddFactions() {
    for (const World::FactionLore& lore : World::Factions()) {
      // The last card of a faction lends its looks to the banners, so each faction must have at
      // least one card.
      const Words leader = WordsOf(World::Card(World::CardsOf(lore.faction).back()));
      for (const char* const prefix : {"CAMPAIGN_", "PASS_"}) {
        AddPicture("CampaignBanner", World::IdFor(prefix, lore.faction), leader);
      }
      AddPicture("NewsImage", World::IdFor("NEWS_", lore.faction));
      AddArena(World::IdFor("ARENA_", lore.faction));
    }
    for (const ClanDedication& dedication : World::ClanDedications().dedications) {
      for (const char* const type : {"DedicationIcon", "DedicationBanner", "DedicationStamp"}) {
        AddPicture(type, dedication.asset_id);
      }
    }
    for (const std::string& icon : World::ClanIcons().icons) AddPicture("ClanIcon", icon);
  }

  void AddArena(const std::string& id) {
    AddPicture("SeasonBackground", id);
    AddPicture("TamsSeasonBackground", id);
  }

  void AddStore() {
    for (const auto& [id, item] : World::Store().store_items) AddPicture("ShopPackImage", item.asset_id);
    AddPicture("BattlepassUpsellBanner", World::pass_unlock);
    const std::map<std::string, std::string> types = {{"avatar", "ProfileAvatar"},
                                                      {"border", "ProfileBorder"},
                                                      {"banner", "ProfileBanner"},
                                                      {"cardSleeve", "CardSleeve"},
                                                      {"warlordFrame", "WarlordFrame"}};
    for (const CustomisationItem& item : World::Cosmetics()) {
      // Items of a type without a folder are left out; at() would throw for them.
      if (types.contains(item.type)) AddPicture(types.at(item.type), item.id);
    }
  }

  void AddEvents() {
    for (const auto& [id, cage] : World::TrainingCages().training_cages) {
      AddPicture("TrainingCageFactionBanner", cage.asset_id);
      for (const TrainingCageBattle& battle : cage.battles) {
        // The asset id of a battle is also looked up as a card, so it must be the id of one.
        AddPicture("TrainingCageBanner", battle.asset_id, WordsOf(World::Card(battle.asset_id)));
      }
    }
    for (const World::Goal& goal : World::Goals()) AddPicture("ObjectiveIcon", goal.AssetId());
    // The client asks for these by names of its own.
    AddArena("ARENA_1");
    AddArena("DEFAULT_SEASON");
    AddPicture("GameSpeedModifierIcon", "GAMESPEED_MODIFIER");
    AddPicture("CharacterImage", "CHAR_0100", {"warlord", "duellist", "Legendary"});  // leads both teams of a tool
  }

  // Each file is hashed by itself and the tags once more, so a change in any stencil file renews
  // the tags of all pictures. It is ready before the first AddPicture, as members are initialised
  // before Make can run.
  const std::string stencils_tag_ = [] {
    std::string tags;
    for (const std::string_view file : StencilFiles()) tags += TagOf(file);
    return TagOf(tags);
  }();
  Files files_;
};

}  // namespace

// The function keeps its own copy of the bytes and depends on nothing else.
File File::Of(std::string bytes, bool is_required) {
  return {TagOf(bytes), [bytes] { return bytes; }, is_required};
}

const Files& Catalogue() {
  // Built at the first call; later calls get the same list.
  static const Files files = Cataloguer().Make();
  return files;
}

void WritePackage(const Files& files, const std::filesystem::path& folder) {
  Json entries = Json::Object();
  for (const auto& [name, file] : files) {
    const std::string bytes = file.make();
    WriteFile(FileWithin(folder, name), bytes);
    entries[name] = Json::Object{{"Etag", file.etag}, {"Size", static_cast<int>(bytes.size())}};
  }
  // Written last, so that if a file fails with an exception, no new manifest names files that are
  // not there.
  WriteFile(folder / "Manifest.json", ToText(Json(Json::Object{{"FileEntries", entries}})));
}

}  // namespace OrvikGames::Tamsic::Art
