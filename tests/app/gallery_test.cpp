/*
 * Loads the gallery's scenes into the running game, gives their widgets models in many states, and
 * tests how they look and behave. The fixture lays the scenes over a temporary copy of the
 * packaged content, from which each test launches. Open then loads a scene, fills it, waits for
 * its art and starts its clocks. The tests measure the contrast of texts on captured pixels, and
 * try scrolling, controls, tooltips, typing and random input. Those that visit one scene after
 * another unload each before the next.
 */
#include <cmath>
#include <functional>
#include <map>

#include "api/records/card_data.h"
#include "assets/downloaded_assets.h"
#include "engine/controls/control.h"
#include "engine/controls/slider.h"
#include "engine/loop/clock.h"
#include "engine/random/random.h"
#include "engine/space/mesh_renderer.h"
#include "engine/storage/folders.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvases.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "frontend/cards/collection/collection_item_view_model.h"
#include "frontend/rewards/reward_view_model.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "frontend/store/packs/gacha_pack_award_view_model.h"
#include "frontend/store/packs/gacha_slot_view_model.h"
#include "game/cards/character_model.h"
#include "game/state/game_state_repository.h"
#include "ui/controls/countdown_progress_bar.h"
#include "ui/controls/localised_countdown.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/keyboard/keyboard_input.h"
#include "ui/tooltips/i_tooltip_service.h"

#include "gallery_lists.h"
#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

// The scenes of gallery/ show all that screens are made of, in each of its states and with live art. They leave
// pictures of themselves in gallery/ beside the test's program: look at these after every change to a widget.
class GalleryTest : public GameTest {
 protected:
  GalleryTest() {
    // The scenes are added to a copy, so the packaged content itself stays as it is.
    copy(Folders::Find().packaged, content_.Path(), std::filesystem::copy_options::recursive);
    copy(TAMSIC_GALLERY, content_.Path() / "scenes", std::filesystem::copy_options::recursive);
    // Has to be set before Launch, so that the game knows the component types of the gallery's
    // lists.
    install_ = GalleryLists::Install;
  }

  // The templates of their rows lie in a folder beside them.
  static std::vector<std::string> AllScenes() {
    std::vector<std::string> names;
    // The order of a directory iterator is unspecified, so no test may count on one scene coming
    // before another.
    for (const auto& file : std::filesystem::directory_iterator(TAMSIC_GALLERY)) {
      if (file.is_regular_file()) names.push_back(file.path().stem());
    }
    return names;
  }

  // Expects a game that is already running, since the filling reads its card data. The clocks come
  // last and count from that moment, so waiting for the art takes nothing from them.
  void Open(const std::string& scene) {
    client_->Get<Scenes>().LoadAtOnce(scene, {.parent = client_->Get<Scenes>().Find("Entry")});
    client_->Step();
    FillTiles();
    ShowCosmetics();
    ShowCards();
    ShowPacks();
    client_->StepUntil([&] {
      return std::ranges::none_of(client_->Get<Stage>().FindAll<DownloadedSprite>(), [&](DownloadedSprite* picture) {
        // Pictures of other scenes, such as the menu behind, do not hold up the wait.
        if (picture->Object().GetScene()->Name() != scene) return false;
        const auto sprite = picture->Object().GetComponent<Image>()->GetSprite();
        // A picture has arrived once it has a sprite that is not one of the placeholders.
        return !sprite || sprite->name.starts_with("art/placeholders");
      });
    });
    StartClocks();
  }

  void FillTiles() {
    using enum RewardType;
    // Besides the usual kinds there are a single piece, a long name, empty names and a currency
    // that does not exist, to try the edges of a tile.
    const RewardModel rewards[] = {
        {"CURRENCY_COINS", Currency, "CN", 12'500},
        {"CURRENCY_GEMS", Currency, "GM", 1},
        {"CHAR_0007", Character, "CHAR_0007", 2},
        {"CHAR_0014", Character, "CHAR_0014", 10},
        {"CUSTOMISATION_AVATAR", Avatar, "AVATAR_VHARN"},
        {"CUSTOMISATION_BORDER", Border, "BORDER_GOLD"},
        {"CUSTOMISATION_BANNER", Banner, "BANNER_VHARN"},
        {"CUSTOMISATION_PLAYER_TITLE", Title, "TITLE_LEGEND"},
        {"CUSTOMISATION_CARD_SLEEVE", CardSleeve, "SLEEVE_MOONLIT"},
        {"CUSTOMISATION_WARLORD_FRAME", WarlordFrame, "FRAME_EMBER"},
        {"Siege Chest", Pack, "PACK_SIEGE", 1},
        {"WILD_CARDS", Wildcard, "RARE", 5},
        {"Champion's Pass", Battlepass, "PASS"},
        {"Some cards of any faction, whichever they are", CharacterTable, "TABLE", 10},
        {"", CurrencyTable, "TABLE", 500},
        {"", Currency, "an unknown one", 3},
    };
    std::size_t next = 0;
    for (RewardViewModel* const tile : client_->Get<Stage>().FindAll<RewardViewModel>()) {
      // Each tile gets a copy of its own, because the next lines change it.
      const auto reward = std::make_shared<RewardModel>(rewards[next % std::size(rewards)]);
      // Tiles 1, 5, 9 and 13, counted from 0, are claimed. There are 16 rewards, so in each
      // further round the same ones are claimed again.
      reward->claimed = next++ % 4 == 1;
      reward->is_new_card = reward->reward_type == Character;
      tile->SetModel(reward);
    }
  }

  void ShowCosmetics() {
    using enum CustomisationType;
    const CustomisationItemModel cosmetics[] = {{"AVATAR_VHARN", Avatar, true},
                                                {"BANNER_VHARN", Banner},
                                                {"BORDER_GOLD", Border},
                                                {"TITLE_LEGEND", Title, false, true, true},
                                                {"SLEEVE_MOONLIT", CardSleeve},
                                                {"FRAME_EMBER", WarlordFrame, false, false},
                                                {"SLEEVE_LINEN", CardSleeve, true},
                                                {"BANNER_SYLITH", Banner, false, false}};
    std::size_t next = 0;
    for (CustomisationItemViewModel* const tile : client_->Get<Stage>().FindAll<CustomisationItemViewModel>()) {
      const auto cosmetic = std::make_shared<CustomisationItemModel>(cosmetics[next++ % std::size(cosmetics)]);
      // Borders and warlord frames go around something, so they are given a picture to enclose.
      if (cosmetic->type == Border) cosmetic->framed = "AVATAR_VHARN";
      if (cosmetic->type == WarlordFrame) cosmetic->framed = "CHAR_0007";
      tile->SetModel(cosmetic);
    }
  }

  void ShowCards() {
    using enum CollectionItemRole;
    // Each state is a role and a change made to an otherwise ordinary card.
    const std::pair<CollectionItemRole, std::function<void(CharacterModel&)>> states[] = {
        {DeckOption, [](CharacterModel&) {}},
        {DeckMember, [](CharacterModel& card) { card.num_upgrades = card.MaxLevel(); }},
        {DeckMember, [](CharacterModel& card) { card.is_defeated = true; }},
        {DeckMember, [](CharacterModel& card) { card.is_deck_override = card.hide_upgrade_progress = true; }},
        {DeckOption, [](CharacterModel& card) { card.quantity = 0; }},
        {DeckMember, [](CharacterModel& card) { card.quantity = 1000; }},
    };
    // Takes the value that is there upon subscribing. The card data must have been loaded by then,
    // which is why the tests reach the menu first.
    const auto cards = Recording(client_->Get<GameStateRepository>().CardData()).values.front();
    std::size_t next = 0;
    for (CollectionItemViewModel* const tile : client_->Get<Stage>().FindAll<CollectionItemViewModel>()) {
      // Only the tiles of this scene are filled. Those of the game itself keep their cards.
      if (tile->Object().GetScene()->Name() != "Tiles") continue;
      const auto& [role, change] = states[next % std::size(states)];
      // Copies the card, so the changes do not touch the game's data. The multiplication comes
      // before the remainder, so tiles take cards 0, 5, 10 and so on, beginning again past the
      // end. From here on next is already one higher, and the conditions below count tiles from 1.
      const auto card =
          std::make_shared<CharacterModel>(cards->characters.begin()[next++ * 5 % cards->characters.size()].GetValue());
      // The defaults are set before the change, or they would overwrite its quantity of 0 or 1000.
      card->quantity = 20;
      card->seen = false;
      change(*card);
      // Only tiles with a points panel are shown in the role of the state. Others are shown as
      // part of the collection.
      const bool is_for_deck = tile->Object().Find("pointsPanel") != nullptr;
      // The fourth, eighth and twelfth tile, and so on, have their card's keywords boosted.
      const std::vector<std::string> boosted = next % 4 == 0 ? card->Keywords() : std::vector<std::string>();
      // Each seventh tile becomes a locked slot and does not show its card.
      next % 7 == 0 ? tile->ShowLockedSlot(9) : tile->Show(card, is_for_deck ? role : Collection, boosted);
      // Marks the tiles 8, 18, 28 and so on. It comes after the tile has been shown.
      if (next % 10 == 8) tile->MarkUnfit();
    }
  }

  // In the order of the file, again and again.
  template <class Model>
  void ShowInTurn(const std::vector<Model>& models) {
    std::size_t next = 0;
    // Searches only below the gallery's own object, so the same views in the menu keep their
    // models. The list of models must not be empty, as its size is the divisor.
    for (IViewModel<Model>* const view : client_->Find("gallery").FindAllBelow<IViewModel<Model>>()) {
      view->SetModel(std::make_shared<Model>(models[next++ % models.size()]));
    }
  }

  void ShowPacks() {
    const Instant soon = client_->Get<Clock>().Now() + 2h + 10min;
    const auto slot = [&](GachaSlotState state, const char* pack, std::optional<Price> price = {}, bool ftue = false) {
      // Only a slot that is opening gets a time at which it ends.
      const bool is_opening = state == GachaSlotState::Opening;
      return GachaSlotModel{state, pack, 3 * 60 * 60, is_opening ? std::optional(soon) : std::nullopt, 13, price, ftue};
    };
    // The slot that is opening appears twice, with a price and without one.
    ShowInTurn<GachaSlotModel>({slot(GachaSlotState::Empty, ""),
                                {GachaSlotState::Awarded, "PACK_WAR"},
                                slot(GachaSlotState::Unlocked, "PACK_SUPPLY"),
                                slot(GachaSlotState::Unlocked, "PACK_FTUE", {}, /*ftue=*/true),
                                slot(GachaSlotState::Locked, "PACK_ROYAL"),
                                slot(GachaSlotState::Opening, "PACK_WAR", Price{"GM", 14}),
                                slot(GachaSlotState::Opening, "PACK_WAR"),
                                slot(GachaSlotState::Open, "PACK_SUPPLY")});
    ShowInTurn<KillPackModel>({{KillPackState::Loading},
                               {KillPackState::Unlocked, {}, 13, 20},
                               {KillPackState::Open, {}, 20, 20},
                               {KillPackState::Locked, soon, 3, 20}});
    ShowInTurn<FreePackModel>(
        {{FreePackState::Locked, soon, true}, {FreePackState::Open, {}, true}, {FreePackState::Unavailable, {}, true}});
    std::size_t next = 0;
    for (GachaPackAwardViewModel* const pack : client_->Get<Stage>().FindAll<GachaPackAwardViewModel>()) {
      pack->SetImage("PACK_ROYAL");
      // Every second pack is transformed, after its image has been set, so both looks stand side
      // by side.
      if (next++ % 2 == 1) pack->TransformPack();
    }
  }

  // What a view would tell them.
  void StartClocks() {
    const Stage& stage = client_->Get<Stage>();
    const Instant now = client_->Get<Clock>().Now();
    // A hundred hours are over four days, so the countdown does not run out during a test.
    for (LocalisedCountdown* const text : stage.FindAll<LocalisedCountdown>()) text->SetDeadline(now + 100h, false);
    for (LocalisedTimestamp* const text : stage.FindAll<LocalisedTimestamp>()) {
      // The name of the object in the scene decides whether its time lies three hours back or far
      // ahead.
      text->SetTimestamp(text->Object().Name() == "past" ? now - 3h : now + 100h);
    }
    for (CountdownProgressBar* const bar : stage.FindAll<CountdownProgressBar>()) {
      bar->SetDeadline(now + 60s, 90, 10, false);
    }
  }

  // Relative luminance: the channels are freed of their sRGB curve and then weighted by how bright
  // each seems to the eye. The weights add up to 1, so black gives 0 and white 1.
  static float Luminance(Colour colour) {
    const auto linear = [](float channel) {
      return channel <= 0.04045f ? channel / 12.92f : std::pow((channel + 0.055f) / 1.055f, 2.4f);
    };
    return 0.2126f * linear(colour.red) + 0.7152f * linear(colour.green) + 0.0722f * linear(colour.blue);
  }

  // Keeps the upper four bits of each channel, so that slightly different pixels count as one
  // colour. Red 200, green 100 and blue 50 become 12, 6 and 3, packed as 0xC63.
  static int Roughly(Pixel pixel) { return pixel.red / 16 << 8 | pixel.green / 16 << 4 | pixel.blue / 16; }

  // Between the colour of a text and what is seen most around its letters.
  static float ContrastOf(const Canvases::Shown& shown, const Pixels& screen) {
    // Measures the block that the letters fill, around the middle of the graphic, and not its
    // whole rectangle, which may reach over other things.
    const Vec2 middle = shown.graphic->Object().GetRect().Centre(), block = shown.graphic->As<Text>()->Block().size;
    const auto from = shown.projection.ToScreen(Vec3(middle - block / 2));
    const auto to = shown.projection.ToScreen(Vec3(middle + block / 2));
    std::map<int, std::pair<int, Pixel>> counts;
    // Without a clip the whole screen counts. With one, pixels outside it are left out, since the
    // text is not seen there.
    const Rect area = shown.clip.value_or(Rect{{}, Vec2::Of(screen.width, screen.height)});
    for (float y = from->y; y < to->y; ++y) {
      for (float x = from->x; x < to->x; ++x) {
        if (!area.Contains({x, y})) continue;
        // Places on the screen count upwards from the bottom and rows of the picture downwards
        // from the top. So y = 0 reads the last row.
        const Pixel pixel = screen.At(static_cast<int>(x), screen.height - 1 - static_cast<int>(y));
        auto& [count, seen] = counts[Roughly(pixel)];
        ++count;
        // The last pixel seen stands for its group, which gives a real colour and not the rounded
        // key.
        seen = pixel;
      }
    }
    // Nothing of the text is in view, as in a list scrolled away. It gets 21, the highest ratio
    // there is, and passes.
    if (counts.empty()) return 21;
    const auto letters = [](float channel) { return static_cast<int>(channel * 255); };
    const auto& [red, green, blue, opacity] = shown.colour;
    // Opaque letters would count as their own background where they cover the most, so their group
    // is taken out. Letters that let the background through appear in a mixed colour, and nothing
    // is taken out for them.
    if (opacity == 1) counts.erase(Roughly(Pixel::Of(letters(red), letters(green), letters(blue))));
    // Only the colour of the letters was found, so nothing sets them off. The ratio of 1 is the
    // lowest and fails the check.
    if (counts.empty()) return 1;
    const auto most = std::ranges::max_element(counts, {}, [](const auto& entry) { return entry.second.first; });
    const Pixel pixel = most->second.second;
    const auto share = [](int channel) { return static_cast<float>(channel) / 255; };
    const Colour below = {share(pixel.red), share(pixel.green), share(pixel.blue)};
    const float alpha = shown.colour.alpha;
    // The letters are first mixed with what is below them, by their opacity, as the eye sees them.
    // Black on white gives 1.05 / 0.05 = 21 and two equal colours give 1.
    const auto [dark, light] = std::minmax({Luminance(below), Luminance(shown.colour * alpha + below * (1 - alpha))});
    return (light + 0.05f) / (dark + 0.05f);
  }

  void ExpectReadable(std::string_view scene) {
    // One capture serves all the texts, so nothing may step the client between it and the
    // measuring.
    const Pixels screen = client_->GetEngine().Capture();
    for (const Canvases::Shown& shown : client_->Get<Canvases>().Collect()) {
      const Text* const text = shown.graphic->As<Text>();
      // Texts of the menu are collected too, and are left out here by their scene.
      if (!text || text->GetText().empty() || text->Object().GetScene()->Name() != scene) continue;
      EXPECT_GE(ContrastOf(shown, screen), 3) << text->Object().Path() << ": " << text->GetText();
    }
  }

  // Holds the copied content for as long as the fixture lives, and with it the launched game's
  // files.
  const TemporaryFolder content_;
};

TEST_F(GalleryTest, EverythingCanBeReadInEveryWindow) {
  Launch({.config_overrides = {{R"({"frontend":{"buttons":{"gallery":{"highlighted":true}}}})"}}}, content_.Path());
  Reach("To war");
  for (const std::string& name : AllScenes()) {
    Open(name);
    for (const Vec2 size : {Vec2{540, 960}, Vec2{960, 540}}) {
      client_->SetWindowSize(size);
      // Gives the new layout and its animations time to settle before pixels are measured.
      client_->StepFor(2s);
      ExpectReadable(name);
      client_->Screenshot(Format("gallery/{0}-{1}.png", name, size.x));
    }
    // The fillers search the whole stage. A scene left standing would take models meant for the
    // next one and shift their order.
    client_->Get<Scenes>().Unload(name);
    client_->Step(2);
  }
}

TEST_F(GalleryTest, AChatGlidesOnAndStaysWhereItIsReadWhateverComes) {
  Launch({}, content_.Path());
  Reach("To war");
  client_->SetWindowSize({540, 960});
  Open("Chat");
  const auto height_of = [&](const Ref<SceneObject>& row) { return row->WorldPosition().y; };
  const std::vector<SceneObject*> rows = client_->Find("gallery/chat/content").Children();
  // Both names refer to the same row. The later checks follow this object, so they hold only if
  // the list keeps it for the same message.
  const Ref<SceneObject> first = rows.at(7), read = first;
  const float before = height_of(first);
  client_->Drag("gallery/chat", {0, -200});
  const float dragged = height_of(first);
  // The row must have followed the finger for at least 150 of the 200.
  EXPECT_LT(dragged, before - 150);
  client_->StepFor(200ms);
  // The finger is already off, so any further way is the glide.
  EXPECT_LT(height_of(first), dragged - 20);
  // The glide has to end first, or its own motion would spoil the comparison below.
  client_->StepFor(5s);

  const float place = height_of(read);
  // New messages join at both ends, and the row being read must stay where it is on the screen.
  client_->Get<Stage>().FindAll<GalleryLists>().at(0)->AddMessages(3, 50);
  client_->Step(2);
  EXPECT_NEAR(height_of(read), place, 0.1);
  // Turning the window lays out the rows anew. Back at the first size, the row must be at its old
  // height again.
  for (const Vec2 size : {Vec2{960, 540}, Vec2{540, 960}}) {
    client_->SetWindowSize(size);
    client_->Step(2);
    client_->Screenshot(Format("gallery/Chat-read-{0}.png", size.x));
  }
  EXPECT_NEAR(height_of(read), place, 0.1);
}

TEST_F(GalleryTest, EveryControlFollowsTheFinger) {
  Launch({}, content_.Path());
  Reach("To war");
  client_->SetWindowSize({540, 960});
  Open("Forms");
  client_->Click("written");
  // Longer than the field, so that the picture shows how it deals with the rest.
  client_->Type("Ysolde of the Northern Marches, who writes more than fits");
  client_->Screenshot("gallery/Forms-typing.png");
  client_->Click("choice");
  client_->Step(10);
  client_->Screenshot("gallery/Forms-choosing.png");
  client_->Click("Rare");
  EXPECT_EQ(client_->TextOf("choice/chosenText"), "Rare");
  client_->Drag("amount/handle", {90, 0});
  // The 7 depends on where the handle starts, how long the slider is in this window and how far it
  // was dragged. Changing one of these changes the number.
  EXPECT_EQ(client_->Find("amount").GetComponent<Slider>()->Value(), 7);
}

TEST_F(GalleryTest, TooltipsStayOnTheScreenAndOffWhatTheyExplain) {
  Launch({}, content_.Path());
  Reach("To war");
  Open("Tooltips");
  // Turns the corners into places on the screen through the canvas of the object. The bubble and
  // its target can then be compared even if they hang on different canvases.
  const auto area_of = [&](std::string_view name) {
    const SceneObject& object = client_->Find(name);
    const Canvas& canvas = *object.FindAbove<Canvas>();
    const auto corners = object.WorldCorners();
    return Rect::Between(*canvas.WorldToScreen(corners[0]), *canvas.WorldToScreen(corners[2]));
  };
  // Two languages, four windows and ten widgets make 80 pictures. Text length and window shape
  // both change where a bubble finds room.
  for (const char* const language : {"English", "German"}) {
    client_->SetLanguage(language);
    for (const Vec2 size : {Vec2{540, 960}, Vec2{486, 1080}, Vec2{810, 1080}, Vec2{1080, 486}}) {
      client_->SetWindowSize(size);
      client_->Step(2);
      for (const char* const name : {"upperLeft", "upper", "upperRight", "left", "right", "lowerLeft", "lower",
                                     "lowerRight", "below", "blocking"}) {
        client_->Click(name);
        client_->StepFor(300ms);
        const Rect bubble = area_of("bubble"), target = area_of(name);
        const std::string shown = Format("Tooltips-{0}-{1}-{2}", size.x, name, language);
        client_->Screenshot("gallery/tooltips/" + shown + ".png");
        // The comparison is strict, so a bubble that touches the edge of the screen fails as well.
        EXPECT_TRUE(bubble.min.x > 0 && bubble.min.y > 0 && bubble.Max().x < size.x && bubble.Max().y < size.y)
            << shown;
        // The bubble must be wholly above or wholly below its widget. Being beside it is not
        // enough.
        EXPECT_TRUE(bubble.min.y > target.Max().y || bubble.Max().y < target.min.y) << shown;
        // Closes the bubble, so that the next one found is surely that of the next widget.
        client_->Back();
        EXPECT_FALSE(client_->IsShown("bubble"));
      }
    }
  }
}

TEST_F(GalleryTest, ATooltipLastsAsLongAsItsWidgetIsHeldAndSeen) {
  Launch({}, content_.Path());
  Reach("To war");
  Open("Tooltips");
  Input& input = client_->Get<Input>();
  // Taken while the widget is still active, because the last release needs the place after it has
  // been hidden.
  const Vec2 place = client_->PlaceOf("held");
  const auto press = [&] {
    input.PressPointer(place);
    client_->Step(3);
    return client_->IsShown("bubble");
  };
  const auto release = [&] {
    input.ReleasePointer(place);
    client_->Step(2);
    return !client_->IsShown("bubble");
  };
  EXPECT_TRUE(press());
  EXPECT_TRUE(release());
  EXPECT_TRUE(press());
  // The finger is still down here. Hiding the widget must take the bubble away at once, without a
  // step.
  client_->Find("held").SetActive(false);
  EXPECT_FALSE(client_->IsShown("bubble"));
  // The release comes after its widget has gone, and must not bring the bubble back.
  EXPECT_TRUE(release());
}

TEST_F(GalleryTest, ATooltipFindsWhatStandsInTheWorld) {
  Launch({}, content_.Path());
  Reach("To war");
  Open("Board");
  SceneObject& card = client_->Find("last");
  SceneObject& stone = client_->Get<Scenes>().Find("Board")->Top().AddChild("stone");
  // A single flat triangle, 0.6 wide and without height. The stone has a mesh and no widget of the
  // interface.
  stone.AddComponent<MeshRenderer>().SetMesh(
      Shared<const Mesh>(new Mesh({{-0.3f, 0, 0}, {0, 0, 0.3f}, {0.3f, 0, 0}}, {}, {}, {0, 1, 2})));
  // Both targets share one position, so a difference between the pointers comes from their shapes.
  stone.SetWorldPosition(card.WorldPosition());
  std::vector<Vec2> places;
  for (SceneObject* const target : {&card, &stone}) {
    client_->Get<ITooltipService>().ShowTooltip({.text = "MENU_CLAN_NOTE", .target = target});
    client_->StepFor(300ms);
    places.push_back(client_->PlaceOf("pointer"));
  }
  // The stone is not as high as the card, and in the middle of it.
  EXPECT_NEAR(places[0].x, places[1].x, 20);
  EXPECT_GT(places[0].y, places[1].y);
}

// What goes wrong is in the log, and fails the test.
TEST_F(GalleryTest, WildFingersBreakNothing) {
  Launch({}, content_.Path());
  Reach("To war");
  Input& input = client_->Get<Input>();
  // A fixed seed repeats the same draws in each run, so a failure can be looked at again.
  Random random(7);
  const auto place = [&] { return Vec2::Of(random.Whole(0, 540), random.Whole(0, 960)); };
  const Key keys[] = {Key::Enter, Key::Back, Key::Backspace, Key::Left};
  // Presses and releases are drawn on their own and need not come in pairs. A release without a
  // press, or two presses in a row, is part of the trial.
  const std::function<void()> deeds[] = {[&] { input.PressPointer(place()); },
                                         [&] { input.ReleasePointer(place()); },
                                         [&] { input.MovePointer(place()); },
                                         [&] {
                                           // Goes on from where the pointer is, mostly upwards,
                                           // which makes a drag when it is down. Without a pointer
                                           // it starts from the origin.
                                           input.MovePointer(input.PointerPosition().value_or(Vec2()) + Vec2{3, 40});
                                         },
                                         [&] { input.TurnWheel(Vec2::Of(0, random.Whole(-3, 3))); },
                                         [&] { input.Type("Ä… <b>\U0001F600"); },
                                         [&] { input.PressKey({.key = random.Pick(keys)}); },
                                         [&] { input.CancelPointer(); },
                                         [&] {
                                           // Hidden controls are included, so that one switched
                                           // off by an earlier deed can be switched on again.
                                           const auto controls =
                                               client_->Get<Stage>().FindAll<Control>(Hidden::Include);
                                           SceneObject& object = random.Pick(controls)->Object();
                                           const std::string& scene = object.GetScene()->Name();
                                           if (scene == "GameMain" || scene == "Entry") return;  // where pools lie
                                           object.SetActive(!object.IsActive());
                                         }};
  for (const std::string& name : AllScenes()) {
    client_->SetWindowSize({540, 960});
    Open(name);
    for (int i = 0; i < 400; ++i) {
      random.Pick(deeds)();
      // Steps after deeds 0, 3, 6 and so on, 134 times in 400. Up to three deeds thus meet in one
      // step, as with quick fingers.
      if (i % 3 == 0) client_->Step();
    }
    client_->Get<Scenes>().Unload(name);
    client_->Step(2);
  }
}

TEST_F(GalleryTest, ACarouselFollowsTheFingerAndComesToRest) {
  Launch({}, content_.Path());
  Reach("To war");
  client_->SetWindowSize({540, 960});
  Open("Pages");
  // The place where a page rests, taken before the drag as the measure for the next page.
  const float middle = client_->PlaceOf("carousel/first").x;
  client_->Drag("carousel", {-150, 0});
  // Taken before the pages have had time to settle, so it shows them on their way.
  client_->Screenshot("gallery/Pages-turning.png");
  client_->StepFor(2s);
  // A drag of 150, well under half of the window's 540, must be enough to turn the page, and the
  // page must come to rest where the first one lay.
  EXPECT_NEAR(client_->PlaceOf("carousel/second").x, middle, 1);
}

TEST_F(GalleryTest, TheLineForAMessageRisesAboveWhatItIsWrittenWith) {
  Launch({}, content_.Path());
  Reach("To war");
  client_->SetWindowSize({540, 960});
  Open("Pages");
  const float before = client_->PlaceOf("messageLine").y;
  std::string written;
  // The subscription is kept in a variable, since the answer comes only with the Enter key below.
  // The text begins with "Hail", and what is typed is added to it.
  const Subscription answer =
      client_->Find("gallery").GetComponent<KeyboardInput>()->StartKeyboardInput("Hail", 0).Subscribe(
          [&](const KeyboardText& answer) { written = answer.text; });
  client_->Type(" to all");
  client_->Screenshot("gallery/Pages-writing.png");
  // The line must clear the panel by more than 44, or the panel would cover what is being written.
  EXPECT_GT(client_->PlaceOf("messageLine").y, client_->PlaceOf("entryPanel").y + 44);
  client_->PressKey({Key::Enter});
  client_->Step();
  EXPECT_EQ(written, "Hail to all");
  // Once the entry has ended, the line is back exactly where it was.
  EXPECT_EQ(client_->PlaceOf("messageLine").y, before);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
