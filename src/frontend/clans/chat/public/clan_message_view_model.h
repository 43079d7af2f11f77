#pragma once

#include "engine/geometry/colour.h"
#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/clans/chat/clan_message_models.h"

namespace OrvikGames::Tamsic {

class Button;
class CanvasGroup;
class DownloadedSprite;
class LocalisedText;
class LocalisedTimestamp;
struct ClanPowerToLocKeyMapping;

// What somebody has written, in the chat and wherever else it is shown. A template may leave out any of its parts.
class ClanMessageViewModel final : public ViewModelOf<ClanTextMessageModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<ClanMessageViewModel> {};

  static void Describe(Fields<ClanMessageViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void OnModelMissing() override { Object().SetActive(false); }
  void ShowAuthor() const;
  void ShowState() const;

  Ref<SceneObject> not_deleted_object_, deleted_object_;
  // Only for the player's own messages, and only for those of others.
  Ref<SceneObject> own_space_, own_frame_, others_space_, others_frame_;
  Ref<SceneObject> pending_object_, failed_object_;
  Ref<CanvasGroup> pending_fade_group_;
  Colour player_colour_, member_colour_;  // of their names
  Ref<LocalisedText> name_text_, message_text_, power_text_;
  Ref<LocalisedTimestamp> time_text_;
  Ref<DownloadedSprite> avatar_;
  Ref<Button> message_button_, profile_button_;
  Shared<const ClanPowerToLocKeyMapping> power_mappings_;
};

}  // namespace OrvikGames::Tamsic
