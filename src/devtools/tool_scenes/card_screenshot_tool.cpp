#include "card_screenshot_tool.h"

#include <filesystem>

#include "api/i_tamsic_api.h"
#include "assets/i_asset_download_service.h"
#include "engine/reactive/reactive.h"
#include "engine/runtime/engine.h"
#include "engine/scene/links.h"
#include "engine/scene/stage.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/tasks/workers.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"
#include "frontend/cards/viewer/i_card_viewer_service.h"
#include "game/settings/i_game_config.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr Duration coming_up = 1s;
constexpr char hidden_tag[] = "HideInScreenshot";

}  // namespace

void Describe(EnumNames<CardScreenshotPreviewType>& names) {
  using enum CardScreenshotPreviewType;
  names(MainPreviewOnly, "MainPreviewOnly")(MiniPreviewOnly, "MiniPreviewOnly")(All, "All");
}

void Describe(EnumNames<CardScreenshotStatusType>& names) {
  using enum CardScreenshotStatusType;
  names(NotLiveOnly, "NotLiveOnly")(LiveOnly, "LiveOnly")(All, "All");
}

void CardScreenshotTool::Describe(Fields<CardScreenshotTool>& fields) {
  using Self = CardScreenshotTool;
  fields("cardList", &Self::card_list_)("screenshotSize", &Self::screenshot_size_);
  fields("previewType", &Self::preview_type_)("statusType", &Self::status_type_);
}

void CardScreenshotTool::Start(Routine command) {
  last_command_ = Routines().Start(After(last_command_, std::move(command)));
}

Routine CardScreenshotTool::After(RoutineHandle last, Routine command) {
  co_await last;
  co_await std::move(command);
}

Routine CardScreenshotTool::RefreshCardDatabase() {
  co_await Clear();
  items_.OnNext({});
  assets_loaded_.Set(false);
  const auto keep = [this](const Shared<const CardData>& data) {
    std::vector<Card> cards;
    for (const auto& [id, record] : data->characters) {
      const auto card = std::make_shared<Character>(*record);
      card->quantity = 1;
      cards.push_back(std::make_shared<CharacterModel>(card));
    }
    items_.OnNext(std::move(cards));
    logger_->Info("CardScreenshotTool: Getting card database done.");
  };
  const auto note = [this] {
    logger_->Info("CardScreenshotTool: Checking for updates done.");
    assets_loaded_.Set(true);
  };
  api_->GetCardDatabase(/*include_unavailable_characters=*/true)
      .Subscribe(keep, [this](const std::exception_ptr&) { ReportFailure("database"); })
      .AddTo(Lifetime());
  assets_->CheckForRequiredUpdates()
      .Subscribe(note, [this](const std::exception_ptr&) { ReportFailure("assets"); })
      .AddTo(Lifetime());
}

void CardScreenshotTool::ReportFailure(const char* what) const {
  logger_->ErrorFormat("CardScreenshotTool: Failed to get character {0}.\nCluster: {1}", what,
                       game_config_->Current().target_cluster.value_or(""));
}

void CardScreenshotTool::ReportMissing(const std::string& character_id) const {
  logger_->ErrorFormat("CardScreenshotTool: Character not found. \nId: {0}\nCluster: {1}", character_id,
                       game_config_->Current().target_cluster.value_or(""));
}

Routine CardScreenshotTool::ShowCharacter(Card model, std::string character_id) {
  if (!model) {
    ReportMissing(character_id);
    co_return;
  }
  co_await Clear();
  card_list_->SetModels({.models = {model}, .role = CollectionItemRole::Preview});
  last_model_ = model;
}

Routine CardScreenshotTool::ViewCharacter(Card model, std::string character_id) {
  if (!model) {
    ReportMissing(character_id);
    co_return;
  }
  co_await Clear();
  card_viewer_->ShowCardViewer(model);
  last_model_ = model;
}

Routine CardScreenshotTool::Clear() {
  dialogs_->HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
  card_list_->SetModels({});
  last_model_ = nullptr;
  co_await NextFrame();
}

// The file is written by a worker.
Routine CardScreenshotTool::TakeScreenshot() {
  if (!last_model_) {
    logger_->Error("CardScreenshotTool: Trying to take a screenshot but there is no valid model.");
    co_return;
  }
  std::vector<Ref<SceneObject>> hidden;
  while (SceneObject* const object = Object().GetStage().FindByTag(hidden_tag)) {
    object->SetActive(false);
    hidden.emplace_back(object);
  }
  const Pixels picture = engine_->CaptureCameras(screenshot_size_);
  for (const Ref<SceneObject>& object : hidden) object->SetActive(true);
  const char* const suffix = PresentValue(dialogs_->DialogVisible()).value_or(false) ? "MAIN" : "MINI";
  const std::filesystem::path file = folders_->screenshots / (last_model_->id + "_" + suffix + ".png");
  const Observable<Unit> writing = workers_->Run([file, picture] { WriteFile(file, EncodePng(picture)); });
  co_await writing;
  logger_->InfoFormat("CardScreenshotTool: Screenshot saved = {0}", file.string());
}

Routine CardScreenshotTool::AwaitCard() {
  co_await WaitFor(coming_up, ClockKind::Real);
}

bool CardScreenshotTool::IsWanted(const CharacterModel& card) const {
  return status_type_ == CardScreenshotStatusType::All ||
         card.IsLive() == (status_type_ == CardScreenshotStatusType::LiveOnly);
}

void CardScreenshotTool::StartScreenshotAll() {
  run_ = Routines().Start(ScreenshotAll());
}

Routine CardScreenshotTool::ScreenshotAll() {
  is_busy_.Set(true);
  const std::vector<Card> cards = items_.Value();
  for (const Card& card : cards) {
    if (!IsWanted(*card)) continue;
    if (preview_type_ != CardScreenshotPreviewType::MiniPreviewOnly) {
      co_await ViewCharacter(card, card->id);
      co_await AwaitCard();
      co_await TakeScreenshot();
    }
    if (preview_type_ != CardScreenshotPreviewType::MainPreviewOnly) {
      co_await ShowCharacter(card, card->id);
      co_await AwaitCard();
      co_await TakeScreenshot();
    }
    co_await Clear();
  }
  logger_->Info("CardScreenshotTool: All screenshots done.");
  is_busy_.Set(false);
}

void CardScreenshotTool::StartCancel() {
  if (!is_busy_.Value()) return;
  logger_->Info("CardScreenshotTool: All screenshots cancelled.");
  run_.Stop();
  StartClear();
  is_busy_.Set(false);
}

}  // namespace OrvikGames::Tamsic
