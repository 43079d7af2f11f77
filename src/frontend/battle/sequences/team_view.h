#pragma once

#include <vector>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class Animation;
class DownloadedSprite;
class Image;
class LocalisedText;
class NamePlateViewModel;
class VersusSequenceCard;
struct DeckInfo;
struct IdToIconMapping;
struct NamePlateModel;

// One of the two sides that the beginning of a battle presents.
class TeamView final : public Component {
 public:
  static void Describe(Fields<TeamView>& fields);

  void LayoutTeamView(const Shared<NamePlateModel>& name_plate, const DeckInfo& deck, bool hide_trophies);
  // Lets a bodyguard's card fly in, the first at stage 1. Returns whether there is one to see.
  bool PlayNextTeamCardAnim(const DeckInfo& deck, int stage);
  // Counts the warlord and so many bodyguards.
  void UpdateAnimTotal(const DeckInfo& deck, int stage);

 private:
  Ref<NamePlateViewModel> name_plate_;
  Ref<SceneObject> trophy_layout_;
  Ref<Image> trophy_faction_icon_;
  Shared<const IdToIconMapping> faction_icon_mapping_;
  Ref<LocalisedText> trophy_count_, initiative_text_;
  Ref<DownloadedSprite> warlord_image_;
  Ref<Animation> initiative_animation_;
  std::vector<Ref<VersusSequenceCard>> initiative_cards_;
};

}  // namespace OrvikGames::Tamsic
