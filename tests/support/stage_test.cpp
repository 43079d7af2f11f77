/*
 * Drives the real engine on a temporary copy of the packaged content. Loading writes the objects
 * into a scene file and has the engine read it, so tests pass through the real parser. The client
 * starts on first use, which is why install_ must be set before anything calls Get, Load or Show.
 */
#include "support/stage_test.h"

#include "engine/scene/stage.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"

namespace OrvikGames::Tamsic {

std::string Diary::Take() {
  std::string all;
  // The exchange empties the diary, so the next call starts afresh.
  for (const std::string& event : std::exchange(events_, {})) all.append(all.empty() ? "" : ", ").append(event);
  return all;
}

void Probe::Note(const std::string& event) {
  diary_->Note(Format("{0} {1}", event, Object().Name()));
  // Walks over a copy, so an action may add hooks to this probe without disturbing the loop.
  for (const auto& [hooked, action] : std::vector(hooks_)) {
    if (hooked == event) action();
  }
}

StageTest::StageTest() {
  copy(Folders::Find().packaged, content_.Path(), std::filesystem::copy_options::recursive);
  Write("scenes/Empty.xml", "<scene/>");
}

void StageTest::Write(std::string_view file, std::string_view text) const {
  WriteFile(content_.Path() / file, text);
}

Driver& StageTest::Client() {
  // Later calls return the running driver and no longer look at install_.
  if (driver_) return *driver_;
  const auto install = [this](Installation& game) {
    game.Components<Probe>();
    game.Instance(&diary_);
    if (install_) install_(game);
  };
  return driver_.emplace(GameDefinition{"Test", {}, "Empty", install},
                         DriverOptions{.size = {270, 480}, .content_folder = content_.Path()});
}

Scene& StageTest::Load(std::string_view objects) {
  Write("scenes/Test.xml", Format("<scene>{0}</scene>", objects));
  return Get<Scenes>().LoadAtOnce("Test");
}

void StageTest::Show(std::string_view objects) {
  Load(Format("<canvas name='canvas'>{0}</canvas>", objects));
  Client().Step();
}

std::string StageTest::MistakesOf(std::string_view objects) {
  // Gives the fixed text of MessageOf if the scene loads without a content error.
  return MessageOf<ContentError>([&] { Load(objects); });
}

SceneObject& StageTest::Object(std::string_view path) {
  // The first match in the order of the top objects wins.
  for (const SceneObject* const top : Get<Stage>().Tops()) {
    if (SceneObject* const found = top->Find(path)) return *found;
  }
  throw DriverError(Format("There is no '{0}'.", path));
}

}  // namespace OrvikGames::Tamsic
