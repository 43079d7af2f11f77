/*
 * Sets a battle table with six cards for tests of the card view. The constructor leaves an install
 * function that puts the parts of the game together and binds the fixture's own fakes for audio,
 * downloads, logging and the card viewer; SetUp then loads the table. ShowCard puts a model on a
 * card directly, while Go runs the change from the shown model to a new one as a routine. What the
 * cards ask for meanwhile gathers in Services, in the order of the calls.
 */
#pragma once

#include <functional>
#include <map>

#include "assets/install.h"
#include "foundation/audio/i_audio_service.h"
#include "foundation/install.h"
#include "frontend/battle/board/card_view_model.h"
#include "frontend/battle/board/install.h"
#include "frontend/battle/visuals/i_camera_provider.h"
#include "frontend/battle/visuals/install.h"
#include "server/world/cards.h"
#include "support/asset_files.h"
#include "support/fake_card_viewer.h"
#include "support/log_book.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"

namespace OrvikGames::Tamsic {

// Notes what the cards ask of others.
struct Services final : IAudioService, FakeCardViewer, ICardViewModelLocator {
  void TriggerEvent(int event_id) override {
    // Only the hash of an event arrives, so its name is found again by hashing the names listed
    // here. An event outside the list leaves no trace in `heard`, so a test for another sound
    // needs its name added first.
    for (const char* const name :
         {"battle_card_limbo", "battle_attack_melee", "battle_damage", "battle_heal", "battle_powerup_buff",
          "battle_powerup_debuff", "battle_trait_activate", "overlay_begins", "overlay_ends"}) {
      if (event_id == HashAudioEventId(name)) heard.emplace_back(name);
    }
  }

  CardViewModel* LocateCard(std::string_view uid) const override {
    // Noted before the look-up, so that a uid that nobody has is noted as well.
    located.emplace_back(uid);
    const auto card = cards.find(uid);
    return card == cards.end() ? nullptr : card->second;
  }

  Shared<IDialog> ShowTraitDisplayScreen(const std::vector<ExplainedTrait>& traits, bool battle) override {
    EXPECT_TRUE(battle);
    for (const ExplainedTrait& trait : traits) {
      // An amount of " by 5" gives "TR_2_FURY by 5"; without an amount, the id stands alone.
      explained.push_back(trait.id + trait.description_params.ValueOr("amount", ""));
    }
    return nullptr;
  }

  std::vector<std::string> heard;
  // The transparent comparison lets `find` take a string_view without making a string. The
  // pointers are borrowed from the scene and go stale when a card is destroyed.
  std::map<std::string, CardViewModel*, std::less<>> cards;
  mutable std::vector<std::string> located;
  std::vector<std::string> explained;
};

// Two rows of three cards, as on the table of a battle.
inline constexpr std::string_view table = R"(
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

class CardFixture : public StageTest {
 protected:
  CardFixture() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      for (const auto install : {InstallControls, InstallBattleVisuals, InstallBattleBoard}) game.ComponentsOf(install);
      InstallAssets(game);
      game.Instance<IAssetDownloadService*>(&downloads_);
      game.Instance<IGameLogger*>(&log_);
      game.Instance<IAudioService*>(&services_);
      game.Instance<ICardViewerService*>(&services_);
      game.Instance<ICameraProvider*>(&cameras_);
      InstallBattleBoardTemplates(game);
      InstallBattleVisualPools(game);
    };
  }
  void SetUp() override {
    Load(table);
    Client().SetWindowSize({360, 780});
  }

  // With 12 wounds, and 10 in each attack, of which its team makes the most.
  static CardModel Card(std::string_view id = "CHAR_0001") {
    CardModel card(World::Card(id), {}, 0, World::Cards());
    card.id = card.uid = id;
    card.wounds = 12;
    // The attacks equal their bases, so a new card shows neither a buff nor a nerf until a test
    // changes one of them.
    card.melee = card.ranged = card.psychic = card.base_melee = card.base_ranged = card.base_psychic = 10;
    card.current_attack_type = AttackType::Melee;
    card.has_initiative = true;
    card.attack_multipliers = {1, 1, 1};
    card.ready_type = AttackType::Invalid;
    return card;
  }
  // One that would raise or lower an attack, if it cannot strike.
  static void LetReady(CardModel& card, AttackType type, bool buff) {
    // Card() strikes with melee, so without melee it has no strike. For a card with another attack
    // type this would not be enough.
    card.melee = 0;
    card.ready_type = type;
    card.ready_buff = buff;
  }
  static std::vector<TraitModel> Traits(const std::vector<const char*>& ids) {
    std::vector<TraitModel> traits;
    for (const char* const id : ids) traits.emplace_back(id, World::Cards());
    return traits;
  }

  CardViewModel& View(int place = 4) { return The<CardViewModel>(Format("card{0}", place)); }
  // Wraps a copy, so a test can go on changing the fields of its own card without touching the
  // model on show. What a model holds by shared pointer stays common to both.
  void ShowCard(CardModel card, int place = 4) { View(place).SetModel(std::make_shared<CardModel>(std::move(card))); }
  RoutineHandle Go(const Shared<const CardModel>& model) {
    return View().Routines().Start(View().TransitionToModel(model, /*process_ready=*/true));
  }

  FakeDownloads downloads_;
  LogBook log_;
  Services services_;
  CameraProvider cameras_;
};

}  // namespace OrvikGames::Tamsic
