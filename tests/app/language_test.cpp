/*
 * Brings up the screens of the game in German and English and checks that texts follow the
 * language and fit their places. Two tests look at the words themselves, first through the
 * settings and then for rules explained by the backend. The others open a screen and hand it to
 * ExpectRoomForTexts, which goes through languages and window shapes, asks for cramped texts and
 * takes pictures. Where one label can hold many texts, a further check puts them in one after
 * another by key, in the language then set.
 */
#include "foundation/requests/i_error_handler.h"
#include "foundation/requests/i_error_service.h"
#include "foundation/scenes/scene_loading_options.h"
#include "foundation/texts/i_localisation_helper.h"
#include "foundation/texts/localised_text.h"
#include "foundation/types/scene_names.h"
#include "frontend/cards/collection/i_collection_service.h"
#include "frontend/cards/decks/i_deck_edit_service.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "ui/dialogs/i_dialog_service.h"
#include "ui/errors/error_code_mapping.h"

#include "game_fixture.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::Contains;
using testing::IsEmpty;

class LanguageTest : public GameTest {
 protected:
  // In each language, upright and on its side. Leaves pictures in languages/ beside the test's program.
  void ExpectRoomForTexts(
      const std::string& screen, const std::function<void()>& check_more = [] {}) {
    // English comes last, so the client is back in it when the call returns. The window stays
    // upright, as the last size left it.
    for (const char* const language : {"German", "English"}) {
      client_->Get<ILocalisationHelper>().SetCurrentLanguage(language);
      for (const Vec2 size : {Vec2{960, 540}, Vec2{540, 960}}) {
        client_->SetWindowSize(size);
        client_->StepFor(500ms);
        EXPECT_THAT(client_->CrampedTexts(), IsEmpty()) << screen;
        // The width tells the shapes apart: 960 is the picture on its side, 540 the upright one.
        client_->Screenshot(Format("languages/{0}-{1}-{2}.png", screen, language, size.x));
        // Comes after the picture because it may overwrite labels. It runs four times, once for
        // each language in each shape.
        check_more();
      }
    }
  }

  void OpenSettings() {
    client_->Click("settingsButton");
    client_->StepUntil([&] { return client_->IsShown("Settings/languageDropdown"); });
  }
  // In the settings, which stay open.
  void Choose(const std::string& language) {
    client_->Click("Settings/languageDropdown");
    client_->Click(language);
  }
  void CloseSettings() {
    client_->Back();
    client_->StepUntil([&] { return !client_->IsShown("Settings"); });
    client_->StepFor(500ms);
  }

  // Sets a key rather than a finished text, so the label shows the translation for the current
  // language. The label must carry a LocalisedText, and it keeps the last key it was given.
  void ExpectRoomFor(std::string_view label, const std::string& key) {
    client_->Find(label).GetComponent<LocalisedText>()->SetLocalisedText(key);
    client_->Step(2);
    EXPECT_THAT(client_->CrampedTexts(), IsEmpty()) << key;
  }
};

TEST_F(LanguageTest, TheWholeGameFollowsAChoiceAndKeepsToIt) {
  LaunchIntoMenu();
  OpenSettings();
  // Gives the title a text from the localisation service, with "?" to fall back on. Thus the test
  // also sees a text that arrives later than the game's own follow the choice.
  LocalisedText& name = client_->Find("Settings/dialogTitle").AddComponent<LocalisedText>();
  name.SetLocalisedText("CHAR_0001", {}, "?", /*localise_fallback_string=*/false, /*is_localisation_service=*/true);
  client_->StepUntil([&] { return Shows("Dawn Squire"); });
  Choose("Deutsch");
  EXPECT_THAT(client_->Texts(), Contains("Dein Name"));
  client_->StepUntil([&] { return Shows("Morgenknappin"); });
  CloseSettings();
  EXPECT_THAT(client_->Texts(), Contains("In den Kampf"));
  client_->Click("Karten");
  client_->StepFor(1s);
  EXPECT_THAT(client_->Texts(), Contains("Kriegsherren")) << "It was hidden until now.";

  // Nothing is chosen after this launch, so German can only come from what the last one stored.
  Launch();
  Reach("In den Kampf");
  OpenSettings();
  Choose("System");
  CloseSettings();
  EXPECT_THAT(client_->Texts(), Contains("To war"));
}

// These texts come from the backend, some time after the language has changed.
TEST_F(LanguageTest, TheRulesOfTheBackendAreExplainedInTheLanguageOfThePlayer) {
  LaunchIntoMenu();
  // The parameter fills the number in the text of the second view, "So far, 3 have fallen".
  const auto explain = [this](const char* id) {
    client_->Get<ICardViewerService>().ShowTraitDisplayScreen({{id, {{"fallen", "3"}}}}, /*battle=*/true);
  };
  ICollectionService& collection = client_->Get<ICollectionService>();
  // Each row opens a view and names a text that it must show in English and in German.
  const std::tuple<std::function<void()>, const char*, const char*> views[] = {
      {[&] { explain("TR_0_SHIELD"); }, "Shield I", "Schild I"},
      {[&] { explain("WL_VHARN"); }, "When a friendly card falls, the others gain attack. So far, 3 have fallen.",
       "Fällt eine eigene Karte, werden die Angriffe der anderen stärker. Bisher Gefallene: 3."},
      {[&] { client_->Get<IDeckEditService>().ShowDeckSummary({}); }, "Friendly cards are deployed with a shield.",
       "Eigene Karten betreten das Spielfeld mit einem Schild."},
      {[&] {
         const auto filter = std::make_shared<FilterDefinition>(FilterDefinition{.required_trait = "SHIELD"});
         collection.ShowCardFilterOptionsScreen(std::make_shared<FilterSubject>(filter), "test", false);
       },
       "Shield", "Schild"},
  };
  for (const auto& [open, english, german] : views) {
    open();
    client_->StepUntil([&] { return Shows(english); });
    // The view stays open during the change, so it must replace its text by itself and not just
    // choose the language when it opens.
    client_->SetLanguage("German");
    client_->StepUntil([&] { return Shows(german); });
    EXPECT_FALSE(Shows(english));
    client_->SetLanguage("English");
    client_->StepUntil([&] { return Shows(english); });
    client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort, true);
    // The next row begins by waiting for its English text, which it must not find in a dialog that
    // is still closing.
    client_->StepUntil([&] { return !Shows(english); });
  }
}

TEST_F(LanguageTest, TheMenuHasRoomForItsTexts) {
  LaunchIntoMenu();
  for (const char* const tab :
       {"MainShopControl", "MainCardsCollectionControl", "MainBattleControl", "LiveEventScreen", "MainGuildControl"}) {
    // Goes by the name of the control, as the captions change with the language.
    client_->Click(Format("tabs/{0}", tab));
    ExpectRoomForTexts(tab);
  }
}

TEST_F(LanguageTest, EveryKindOfBattleHasRoomForItsTextsAndAFullTrophyPackBesideThePass) {
  LaunchIntoMenu(
      {.config_overrides = {{R"({"frontend":{"isFocusStoreEnabled":false}})"}}, .player = LocalPlayers::clanless});
  client_->StepFor(2s);
  DeclineOffer();
  // Without this the check for room would also pass if the two were missing from the page.
  EXPECT_TRUE(client_->IsShown("battlepass") && client_->IsShown("killPack"));
  for (const auto& [mode, page] : {std::pair{BattleMode::Casual, "casualSummary"},
                                   {BattleMode::Ranked, "rankedSummary"},
                                   {BattleMode::Tamsic, "tamsicSummary"},
                                   {BattleMode::Training, "trainingSummary"}}) {
    TurnTo(mode);
    ExpectRoomForTexts(page);
  }
}

TEST_F(LanguageTest, TheSettingsHaveRoomForTheirTexts) {
  LaunchIntoMenu({.config_overrides = {{R"({"accountLinking":{"userRequestedEnabled":true},
                                            "frontend":{"helpButtonEnabled":true}})"}}});
  // The dialogs are opened by scene name, not by way of the settings, so each is measured without
  // the others.
  for (const char* const dialog :
       {ContentSceneNames::settings, ContentSceneNames::legal_settings, ContentSceneNames::account_settings,
        ContentSceneNames::confirm_delete_account, ContentSceneNames::copied_to_clipboard_confirmation,
        ContentSceneNames::ftue_name_entry, ContentSceneNames::support_center,
        ContentSceneNames::support_ticket_creation, ContentSceneNames::user_account_restoration_screen,
        ContentSceneNames::restore_token_screen}) {
    client_->Get<IDialogService>().ShowDialog({.content_scene_name = dialog});
    client_->StepUntil([&] { return client_->IsShown(dialog); });
    client_->StepFor(1s);
    ExpectRoomForTexts(dialog);
    client_->Get<IDialogService>().HideAllDialogs(DialogResult::Abort, true);
    // CrampedTexts is not asked about one dialog in particular, so one that lingers could be
    // blamed on the next.
    client_->StepUntil([&] { return !client_->IsShown(dialog); });
  }
}

TEST_F(LanguageTest, TheLoadingScreenHasRoomForEveryTip) {
  LaunchIntoMenu();
  // The search for a match gets no answer for an hour, which keeps the loading screen up during
  // the whole check.
  const Subscription endless = SwitchOn({.kind = Fault::Slow, .path = "/find-match", .delay = 1h});
  GoToBattle();
  client_->StepUntil([&] { return client_->IsShown("hintText"); });
  ExpectRoomForTexts("LoadingScreen", [&] {
    for (const auto& tip : client_->Get<const SceneLoadingOptions>().loading_tip_string_ids) {
      ExpectRoomFor("hintText", tip);
    }
  });
}

TEST_F(LanguageTest, TheErrorScreenHasRoomForEveryError) {
  LaunchIntoMenu();
  // One error is enough to bring up the screen; its labels then take the texts of all the others.
  client_->Get<IErrorService>().ReportException(ErrorDisplay{.instance = "A-1", .code = "network_error"});
  client_->StepUntil([&] { return client_->IsShown("errorDescLabel"); });
  ExpectRoomForTexts("ErrorDisplay", [&] {
    // Many errors may share a text, and insert tells whether a key is new. The set starts empty
    // for each language and shape, because a text that fits in one may be too long in another.
    std::set<std::string> checked;
    for (const ErrorInfo& error : client_->Get<const ErrorCodeMapping>().error_info_list) {
      if (checked.insert(error.title).second) ExpectRoomFor("dialogTitle", error.title);
      if (checked.insert(error.description).second) ExpectRoomFor("errorDescLabel", error.description);
    }
  });
}

TEST_F(LanguageTest, TheDialogForAWalletThatIsTooSmallHasRoomForItsTexts) {
  LaunchIntoMenu();
  for (const char* const currency : {"GM", "CN", "EN"}) {
    // A balance of 5 against 125000 falls 124995 short, so the figures are wide ones.
    const std::string params = Format(R"({"currencyType":"{0}","balance":5,"required":125000})", currency);
    client_->Get<IErrorService>().ReportException(
        {.instance = "A-1", .code = "insufficient_currency", .params = params});
    client_->StepFor(1s);
    ExpectRoomForTexts(Format("NotEnoughCurrency-{0}", currency));
    client_->Back();
    client_->StepFor(1s);
  }
}

TEST_F(LanguageTest, TheFarewellHasRoomForItsTexts) {
  // This player is led to the farewell and not to the menu, so the test waits for its button
  // instead of using LaunchIntoMenu.
  Launch({.player = "deletion"});
  Reach("Keep my account");
  ExpectRoomForTexts("AccountDeletion");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
