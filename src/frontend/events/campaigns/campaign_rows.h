#pragma once

#include <string>

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "ui/tooltips/i_tooltip_service.h"

namespace OrvikGames::Tamsic {

class EventTrigger;
class MappedSpriteImage;
struct IdToTextMapping;

struct CampaignStrikeModel {
  bool strike_active = false;
};

// A defeat that the player has suffered, or may still suffer.
class CampaignStrikeViewModel final : public ViewModelOf<CampaignStrikeModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<CampaignStrikeViewModel> {};

  static void Describe(Fields<CampaignStrikeViewModel>& fields);

 private:
  void OnModelChanged() override { strike_object_->SetActive(Model()->strike_active); }

  Ref<SceneObject> strike_object_;
};

struct CampaignFactionModel {
  std::string faction;
};

// A faction that takes part. Its name is told while it is held.
class CampaignFactionViewModel final : public ViewModelOf<CampaignFactionModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<CampaignFactionViewModel> {};

  static void Describe(Fields<CampaignFactionViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  TooltipHandle Explain() const;

  Need<ITooltipService> tooltips_{this};

  Ref<MappedSpriteImage> faction_image_;
  Ref<EventTrigger> faction_button_;
  Shared<const IdToTextMapping> faction_name_mapping_;
};

}  // namespace OrvikGames::Tamsic
