#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"

namespace OrvikGames::Tamsic {

class GameObjectivesService;
class IDialog;
class IDialogService;
class IGachaService;
enum class FreePackState;
struct ObjectivesButtonModel;

// Leads to the objectives and the free packs beside them, and says when there is something to fetch.
class ObjectivesButton final : public IDisposable, public HasNeeds {
 public:
  Observable<Shared<ObjectivesButtonModel>> CreateObjectivesButtonModel();

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  void OnInitialise() override;
  void FollowVideoPack(FreePackState state);
  void Open();
  void MarkSeenWhileOpen(const IDialog& screen);

  Need<GameObjectivesService> objectives_{this};
  Need<IGachaService> packs_{this};
  Need<IDialogService> dialogs_{this};

  // The pack for a video is news once each time that it comes back, since not everybody likes videos.
  Property<bool> is_video_pack_news_;
  bool was_video_pack_seen_ = false;
  SubscriptionSlot marking_, looking_on_, closing_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
