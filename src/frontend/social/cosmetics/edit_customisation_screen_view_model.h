/*
 * Declares the views of the screen for choosing cosmetics: one for a tab and one for the whole
 * content. The screen view takes tabs and tiles from pools and fills them anew from each model it
 * is given. It remembers the tab shown last, so that it can tell a change of tab from a change
 * within one.
 */
#pragma once

#include <vector>

#include "engine/geometry/vectors.h"
#include "foundation/pools/pooled_rows.h"
#include "foundation/views/view_model.h"
#include "frontend/social/cosmetics/customisation_item_view_model.h"
#include "ui/lists/pooled_list.h"

#include "edit_customisation_screen_model.h"

namespace OrvikGames::Tamsic {

class Button;
class DownloadedSprite;
class GridLayoutGroupOptimised;
class LayoutElement;
class LocalisedText;
class NamePlateViewModel;

class CustomisationTabViewModel final : public ViewModelOf<CustomisationTabModel> {
 public:
  class Pool final : public CustomComponentMemoryPool<CustomisationTabViewModel> {};

  static void Describe(Fields<CustomisationTabViewModel>& fields);

 private:
  void OnStart() override;
  void OnModelChanged() override;

  Ref<LocalisedText> title_, new_customisations_label_;
  Ref<SceneObject> selected_bg_, new_customisations_cta_;
  Ref<Button> selected_button_;
};

// The content of the dialog "EditCustomisationScreen".
class EditCustomisationScreenViewModel final : public ViewModelOf<EditCustomisationScreenModel> {
 public:
  static void Describe(Fields<EditCustomisationScreenViewModel>& fields);

 private:
  void OnModelChanged() override;
  // Needs icons_ to be set and its tiles to be in place already, as it reads their positions.
  void MeasureIcons() const;
  void ShowWorn() const;

  Need<CustomisationTabViewModel::Pool> tab_pool_{this};

  // What is being chosen, as others see it. One is shown at a time.
  Ref<NamePlateViewModel> name_plate_;
  Ref<SceneObject> sleeve_preview_, frame_preview_;
  // All of these show the same sleeve, the one worn or tried on.
  std::vector<Ref<DownloadedSprite>> sleeves_;
  Ref<DownloadedSprite> warlord_, warlord_frame_;

  Ref<SceneObject> loading_text_;
  Ref<SceneObject> tabs_container_;
  PooledRows<CustomisationTabViewModel::Pool> tabs_;
  Ref<GridLayoutGroupOptimised> icons_;
  Ref<LayoutElement> icons_height_;
  PooledList<CustomisationItemViewModel::Pool> items_{this};
  // Of the tiles, by the number of the type.
  std::vector<Vec2> cell_sizes_;
  // Invalid at first, so that the first real tab counts as a change and starts at the top.
  CustomisationType shown_tab_ = CustomisationType::Invalid;
};

}  // namespace OrvikGames::Tamsic
