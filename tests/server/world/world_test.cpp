/*
 * Checks the content that the server gives out, without starting a server: cards, store, events,
 * cages and texts are asked for directly and compared with each other. Many checks go through
 * whole tables, so an entry added later is tested too. Three helpers carry them: one looks up ids
 * anywhere in a JSON answer, one picks the numbers and placeholders out of a text, and the last
 * uses the second to compare the English and German entries of a table. Counts at the end of some
 * tests make sure that a search which finds nothing cannot pass.
 */
#include <map>
#include <set>

#include "engine/content/assets.h"
#include "engine/localisation/text_tables.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/text/letter_case.h"
#include "server/world/cards.h"
#include "server/world/events.h"
#include "server/world/notices.h"
#include "server/world/store.h"

namespace OrvikGames::Tamsic::World {
namespace {

TEST(World, HasCardsOfEveryRarityAndAWarlordInEveryFaction) {
  std::set<std::string> names;
  for (const FactionLore& lore : Factions()) {
    std::set<Rarity> rarities;
    int warlords = 0;
    for (const std::string& id : CardsOf(lore.faction)) {
      const Character& card = Card(id);
      rarities.insert(card.rarity);
      warlords += card.warlord;
      EXPECT_TRUE(names.insert(card.name).second) << card.name;
      EXPECT_TRUE(card.wounds > 0 && card.melee > 0 && card.initiative > 0 && card.tier < std::ssize(Cards().ranks))
          << card.name;
    }
    EXPECT_EQ(std::pair(rarities.size(), warlords), std::pair(std::size_t(4), 2)) << NameOf(lore.faction);
  }
  EXPECT_EQ(Cards().allegiances.size(), EnumTableOf<Faction>().members.size() - 1);
}

// Looks up every id that stands anywhere in an answer, by the way in which it begins.
void ExpectKnownIds(const Json& json, const std::string& key) {
  if (const auto* const list = json.AsList()) {
    for (const Json& entry : *list) ExpectKnownIds(entry, key);
  } else if (const auto* const object = json.AsObject()) {
    for (const auto& [name, value] : *object) {
      // Maps are often keyed by id, so the name of a field is checked like a value.
      ExpectKnownIds(name, key);
      ExpectKnownIds(value, name);
    }
  } else if (const std::string* const id = json.AsText(); id && !key.ends_with("ssetId")) {
    const auto is = [&](auto... prefixes) { return (id->starts_with(prefixes) || ...); };
    // The first prefix that fits decides which table must have the id. A text with any other
    // beginning passes unchecked, so a new kind of id needs a branch of its own. Cosmetics are a
    // list, and the count of 1 also rules out doubles.
    const bool is_known = is("CHAR_")                ? Cards().characters.Contains(*id)
                          : is("TR_", "WL_", "MOD_") ? Cards().traits.Contains(*id)
                          : is("PACK_", "PASS_")     ? Store().store_items.Contains(*id)
                          : is("TITLE_", "BORDER_", "SLEEVE_", "FRAME_")
                              ? std::ranges::count(Cosmetics(), *id, &CustomisationItem::id) == 1
                              : true;
    EXPECT_TRUE(is_known) << key << ": " << *id;
  }
}

TEST(World, NamesNothingThatIsNotInIt) {
  for (const Json& answer :
       {ToJson(Cards()), ToJson(Store()), ToJson(LiveEvents(0)), ToJson(TrainingCages()), ToJson(Advertisements())}) {
    ExpectKnownIds(answer, "");
  }
  for (const StoreCategory& category : Store().categories)
    EXPECT_EQ(std::ranges::count(Store().tabs, category.tab_id, &StoreTab::id), 1);
}

TEST(World, TellsEachCardInEveryLanguage) {
  // The English text itself is the key of its translation, so a name, a subtitle and a background
  // may not share one text across all cards.
  std::set<std::string> keys;
  std::map<std::string_view, std::set<std::string>> names;
  for (const auto& [id, card] : Cards().characters) {
    for (const std::string& text : {card->name, card->subtitle, card->background_text}) {
      EXPECT_TRUE(keys.insert(text).second) << "It is the key of two translations: " << text;
    }
    for (const std::string_view language : {"en", "de"}) {
      EXPECT_TRUE(names[language].insert(card->Name(language)).second) << card->Name(language);
      for (const auto text : {&Character::WarlordIntro, &Character::WarlordOutro, &Character::WarlordStrength,
                              &Character::WarlordWeakness}) {
        EXPECT_EQ(((*card).*text)(language).empty(), !card->warlord) << card->Name(language);
      }
    }
    // Equal texts would mean that the key came back for want of a translation.
    EXPECT_NE(card->BackgroundText("de"), card->background_text);
  }
}

// Numbers, and what is filled in later.
std::vector<std::string> ParametersOf(const std::string& text) {
  constexpr char digits[] = "0123456789", beginnings[] = "{0123456789";
  std::vector<std::string> parameters;
  std::size_t end = 0;
  // "Deals {0} damage for 2 rounds" gives "{0" and "2": the closing brace is left out and the
  // search goes on from it. If a number ends the text, end becomes npos, substr takes the rest,
  // and the next search finds nothing.
  for (std::size_t begin = 0; (begin = text.find_first_of(beginnings, end)) != text.npos;) {
    end = text[begin] == '{' ? text.find('}', begin) : text.find_first_not_of(digits, begin);
    parameters.push_back(text.substr(begin, end - begin));
  }
  return parameters;
}

template <class Entry, class... Texts>
void ExpectTranslated(const OrderedMap<std::string, Entry>& english, const OrderedMap<std::string, Entry>& german,
                      Texts... texts) {
  ASSERT_EQ(english.size(), german.size());
  for (const auto& [id, entry] : english) {
    const Entry& other = german.ValueOr(id, {});
    for (const auto text : {texts...}) {
      EXPECT_EQ((entry.*text).empty(), (other.*text).empty()) << id;
      if (!(entry.*text).empty()) {
        EXPECT_NE(entry.*text, other.*text) << id;
      }
      // Order counts too: a translation has to name its numbers and placeholders in the order of
      // the English text.
      EXPECT_EQ(ParametersOf(entry.*text), ParametersOf(other.*text)) << id;
    }
  }
}

TEST(World, ExplainsEveryRuleInEveryLanguage) {
  const CardData &english = Cards(), &german = CardsIn("de");
  ExpectTranslated(english.traits, german.traits, &TraitData::title, &TraitData::description,
                   &TraitData::battle_description, &TraitData::group_title);
  ExpectTranslated(english.status_effects, german.status_effects, &StatusEffectData::title,
                   &StatusEffectData::description);
  // Players choose a group of traits by its title.
  for (const CardData* const cards : {&english, &german}) {
    std::map<std::string, std::string> groups;
    // emplace leaves an earlier entry alone and returns it. The first trait with a title therefore
    // sets the group, and a later one with that title must agree.
    for (const auto& [id, trait] : cards->traits)
      EXPECT_EQ(groups.emplace(trait.group_title, trait.group_id).first->second, trait.group_id) << id;
  }
  // The addresses are compared: a language without texts of its own gets the English data itself,
  // not a copy.
  EXPECT_EQ(&CardsIn("fr"), &english);
}

TEST(World, SellsInEveryLanguage) {
  ExpectTranslated(Store().store_items, Store("de").store_items, &StoreItem::display_name, &StoreItem::description,
                   &StoreItem::secondary_description, &StoreItem::short_description, &StoreItem::promotion_text,
                   &StoreItem::promotion_description, &StoreItem::badge_text, &StoreItem::additional_text);
  for (std::size_t i = 0; i < Store().categories.size(); ++i)
    EXPECT_NE(Store().categories[i].title, Store("de").categories[i].title);
  for (std::size_t i = 0; i < Advertisements().placements.size(); ++i)
    EXPECT_NE(Advertisements().placements[i].title, Advertisements("de").placements[i].title);
  EXPECT_EQ(&Store("fr"), &Store());
}

TEST(World, TrainsInEveryLanguage) {
  const auto &english = TrainingCages().training_cages, &german = TrainingCages("de").training_cages;
  ExpectTranslated(english, german, &TrainingCage::title, &TrainingCage::description, &TrainingCage::description_long);
  for (const auto& [id, cage] : english) {
    for (std::size_t i = 0; i < cage.battles.size(); ++i) {
      const TrainingCageBattle &battle = cage.battles[i], &other = german.Find(id)->battles[i];
      EXPECT_NE(battle.description, other.description);
      EXPECT_NE(battle.battle_description_long, other.battle_description_long);
      // Translation may change words but never what is played.
      EXPECT_EQ(battle.decks, other.decks);
    }
  }
}

TEST(World, UsesOnlyKeysThatTheClientHasTextsFor) {
  Assets assets(Folders::Find().packaged);
  const TextTables texts(assets);
  for (const Goal& goal : Goals()) {
    EXPECT_TRUE(texts.IsKnown(goal.Title()) && texts.IsKnown(goal.Description())) << goal.name;
  }
  for (const ClanDedication& dedication : ClanDedications().dedications)
    EXPECT_TRUE(texts.IsKnown(dedication.title)) << dedication.title;
  for (const auto& [id, card] : Cards().characters) {
    for (const std::string& keyword : card->keywords) {
      EXPECT_TRUE(texts.IsKnown("KEYWORD_" + UpperCased(keyword))) << keyword;
    }
  }
}

TEST(World, LetsWarlordsSpeakAndBattlesExplainThemselves) {
  const Json& config = *RemoteConfig().Find("ftueConfig");
  EXPECT_EQ(*config.Find("warlordPopupsEnabled"), Json(true));
  const std::string table = ReadFile(Folders::Find().packaged / "tables/battleTutorial.xml").value();
  constexpr std::string_view attribute = " key=\"";
  int count = 0;
  // After each find, place moves to the first letter of the key, which reaches to the next
  // quotation mark; the next search starts from there. The space at the front of attribute keeps
  // out other attributes that merely end in key.
  for (std::size_t place = table.find(attribute); place != table.npos; place = table.find(attribute, place), ++count) {
    place += attribute.size();
    const std::string key = table.substr(place, table.find('"', place) - place);
    const Json* const is_on = config.Find("popupsEnabled")->Find(key);
    EXPECT_TRUE(is_on && *is_on == Json(true)) << key;
  }
  // Fails when the table gets or loses a key, and when the search finds none at all.
  EXPECT_EQ(count, 9);
}

TEST(World, HasEveryKindOfEventComingRunningAndEndedAtAnyTime) {
  constexpr int hour = 60 * 60, day = 24 * hour;
  // Goes through 200 days in steps of 3 hours, eight for each list of events, since LiveEvents
  // takes a whole day and its list must serve at any hour of it.
  for (int time = 0; time < 200 * day; time += 3 * hour) {
    std::set<std::pair<LiveEventType, int>> found;
    const LiveEventsResponse today = LiveEvents(time / day);
    for (const auto& [id, event] : today.live_events) {
      // The two comparisons add up to 0 for an event to come, 1 for a running one and 2 for one
      // that has ended. Five types in three states make the 15 pairs expected below.
      found.emplace(event.GetEventType(),
                    (event.active_start_time_offset <= time) + (event.active_end_time_offset <= time));
      EXPECT_TRUE(id == event.id && IsEventId(id)) << id;
    }
    ASSERT_EQ(found.size(), 5u * 3) << "after hours: " << time / hour;
  }
}

// No screen lists what else a deck has to keep to.
TEST(World, TellsWhichCardsAStageSingles) {
  for (const auto& [id, event] : LiveEvents(0).live_events) {
    if (!event.exploration) continue;
    for (const char* const language : {"en", "de"}) {
      const LiveEvent told = InLanguage(language, event);
      for (const ExplorationStage& stage : told.exploration->stages) {
        const DeckConfig& rule = *stage.campaign->decks->player;
        // Each card in either list has to stand in the description exactly as Name spells it, so a
        // form that alters the name would fail.
        for (const std::vector<std::string>& cards : {rule.include_chars, rule.exclude_chars}) {
          for (const std::string& card : cards)
            EXPECT_THAT(stage.campaign->description, testing::HasSubstr(Card(card).Name(language)));
        }
      }
    }
  }
}

TEST(World, GivesThePlacesToWhateverShareOfThePlayersThereIs) {
  const auto places = [](int percentage_min, int percentage_max, int players) {
    LeaderboardBracketData band = {percentage_min, percentage_max, -1, -1};
    SetPlaces(band, players);
    return std::pair(band.position_min, band.position_max);
  };
  // Places count from 0, and 0 to 9 belong to the first ten. Half of 83 is 41.5, cut to 41, so one
  // band ends at 40 and the next begins at 41; -1 leaves its end open.
  EXPECT_EQ(places(0, 50, 83), std::pair(10, 40));
  EXPECT_EQ(places(50, 100, 83), std::pair(41, -1));
  EXPECT_EQ(places(0, 50, 20), std::pair(-1, -1)) << "The first ten have prizes of their own.";
  EXPECT_EQ(places(50, 100, 20), std::pair(10, -1));
}

TEST(World, KeepsToAFewEventsHoweverOldItIs) {
  const LiveEventsResponse young = LiveEvents(100), old = LiveEvents(last_day);
  EXPECT_LE(old.live_events.size(), young.live_events.size() + 10);
  // If offsets ran over the range of their type on such a late day, an end could come out before
  // its start.
  for (const auto& [id, event] : old.live_events) EXPECT_GT(event.end_time_offset, event.start_time_offset) << id;
}

TEST(World, SellsNoCardThatOnlyEventsBring) {
  std::string offers = ToJsonText(Store());
  for (int day = 0; day < 60; ++day) {
    for (const CardShopItem& item : CardShopOn(day)) offers += item.character->id;
  }
  int count = 0;
  for (const auto& [id, card] : Cards().characters) {
    if (!card->is_event_card) continue;
    ++count;
    EXPECT_EQ(offers.find(id), offers.npos) << card->name;
  }
  EXPECT_EQ(count, 3);
}

TEST(World, HasAChestOfGemsThatPaysForAnything) {
  int dearest = 0, largest = 0;
  for (const auto& [id, item] : Store().store_items) {
    dearest = std::max(dearest, item.currency_price.ValueOr("GM", 0));
    if (item.store_category == StoreCategoryId::Gems) {
      // A single purchase has to be enough, so the largest chest counts and not the sum.
      largest = std::max(largest, item.awards.currency.ValueOr("GM", 0).value_or(0));
    }
  }
  // If no item cost gems, both numbers could be 0 and the next check would prove nothing.
  EXPECT_GT(dearest, 0);
  EXPECT_GE(largest, dearest);
}

TEST(World, OffersOtherCardsEachDay) {
  // The choice has to hang on the day alone: asked twice, the same day gives the same cards.
  EXPECT_EQ(CardShopOn(20'000), CardShopOn(20'000));
  EXPECT_NE(CardShopOn(20'000), CardShopOn(20'001));
}

}  // namespace
}  // namespace OrvikGames::Tamsic::World
