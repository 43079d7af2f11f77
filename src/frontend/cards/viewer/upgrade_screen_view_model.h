#pragma once

#include <optional>
#include <string>

#include "foundation/config/feature_configuration.h"
#include "foundation/pools/pooled_rows.h"
#include "frontend/cards/viewer/i_configurable_screen.h"
#include "frontend/cards/wildcards/use_wildcard_panel_model.h"

#include "card_notes.h"
#include "upgrade_item_view_model.h"

namespace OrvikGames::Tamsic {

class Animation;
class Card3dStand;
class ConfigurableButton;
class IConfigService;
class LocalisedText;
class PaginatedScroller;
class ProgressBar;
class TextTables;
class UpgradeGains;

// Shows a card with the path of its levels. Whichever of them the player moves to the middle, the card has its values,
// and the panel below says what it is and what the next upgrade takes.
class UpgradeScreenViewModel final : public ViewModelOf<UpgradeScreenModel>,
                                     public CardNotes,
                                     public IConfigurableScreen {
 public:
  static void Describe(Fields<UpgradeScreenViewModel>& fields);
  static void Declare(ComponentRules& rules);

  void Configure() override;
  // Called by the clip that celebrates an upgrade, while the card turns its back.
  void ShowUpgradedCard();

 private:
  void OnEnable() override;
  void OnStart() override;
  void OnDestroy() override;
  void OnModelChanged() override;

  void Reopen();
  void Celebrate();
  void ShowGains(const Ref<UpgradeGains>& gains, int level) const;
  void ShowCosts() const;
  void ShowWildcards() const;
  void ShowUpgradePath();
  void Focus(const Ref<SceneObject>& page);
  void FocusLevel(int level);
  void ShowPanel(int level) const;
  void Dismiss() const;

  Need<UpgradeItemViewModel::Pool> item_pool_{this};
  Need<IConfigService> config_service_{this};
  Need<const TextTables> texts_{this};

  Ref<Card3dStand> card_3d_parent_;
  Shared<const IdToColourMapping> state_colour_mapping_;

  Ref<SceneObject> upgrades_panel_, upgrade_path_container_;
  Ref<PaginatedScroller> paginated_scroller_;
  Ref<LocalisedText> upgrade_text_, preview_level_text_;
  Ref<Image> upgrade_highlight_;
  Ref<SceneObject> cost_objects_, not_owned_text_;
  Ref<UpgradeGains> level_gains_;
  Ref<LocalisedText> card_amount_text_, price_text_, xp_text_;
  Ref<ProgressBar> card_amount_progress_, price_progress_;
  Ref<ConfigurableButton> upgrade_button_;
  Ref<Button> dismiss_button_;

  Ref<Button> wildcard_button_, dismiss_use_wildcard_panel_;
  Ref<SceneObject> wildcard_panel_;
  Ref<IViewModel<UseWildcardPanelModel>> use_wildcard_panel_;

  Ref<Animation> celebration_;
  Ref<UpgradeGains> gains_;

  PooledRows<UpgradeItemViewModel::Pool> items_;
  // The content of the dialog stays for the next card.
  Shared<UpgradeScreenModel> opened_;
  // The level in the middle, and the one to which the path has last moved by itself.
  std::optional<int> focused_level_, current_level_;
  FeatureConfiguration wildcards_;
};

}  // namespace OrvikGames::Tamsic
