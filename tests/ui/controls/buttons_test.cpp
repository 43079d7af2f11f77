/*
 * Shows small scenes of buttons, toggles and images and checks what a player would notice: sounds,
 * sprites, colours, text and whether a button can be used. A scene comes from markup through Show,
 * the Client clicks or lets time pass, and the test then reads the components or the recorders of
 * the fixture. Where a control needs a special service, the test sets install_more_ before Show,
 * so that it is there when the game is installed.
 */
#include "assets/i_resource_loader_service.h"
#include "engine/animation/animator.h"
#include "engine/controls/button.h"
#include "engine/ui/image.h"
#include "ui/controls/button_toggle.h"
#include "ui/controls/configurable_button.h"
#include "ui/controls/faded_image.h"
#include "ui/controls/mapped_sprite_image.h"

#include "controls_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Configuration = ConfigurableButton::Configuration;

// One section of the configuration, as the test sets it.
struct OneSection final : IConfigService {
  using IConfigService::GetConfig;
  // Other paths get an empty box. The known one stays live: a value given to section reaches the
  // subscriber as a fresh shared Configuration, without loading the scene again.
  Observable<Boxed> GetConfig(std::string_view path, const ConfigType&) override {
    if (path != "/frontend/buttons/deck/upgrade") return Return(Boxed());
    return section | Map([](const Configuration& value) -> Boxed { return std::make_shared<Configuration>(value); });
  }

  // Begins with a default value, so a button that subscribes has a configuration before the test
  // sends one.
  BehaviourSubject<Configuration> section{Configuration()};
};

class ButtonsTest : public ControlsTest {
 protected:
  // Looks for the child first, so a button without a highlight counts as not highlighted.
  bool IsHighlighted() { return Object("b").Find("highlight") && Object("b/highlight").IsActive(); }
};

TEST_F(ButtonsTest, EveryButtonSoundsUnlessItCannotBeUsed) {
  Show(R"(<button name="b"/><quietButton name="back" y="300" sound="ui_button_back"/>
          <button name="off" y="-300"><Button interactable="false"/></button>)");
  // The press sounds before the click. The sound attribute replaces the sound of the click and
  // leaves that of the press.
  Client().Click("b");
  EXPECT_THAT(speaker_.Take(), ElementsAre("ui_button_press", "ui_button_click"));
  Client().Click("back");
  EXPECT_THAT(speaker_.Take(), ElementsAre("ui_button_press", "ui_button_back"));
  Client().Click("off");
  EXPECT_THAT(speaker_.Take(), IsEmpty());
}

TEST_F(ButtonsTest, TheConfigurationDisablesAndHighlightsAButton) {
  OneSection config;
  install_more_ = [&](Installation& game) { game.Instance<IConfigService*>(&config); };
  Show(R"(<button name="b" configPath="deck/upgrade"/>)");
  ConfigurableButton& button = The<ConfigurableButton>("b");
  std::vector<bool> states;
  button.ButtonInteractable().Subscribe([&](bool usable) { states.push_back(usable); }).AddTo(button.Lifetime());
  // A button is usable when the test wants it and the first flag is not set; the highlight needs
  // the second flag and a usable button. So {true, true} gives neither, although the test wants
  // the button and the highlight is configured.
  const struct {
    Configuration configured;
    bool is_wanted, is_usable, is_highlighted;
  } cases[] = {{{false, true}, true, true, true},
               {{true, true}, true, false, false},
               {{false, true}, false, false, false},
               {{false, false}, true, true, false}};
  for (const auto& [configured, is_wanted, is_usable, is_highlighted] : cases) {
    config.section.OnNext(configured);
    button.SetInteractable(is_wanted);
    EXPECT_EQ(button.IsInteractable(), is_usable);
    EXPECT_EQ(Client().IsUsable("b"), is_usable);
    EXPECT_EQ(IsHighlighted(), is_highlighted);
    EXPECT_EQ(states.back(), is_usable);
  }
}

TEST_F(ButtonsTest, ASwitchTellsItsStateAndWhatItLacks) {
  Show(R"(<toggle name="b" isActive="true"/><image name="bare" y="-500"><Button/><ButtonToggle/></image>
          <object name="lost"><ButtonToggle/></object>)");
  // The image named bare has a button but neither text nor pictures, hence two lines; lost has no
  // button to switch. The complete toggle b adds none.
  EXPECT_THAT(log_.Take(), ElementsAre("The toggle won't be updating any text. Instance: bare",
                                       "No images set for one/both toggle states, the button will appear as a blank "
                                       "white square",
                                       "Invalid ButtonToggle configuration. Make sure to either specify the button or "
                                       "add this component to a button. Instance: lost"));
  ButtonToggle& toggle = The<ButtonToggle>("b");
  std::vector<bool> states;
  // Subscribing tells the present state at once: the first true expected below comes from here,
  // the false from the click and the last true from SetActive.
  toggle.IsActive().Subscribe([&](bool is_on) { states.push_back(is_on); }).AddTo(toggle.Lifetime());
  EXPECT_EQ(Client().TextOf("b"), "On");
  const Colour on = The<Image>("b/face").GetColour();
  Client().Click("b");
  EXPECT_EQ(Client().TextOf("b"), "Off");
  EXPECT_NE(The<Image>("b/face").GetColour(), on);
  toggle.SetActive(true);
  EXPECT_EQ(Client().TextOf("b"), "On");
  EXPECT_THAT(states, ElementsAre(true, false, true));
}

TEST_F(ButtonsTest, APictureButtonAnswersWithAllThatLiesInIt) {
  Show(
      R"(<imageButton name="b" sprite="art/icons/coin"><image name="mark" sprite="art/icons/gem"/><highlight/></imageButton>
          <imageButton name="swaps" y="400" sprite="art/icons/coin">
            <MultiImageButton transition="SpriteSwap"><sprites pressed="art/icons/skull"/></MultiImageButton>
          </imageButton>)");
  // Presses without letting go, since the pressed look has to last until it is read, and waits for
  // the change to settle.
  const auto press = [&](const char* name) {
    Get<Input>().PressPointer(Client().PlaceOf(name));
    Client().StepFor(300ms);
  };
  press("b");
  // A picture inside the button takes on its darker tint, while the highlight keeps its own
  // colour.
  for (const char* const part : {"b", "b/mark"}) EXPECT_LT(The<Image>(part).TintedColour().red, 0.9f);
  EXPECT_GT(The<Image>("b/highlight").TintedColour().red, 0.9f);
  // The pointer is still down on b and has to be freed before the next press.
  Get<Input>().CancelPointer();
  press("swaps");
  EXPECT_EQ(The<Image>("swaps").ShownSprite()->name, "art/icons/skull");
}

TEST_F(ButtonsTest, AButtonCanShowItsStateInTwoWays) {
  Show(R"(<image name="b" sprite="art/icons/coin">
            <DualTransitionButton transition="SpriteSwap"><sprites disabled="art/icons/skull"/>
              <secondaryColours disabled="#FF0000"/></DualTransitionButton></image>)");
  // One change of state drives both ways: the sprite is swapped and the secondary colour tints it.
  The<Button>("b").SetInteractable(false);
  Client().StepFor(300ms);
  EXPECT_EQ(The<Image>("b").ShownSprite()->name, "art/icons/skull");
  EXPECT_EQ(The<Image>("b").TintedColour(), (Colour{1, 0, 0}));
}

// Loads when the test says so.
struct SlowLoader final : IResourceLoaderService {
  // Gives out the same subject for whatever path, so a load ends when the test sends a sprite;
  // asked keeps the paths in the order of the requests.
  Observable<Shared<const Sprite>> LoadSprite(const std::string& path, const std::string&) override {
    asked.push_back(path);
    return sprites;
  }
  Observable<Shared<const Texture>> LoadTexture(const std::string&, const std::string&) override {
    return Never<Shared<const Texture>>();
  }

  Subject<Shared<const Sprite>> sprites;
  std::vector<std::string> asked;
};

TEST_F(ButtonsTest, AnImageFindsItsPictureByAnId) {
  SlowLoader loader;
  install_more_ = [&](Installation& game) { game.Instance<IResourceLoaderService*>(&loader); };
  Write("tables/weak.xml",
        R"(<IdToWeakIconMapping><idToWeakIcons id="FAR" assetPath="art/far"/></IdToWeakIconMapping>)");
  Show(R"(<image name="b"><MappedSpriteImage idToIconMapping="tables/currencyIcons" idToWeakIconMapping="tables/weak"/>
          </image>)");
  MappedSpriteImage& mapped = The<MappedSpriteImage>("b");
  const auto shown = [&] { return The<Image>("b").GetSprite(); };
  // GM is found in the table of icons and needs no loader; an unknown id leaves the picture as it
  // was.
  mapped.SetSprite("GM");
  const auto gem = shown();
  EXPECT_EQ(gem->name, "art/icons/gem");
  mapped.SetSprite("unknown");
  EXPECT_EQ(shown(), gem);
  EXPECT_THAT(loader.asked, IsEmpty());

  mapped.SetSprite("FAR");
  EXPECT_THAT(loader.asked, ElementsAre("art/far"));
  // Shares the texture of the gem but is another object, so the comparison of pointers below can
  // tell the two apart.
  const auto far = std::make_shared<const Sprite>(gem->SharedTexture());
  loader.sprites.OnNext(far);
  EXPECT_EQ(shown(), far);
  // A new id has to drop the load before it. The sprite sent next comes too late and would
  // otherwise replace the gem.
  mapped.SetSprite("GM");
  loader.sprites.OnNext(far);
  EXPECT_EQ(shown(), gem) << "it no longer listens";
}

TEST_F(ButtonsTest, AnImageFadesWhateverItsColour) {
  Show(R"(<object name="b" anchor="fill"><FadedImage kind="Solid" colour="#FF0000"/></object>)");
  EXPECT_EQ(Client().PixelAt(9, 9), Pixel::Of(255, 0, 0));
  // A multiplier of 1 fades it wholly: the red goes from 255 to 0. The step draws the frame that
  // PixelAt reads.
  The<FadedImage>("b").SetMultiplier(1);
  Client().Step();
  EXPECT_EQ(Client().PixelAt(9, 9).red, 0);
}

}  // namespace
}  // namespace OrvikGames::Tamsic
