/*
 * Draws the controls of the screenshot tool on the same object. Each frame it reads the tool's
 * state and turns clicks into commands, which the tool queues. While a run over all cards is busy,
 * only a cancel button is shown, so no other command can be added from here.
 */
#include "card_screenshot_panel.h"

#include <algorithm>

#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "foundation/helpers/stream_helpers.h"
#include "game/state/i_game_state_service.h"

#include "card_screenshot_tool.h"

namespace OrvikGames::Tamsic {
namespace {

// After the last one comes the first.
template <class Enum>
Enum After(Enum value) {
  // With three members, 1 goes to 2, and 2 goes to 3 % 3 = 0.
  return static_cast<Enum>((static_cast<std::size_t>(value) + 1) % EnumTableOf<Enum>().members.size());
}

}  // namespace

void CardScreenshotPanel::Declare(ComponentRules& rules) {
  // OnGui dereferences the tool without a check, and relies on this rule for it to be there.
  rules.Needs<CardScreenshotTool>();
}

void CardScreenshotPanel::OnGui(DevGui& gui) {
  CardScreenshotTool& tool = *Object().GetComponent<CardScreenshotTool>();
  if (PresentValue(tool.IsBusy()).value_or(false)) {
    if (gui.Button("Cancel")) tool.StartCancel();
    return;
  }
  const CharacterModels cards = PresentValue(tool.Items()).value_or(CharacterModels());
  gui.Label(Format("{0} cards{1}", cards.size(),
                   PresentValue(tool.AssetsLoaded()).value_or(false) ? "" : ", the art is not up to date"));
  ShowCard(gui, tool, cards);
  ShowRun(gui, tool);
  if (gui.Button("Refresh")) tool.StartRefreshCardDatabase();
  gui.SameLine();
  if (gui.Button("To the menu")) game_state_->StartFrontend();
}

void CardScreenshotPanel::ShowCard(DevGui& gui, CardScreenshotTool& tool, const CharacterModels& cards) {
  std::vector<std::string> ids;
  for (const Shared<CharacterModel>& card : cards) ids.push_back(card->id);
  const std::size_t before = card_.index;
  if (!ids.empty()) card_.Show(gui, "Card", ids);
  // The picker overwrites the field only when its index moves or the field is empty, so a typed id
  // stays from frame to frame.
  if (!ids.empty() && (id_.empty() || card_.index != before)) id_ = ids[card_.index];
  id_ = gui.TextField("Id", id_);

  const auto found = std::ranges::find(cards, id_, &CharacterModel::id);
  // An unknown id gives null, which the tool reports along with the id.
  const Shared<CharacterModel> card = found == cards.end() ? nullptr : *found;
  if (gui.Button("View")) tool.StartViewCharacter(card, id_);
  gui.SameLine();
  if (gui.Button("Tile")) tool.StartShowCharacter(card, id_);
  gui.SameLine();
  if (gui.Button("Clear")) tool.StartClear();
  gui.SameLine();
  if (gui.Button("Take picture")) tool.StartTakeScreenshot();
}

void CardScreenshotPanel::ShowRun(DevGui& gui, CardScreenshotTool& tool) {
  if (gui.Button(Format("Pictures: {0}##previews", NameOf(tool.PreviewType())))) {
    tool.SetPreviewType(After(tool.PreviewType()));
  }
  if (gui.Button(Format("Cards: {0}##states", NameOf(tool.StatusType())))) tool.SetStatusType(After(tool.StatusType()));
  if (gui.Button("Pictures of all")) tool.StartScreenshotAll();
}

}  // namespace OrvikGames::Tamsic
