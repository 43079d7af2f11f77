#pragma once

#include <string_view>
#include <vector>

#include "engine/reactive/subject.h"
#include "engine/scene/component_type.h"
#include "frontend/battle/board/card_slot.h"
#include "frontend/battle/board/i_ready_renderer.h"
#include "frontend/battle/hud/team_panel_view_model.h"
#include "frontend/battle/visuals/trait_visual_line.h"

namespace OrvikGames::Tamsic {

struct TokenVisualConfig;
struct TokenVisualDatabase;
struct TraitVisualDatabase;

// The cards of one team on the table, and the panel beside them. A card keeps its view for as long as it is on the
// board, wherever it goes.
class BattleTeamViewModel final : public Component {
 public:
  // One for each team of a state; null for a team without a board.
  using TeamModels = std::vector<Shared<const TeamModel>>;

  static void Describe(Fields<BattleTeamViewModel>& fields);

  // Never null; an empty team at first.
  const Shared<const TeamModel>& Model() const { return model_; }
  // Shows it at once.
  void SetModel(Shared<const TeamModel> model);

  // Whether a card, or the warlord from the panel, does something on the way to that model.
  bool HasPendingBattleActions(const TeamModel& new_model) const;
  // What the cards do, one after the other, while they still have their old figures.
  Routine ShowBattleActions(Shared<const TeamModel> new_model);
  // The rule of the team's warlord fires, or its tokens are spent: lines run from the panel to these cards.
  Routine AnimateSpecialRule(TraitModel trait, std::vector<Ref<CardViewModel>> targets);
  Routine AnimateTokenEffect(std::string token_effect_id, std::vector<Ref<CardViewModel>> targets);
  // Goes on from there: deaths, moves, arrivals and new figures. Ends with the new model.
  Routine TransitionToModel(TeamModels new_models, int team_idx, bool wait_for_ready_anim);

  // Null if there is no such slot.
  CardSlot* GetSlot(int slot_index) const;
  // Null if the card is not on this board.
  CardViewModel* LocateCard(std::string_view uid) const;
  const Ref<TeamPanelViewModel>& UiPanelViewModel() const { return ui_panel_view_model_; }
  void ShowBattleOnlyControls(bool enabled) const { ui_panel_view_model_->ShowBattleOnlyControls(enabled); }

  // A card of the board, or the warlord of the panel, was pressed.
  Observable<Shared<const CardModel>> OnCardClick() const { return on_card_clicked_; }

  // Either may be null. They must outlive the board.
  void SetReadyRenderer(IReadyRenderer* renderer) { ready_renderer_ = renderer; }
  void SetCardLocator(ICardViewModelLocator* locator) { card_locator_ = locator; }

 private:
  using Cards = std::vector<Ref<CardViewModel>>;
  struct Arrangement {
    // One for each slot, empty where no card lies. Those that have yet to arrive are hidden in their slots, the others
    // are where they were.
    Cards cards;
    Cards leaving;
  };

  void OnAwake() override;

  Cards CardsInSlots() const;
  Arrangement Arrange(const TeamModel& team);
  CardViewModel& NewCard(CardSlot& slot);

  Routine ShowWarlordEffect(Shared<const TeamModel> new_model);
  Routine SpawnTokenEffect(const TokenVisualConfig& look, Ref<SceneObject> token_counter);
  SceneObject& AddTokenEffect(const TokenVisualConfig& look, SceneObject& token_counter) const;
  // From there to the cards, or back. Each comes when its line has arrived.
  template <class Look>
  std::vector<Observable<Unit>> DrawLines(const Look& look, Vec3 from, const Cards& targets);
  // What is seen behind a place of the panel.
  Vec3 OnTable(const Ref<SceneObject>& place_in_ui) const;

  Routine ShowReadies(TeamModels teams, Shared<const TeamModel> new_model);
  Routine ShowReady(const AttackMultiplierModificationModel& change, const TeamModels& teams, const TeamModel& team);
  Routine RemoveCards(Cards leaving, Shared<const TeamModel> new_model);
  Routine MoveCards(Cards cards);
  Routine LetCardsArrive(Cards cards, Shared<const TeamModel> new_model);
  Routine UpdateCards(Cards cards, Shared<const TeamModel> new_model);

  Need<const Canvases> canvases_{this};
  Need<TraitVisualLine::Pool> line_renderer_pool_{this};
  std::vector<Ref<CardSlot>> card_slots_;
  Ref<TeamPanelViewModel> ui_panel_view_model_;
  Shared<const TraitVisualDatabase> trait_visual_database_;
  Shared<const TokenVisualDatabase> token_visual_database_;
  IReadyRenderer* ready_renderer_ = nullptr;
  ICardViewModelLocator* card_locator_ = nullptr;
  Subject<Shared<const CardModel>> on_card_clicked_;
  Shared<const TeamModel> model_ = std::make_shared<TeamModel>();
};

}  // namespace OrvikGames::Tamsic
