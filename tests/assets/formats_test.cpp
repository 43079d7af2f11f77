/*
 * Feeds hand-made KTX pictures, OBJ models and encoded texts to their decoders. Damaged pictures
 * and models must throw std::invalid_argument, whereas a broken text yields a replacement
 * character.
 */
#include "assets/asset_reader.h"
#include "assets/ktx.h"
#include "assets/obj_importer.h"
#include "engine/pictures/texture_formats.h"
#include "support/asset_files.h"

namespace OrvikGames::Tamsic {
namespace {

using namespace std::string_literals;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

TEST(Ktx, EveryFormatIsReadDownToOnePixelWhateverTheShape) {
  using enum TextureFormat;
  const std::pair<std::uint32_t, TextureFormat> formats[] = {
      {0x1907, Rgb8},       {0x1908, Rgba8},   {0x8C00, PvrtcRgb4}, {0x8C01, PvrtcRgb2}, {0x8C02, PvrtcRgba4},
      {0x8C03, PvrtcRgba2}, {0x9274, Etc2Rgb}, {0x9276, Etc2RgbA1}, {0x9278, Etc2Rgba}};
  for (const auto& [number, format] : formats) {
    SCOPED_TRACE(number);
    std::vector<std::string> levels;
    // The levels are 32x4, 16x2, 8x1, 4x1, 2x1 and 1x1. Height is held at 1, and the loop ends
    // when width is halved to 0.
    for (int width = 32, height = 4; width > 0; width /= 2, height = std::max(height / 2, 1)) {
      std::string& level = levels.emplace_back(ByteCount(format, width, height), 0);
      std::ranges::generate(level, [next = width]() mutable { return static_cast<char>(next += 37); });
    }
    const std::vector<Pixels> read = DecodeKtx(KtxOf(number, 32, 4, levels));
    ASSERT_THAT(read, SizeIs(6));
    // The decoder turns the rows over: in the level of 16x2, row 0 of the result is row 1 as
    // stored.
    EXPECT_EQ(read[1].At(9, 0), DecodeTexture(format, 16, 2, 1, levels[1])[0].At(9, 1));
    EXPECT_EQ(read[5].values, DecodeTexture(format, 1, 1, 1, levels[5])[0].values);
  }
}

TEST(Ktx, RowsBeginAtTheBottomAndMayBePadded) {
  // A row is one pixel of three bytes. The second text pads each row to four, which makes 12 bytes
  // instead of 9.
  for (const char* level : {"abcdefghi", "abc.def.ghi."}) {
    EXPECT_THAT(DecodeKtx(KtxOf(0x1907, 1, 3, {level})).at(0).values,
                ElementsAre(Pixel::Of('g', 'h', 'i'), Pixel::Of('d', 'e', 'f'), Pixel::Of('a', 'b', 'c')));
  }
}

TEST(Ktx, NoDamageMakesItReadBeyondTheFile) {
  const std::string whole = KtxOf(0x1908, 2, 1, {"abcdefgh", "abcd"});
  for (std::size_t length = 0; length < whole.size(); ++length) {
    EXPECT_THROW(DecodeKtx(whole.substr(0, length)), std::invalid_argument) << length;
  }
  // The format, the sides, and the counts of levels, of bytes of keys and of bytes of the first level.
  for (const std::size_t offset : {28, 36, 40, 56, 60, 68}) {
    // The suffix s keeps the zero bytes, at which a plain literal would end.
    for (const std::string& number : {"\xFF\xFF\xFF\xFF"s, "\0\0\0\x80"s, "\0\x10\0\0"s, "\x05\0\0\0"s}) {
      EXPECT_THROW(DecodeKtx(std::string(whole).replace(offset, 4, number)), std::invalid_argument) << offset;
    }
  }
  EXPECT_THROW(DecodeKtx(KtxOf(0x1907, 1, 0, {"abc"})), std::invalid_argument);
  EXPECT_THROW(DecodeKtx(KtxOf(0x1908, 1, 1, {"abcd", "abcd"})), std::invalid_argument);
  // A count of zero levels is read as one level.
  EXPECT_THAT(DecodeKtx(std::string(whole).replace(56, 4, 4, 0)), SizeIs(1));
}

TEST(Obj, FacesBecomeFansOfCornersThatShareNothing) {
  // Only positions are mirrored: x 1.5 becomes -1.5, but the normal keeps its 1. The indented v
  // line is not counted, so corner 4 is (-4, 0, 0), mirrored to (4, 0, 0).
  const MeshData mesh = ObjImporter::ParseFile(
      "v  1.5 2 3\r\n# v 9 9 9\r\nv 0 +1 1e-60\rv 0 0 1 1\n  v 7 7 7\nv -4 0 0\nvt 0.25 1\nvn 1 0 0\n"
      "usemtl a\ng b\nvt1 9 9\nvt1 9 9\nvt2 9 9\nf 1 2\nf 1/1/1 2//1  3/1 4/-1/0 \n",
      /*flip_x=*/true);
  const Vec3 first(-1.5f, 2, 3), second(0, 1, 0), right(1, 0, 0), none;
  const Vec2 point = {0.25f, 1}, origin;
  EXPECT_THAT(mesh.vertices, ElementsAre(first, second, first, second, Vec3(0, 0, 1), Vec3(4, 0, 0)));
  EXPECT_THAT(mesh.uv, ElementsAre(origin, origin, point, origin, point, origin));
  EXPECT_THAT(mesh.normals, ElementsAre(none, none, right, right, none, none));
  // The face of two corners adds vertices 0 and 1 but no triangle. The next has corners 2 to 5,
  // fanned out from 2.
  EXPECT_THAT(mesh.triangles, ElementsAre(2, 3, 4, 2, 4, 5));

  EXPECT_THAT(ObjImporter::ParseFile("f 1 1 1\nv 1 0 0", false).vertices, Each(right));
  EXPECT_THAT(ObjImporter::ParseFile("v 1 2 3", false).vertices, IsEmpty());
}

TEST(Obj, WhatDoesNotAddUpFailsTheImport) {
  std::string face = "f";
  for (int corner = 0; corner < 49; ++corner) face += " 1";
  // 49 corners make a fan of 49 - 2 = 47 triangles; the first case below adds a fiftieth, which is
  // refused.
  EXPECT_THAT(ObjImporter::ParseFile("v 0 0 0\n" + face, true).triangles, SizeIs(3 * 47));
  for (const std::string& line :
       {face + " 1", "f 1 1 2"s, "f 0 1 1"s, "f -1 1 1"s, "f 1/1 1 1"s, "f 1//1 1 1"s, "f 1   1 1"s, "f 1 x 1"s,
        "f 99999999999 1 1"s, "v 1 2"s, "v "s, "v 1,5 0 0"s, "v nan 0 0"s, "vt 1e60 0"s}) {
    EXPECT_THROW(ObjImporter::ParseFile("v 0 0 0\n" + line, true), std::invalid_argument) << line;
  }
}

TEST(Text, ItsEncodingIsToldByTheMarkAtItsBeginning) {
  // The UTF-32 mark begins with the two bytes of the little-endian UTF-16 mark, so the longer one
  // has to win. The last character needs a surrogate pair in UTF-16.
  for (const std::string& bytes : {"aé€𝄞"s, "\xEF\xBB\xBF"s + "aé€𝄞", "\xFF\xFE\x61\0\xE9\0\xAC\x20\x34\xD8\x1E\xDD"s,
                                   "\xFE\xFF\0\x61\0\xE9\x20\xAC\xD8\x34\xDD\x1E"s,
                                   "\xFF\xFE\0\0\x61\0\0\0\xE9\0\0\0\xAC\x20\0\0\x1E\xD1\x01\0"s}) {
    EXPECT_EQ(DecodeText(bytes), "aé€𝄞");
  }
  EXPECT_EQ(DecodeText("\xFE\xFF\xD8\x34\x01"), "\uFFFD");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
