/*
 * Tests how pictures are made from stencils, and that the finished catalogue is complete. The
 * stencil tests draw one tiny picture from a small file in memory and look at the resulting SVG
 * text or its pixels. The catalogue tests make the real pictures, one task per folder, and compare
 * their names with those that the store and the advertisements use.
 */
#include <future>
#include <set>

#include "engine/pictures/pixels.h"
#include "engine/text/format.h"
#include "server/art/live_art.h"
#include "server/art/stencils.h"
#include "server/world/store.h"

namespace OrvikGames::Tamsic::Art {
namespace {

using testing::HasSubstr;

// Puts the shapes into a picture of 4 by 2 and draws it with the given words. In a "for", a space
// means either word and a plus sign means both.
std::string Drawn(const std::string& shapes, const Words& words = {}) {
  const std::string file = R"(<stencils>
      <palette cloth="#804020"/><palette for="b" cloth="#000000"/>
      <stencil name="p"><plain/></stencil><stencil name="p" for="a"><a/></stencil>
      <stencil name="p" for="b d"><b/></stencil>
      <stencil name="p" for="b+c"><bc/></stencil><stencil name="rare" for="z"><z/></stencil>
      <stencil name="endless"><use stencil="endless"/></stencil>
      <picture name="test" width="4" height="2">)" +
                           shapes + "</picture></stencils>";
  const std::string_view files[] = {file};
  return Stencils(files).Draw("test", words);
}

TEST(Stencils, TheOneWithTheEarliestWordsIsTaken) {
  // The order of the words decides, not how closely a stencil fits: a, b, c gives <a> although
  // "b+c" fits too, while c, a, b gives <bc>, since c comes first and b is there as well.
  const std::pair<Words, const char*> cases[] = {{{}, "<plain>"},          {{"c"}, "<plain>"},
                                                 {{"d"}, "<b>"},           {{"b", "a"}, "<b>"},
                                                 {{"a", "b", "c"}, "<a>"}, {{"c", "a", "b"}, "<bc>"}};
  for (const auto& [words, shape] : cases) EXPECT_THAT(Drawn(R"(<use stencil="p"/>)", words), HasSubstr(shape));
  // The word on the use itself counts instead of the picture's word.
  EXPECT_THAT(Drawn(R"(<use stencil="p" for="b"/>)", {"a"}), HasSubstr("<b>"));
  // A stencil that exists but has no variant for the words leaves an empty group. An unknown name,
  // in contrast, is an error.
  EXPECT_THAT(Drawn(R"(<use stencil="rare"/>)"), HasSubstr("<g></g>"));
}

TEST(Stencils, TheMirrorImageLiesInTheShade) {
  const std::string svg =
      Drawn(R"x(<both transform="translate(2 0)"><rect width="3" height="2" fill="down 0 2 $cloth $cloth"/></both>)x");
  const Pixels pixels = DrawSvg(svg);
  // The rectangle covers x from 2 to 5 and its mirror image from -1 to 2, so pixel 3 shows the one
  // and pixel 0 the other. Both ends of the fill have the same colour, so the difference is the
  // shade: 0x66 is 102, four fifths of 128.
  EXPECT_NEAR(pixels.At(3, 0).red, 0x80, 1);
  EXPECT_NEAR(pixels.At(0, 0).red, 0x66, 1);
}

TEST(Stencils, MistakesAreRefused) {
  // The endless stencil is part of the file in every test here, so it is refused when it is used,
  // not when it is read.
  for (const char* shapes : {"<g>", R"(<use stencil="q"/>)", R"(<use stencil="endless"/>)", R"(<g fill="$cloht"/>)",
                             R"(<g fill="down 0 $cloth $cloth"/>)"}) {
    EXPECT_THROW(Drawn(shapes), std::invalid_argument) << shapes;
  }
}

TEST(Catalogue, EveryPictureShowsSomethingAndNoTwoCardsOrTraitsLookAlike) {
  // Holds pointers into the catalogue, whose entries must stay where they are until the checks are
  // done.
  std::map<std::string, std::vector<const Files::value_type*>> folders;
  for (const auto& file : Catalogue()) {
    if (file.first.ends_with(".png")) folders[file.first.substr(0, file.first.find('/'))].push_back(&file);
  }
  std::vector<std::future<void>> checks;
  for (const auto& folder : folders) {
    // The map is complete before the first task starts, so the references stay good, and each task
    // has its own set of pictures seen.
    checks.push_back(std::async(std::launch::async, [&folder] {
      const bool must_differ = folder.first.starts_with("Character") || folder.first.ends_with("Icon");
      std::set<std::string> seen;
      for (const auto* const file : folder.second) {
        const std::string bytes = file->second.make();
        EXPECT_GT(bytes.size(), 1500) << file->first << " is all but empty";
        EXPECT_TRUE(seen.insert(bytes).second || !must_differ) << file->first << " looks like another";
      }
    }));
  }
  // Waits for the task and passes on an exception from it, which would otherwise be lost.
  for (std::future<void>& check : checks) check.get();
}

TEST(Catalogue, HasEachPictureThatTheStoreNames) {
  // Gathers the missing names, so that one failure lists them together.
  std::string missing;
  const auto look_for = [&](const char* type, const std::string& id) {
    // An empty id means that no picture is named, which is allowed.
    if (!id.empty() && !Catalogue().contains(Format("{0}/{1}.png", type, id))) missing += id + " ";
  };
  for (const auto& [id, item] : World::Store().store_items) {
    look_for("ShopPackImage", item.asset_id);
    look_for("CampaignBanner", item.campaign_asset_id);
    for (const auto& [of, picture] : item.content_strip_asset_overrides) look_for("ShopPackImage", picture);
  }
  for (const AdPlacement& placement : World::Advertisements().placements)
    look_for("ShopPackImage", placement.pack_asset_id);
  EXPECT_EQ(missing, "");
}

}  // namespace
}  // namespace OrvikGames::Tamsic::Art
