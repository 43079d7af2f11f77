/*
 * Checks that texts follow the language chosen last, whatever order the downloaded sets arrive in,
 * and that a damaged set is logged and gives no texts. The fixture binds a fake download service
 * and a log. A test sets a language, lets a JSON set arrive and steps the client until the name
 * changes.
 */
#include "assets/localisation_service.h"

#include "assets/install.h"
#include "foundation/texts/localisation_helper.h"
#include "support/asset_files.h"
#include "support/log_book.h"
#include "support/recording.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

class LocalisationServiceTest : public StageTest {
 protected:
  LocalisationServiceTest() {
    install_ = [this](Installation& game) {
      InstallAssets(game);
      game.Single<LocalisationHelper>().As<ILocalisationHelper>();
      game.Instance<IAssetDownloadService*>(&downloads_);
      game.Instance<IGameLogger*>(&log_);
    };
    // Has to come after install_ is set, because the service needs the bindings made there.
    Get<ILocalisationService>();
  }

  void Arrive(const std::string& code, const std::string& name) {
    downloads_.Arrive("LocalisationSet/" + code + ".json", Format(R"({"CHAR_0001": "{0}"})", name));
  }
  void SetLanguage(const std::string& language) { Get<ILocalisationHelper>().SetCurrentLanguage(language); }
  std::string Name() { return Get<ILocalisationService>().GetStringValue("CHAR_0001"); }
  void AwaitName(const std::string& name) {
    Client().StepUntil([&] { return Name() == name; });
  }

  FakeDownloads downloads_;
  LogBook log_;
};

TEST_F(LocalisationServiceTest, TheTextsAreThoseOfTheNewestLanguage) {
  // Subscribed before a language is set, so that the changes below are all collected.
  const Recording names(Get<ILocalisationService>().GetString("CHAR_0001"));
  SetLanguage("English");
  Arrive("EN", "Dawn Squire");
  AwaitName("Dawn Squire");
  EXPECT_EQ(Get<ILocalisationService>().GetStringValue("CHAR_0002"), "");

  // French is replaced by German before its set has come, so only the German one counts from here
  // on.
  for (const char* const language : {"French", "German"}) SetLanguage(language);
  EXPECT_EQ(Name(), "") << "The loader never says that it has none.";
  Arrive("DE", "Morgenknappin");
  AwaitName("Morgenknappin");
  Arrive("FR", "Écuyère de l'aube");
  Arrive("EN", "Dusk Squire");
  // Gives the unwanted sets time to do harm; the name must still be the German one afterwards.
  Client().StepFor(1s);
  EXPECT_EQ(Name(), "Morgenknappin") << "The others came later, but are not wanted any more.";

  SetLanguage("Portuguese");
  EXPECT_EQ(names.values.back(), "");
  EXPECT_THAT(names.values, testing::IsSupersetOf({"Dawn Squire", "Morgenknappin"}));
  EXPECT_THAT(log_.Take(), testing::IsEmpty());
}

TEST_F(LocalisationServiceTest, ADamagedSetCountsAsNoneUntilANewOneComes) {
  downloads_.Arrive("LocalisationSet/DE.json", "{oops");
  SetLanguage("German");
  std::vector<std::string> errors;
  // Take() empties the log, so the lines are kept in errors for the check below.
  Client().StepUntil([&] { return !(errors = log_.Take()).empty(); });
  EXPECT_THAT(errors, testing::ElementsAre(testing::HasSubstr("'LocalisationSet/DE.json' is damaged")));
  EXPECT_EQ(Name(), "");
  Arrive("DE", "Morgenknappin");
  AwaitName("Morgenknappin");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
