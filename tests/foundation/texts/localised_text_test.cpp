/*
 * Checks what a label shows when its text comes from a key, a fallback, an amount or a service,
 * and that it follows the language. The fixture writes a small English and a small German table
 * and shows one label, "x", which has room for values and a counter of measurements. Tests set a
 * text, step a frame through Shown and compare the result, together with the log where a mistake
 * is to be reported.
 */
#include "foundation/texts/localised_text.h"

#include "engine/layout/layout_element.h"
#include "engine/localisation/text_tables.h"
#include "engine/reactive/reactive.h"
#include "engine/ui/text.h"
#include "foundation/texts/i_localisation_service.h"
#include "foundation/texts/localisation_helper.h"
#include "foundation/texts/localize_params.h"
#include "support/log_book.h"
#include "support/recording.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Answers any key with the same text. As it is a BehaviourSubject, a new subscriber receives the
// latest value at once, and a test changes the text through OnNext.
struct CardTexts final : ILocalisationService {
  Observable<std::string> GetString(const std::string&) const override { return text; }
  std::string GetStringValue(const std::string&) const override { return text.Value(); }

  BehaviourSubject<std::string> text{""};
};

// Beside a text: how often its object is measured.
struct Scales final : Component, ILayoutElement {
  // Called for an axis, so one layout pass may count more than once. Tests compare the count
  // before and after and do not rely on its absolute value.
  void MeasureLayout(Axis) override { ++count; }
  LayoutSizes SizesAlong(Axis) const override { return {}; }

  int count = 0;
};

class LocalisedTextTest : public StageTest {
 protected:
  LocalisedTextTest() {
    install_ = [this](Installation& game) {
      game.Components<LocalisedText, LocalizeParams, Scales>();
      game.Instance(&log_).As<IGameLogger>();
      game.Instance(&card_texts_).As<ILocalisationService>();
      game.Single<LocalisationHelper>().As<ILocalisationHelper>();
    };
    // DIGIT_SEPARATOR is what distinguishes amounts in the two languages: 12450 becomes "12,450"
    // with this table and "12.450" with the German one.
    Write("texts/English.json",
          R"({"ROLE": "{Name} is {Role}", "ELDER": "an elder", "YES": "Yes", "DIGIT_SEPARATOR": ","})");
    Write("texts/German.json",
          R"({"ROLE": "{Name} ist {Role}", "ELDER": "Ältester", "YES": "Ja", "DIGIT_SEPARATOR": "."})");
    Show(R"(<column><label name="x"><LocalisedText/><LocalizeParams/><Scales/></label></column>)");
  }

  LocalisedText& TheText() { return The<LocalisedText>("x"); }
  std::string Shown() {
    Client().Step();
    return The<Text>("x").GetText();
  }
  void SetLanguage(const std::string& language) { Get<ILocalisationHelper>().SetCurrentLanguage(language); }

  LogBook log_;
  CardTexts card_texts_;
};

TEST_F(LocalisedTextTest, AValueIsTranslatedOnlyWhereItIsMarkedAsAKey) {
  // "ELDER" is a key in both tables, yet as a plain string it is shown as it stands. Wrapped in
  // TextKey it is looked up, and looked up again when the language changes.
  TheText().SetLocalisedText("ROLE", {{"Name", "ELDER"}, {"Role", TextKey("ELDER")}});
  EXPECT_EQ(Shown(), "ELDER is an elder");
  SetLanguage("German");
  EXPECT_EQ(Shown(), "ELDER ist Ältester");
  // Replaces Role alone, and Name keeps its earlier value. A marked key that no table has is shown
  // as the key itself.
  TheText().SetLocalisedParams({{"Role", TextKey("ROLE_OF_LATER")}});
  EXPECT_EQ(Shown(), "ELDER ist ROLE_OF_LATER");
}

TEST_F(LocalisedTextTest, ValuesThatALabelHasNoPlaceForAreAMistakeWhichIsToldOnce) {
  Show(R"(<column><label name="y"><LocalisedText/></label></column>)");
  LocalisedText& bare = The<LocalisedText>("y");
  // The label "y" has no LocalizeParams. The first round logs one message and the second none,
  // although the same values are set again.
  for (int redraw = 0; redraw < 2; ++redraw) {
    bare.SetLocalisedText("ROLE", {{"Name", "Rowan"}});
    EXPECT_THAT(log_.Take(), testing::SizeIs(redraw == 0 ? 1 : 0));
  }
  bare.SetLocalisedText("YES");
  EXPECT_THAT(log_.Take(), IsEmpty());
}

TEST_F(LocalisedTextTest, AmountsAreWrittenInTheLanguageOfThePlayer) {
  TheText().SetAmount(12450);
  EXPECT_EQ(Shown(), "12,450");
  SetLanguage("German");
  EXPECT_EQ(Shown(), "12.450");
  TheText().SetLocalisedText("ROLE", {{"Name", "Rowan"}, {"Role", 1200}});
  EXPECT_EQ(Shown(), "Rowan ist 1.200");
  SetLanguage("English");
  EXPECT_EQ(Shown(), "Rowan is 1,200");
}

TEST_F(LocalisedTextTest, AnUnknownKeyFallsBack) {
  struct Case {
    const char *key, *fallback;
    bool is_key;
    const char *english, *german, *error;
  };
  // The third column tells whether the fallback is itself a key. "YES" as a literal stays "YES" in
  // German, while as a key it becomes "Yes" and "Ja". A fallback key that is unknown gives an
  // empty text and an error of its own. An empty key shows nothing, ignores the fallback and is no
  // mistake, and a known key ignores its fallback as well.
  const Case cases[] = {{"NO", "YES", false, "YES", "YES", nullptr},
                        {"NO", "YES", true, "Yes", "Ja", nullptr},
                        {"NO", "NEVER", true, "", "", "Failed to localise fallback string NEVER."},
                        {"NO", nullptr, false, "", "", "Failed to find string NO."},
                        {"", "YES", false, "", "", nullptr},
                        {"YES", "NO", false, "Yes", "Ja", nullptr}};
  for (const auto& [key, fallback, is_key, english, german, error] : cases) {
    SetLanguage("English");
    // Puts something else on the label first, so that an expected empty text cannot be a leftover
    // of the case before.
    TheText().SetUnlocalisedText("before");
    const auto set = [&, key = key, is_key = is_key] {
      // A null fallback is turned into nullopt here, since a std::string must not be made from a
      // null pointer.
      TheText().SetLocalisedText(key, {}, fallback ? std::optional<std::string>(fallback) : std::nullopt, is_key);
    };
    set();
    EXPECT_EQ(Shown(), english) << key;
    EXPECT_EQ(log_.Take(), error ? std::vector<std::string>{error} : std::vector<std::string>()) << key;
    set();
    EXPECT_THAT(log_.Take(), IsEmpty()) << "It is told once, and not in every redraw.";
    SetLanguage("German");
    EXPECT_EQ(Shown(), german) << key;
  }
}

TEST_F(LocalisedTextTest, ATextOfTheServiceFollowsItUntilAnotherIsSet) {
  const auto set = [&](const std::optional<std::string>& fallback) {
    TheText().SetLocalisedText("CHAR_0001", {}, fallback, /*localise_fallback_string=*/false,
                               /*is_localisation_service=*/true);
  };
  // Gives the label a text to keep: as long as the service has none and there is no fallback, the
  // former text stays.
  TheText().SetLocalisedText("YES");
  set({});
  EXPECT_EQ(Shown(), "Yes") << "There is nothing to show yet.";
  set("Dawn Squire");
  EXPECT_EQ(Shown(), "Dawn Squire");
  // The service changes while the label is inactive, and the label must catch up when it becomes
  // active again.
  Object("x").SetActive(false);
  card_texts_.text.OnNext("Morgenknappin");
  Object("x").SetActive(true);
  EXPECT_EQ(Shown(), "Morgenknappin");
  SetLanguage("German");
  EXPECT_EQ(Shown(), "Morgenknappin");
  // Setting an ordinary key ends the link to the service, so the value sent next must not reach
  // the label.
  TheText().SetLocalisedText("YES");
  card_texts_.text.OnNext("Dawn Squire");
  EXPECT_EQ(Shown(), "Ja");
}

TEST_F(LocalisedTextTest, SettingWhatIsThereMeasuresAndRendersNothing) {
  card_texts_.text.OnNext("Morgenknappin");
  // The order matters. Each view must change the text left by the one before, or the first drawing
  // would measure nothing, and the view that sets just Name needs the "ROLE" set before it: "Ada
  // is an elder" becomes "Bo is an elder".
  const std::function<void()> views[] = {
      [&] { TheText().SetLocalisedText("YES"); },
      [&] {
        TheText().SetLocalisedText("ROLE", {{"Name", "Ada"}, {"Role", TextKey("ELDER")}});
      },
      [&] {
        TheText().SetLocalisedParams({{"Name", "Bo"}});
      },
      [&] { TheText().SetLocalisedText("NO", {}, "literal"); },
      [&] { TheText().SetLocalisedText("NO", {}, "YES", /*localise_fallback_string=*/true); },
      [&] { TheText().SetLocalisedText("CHAR_0001", {}, "Dawn Squire", false, /*is_localisation_service=*/true); },
      [&] { TheText().SetUnlocalisedText("12"); },
      [&] { TheText().SetLocalisedText(""); },
  };
  // Three frames let pending layout and rendering finish, so that what a view causes is counted
  // for that view and not for the next.
  const auto measured_and_drawn = [&] {
    Client().Step(3);
    return std::pair(The<Scales>("x").count, Client().GetEngine().DrawStatistics().frames);
  };
  for (const auto& draw : views) {
    const auto before = measured_and_drawn();
    draw();
    const auto drawn = measured_and_drawn();
    EXPECT_GT(drawn.first, before.first);
    // The same call a second time must leave both the measurements and the rendered frames where
    // they were.
    draw();
    EXPECT_EQ(measured_and_drawn(), drawn) << The<Text>("x").GetText();
  }
}

TEST_F(LocalisedTextTest, TheLanguageIsToldAsItWasSet) {
  ILocalisationHelper& helper = Get<ILocalisationHelper>();
  const Recording changes(helper.OnLanguageChanged());
  // Setting German twice is told twice. Portuguese is told as it was set, although the fixture
  // writes no table for it and the current language is then English.
  for (const char* const language : {"German", "German", "Portuguese"}) helper.SetCurrentLanguage(language);
  EXPECT_THAT(changes.values, ElementsAre("German", "German", "Portuguese"));
  EXPECT_EQ(helper.CurrentLanguage(), "English");
  // A code is found whatever the case of the language in "german", but a language is found by "de"
  // and not by "DE".
  EXPECT_EQ(helper.GetLocalisationCode("german"), "de");
  EXPECT_EQ(helper.GetLocalisationLanguage("de"), "German");
  EXPECT_EQ(helper.GetLocalisationLanguage("DE"), "");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
