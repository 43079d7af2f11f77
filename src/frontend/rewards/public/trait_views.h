#pragma once

#include <string>

#include "engine/records/enum_names.h"
#include "engine/scene/component.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class GameStateRepository;
class ICardViewerService;
struct CardData;
struct TraitData;

// The root of what shows something of one trait, as the card database has it.
class TraitView : public Component {
 public:
  static void Describe(Fields<TraitView>& fields);

  void SetTrait(const std::string& trait_id);

 protected:
  void OnStart() override;

  const std::string& TraitId() const { return trait_id_; }
  // Null if the database has no such trait, or is not there yet.
  const TraitData* Trait() const;

 private:
  virtual void Show() = 0;

  Need<GameStateRepository> game_state_repository_{this};
  std::string trait_id_;
  Shared<const CardData> cards_;
};

// The icon of a trait. Pressing it explains the trait.
class TraitViewerHelper final : public TraitView {
 public:
  static void Describe(Fields<TraitViewerHelper>& fields);

  // Lets go of the downloaded picture.
  void UnloadResources() const;

 private:
  void OnStart() override;
  void Show() override;

  Need<ICardViewerService> card_viewer_service_{this};
  Ref<Button> item_button_;
  Ref<DownloadedSprite> downloaded_sprite_;
};

enum class TraitTextType { Title, Description };

void Describe(EnumNames<TraitTextType>& names);

// Writes the name of a trait, or what it does, into the text beside it.
class TraitText final : public TraitView {
 public:
  static void Describe(Fields<TraitText>& fields);
  static void Declare(ComponentRules& rules);

 private:
  void Show() override;

  TraitTextType text_type_ = TraitTextType::Description;
};

}  // namespace OrvikGames::Tamsic
