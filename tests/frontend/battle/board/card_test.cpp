#include "assets/install.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/battle/board/card_view_model.h"
#include "frontend/battle/board/install.h"
#include "frontend/battle/visuals/i_camera_provider.h"
#include "frontend/cards/i_card_viewer_service.h"
#include "server/art/live_art.h"
#include "server/world/cards.h"
#include "support/asset_files.h"
#include "support/log_book.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Services final : IAudioService, ICardViewerService {
  void TriggerEvent(int event_id) override {
    if (event_id == HashAudioEventId("battle_card_limbo")) ++limbo_count;
  }

  Shared<IDialog> ShowCardViewer(const Shared<CharacterModel>&) override { return nullptr; }
  Shared<IDialog> ShowUpgradeScreen(const Shared<CharacterModel>&, bool) override { return nullptr; }
  Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool battle) override {
    EXPECT_TRUE(battle);
    for (const ExplainedTrait& trait : traits) {
      explained.push_back(trait.id + trait.description_params.ValueOr("amount", ""));
    }
    return nullptr;
  }

  int limbo_count = 0;
  std::vector<std::string> explained;
};

// Two rows of three cards, as on the table of a battle.
constexpr std::string_view table = R"(
  <object name="worldCamera" position="0 9.4 -4.5" rotation="64 0 0"><Camera fieldOfView="42" seesWorld="true"/></object>
  <object name="board"><Canvas mode="World"/>
    <image size="1080 1920" scale="0.006" rotation="90 0 0" sprite="art/backdrop" takesPointer="false"/>
    <include file="battle/card" name="card0" position="-1.15 0 1" rotation="90 0 0" scale="0.0036"/>
    <include file="battle/card" name="card1" position="0 0 1" rotation="90 0 0" scale="0.0036"/>
    <include file="battle/card" name="card2" position="1.15 0 1" rotation="90 0 0" scale="0.0036"/>
    <include file="battle/card" name="card3" position="-1.15 0 -0.8" rotation="90 0 0" scale="0.0036"/>
    <include file="battle/card" name="card4" position="0 0 -0.8" rotation="90 0 0" scale="0.0036"/>
    <include file="battle/card" name="card5" position="1.15 0 -0.8" rotation="90 0 0" scale="0.0036"/>
  </object>)";

class CardTest : public StageTest {
 protected:
  CardTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      for (const auto install : {InstallControls, InstallBattleBoard}) game.ComponentsOf(install);
      InstallAssets(game);
      game.Instance<IAssetDownloadService*>(&downloads_);
      game.Instance<IGameLogger*>(&log_);
      game.Instance<IAudioService*>(&services_);
      game.Instance<ICardViewerService*>(&services_);
      game.Instance<ICameraProvider*>(&cameras_);
    };
  }

  // As it is with 12 wounds, 10 in each attack, and the initiative.
  static CardModel Card(std::string_view id = "CHAR_0007") {
    CardModel card(World::Card(id), {}, 0, World::Cards());
    card.id = card.uid = id;
    card.wounds = 12;
    card.melee = card.ranged = card.psychic = card.base_melee = card.base_ranged = card.base_psychic = 10;
    card.current_attack_type = AttackType::Melee;
    card.has_initiative = card.is_player_team = true;
    card.ready_type = AttackType::Invalid;
    card.attack_multipliers = {1, 1, 1};
    return card;
  }
  static std::vector<TraitModel> Traits(std::initializer_list<const char*> ids) {
    std::vector<TraitModel> traits;
    for (const char* const id : ids) traits.emplace_back(id, World::Cards());
    return traits;
  }

  CardViewModel& View(int place = 4) { return The<CardViewModel>(Format("card{0}", place)); }
  void ShowCard(CardModel card, int place = 4) { View(place).SetModel(std::make_shared<CardModel>(std::move(card))); }

  FakeDownloads downloads_;
  LogBook log_;
  Services services_;
  CameraProvider cameras_;
};

TEST_F(CardTest, ShowsEachStateInItsOwnWay) {
  const std::pair<const char*, std::function<void(CardModel&)>> states[] = {
      {"CHAR_0001", [](CardModel& card) { card.current_attack_type = AttackType::Melee; }},
      {"CHAR_0006", [](CardModel& card) { card.base_ranged = 7; card.current_attack_type = AttackType::Ranged; }},
      {"CHAR_0012", [](CardModel& card) { card.attack_multipliers.psychic = 0.5f; card.current_attack_type = AttackType::Psychic; }},
      {"CHAR_0016", [](CardModel& card) { card.melee = 0; card.ready_type = AttackType::Ranged; card.ready_buff = true; }},
      {"CHAR_0021", [](CardModel& card) { card.melee = 0; card.ready_type = AttackType::Psychic; card.ready_buff = false; }},
      {"CHAR_0025", [](CardModel& card) { card.melee = 0; card.wounds = 135; card.will_reward_skulls = true;}},
      {"CHAR_0004", [](CardModel& card) { card.active_traits = Traits({"TR_0_RALLY", "TR_2_FURY"}); card.will_reward_skulls = true;}},
      {"CHAR_0007", [](CardModel& card) { card.active_traits = Traits({"TR_1_SHIELD"}); card.is_event_warlord = true; }},
      {"CHAR_0031", [](CardModel& card) { card.current_attack_type = AttackType::Invalid; card.active_traits = Traits({"TR_1_VENOM"}); }},
      {"CHAR_0032", [](CardModel& card) { card.wounds = 0; card.active_traits = Traits({"TR_1_VENOM"});}},
      {"CHAR_0036", [](CardModel& card) { card.wounds = -4; }},
      {"CHAR_0010", [](CardModel&) {}},
  };
  Load(table);
  Client().SetWindowSize(getenv("BIG") ? Vec2{1080, 2340} : Vec2{360, 780});
  for (const auto& [name, file] : Art::Catalogue()) {
    if (name.starts_with("Trait") || name.starts_with("CharacterImage")) downloads_.Arrive(name, file.make());
  }
  for (int index = 0; index < 12; ++index) {
    CardModel card = Card(states[index].first);
    states[index].second(card);
    ShowCard(std::move(card), index % 6);
    if (index % 6 < 5) continue;
    Client().StepUntil([&] { return Client().SpriteOf("card5/cardMini").starts_with("CharacterImage"); });
    if (index == 11) View(5).OnPointerDown();
    Client().StepFor(1s);
    Client().Screenshot(Format("cards{0}.png", index / 6));
  }
}

}  // namespace
}  // namespace OrvikGames::Tamsic
