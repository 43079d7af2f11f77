/*
 * Reads lookup tables from XML and checks what they answer for ids that are present, repeated,
 * empty or absent. Three tests write their own table through Read and query the typed mapping it
 * returns; the last one reads tables it does not write and compares them with the enums.
 */
#include "engine/content/assets.h"
#include "engine/draw/texture.h"
#include "support/stage_test.h"
#include "ui/mappings/id_mappings.h"
#include "ui/mappings/id_to_rarity_visual_mapping.h"
#include "ui/mappings/scroll_targets.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;

class MappingsTest : public StageTest {
 protected:
  template <class Mapping>
  Shared<const Mapping> Read(std::string_view text) {
    // The path is the same on each call, and a test calls this once.
    Write("tables/test.xml", text);
    return Get<Assets>().Get<Mapping>("tables/test");
  }
};

TEST_F(MappingsTest, TheFirstRowWithExactlyThisIdCountsEvenIfItIsEmpty) {
  const auto icons = Read<IdToIconMapping>(R"(<IdToIconMapping fallbackIcon="art/placeholders/icon">
      <objectiveIdToIcon id="CN" sprite="art/icons/coin"/>
      <objectiveIdToIcon id="CN" sprite="art/icons/gem"/>
      <objectiveIdToIcon id="none"/></IdToIconMapping>)");
  EXPECT_EQ(icons->GetIconForObjectiveId("CN")->name, "art/icons/coin");
  // A row without a sprite still counts as found, so the answer is null and not the fallback icon.
  // Ids are case-sensitive, so "cn" has no row.
  EXPECT_EQ(icons->GetIconForObjectiveId("none"), nullptr);
  EXPECT_EQ(icons->GetIconForObjectiveId("cn")->name, "art/placeholders/icon");
  EXPECT_EQ(icons->GetIconForObjectiveId("cn", /*fallback=*/false), nullptr);
}

TEST_F(MappingsTest, ATableIsAlsoReadByPlaces) {
  const auto visuals = Read<IdToRarityVisualMapping>(R"(<IdToRarityVisualMapping fallbackId="Rare">
      <fallbackData glowColour="#0000FF"/>
      <data id="Common"><data glowColour="#FF0000"/></data>
      <data id="Rare"><data glowColour="#00FF00" nebulaColour="0: #000000; 1: #FFFFFF"/></data>
      </IdToRarityVisualMapping>)");
  const Colour red = {1, 0, 0}, green = {0, 1, 0}, blue = {0, 0, 1};
  EXPECT_EQ(visuals->GetDataForId(Rarity::Common).glow_colour, red);
  EXPECT_EQ(visuals->GetDataForId(Rarity::Epic).glow_colour, blue);
  // Epic has no row. Its data comes from fallbackData, blue, but its index is that of the
  // fallbackId row, Rare at 1, whose own data is green. The two ways of asking thus differ.
  EXPECT_EQ(visuals->GetIndexForId(Rarity::Epic), 1);
  EXPECT_EQ(visuals->GetDataForIndex(1).glow_colour, green);
  EXPECT_EQ(visuals->GetIdForIndex(0), Rarity::Common);
  for (const int beyond : {-1, 2}) {
    EXPECT_EQ(visuals->GetDataForIndex(beyond).glow_colour, blue);
    EXPECT_EQ(visuals->GetIdForIndex(beyond), Rarity::Rare);
  }
  EXPECT_THAT(visuals->GetKeys(), ElementsAre(Rarity::Common, Rarity::Rare));
  // Without any rows the index is still 0, so it does not prove that a row exists.
  EXPECT_EQ(IdToRarityVisualMapping().GetIndexForId(Rarity::Epic), 0);
}

TEST_F(MappingsTest, AScrollTargetIsKnownByWhichOneItIs) {
  Write("menu/gems.xml", R"(<ScrollTargetDefinition offset="10"/>)");
  const auto authored = Read<IdToScrollTargetMapping>(R"(<IdToScrollTargetMapping>
      <idToScrollTarget id="GM" scrollTarget="menu/gems"/></IdToScrollTargetMapping>)");
  const auto gems = authored->GetScrollTargetForId("GM");
  // Compares pointers: the table refers to the very asset that Assets returns, not to an equal
  // copy.
  EXPECT_EQ(gems, Get<Assets>().Get<ScrollTargetDefinition>("menu/gems"));
  EXPECT_EQ(gems->ModifyPosition(3), 7);
  EXPECT_EQ(authored->GetScrollTargetForId("CN"), nullptr);

  // Read returns a const mapping, so targets are added to a copy. The copy shares the authored
  // targets, which is why "GM" still gives gems.
  IdToScrollTargetMapping items = *authored;
  const auto pack = items.GetOrAddScrollTargetForId("pack");
  EXPECT_EQ(pack->thing, "pack");
  // Asking again returns the target made the first time, while a new id gets one of its own.
  EXPECT_EQ(items.GetOrAddScrollTargetForId("pack"), pack);
  EXPECT_EQ(items.GetOrAddScrollTargetForId("GM"), gems);
  EXPECT_NE(items.GetOrAddScrollTargetForId("other"), pack);
  items.Clear();
  EXPECT_EQ(items.GetScrollTargetForId("GM"), nullptr);
}

TEST_F(MappingsTest, RaritiesFactionsAndCurrenciesHaveTheirLook) {
  Assets& assets = Get<Assets>();
  const auto check = [&]<class Enum>(const char* table, Enum last) {
    const auto colours = assets.Get<IdToColourMapping>(table);
    // Starts at 1, leaving out the value 0, and needs the values up to last to be contiguous. An
    // enumerator added after Legendary or Delvar is checked only once it is passed here.
    for (int id = 1; id <= static_cast<int>(last); ++id) {
      const std::string name = NameOf(static_cast<Enum>(id));
      // A count above zero is enough, so repeated rows pass.
      EXPECT_TRUE(std::ranges::count(colours->colours, name, &IdToColourMapping::IdToColour::id)) << name;
    }
  };
  check("tables/rarityColours", Rarity::Legendary);
  check("tables/factionColours", Faction::Delvar);
  EXPECT_EQ(assets.Get<IdToIconMapping>("tables/currencyIcons")->GetIconForObjectiveId("GM")->name, "art/icons/gem");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
