/*
 * Declares the view that puts a NamePlateModel on screen. Its fields refer to scene parts that
 * Describe() makes known by name, and a change of the model comes in through OnModelChanged().
 * Downloaded pictures are held until UnloadResources(), which the pool calls for a despawned
 * plate.
 */
#pragma once

#include "foundation/pools/memory_pool.h"
#include "foundation/views/view_model.h"
#include "frontend/plates/name_plate_model.h"

namespace OrvikGames::Tamsic {

class Button;
class CustomisationDescriptionText;
class DownloadedSprite;
class LocalisedText;
class LocalisedTimestamp;
struct ClanPowerToLocKeyMapping;

// Draws a name plate. A template may leave out any of its parts.
class NamePlateViewModel final : public ViewModelOf<NamePlateModel> {
 public:
  class Pool : public CustomComponentMemoryPool<NamePlateViewModel> {
    // A despawned plate may be kept for reuse, so its pictures are let go here and not left to its
    // destruction.
    void OnDespawned(NamePlateViewModel& plate) override { plate.UnloadResources(); }
  };

  static void Describe(Fields<NamePlateViewModel>& fields);

  // Lets go of the downloaded pictures.
  void UnloadResources() const;

 private:
  void OnStart() override;
  void OnModelChanged() override;
  void ShowName() const;
  void ShowClan() const;
  void ShowBan() const;
  void ShowWay() const;

  Ref<LocalisedText> player_name_;
  Ref<SceneObject> player_name_container_;
  Ref<CustomisationDescriptionText> player_title_;
  Ref<SceneObject> player_title_container_;
  Ref<DownloadedSprite> avatar_, border_, banner_;
  Ref<LocalisedText> clan_name_, power_, total_trophy_count_;
  Shared<const ClanPowerToLocKeyMapping> power_mappings_;
  Ref<LocalisedTimestamp> banned_at_, deadline_;
  Ref<SceneObject> banned_for_good_;
  Ref<Button> profile_button_;
  Ref<SceneObject> profile_badge_;
  Ref<LocalisedText> profile_badge_text_;
};

}  // namespace OrvikGames::Tamsic
