/*
 * Checks how assets are loaded by name, shared, forgotten and taken from bundles. A note is the
 * simplest asset: a text file that can lead to another note, so that chains and circles can be
 * built. Tests write files under the content folder, ask for notes, and compare pointers to tell a
 * remembered note from a newly loaded one.
 */
#include "engine/content/assets.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/storage/files.h"
#include "support/temporary_folder.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::HasSubstr;
using testing::StrEq;
using testing::ThrowsMessage;

// Its file holds a text, or ">name" for another note.
struct Note final : Asset {
  static constexpr std::string_view endings[] = {".txt"};
  static Shared<Note> Load(const AssetFile& file) {
    const auto note = std::make_shared<Note>();
    note->text = file.Read();
    if (note->text.empty()) throw std::invalid_argument("It is empty.");
    // ">notes/second" loads notes/second while this note is still loading, which is how a circle
    // can arise.
    if (note->text.starts_with('>')) note->next = file.assets.Get<Note>(note->text.substr(1));
    return note;
  }
  // Leaves a mark that a test can still read through a pointer it holds.
  void OnDropped() override { text = "dropped"; }

  std::string text;
  Shared<const Note> next;
};

class AssetsTest : public testing::Test {
 protected:
  void Write(const std::string& name, std::string_view text) { WriteFile(folder_.Path() / "content" / name, text); }

  TemporaryFolder folder_;
  // Uses the folder's path, so it has to be declared after the folder.
  Assets assets_{folder_.Path() / "content"};
};

TEST_F(AssetsTest, LoadsOnceAndForgetsOnlyWhatNobodyHolds) {
  Write("notes/held.txt", "old");
  Write("notes/first.txt", ">notes/second");
  Write("notes/second.txt", "end");
  const auto held = assets_.Get<Note>("notes/held");
  // A weak pointer does not count as a holder. The first note is held by nobody, and the second
  // only by the first, so DropUnused has to let go of both.
  const std::weak_ptr second = assets_.Get<Note>("notes/first")->next;
  EXPECT_EQ(held->name, "notes/held");
  EXPECT_EQ(assets_.Get<Note>("notes/second"), second.lock());

  assets_.DropUnused();
  EXPECT_TRUE(second.expired());
  EXPECT_EQ(assets_.Get<Note>("notes/held"), held);
  // Unlike DropUnused, this also forgets notes in use: the next request loads a new one beside the
  // old.
  assets_.Clear();
  EXPECT_NE(assets_.Get<Note>("notes/held"), held);
}

TEST_F(AssetsTest, SaysWhatIsWrongAndTriesAgainNextTime) {
  Write("notes/empty.txt", "");
  Write("notes/circle.txt", ">notes/circle");
  // Lies next to the content folder. It exists, yet a name that leads out of the folder is
  // reported as unknown.
  Write("../secret.txt", "outside");
  const std::pair<const char*, const char*> cases[] = {
      {"notes/emty", "Unknown asset 'notes/emty'. Did you mean 'notes/empty'?"},
      {"notes/empty", "notes/empty.txt: It is empty."},
      {"notes/circle", "'notes/circle' is made from itself."},
      {"../secret", "Unknown asset '../secret'."}};
  for (const auto& test : cases) {
    EXPECT_THAT([&] { assets_.Get<Note>(test.first); }, ThrowsMessage<ContentError>(StrEq(test.second)));
  }
  // The failed load was not remembered, so the mended file is read at the next request.
  Write("notes/empty.txt", "mended");
  EXPECT_EQ(assets_.Get<Note>("notes/empty")->text, "mended");
}

TEST_F(AssetsTest, ABundleGoesWithAllThatCameFromIt) {
  Write("common.txt", "common");
  Write("AssetBundles/pack/card.txt", ">common");
  EXPECT_FALSE(assets_.OpenBundle("other"));
  EXPECT_FALSE(assets_.OpenBundle(".."));
  const auto bundle = assets_.OpenBundle("pack");
  EXPECT_EQ(assets_.OpenBundle("pack"), bundle);
  // Asked directly, a bundle finds only its own files, although a note in it may lead to one of
  // the program's.
  EXPECT_FALSE(bundle->Find<Note>("common"));
  const auto card = bundle->Find<Note>("card");

  assets_.DropBundle("pack");
  EXPECT_EQ(card->text, "dropped");
  // The next note came from the program's files, so it outlasts the bundle.
  EXPECT_EQ(card->next->text, "common");
  EXPECT_NE(assets_.OpenBundle("pack"), bundle);
}

TEST_F(AssetsTest, WhatTheProgramAndABundleLackComesFromTheOtherOpenBundles) {
  Write("AssetBundles/first/shared.txt", "shared");
  Write("AssetBundles/second/card.txt", ">shared");
  EXPECT_THROW(assets_.Get<Note>("shared"), ContentError);
  const auto first = assets_.OpenBundle("first"), second = assets_.OpenBundle("second");
  // Whichever way the note is reached, through a bundle, its neighbour or the program, it is the
  // same object.
  EXPECT_EQ(second->Get<Note>("card")->next, first->Get<Note>("shared"));
  EXPECT_EQ(assets_.Get<Note>("shared"), first->Get<Note>("shared"));
  EXPECT_THAT([&] { assets_.Get<Note>("cart"); }, ThrowsMessage<ContentError>(HasSubstr("Did you mean 'card'?")));

  assets_.DropBundle("first");
  // The second bundle is still open, but the note came from the first and went with it.
  EXPECT_THROW(assets_.Get<Note>("shared"), ContentError);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
