/*
 * Declares the tool that the panel drives. Its Start methods wrap private coroutines and put them
 * in a queue, while progress is read back through observables. The two type settings change at
 * once instead, so a run in progress follows them from its next check on.
 */
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "engine/geometry/vectors.h"
#include "engine/pictures/pixels.h"
#include "engine/reactive/subject.h"
#include "engine/records/enum_names.h"
#include "engine/routines/routines.h"
#include "engine/scene/component_type.h"
#include "foundation/scenes/scene_init_manager.h"
#include "game/cards/character_model.h"

namespace OrvikGames::Tamsic {

class Clock;
class CollectionItemListViewModel;
class Engine;
class IAssetDownloadService;
class ICardViewerService;
class IDialogService;
class IGameConfig;
class IGameLogger;
class ITamsicApi;
class Workers;
struct Folders;

// The panel steps through both enums by number and wraps at the count, so the values must run from
// 0 without gaps.
enum class CardScreenshotPreviewType { MainPreviewOnly, MiniPreviewOnly, All };
enum class CardScreenshotStatusType { NotLiveOnly, LiveOnly, All };

void Describe(EnumNames<CardScreenshotPreviewType>& names);
void Describe(EnumNames<CardScreenshotStatusType>& names);

// Writes a picture of each card: as the viewer shows it, as a tile, or both. The cameras of the scene see all that is
// in it, and whatever bears the tag "HideInScreenshot" is left out.
class CardScreenshotTool final : public Component, public IActivationBehaviour, public ICleanupBehaviour {
 public:
  using Card = Shared<CharacterModel>;

  static void Describe(Fields<CardScreenshotTool>& fields);

  Observable<CharacterModels> Items() const { return items_; }
  Observable<bool> AssetsLoaded() const { return assets_loaded_; }
  // With all cards.
  Observable<bool> IsBusy() const { return is_busy_; }

  // Each takes some frames, and begins when the one before is done. The id says which card was meant if there is none.
  void StartShowCharacter(Card model, std::string character_id) { Start(ShowCharacter(model, character_id)); }
  void StartViewCharacter(Card model, std::string character_id) { Start(ViewCharacter(model, character_id)); }
  void StartRefreshCardDatabase() { Start(RefreshCardDatabase()); }
  void StartClear() { Start(Clear()); }
  void StartTakeScreenshot() { Start(TakeScreenshot()); }
  void StartScreenshotAll();
  // Does nothing unless a run over all cards is queued or under way; single commands are not
  // cancelled.
  void StartCancel();

  CardScreenshotPreviewType PreviewType() const { return preview_type_; }
  void SetPreviewType(CardScreenshotPreviewType type) { preview_type_ = type; }
  CardScreenshotStatusType StatusType() const { return status_type_; }
  void SetStatusType(CardScreenshotStatusType type) { status_type_ = type; }

 private:
  void Activation() override;
  Routine Cleanup() override;

  void Start(Routine command);
  // Takes both by value, since they must live as long as the coroutine does.
  Routine After(RoutineHandle last, Routine command);

  Routine RefreshCardDatabase();
  void SetCards(const CardData& data);
  Routine ShowCharacter(Card model, std::string character_id);
  Routine ViewCharacter(Card model, std::string character_id);
  Routine Clear();
  Routine AwaitDialog(bool is_visible);
  // Refuses if no card is on show, and ends with an error if the art has not come within 20
  // seconds.
  Routine TakeScreenshot();
  // Its art is there, and it stands still.
  Routine AwaitCard();
  bool IsInViewer() const;
  bool ShowsCard() const;
  // Looks at the whole stage, so a placeholder beside the card counts too.
  bool LacksArt() const;
  Pixels Capture();
  Routine Write(std::filesystem::path file, Pixels picture);
  Routine ScreenshotAll();

  bool IsWanted(const CharacterModel& card) const;
  bool IsAdmin() const;
  std::string Cluster() const;
  void ReportMissing(const std::string& character_id) const;
  void ReportFailure(const char* what) const;

  Need<Clock> clock_{this};
  Need<Engine> engine_{this};
  Need<Workers> workers_{this};
  Need<const Folders> folders_{this};
  Need<IAssetDownloadService> assets_{this};
  Need<ICardViewerService> card_viewer_{this};
  Need<IDialogService> dialogs_{this};
  Need<IGameConfig> game_config_{this};
  Need<IGameLogger> logger_{this};
  Need<ITamsicApi> api_{this};

  // ShowCharacter puts its one tile here, and Clear empties it.
  Ref<CollectionItemListViewModel> card_list_;
  std::vector<Ref<SceneObject>> background_objects_;
  Vec2 screenshot_size_ = {1080, 1920};
  CardScreenshotPreviewType preview_type_ = CardScreenshotPreviewType::MainPreviewOnly;
  CardScreenshotStatusType status_type_ = CardScreenshotStatusType::NotLiveOnly;

  // Empty until the database answers, and emptied again at each refresh.
  BehaviourSubject<CharacterModels> items_{{}};
  Property<bool> assets_loaded_, is_busy_;
  SubscriptionSlot database_request_, assets_request_;
  // Null when no card is up. Its id also names the picture's file.
  Card last_model_;
  // The first is the tail of the queue, the second the latest run over all cards, kept so that it
  // can be stopped. The third is the latest write, which is outside the queue so that the next
  // card can come up meanwhile.
  RoutineHandle last_command_, run_, writing_;
};

}  // namespace OrvikGames::Tamsic
