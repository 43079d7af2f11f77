/*
 * Checks how a stream of models reaches a view, either through a binding component in the markup
 * or through code. The fixture offers two streams, one under the id "TopBar" and one without an
 * id, and NameViewModel notes in the diary what it receives. The tests send models, hide or
 * destroy objects, and read from the diary who was still listening.
 */
#include "engine/content/assets.h"
#include "engine/reactive/subject.h"
#include "engine/scene/template.h"
#include "foundation/views/view_model_binding.h"
#include "support/stage_test.h"

namespace OrvikGames::Tamsic {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct NameModel {
  std::string name;
};

class NameViewModel final : public ViewModelOf<NameModel> {
 private:
  void OnModelChanged() override { diary_->Note(Format("{0}: {1}", Object().Name(), Model()->name)); }
  // Model() still gives the former model here, which lets a view see what it has just lost.
  void OnModelMissing() override { diary_->Note(Format("{0} after {1}", Object().Name(), Model()->name)); }

  Need<Diary> diary_{this};
};

Shared<NameModel> Name(std::string name) {
  return std::make_shared<NameModel>(std::move(name));
}

class ViewModelTest : public StageTest {
 protected:
  ViewModelTest() {
    install_ = [this](Installation& game) {
      game.Components<NameViewModel, ViewModelBinding>();
      // A binding with a bindingName asks for the stream of that id, and one without a name gets
      // the plain stream.
      game.PerRequest([this]() -> Observable<Shared<NameModel>> { return top_bar_; }).WithId("TopBar");
      game.PerRequest([this]() -> Observable<Shared<NameModel>> { return plain_; });
    };
  }

  BehaviourSubject<Shared<NameModel>> top_bar_{Name("old")}, plain_{Name("plain")};
};

TEST_F(ViewModelTest, ABindingFeedsItsViewFromItsStartUntilItIsDestroyedHiddenOrNot) {
  Load(R"(<object name="bar"><NameViewModel/><ViewModelBinding bindingName="TopBar"/></object>
          <object name="wire"><ViewModelBinding viewModel="other"/></object>
          <object name="other"><NameViewModel/></object>)");
  const auto model = Name("new");
  // Sent before the first frame. The diary has "bar: new" but no "bar: old", so the binding
  // subscribes at its start and not when it is loaded.
  top_bar_.OnNext(model);
  Client().Step();
  EXPECT_EQ(diary_.Take(), "bar: new, other: plain");

  Object("bar").SetActive(false);
  model->name = "changed";
  // It is the same object as before with another name. Passing it again must reach the view, so
  // models must not be filtered by their pointer.
  top_bar_.OnNext(model);
  top_bar_.OnNext(nullptr);
  EXPECT_EQ(diary_.Take(), "bar: changed, bar after changed");

  Object("bar").Destroy();
  // The binding of "other" sits on "wire", which stays. It must nevertheless stop feeding a view
  // that is gone.
  Object("other").Destroy();
  Client().Step();
  EXPECT_FALSE(top_bar_.HasObservers());
  plain_.OnNext(model);
  EXPECT_EQ(diary_.Take(), "");
}

TEST_F(ViewModelTest, ABindingWithoutAViewOrWithoutAStreamSaysSo) {
  EXPECT_THAT(MistakesOf("<object><ViewModelBinding/></object>"), HasSubstr("There is no view model to bind."));
  // No stream has the id "TopBat", and the error names it so that a slip in the markup can be
  // found.
  Show("<NameViewModel/><ViewModelBinding bindingName='TopBat'/>");
  EXPECT_THAT(Client().TakeErrors(), ElementsAre(HasSubstr("'TopBat' is not bound.")));
}

TEST_F(ViewModelTest, CodeBindsAViewOrMakesOneFromATemplate) {
  Write("items/Row.xml", "<object name='row'><object name='inner' active='false'><NameViewModel/></object></object>");
  Show("<NameViewModel/>");
  // Binding from code delivers the present value at once, hence "canvas: old" without a step in
  // between.
  Subscription bound = ViewModel::Bind(The<NameViewModel>("canvas"), top_bar_);
  // The view is found although it sits on an inactive child. The subscription is kept until the
  // end of the test, so it is the destruction of the row, not a Dispose, that silences it.
  const Subscription made =
      ViewModel::CreateFromTemplate(Object("canvas"), *Get<Assets>().Get<Template>("items/Row"), top_bar_);
  bound.Dispose();
  top_bar_.OnNext(Name("new"));
  Object("row").Destroy();
  Client().Step();
  top_bar_.OnNext(Name("unseen"));
  EXPECT_EQ(diary_.Take(), "canvas: old, inner: old, inner: new");
}

}  // namespace
}  // namespace OrvikGames::Tamsic
