#include "card_screenshot_panel.h"

#include "engine/reactive/reactive.h"
#include "engine/scene/scene_object.h"
#include "engine/text/format.h"
#include "foundation/helpers/stream_helpers.h"
#include "game/state/i_game_state_service.h"

#include "card_screenshot_tool.h"

namespace OrvikGames::Tamsic {

void CardScreenshotPanel::Declare(ComponentRules& rules) {
  rules.Needs<CardScreenshotTool>();
}

void CardScreenshotPanel::OnGui(DevGui& gui) {
  CardScreenshotTool& tool = *Object().GetComponent<CardScreenshotTool>();
  const auto cards = PresentValue(tool.Items()).value_or(std::vector<CardScreenshotTool::Card>());
  if (PresentValue(tool.IsBusy()).value_or(false)) {
    if (gui.Button("Cancel")) tool.StartCancel();
    return;
  }
  if (cards.empty()) {
    gui.Label("There are no cards yet.");
  } else {
    std::vector<std::string> ids;
    for (const CardScreenshotTool::Card& card : cards) ids.push_back(card->id);
    card_ = gui.Picker(Format("Card: {0}", ids[card_ % ids.size()]), "Card", ids).value_or(card_) % ids.size();
    if (gui.Button("View")) tool.StartViewCharacter(cards[card_], ids[card_]);
    gui.SameLine();
    if (gui.Button("Show as a tile")) tool.StartShowCharacter(cards[card_], ids[card_]);
    if (gui.Button("Take screenshot")) tool.StartTakeScreenshot();
    ShowSettings(gui);
    if (gui.Button("Screenshots of all")) tool.StartScreenshotAll();
  }
  if (gui.Button("Refresh")) tool.StartRefreshCardDatabase();
  if (gui.Button("To the menu")) game_state_->StartFrontend();
}

void CardScreenshotPanel::ShowSettings(DevGui& gui) {
  CardScreenshotTool& tool = *Object().GetComponent<CardScreenshotTool>();
  const std::vector<std::string> previews = {"MainPreviewOnly", "MiniPreviewOnly", "All"};
  const std::vector<std::string> states = {"NotLiveOnly", "LiveOnly", "All"};
  if (const auto choice = gui.Picker("Pictures: " + previews[preview_type_], "Pictures", previews)) {
    tool.SetPreviewType(static_cast<CardScreenshotPreviewType>(preview_type_ = *choice));
  }
  if (const auto choice = gui.Picker("Cards: " + states[status_type_], "Cards", states)) {
    tool.SetStatusType(static_cast<CardScreenshotStatusType>(status_type_ = *choice));
  }
}

}  // namespace OrvikGames::Tamsic
