/*
 * Turns the size of a hand into one model for each card and reports when the last card has
 * finished. Taking a hand back uses the same path as dealing it, with the cards that are still
 * there.
 */
#include "frontend/battle/hud/team_hand_view_model.h"

#include <algorithm>

#include "engine/scene/links.h"

namespace OrvikGames::Tamsic {

TeamHandModel::TeamHandModel(const TeamData& data, const TeamState& state, bool deploying) {
  // A negative index is an empty place: 3, -1, 7 makes a hand of 2.
  const auto is_card = [](int index) { return index >= 0; };
  if (deploying && data.show_deploying_hand) hand_size = static_cast<int>(std::ranges::count_if(state.hand, is_card));
  if (data.customisations) card_asset_id = data.customisations->card_sleeve;
}

void TeamHandViewModel::Describe(Fields<TeamHandViewModel>& fields) {
  fields("cardLayout", &TeamHandViewModel::card_layout_)("roomForCards", &TeamHandViewModel::room_for_cards_);
}

void TeamHandViewModel::OnModelChanged() {
  const Shared<TeamHandModel> hand = Model();
  const bool showing = hand->hand_size > 0;
  const bool is_same = std::exchange(current_hand_size_, hand->hand_size) == hand->hand_size;
  // A hand that is taken back still has its cards to move.
  const int count = showing ? hand->hand_size : static_cast<int>(spawned_cards_.All().size());
  if (is_same || count == 0) return hand->on_hand_animation_finished();

  // Dealing clears the room before the cards move; taking back restores it only after the last
  // one.
  if (showing) MakeRoom();
  // The copies in all cards share one counter, which reaches 0 because each card reports exactly
  // once. MakeRoom reads the present size, so a late report from a replaced hand does no harm.
  const auto on_card_finished = [view = Ref(this), hand, left = std::make_shared<int>(count)] {
    if (--*left > 0) return;
    view->MakeRoom();
    hand->on_hand_animation_finished();
  };
  std::vector<Shared<TeamCardModel>> cards;
  for (int index = 0; index < count; ++index) {
    cards.push_back(
        std::make_shared<TeamCardModel>(TeamCardModel{index, count, showing, hand->card_asset_id, on_card_finished}));
  }
  spawned_cards_.Show(*card_pool_, *card_layout_, cards);
}

}  // namespace OrvikGames::Tamsic
