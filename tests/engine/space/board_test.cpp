#include "engine/content/assets.h"
#include "engine/space/collider.h"
#include "engine/space/mesh_renderer.h"
#include "engine/space/ribbon.h"
#include "engine/ui/camera.h"
#include "engine/ui/image.h"
#include "support/battle_board.h"
#include "support/near.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class BoardTest : public StageTest {
 protected:
  BoardTest() {
    Write("battle/boardCard.xml", BattleBoard::card_file);
    Write("battle/grey.xml", BattleBoard::grey_file);
  }

  void ShowBoard() {
    Load(BattleBoard::objects);
    for (Image* const image : Object("defeated").FindAllBelow<Image>()) {
      image->SetSharedMaterial(Get<Assets>().Get<Material>("battle/grey"));
    }
    Client().Step(2);
  }
};

TEST_F(BoardTest, LooksAsItWouldInABattle) {
  ShowBoard();
  for (const Vec2 size : {Vec2{1080, 1920}, Vec2{1920, 1080}}) {
    Client().SetWindowSize(size);
    Client().Step(2);
    Client().Screenshot(Format("/tmp/board_{0}.png", size.x));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
