#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/lifetime/delegate.h"
#include "engine/scene/component_type.h"
#include "foundation/views/view_model.h"
#include "frontend/cards/wildcards/use_wildcard_panel_model.h"

namespace OrvikGames::Tamsic {

class Button;
class CountupText;
class DownloadedSprite;
class LocalisedText;
struct IdToTextMapping;

// One of the kinds to choose from.
struct WildcardSelectPanelModel {
  std::string wildcard_type;
  bool is_selected = false, is_selectable = false;
  int current_amount = 0, max_amount = 0;
  Delegate<> on_selected;
};

class WildcardSelectPanelViewModel final : public ViewModelOf<WildcardSelectPanelModel> {
 public:
  static void Describe(Fields<WildcardSelectPanelViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<SceneObject> selected_panel_;
  Ref<LocalisedText> wildcard_type_text_;
  Ref<CountupText> wildcard_amount_text_;
  Ref<DownloadedSprite> wildcard_icon_;
  Ref<Button> select_button_;
  Shared<const IdToTextMapping> faction_to_text_mapping_;
};

// Offers the two kinds that fit a card: first that for any faction, then that for its own. The screen around it hands
// it the model.
class UseWildcardPanelViewModel final : public ViewModelOf<UseWildcardPanelModel> {
 public:
  static void Describe(Fields<UseWildcardPanelViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;
  const Wildcards& Held() const;
  bool Has(const std::string& id) const;
  void KeepOrChoose(std::span<const std::string> kinds);
  void ShowKind(WildcardSelectPanelViewModel& panel, const std::string& id);

  Need<IWildcardService> wildcard_service_{this};
  std::vector<Ref<WildcardSelectPanelViewModel>> wildcard_select_panels_;
  Ref<Button> use_button_;
  Ref<SceneObject> wildcard_select_panel_, alternate_heading_panel_;

  // It stays what the player has chosen for as long as he has any.
  std::string currently_selected_type_;
};

}  // namespace OrvikGames::Tamsic
