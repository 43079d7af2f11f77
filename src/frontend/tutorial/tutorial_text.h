#pragma once

#include <string>

#include "engine/scene/component_type.h"
#include "foundation/texts/localised_text.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class LiveEventState;
struct CardData;

// Writes a text in which the backend explains its rules. They come with the card database, already translated, and the
// popups of the tutorial are made of them:
//
//   <label><TutorialText key="FTUE_TRAITS_DESC"/></label>
//
// Where the backend has none of that key, the label keeps its own. Either can hold {Number}, how many factions count in
// the present season, and {UnlockRank}, that of the clans.
class TutorialText final : public Component {
 public:
  static void Describe(Fields<TutorialText>& fields);

 private:
  void OnStart() override;
  void Show(const CardData& cards, int contributing_factions);

  Need<GameStateRepository> repository_{this};
  OptionalNeed<LiveEventState> events_{this};  // most texts do without
  std::string key_, own_text_;
  // That of its own object, unless told.
  Ref<LocalisedText> label_;
};

}  // namespace OrvikGames::Tamsic
