/*
 * Shows cards one at a time, as a tile or in the viewer, and writes PNG files of what the cameras
 * see. Commands are coroutines chained one behind the other, so a picture is taken only after the
 * command that shows its card has ended. Showing a card clears the former one first, and
 * last_model_ tells the picture which card is up. Encoding and writing run on a worker outside the
 * chain, and the next write is held back until the former has ended.
 */
#include "card_screenshot_tool.h"

#include <algorithm>

#include "api/i_tamsic_api.h"
#include "assets/i_asset_download_service.h"
#include "engine/loop/clock.h"
#include "engine/reactive/reactive.h"
#include "engine/runtime/engine.h"
#include "engine/scene/links.h"
#include "engine/scene/stage.h"
#include "engine/space/mesh_renderer.h"
#include "engine/storage/files.h"
#include "engine/storage/folders.h"
#include "engine/tasks/workers.h"
#include "engine/ui/image.h"
#include "foundation/helpers/stream_helpers.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/cards/collection/collection_item_list_view_model.h"
#include "frontend/contracts/i_card_viewer_service.h"
#include "game/settings/i_game_config.h"
#include "ui/dialogs/i_dialog_service.h"

#include "missing_card.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr char hidden_tag[] = "HideInScreenshot";
// Of what stands in for live art.
constexpr std::string_view placeholders = "art/placeholders/";
// Art is downloaded when it is first shown.
constexpr Duration patience = 20s;
// Some things take a frame to follow others.
constexpr int frames_at_rest = 3;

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
  fields("cardList", &Self::card_list_)("backgroundObjects", &Self::background_objects_);
  fields("screenshotSize", &Self::screenshot_size_);
  fields("previewType", &Self::preview_type_)("statusType", &Self::status_type_);
}

void CardScreenshotTool::Activation() {
  logger_->Info("CardScreenshotTool: Setup");
  dialogs_->Init({.background_objects = background_objects_});
  StartRefreshCardDatabase();
}

Routine CardScreenshotTool::Cleanup() {
  // Takes the background objects of this scene away from the dialog service again.
  dialogs_->Init({});
  return {};
}

void CardScreenshotTool::Start(Routine command) {
  // Each command is wrapped to wait for the one started before it, and becomes the one that the
  // next waits for.
  last_command_ = Routines().Start(After(last_command_, std::move(command)));
}

Routine CardScreenshotTool::After(RoutineHandle last, Routine command) {
  co_await last;
  co_await std::move(command);
}

// --- The cards

Routine CardScreenshotTool::RefreshCardDatabase() {
  co_await Clear();
  // The old cards go before the requests are sent, so the panel shows none until new ones come.
  // The command ends without waiting for either answer.
  items_.OnNext({});
  assets_loaded_.Set(false);
  const auto note = [this] {
    logger_->Info("CardScreenshotTool: Checking for updates done.");
    assets_loaded_.Set(true);
  };
  database_request_.SubscribeTo(
      api_->GetCardDatabase(/*include_unavailable_characters=*/true),
      [this](const Shared<const CardData>& data) { SetCards(*data); },
      [this](const std::exception_ptr&) { ReportFailure("database"); });
  assets_request_.SubscribeTo(assets_->CheckForRequiredUpdates(), note,
                              [this](const std::exception_ptr&) { ReportFailure("assets"); });
}

void CardScreenshotTool::SetCards(const CardData& data) {
  CharacterModels cards;
  for (const auto& [id, record] : data.characters) {
    // The record is copied before its quantity is set, so the data in the answer is left as it
    // was.
    const auto card = std::make_shared<Character>(*record);
    card->quantity = 1;
    cards.push_back(std::make_shared<CharacterModel>(card));
  }
  items_.OnNext(std::move(cards));
  logger_->Info("CardScreenshotTool: Getting card database done.");
}

void CardScreenshotTool::ReportFailure(const char* what) const {
  logger_->ErrorFormat("CardScreenshotTool: Failed to get character {0}.\n{1}: {2}", what,
                       IsAdmin() ? "Admin request failed on cluster" : "Cluster", Cluster());
}

void CardScreenshotTool::ReportMissing(const std::string& character_id) const {
  logger_->ErrorFormat("CardScreenshotTool: Character not found. {0}",
                       ReasonsOfMissingCard(character_id, Cluster(), IsAdmin()));
}

// The requests are signed if there is such a file.
bool CardScreenshotTool::IsAdmin() const {
  return FindFile(folders_->data / "adminConfig.json").has_value();
}

std::string CardScreenshotTool::Cluster() const {
  return game_config_->Current().target_cluster.value_or("");
}

// --- One card

Routine CardScreenshotTool::ShowCharacter(Card model, std::string character_id) {
  // A missing card is reported before anything is cleared, so what was on show stays.
  if (!model) co_return ReportMissing(character_id);
  co_await Clear();
  card_list_->SetModels({.models = {model}, .role = CollectionItemRole::Preview});
  // Clear sets this to null, so it has to come after.
  last_model_ = model;
}

Routine CardScreenshotTool::ViewCharacter(Card model, std::string character_id) {
  if (!model) co_return ReportMissing(character_id);
  co_await Clear();
  card_viewer_->ShowCardViewer(model);
  // If no dialog opens in time, the routine goes on. Clear has emptied the tiles, so ShowsCard is
  // false and TakeScreenshot refuses.
  co_await AwaitDialog(true);
  last_model_ = model;
}

Routine CardScreenshotTool::Clear() {
  last_model_ = nullptr;
  card_list_->SetModels({});
  dialogs_->HideAllDialogs(DialogResult::Abort, /*skip_animation=*/true);
  co_await AwaitDialog(false);
}

// Something that the player has to answer first may keep it from coming or going.
Routine CardScreenshotTool::AwaitDialog(bool is_visible) {
  // Real time does not depend on the scale of the game's clock. Before a first value, PresentValue
  // is empty and equals neither true nor false, so that also waits.
  const Duration deadline = clock_->Time(ClockKind::Real) + patience;
  co_await Until([this, is_visible, deadline] {
    return PresentValue(dialogs_->DialogVisible()) == is_visible || clock_->Time(ClockKind::Real) >= deadline;
  });
}

// --- Its picture

Routine CardScreenshotTool::TakeScreenshot() {
  if (!last_model_ || !ShowsCard()) {
    co_return logger_->Error("CardScreenshotTool: Trying to take a screenshot but there is no valid model.");
  }
  co_await AwaitCard();
  // AwaitCard also returns when its time is up, so the art is checked once more.
  if (LacksArt()) {
    co_return logger_->ErrorFormat("CardScreenshotTool: There is no picture of {0}, since its art has not come.",
                                   last_model_->id);
  }
  // A card with the id fox gives fox_MAIN.png in the viewer and fox_MINI.png as a tile, so neither
  // overwrites the other.
  const std::string name = Format("{0}_{1}.png", last_model_->id, IsInViewer() ? "MAIN" : "MINI");
  // While a picture is written, the next card can come up; but only one of them waits.
  co_await writing_;
  // The capture is made here, before the writing starts, so the stage may change right after.
  writing_ = Routines().Start(Write(folders_->screenshots / name, Capture()));
}

bool CardScreenshotTool::IsInViewer() const {
  return PresentValue(dialogs_->DialogVisible()).value_or(false);
}

// The viewer can also be closed by hand.
bool CardScreenshotTool::ShowsCard() const {
  return IsInViewer() || !card_list_->Items().models.empty();
}

// A card sways for some seconds once it has come up, which nobody watches here.
Routine CardScreenshotTool::AwaitCard() {
  const Subscription hurry = engine_->Hurry();
  // The guard reads the former scale before it is raised below, and sets it back however the
  // routine ends.
  const Subscription restore([clock = &*clock_, former = clock_->Scale()] { clock->SetScale(former); });
  clock_->SetScale(Clock::max_scale);
  const Stage& stage = Object().GetStage();
  const Duration deadline = clock_->Time(ClockKind::Real) + patience;
  for (int still = 0; still < frames_at_rest && clock_->Time(ClockKind::Real) < deadline;) {
    const std::uint64_t before = stage.Revision();
    co_await NextFrame();
    // The frames at rest must come in a row: with still, still, moved, the count goes 1, 2, 0 and
    // starts over. Lacking art resets it too. At the deadline the loop ends whatever the count.
    still = stage.Revision() == before && !LacksArt() ? still + 1 : 0;
  }
}

// What has no picture yet is switched off, or shows a placeholder.
bool CardScreenshotTool::LacksArt() const {
  const Stage& stage = Object().GetStage();
  const auto stands_in = [](const Image* image) {
    const Sprite* const sprite = image->ShownSprite();
    return sprite && sprite->name.starts_with(placeholders);
  };
  const auto is_off = [](const MeshRenderer* mesh) { return !mesh->IsEnabled(); };
  return std::ranges::any_of(stage.FindAll<Image>(), stands_in) ||
         std::ranges::any_of(stage.FindAll<MeshRenderer>(), is_off);
}

Pixels CardScreenshotTool::Capture() {
  std::vector<Ref<SceneObject>> hidden;
  // This runs once the picture is made, since locals are destroyed after the return value is
  // computed. It is declared after the list, which therefore still exists then.
  const Subscription restore([&hidden] {
    for (const Ref<SceneObject>& object : hidden) object->SetActive(true);
  });
  // The loop relies on FindByTag to pass over what is switched off, or it would find the same
  // object again.
  while (SceneObject* const object = Object().GetStage().FindByTag(hidden_tag)) {
    object->SetActive(false);
    hidden.emplace_back(object);
  }
  return engine_->CaptureCameras(screenshot_size_);
}

Routine CardScreenshotTool::Write(std::filesystem::path file, Pixels picture) {
  // The worker owns the pixels and a copy of the path, so it shares nothing with this routine.
  const Observable<Unit> written =
      workers_->Run([file, picture = std::move(picture)] { WriteFile(file, EncodePng(picture)); });
  co_await written;
  logger_->InfoFormat("CardScreenshotTool: Screenshot saved = {0}", file.string());
}

// --- All of them

bool CardScreenshotTool::IsWanted(const CharacterModel& card) const {
  // A live card under NotLiveOnly compares true with false and is skipped; under LiveOnly it
  // compares true with true.
  return status_type_ == CardScreenshotStatusType::All ||
         card.IsLive() == (status_type_ == CardScreenshotStatusType::LiveOnly);
}

void CardScreenshotTool::StartScreenshotAll() {
  if (!run_.HasEnded()) return;
  Start(ScreenshotAll());
  run_ = last_command_;
}

Routine CardScreenshotTool::ScreenshotAll() {
  is_busy_.Set(true);
  const Subscription end([this] { is_busy_.Set(false); });
  // This is a copy, so a database answer during the run cannot change the list under the loop.
  const CharacterModels cards = items_.Value();
  for (const Card& card : cards) {
    if (!IsWanted(*card)) continue;
    // Each of the two tests rules out just the other's mode, so All passes both and gives two
    // pictures per card.
    if (preview_type_ != CardScreenshotPreviewType::MiniPreviewOnly) {
      co_await ViewCharacter(card, card->id);
      co_await TakeScreenshot();
    }
    if (preview_type_ != CardScreenshotPreviewType::MainPreviewOnly) {
      co_await ShowCharacter(card, card->id);
      co_await TakeScreenshot();
    }
  }
  co_await Clear();
  // The last picture may still be on its way to disk, and the message must not come before it.
  co_await writing_;
  logger_->Info("CardScreenshotTool: All screenshots done.");
}

void CardScreenshotTool::StartCancel() {
  if (run_.HasEnded()) return;
  logger_->Info("CardScreenshotTool: All screenshots cancelled.");
  run_.Stop();
  // The stopped run no longer reaches its own Clear, so one is queued in its place.
  StartClear();
}

}  // namespace OrvikGames::Tamsic
