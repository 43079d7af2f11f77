/*
 * Shows the rank-up dialog with made-up models and walks through its stages: the celebration, the
 * rewards one by one, and a summary of them all. Celebrate() opens the dialog and stops half a
 * second in, while the old rank is still on the medallion, so a test can either wait or interrupt.
 * The dialog_ member holds the latest dialog, for its result or for closing it. One test follows
 * the calm path, one the hurried path, and one checks the room for texts and tiles.
 */
#include "foundation/types/scene_names.h"
#include "frontend/rewards/rank_up_model.h"
#include "frontend/rewards/rank_up_view.h"
#include "ui/dialogs/dialog_content_root.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The dialog that celebrates a new rank, over the real menu and with live art.
class RankUpTest : public GameTest {
 protected:
  // The model is copied, so the caller's own may be a temporary. The content is searched with
  // hidden objects included, since the view may not be showing when the callback runs.
  void Celebrate(const RankUpModel& model) {
    dialog_ = client_->Get<IDialogService>().ShowDialog(
        {.content_scene_name = ContentSceneNames::rank_up_content,
         .focus = ShowsModel(std::make_shared<RankUpModel>(model)),
         .finished = [](SceneObject& content) { content.FindBelow<RankUpView>(Hidden::Include)->Finished(); },
         .show_background_image = true,
         .requires_clear_stack = true,
         .block_other_dialogs = true});
    client_->StepFor(500ms);
  }

  bool IsOpen() const { return !client_->Get<IDialogService>().GetDialogStackSceneNames().empty(); }

  Shared<IDialog> dialog_;
};

// Brings exactly three rewards: the shop, a deck slot and 2,500 coins. The tests count on that
// number and that order.
RankUpModel Modest() {
  RankUpModel model;
  model.rank = 2;
  model.shop_unlocked = true;
  model.deck_slots = 1;
  model.currency_awarded = {{"CN", 2500}};
  return model;
}

// Adds to the modest model, so it keeps the shop, the deck slot and the coins and has 50 GM
// besides. It fills many kinds of reward at once to strain the layout.
RankUpModel Lavish() {
  RankUpModel model = Modest();
  model.rank = 11;
  model.deck_points = 6;
  model.wildcard_caps_increased = model.game_speed_modifier_unlocked = model.campaigns_unlocked = true;
  model.seasons_unlocked = model.tamsic_unlocked = model.clans_unlocked = model.honour_ranks_unlocked = true;
  model.currency_awarded["GM"] = 50;
  model.unlocked_customisation = {{"AVATAR_VHARN", "avatar"},       {"BANNER_VHARN", "banner"},
                                  {"BORDER_GOLD", "border"},        {"TITLE_STRATEGIST", "title"},
                                  {"SLEEVE_LEATHER", "cardSleeve"}, {"FRAME_BRONZE", "warlordFrame"}};
  model.unlocked_characters = {"CHAR_0007", "CHAR_0014"};
  return model;
}

TEST_F(RankUpTest, EachRewardIsPresentedAndThenAllOfThem) {
  LaunchIntoMenu();
  Celebrate(Modest());
  // The model holds the rank that is left behind: 2 at first, and 3 once the celebration is over.
  EXPECT_EQ(client_->TextOf("medallion/rankText"), "2");
  client_->StepFor(3s);
  EXPECT_EQ(client_->TextOf("medallion/rankText"), "3");
  // The first two rewards can be skipped or followed by the next. The coins are the last, so the
  // next button goes away and "Skip" becomes "Onwards".
  for (const char* const title : {"The shop", "Room in your deck"}) {
    EXPECT_EQ(client_->TextOf("rewardTitle"), title);
    EXPECT_EQ(client_->TextOf("onwardsButton"), "Skip");
    client_->Click("Next");
  }
  EXPECT_FALSE(client_->IsShown("nextButton"));
  EXPECT_EQ(client_->TextOf("rewardTitle"), "Coins x2,500");
  EXPECT_EQ(client_->TextOf("onwardsButton"), "Onwards");
  client_->Click("nextRewardButton");
  EXPECT_TRUE(Shows("Your rewards"));
  EXPECT_EQ(client_->Find("summaryRewardLayout").Children().size(), 3u);
  // The recording starts before the click that closes the dialog, so that it is there when the
  // result comes. Leaving by the button gives Abort.
  const Recording<DialogResult> result(dialog_->Result());
  client_->Click("Onwards");
  client_->StepFor(1s);
  EXPECT_EQ(result.values, std::vector{DialogResult::Abort});
  EXPECT_FALSE(IsOpen());
}

TEST_F(RankUpTest, WhoeverIsInAHurryMissesNothing) {
  LaunchIntoMenu();
  // A press during the celebration leads to the first reward.
  Celebrate(Modest());
  // The press cuts the celebration short, so the new rank must show at once, without the three
  // seconds that the calm path waits.
  client_->Click("nextRewardButton");
  EXPECT_EQ(client_->TextOf("medallion/rankText"), "3");
  client_->StepFor(500ms);
  EXPECT_EQ(client_->TextOf("rewardTitle"), "The shop");
  // The back key does what the button does.
  client_->Back();
  EXPECT_TRUE(Shows("Your rewards"));
  client_->Back();
  client_->Back();
  client_->StepFor(1s);
  EXPECT_FALSE(IsOpen());

  // The next one begins anew, also if it brings nothing.
  RankUpModel bare;
  bare.rank = 6;
  Celebrate(bare);
  client_->StepFor(3s);
  EXPECT_EQ(client_->TextOf("medallion/rankText"), "7");
  EXPECT_FALSE(client_->IsShown("rewardPanel"));
  client_->Click("Onwards");
  client_->StepFor(1s);
  EXPECT_FALSE(IsOpen());
}

// Pictures are left in rankUp/ beside the test's program.
TEST_F(RankUpTest, EverythingHasRoomInEveryLanguageAndWindow) {
  LaunchIntoMenu();
  // Leaves eight pictures per call, from two languages and four windows. The file name holds only
  // the width, so the four widths must differ. Afterwards the game stays in German and in the
  // widest window.
  const auto take_pictures = [&](const char* name) {
    for (const char* const language : {"English", "German"}) {
      client_->SetLanguage(language);
      for (const Vec2 size : {Vec2{540, 960}, Vec2{486, 1080}, Vec2{810, 1080}, Vec2{1080, 540}}) {
        client_->SetWindowSize(size);
        client_->Step(3);
        client_->Screenshot(Format("rankUp/{0}-{1}-{2}.png", name, language, size.x));
        EXPECT_THAT(client_->CrampedTexts(), testing::IsEmpty()) << name << ' ' << language << ' ' << size.x;
      }
    }
  };
  Celebrate(Lavish());
  client_->StepFor(3s);
  take_pictures("reward");
  // Goes through the rewards until their panel gives way to the summary. This runs in German at
  // 1080 by 540, as the pictures left it, and checks each reward's texts there.
  while (client_->IsShown("rewardPanel")) {
    client_->Click("nextRewardButton");
    client_->Step(2);
    EXPECT_THAT(client_->CrampedTexts(), testing::IsEmpty());
  }
  for (const Vec2 size : {Vec2{540, 960}, Vec2{486, 1080}, Vec2{1080, 540}}) {
    client_->SetWindowSize(size);
    client_->Step(3);
    const SceneObject& panel = client_->Find("summaryPanel");
    for (const SceneObject* const tile : client_->Find("summaryRewardLayout").Children()) {
      // Both opposite corners of a tile are carried through world space into the panel's own
      // space. If both lie within the panel, so does the tile between them.
      for (const Vec2 corner : {tile->GetRect().min, tile->GetRect().Max()}) {
        const Vec2 place = panel.WorldToLocal(tile->LocalToWorld(Vec3(corner, 0))).Flat();
        EXPECT_TRUE(panel.GetRect().Contains(place)) << size.x;
      }
    }
  }
  take_pictures("summary");
  dialog_->Close(DialogResult::Abort);
  client_->StepFor(1s);

  // An honour rank has its own flag and leaves the rank at its default, so it is pictured
  // separately.
  RankUpModel honour;
  honour.is_honour_rank = true;
  honour.currency_awarded = {{"GM", 50}};
  Celebrate(honour);
  client_->StepFor(3s);
  take_pictures("honour");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
