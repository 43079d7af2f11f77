/*
 * Puts the 3D card on a simulated stage and reads back what a player would see: values, colours,
 * frames, the side that faces out and the tooltips asked for. The tests share one model through
 * the fixture: they change it in place, Draw hands it to the card and steps the stage, and scene
 * objects are then looked up by name. Tests that depend on the facing side call Enter first and
 * use Side to let a turn finish before judging it. The picture loader logs which textures are
 * held, so releases can be checked too.
 */
#include "assets/i_resource_loader_service.h"
#include "assets/install.h"
#include "engine/animation/animator.h"
#include "engine/content/assets.h"
#include "engine/reactive/reactive.h"
#include "engine/space/mesh_renderer.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "foundation/install.h"
#include "foundation/texts/i_localisation_service.h"
#include "frontend/cards/collection/card_texts.h"
#include "frontend/cards/viewer/character_card_3d_view_model.h"
#include "frontend/cards/viewer/install.h"
#include "support/error_desk.h"
#include "support/silence.h"
#include "support/stage_test.h"
#include "ui/controls/install.h"
#include "ui/tooltips/install.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

// Any key but STORY gives an empty text, so the lore on the back can be told from everything else.
struct Stories final : ILocalisationService {
  Observable<std::string> GetString(const std::string& key) const override { return Return(GetStringValue(key)); }
  std::string GetStringValue(const std::string& key) const override { return key == "STORY" ? "Once upon a time" : ""; }
};

// Notes which pictures are shown.
struct Pictures final : IResourceLoaderService {
  // Stays open without a value, so whatever waits for a sprite from here goes on waiting.
  Observable<Shared<const Sprite>> LoadSprite(const std::string&, const std::string&) override {
    return Never<Shared<const Sprite>>();
  }
  Observable<Shared<const Texture>> LoadTexture(const std::string& path, const std::string&) override {
    // The path counts as shown from the subscription until that subscription is disposed of. The
    // texture arrives synchronously, within the subscribing call.
    return Create<Shared<const Texture>>([this, path](const Observer<Shared<const Texture>>& observer) {
      shown.insert(path);
      observer.OnNext(assets->Get<Texture>(path));
      return Subscription([this, path] { shown.erase(path); });
    });
  }

  // Not owned. It has to be set before a texture is subscribed to, because LoadTexture reads
  // through it at that moment.
  Assets* assets = nullptr;
  // Sorted and without duplicates: a path held twice is listed once and disappears with the first
  // release.
  std::set<std::string> shown;
};

class Card3dTest : public StageTest {
 protected:
  Card3dTest() {
    install_ = [this](Installation& game) {
      InstallFoundation(game);
      InstallTooltips(game);
      game.ComponentsOf(InstallAssets);
      game.ComponentsOf(InstallControls);
      game.ComponentsOf(InstallCardViewer);
      game.Single([this]() -> IErrorService* { return &errors_; });
      game.Single([this]() -> IResourceLoaderService* { return &pictures_; });
      game.Single<Silence>().As<IAudioService>();
      game.Single<Stories>().As<ILocalisationService>();
      game.Single<CardTexts>();
    };
    pictures_.assets = &Get<Assets>();
    Show("<include file='cards/card3d' name='card3d'/>");
    model_->faction = Faction::Vharn;
    // Each pair is a current value and its base; the first pair is the wounds.
    model_->stats = {{100, 100}, {20, 20}, {5, 5}, {3, 3}};
  }

  CharacterCard3dViewModel& Card() { return The<CharacterCard3dViewModel>("card3d"); }
  void Draw() {
    Card().SetModel(model_);
    Client().Step();
  }
  void Enter() {
    Card().ResetAnimationState();
    Draw();
    EXPECT_EQ(Side(), "Front");
  }
  // Once it has come to rest.
  std::string Side() {
    const Animator& animator = The<Animator>("turn");
    // Upgrade and the states of a turn are not resting places, so this steps through them, for up
    // to five seconds.
    const auto rests = [&] { return animator.StateName() == "Front" || animator.StateName() == "Back"; };
    Client().StepUntil(rests, 5s);
    return std::string(animator.StateName());
  }

  ErrorDesk errors_;
  Pictures pictures_;
  const Shared<Card3DModel> model_ = std::make_shared<Card3DModel>();
};

TEST_F(Card3dTest, TellsEachValueAndWhatBecameOfIt) {
  const auto colour = [](const char* text) { return Numbers::Parse(text).As<Colour>(); };
  const Colour plain = colour("#F4EEDF"), better = colour("#5CC489"), worse = colour("#E8604C");
  // An empty text or icon means that its object is hidden. The value is coloured by current
  // against base: 120 of 100 is better, 80 of 100 worse, 20 of 20 plain. A melee of 0 gives way to
  // the ready icon, so Melee with a buff shows readyMeleeBuff and Ranged without one
  // readyRangedNerf; with neither value nor ready attack there is a dash. The first row has both,
  // and there the value 20 wins.
  const struct {
    StatInfo melee, wounds;
    // Affects the wounds alone: in the fourth row both values are 80 of 100, but only melee turns
    // to the worse colour.
    bool tint_wounds;
    AttackType ready;
    bool ready_buff;
    std::string text;
    Colour colour;
    std::string icon;
    Colour wounds_colour;
  } cases[] = {
      {{20, 20}, {100, 100}, true, AttackType::Melee, true, "20", plain, "", plain},
      {{120, 100}, {1200, 100}, true, AttackType::Invalid, false, "120", better, "", better},
      {{80, 100}, {80, 100}, true, AttackType::Invalid, false, "80", worse, "", worse},
      {{80, 100}, {80, 100}, false, AttackType::Invalid, false, "80", worse, "", plain},
      {{0, 10}, {1, 1}, true, AttackType::Melee, true, "", plain, "art/cards/readyMeleeBuff", plain},
      {{0, 0}, {1, 1}, true, AttackType::Ranged, false, "", plain, "art/cards/readyRangedNerf", plain},
      {{0, 0}, {1, 1}, true, AttackType::Invalid, false, "–", plain, "", plain},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(Format("{0} of {1}", c.melee.current, c.melee.base_value));
    model_->stats.melee = c.melee;
    model_->stats.wounds = c.wounds;
    model_->tint_wounds = c.tint_wounds;
    model_->ready = c.ready;
    model_->ready_buff = c.ready_buff;
    Draw();
    EXPECT_EQ(Object("melee/value").IsActive() ? The<Text>("melee/value").GetText() : "", c.text);
    if (!c.text.empty()) {
      EXPECT_EQ(The<Text>("melee/value").GetColour(), c.colour);
    }
    EXPECT_EQ(Object("melee/ready").IsActive() ? The<Image>("melee/ready").GetSprite()->name : "", c.icon);
    EXPECT_EQ(The<Text>("wounds/value").GetColour(), c.wounds_colour);
  }
}

TEST_F(Card3dTest, ShowsItselfAtAnyOfItsLevels) {
  // One entry for each level, from level 0. Level 1 raises the wounds to 110, and its cosmetic
  // flag brings the faction's own niche material.
  model_->upgrade_stats = {{{100, 100}, {20, 20}, {5, 5}, {3, 3}}, {{110, 100}, {25, 20}, {5, 5}, {3, 3}}};
  model_->upgrade_cosmetic = {false, true};
  Draw();
  const auto shown = [this] {
    return The<Text>("wounds/value").GetText() + " " + The<MeshRenderer>("backgroundMesh").SharedMaterial()->name;
  };
  Card().OverrideUpgradedPoints(1);
  EXPECT_EQ(shown(), "110 tables/cards/materials/nicheVharn");
  // With two levels, 2 lies past the end and -1 before the start. Both are ignored, so level 1
  // stays on show.
  for (const int unknown : {2, -1}) Card().OverrideUpgradedPoints(unknown);
  EXPECT_EQ(shown(), "110 tables/cards/materials/nicheVharn");
  Card().OverrideUpgradedPoints(0);
  EXPECT_EQ(shown(), "100 tables/cards/materials/niche");
}

TEST_F(Card3dTest, WearsTheFrameOfItsKindWhileItIsShown) {
  const struct {
    bool is_warlord, is_event_warlord;
    const char *front, *back;
  } kinds[] = {{false, false, "art/cards/frame", "art/cards/back"},
               {true, false, "art/cards/frameWarlord", "art/cards/backWarlord"},
               {true, true, "art/cards/frameEventWarlord", "art/cards/backWarlord"}};
  for (const auto& [is_warlord, is_event_warlord, front, back] : kinds) {
    model_->is_warlord = is_warlord;
    model_->is_event_warlord = is_event_warlord;
    Draw();
    // The match is exact, so the frame of the previous kind must have been released. The back
    // comes first because the set is sorted. The last two kinds share backWarlord: taking it anew
    // before releasing the old hold would erase it from the set.
    EXPECT_THAT(pictures_.shown, ElementsAre(back, front));
  }
  Card().UnloadResources();
  EXPECT_THAT(pictures_.shown, IsEmpty());
}

TEST_F(Card3dTest, ABackTellsTheRest) {
  // The prefix is dropped for display, so this reads 0123; the bare 7 further down is shown as it
  // is. The unknown keyword is left out of the joined list.
  model_->card_back_model.character_id = "CHAR_0123";
  model_->card_back_model.lore_text = "STORY";
  model_->card_back_model.initiative = 42;
  model_->card_back_model.faction = Faction::Vharn;
  model_->card_back_model.keywords = {"beast", "Unheard-of", "veteran"};
  Enter();
  EXPECT_FALSE(Client().IsShown("loreText"));
  Client().Click("flipButton");
  EXPECT_EQ(Side(), "Back");
  EXPECT_THAT(Client().Texts(), IsSupersetOf({"Vharn", "0123", "Once upon a time", "42", "Beast, Veteran"}));
  model_->card_back_model.character_id = "7";
  // Drawn without Enter, so the back stays in view while its text changes.
  Draw();
  EXPECT_EQ(Client().TextOf("idText"), "7");
}

TEST_F(Card3dTest, AQuickSweepTurnsItOverOnceAndASlowOneDoesNot) {
  Enter();
  // Sixteen across is too little for a turn, and 120 straight down has no sideways part.
  for (const Vec2 slow : {Vec2{16, 0}, Vec2{0, 120}}) {
    Client().Drag("card3d", slow);
    EXPECT_EQ(Side(), "Front");
  }
  Client().Drag("card3d", {120, 0});
  // Read before Side steps the stage on to the end of the turn. The sign of the drag picks the
  // direction: right sets flipRight, left flipLeft.
  EXPECT_TRUE(The<Animator>("turn").GetBool("flipRight"));
  EXPECT_EQ(Side(), "Back");
  Client().Drag("card3d", {-120, 0});
  EXPECT_TRUE(The<Animator>("turn").GetBool("flipLeft"));
  EXPECT_EQ(Side(), "Front");

  // Without the button the sweep that worked above does nothing either.
  model_->show_flip_button = false;
  Draw();
  Client().Drag("card3d", {120, 0});
  EXPECT_EQ(Side(), "Front");
  EXPECT_FALSE(Client().IsShown("flipButton"));
}

TEST_F(Card3dTest, AHiddenOneIsDrawnOnceItIsShownAgainOnTheSameSide) {
  Enter();
  Client().Click("flipButton");
  EXPECT_EQ(Side(), "Back");
  Object("card3d").SetActive(false);
  model_->name = "Somebody";
  // The card is inactive now, so the new name is kept back instead of being written to the text.
  Draw();
  EXPECT_NE(The<Text>("nameText").GetText(), "Somebody");
  Object("card3d").SetActive(true);
  // No step lies between activation and this check: the pending model must be drawn as part of
  // becoming active.
  EXPECT_EQ(The<Text>("nameText").GetText(), "Somebody");
  Client().Step();
  // The state is read directly, because Side would wait for a rest and so conceal a turn begun by
  // the reactivation.
  EXPECT_EQ(The<Animator>("turn").StateName(), "Back");
}

TEST_F(Card3dTest, CelebratesAnUpgradeOnceWithItsFaceToThePlayer) {
  Enter();
  Client().Click("flipButton");
  EXPECT_EQ(Side(), "Back");
  model_->play_upgrade_anim = true;
  Draw();
  // The card clears the flag in the shared model, so handing over the same model again does not
  // repeat the celebration.
  EXPECT_FALSE(model_->play_upgrade_anim);
  Client().StepUntil([this] { return The<Animator>("turn").StateName() == "Upgrade"; }, 3s);
  Client().Step();
  // It was on its back before, so the celebration has to end on the other side from where it
  // began.
  EXPECT_EQ(Side(), "Front");
  EXPECT_FALSE(The<Animator>("turn").GetBool("isUpgrading"));
}

TEST_F(Card3dTest, ExplainsTheValueThatIsPressed) {
  std::vector<std::string> asked;
  const auto explain = [&asked](const char* stat) {
    return [&asked, stat](SceneObject& target, const LocalisedValues& values) {
      // Notes which handler ran, the object it was given and the text key under "stat", which must
      // hold a TextKey for std::get to succeed.
      asked.push_back(Format("{0}: {1} {2}", stat, target.Name(), std::get<TextKey>(*values.Find("stat")).key));
      return TooltipHandle();
    };
  };
  // The ranged handler stays unset, so the click on ranged must pass without a record. Psychic is
  // 0 and names the sort of the ready attack, RANGED_SORT, while melee has a value and names its
  // own.
  model_->on_melee_tooltip = explain("melee");
  model_->on_psychic_tooltip = explain("psychic");
  model_->stats.psychic = {0, 0};
  model_->ready = AttackType::Ranged;
  Enter();
  for (const char* const stat : {"melee", "ranged", "psychic"}) Client().Click(stat);
  EXPECT_THAT(asked, ElementsAre("melee: melee MELEE_SORT", "psychic: psychic RANGED_SORT"));
}

}  // namespace
}  // namespace OrvikGames::Tamsic
