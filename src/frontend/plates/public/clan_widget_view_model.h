#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/plates/clan_widget_model.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class LocalisedText;
struct ClanPowerToLocKeyMapping;

// Draws the badge of a clan. A template may leave out any of its parts.
class ClanWidgetViewModel final : public ViewModelOf<ClanWidgetModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<ClanWidgetViewModel> {
    void OnDespawned(ClanWidgetViewModel& widget) override { widget.UnloadResources(); }
  };

  static void Describe(Fields<ClanWidgetViewModel>& fields);

  // Lets go of the downloaded picture.
  void UnloadResources() const;

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void OnModelMissing() override { Object().SetActive(false); }

  Ref<LocalisedText> name_text_, members_text_, power_text_;
  Ref<DownloadedSprite> icon_;
  Ref<Button> widget_button_;
  Shared<const ClanPowerToLocKeyMapping> power_mappings_;
};

}  // namespace OrvikGames::Tamsic
