#pragma once

#include <string>
#include <vector>

#include "api/records/live_events.h"
#include "engine/text/format.h"
#include "frontend/cards/decks/i_deck_edit_service.h"

namespace OrvikGames::Tamsic {

// Notes what it is asked to open, such as "deck road 1" for the second stage of an exploration.
struct FakeDeckEdit final : IDeckEditService {
  void SetFilter(DeckFilter filter) override { filters.push_back(filter); }
  void ShowDeckSummary(const DeckPurpose& purpose) override { Note("deck", purpose); }
  void ShowEditDeckScreen(const DeckPurpose& purpose) override { Note("editor", purpose); }

  std::vector<DeckFilter> filters;
  std::vector<std::string> opened;

 private:
  void Note(const char* screen, const DeckPurpose& purpose) {
    opened.push_back(Format("{0} {1}", screen, purpose.live_event ? purpose.live_event->id : "war"));
    if (purpose.stage_index) opened.back() += Format(" {0}", *purpose.stage_index);
  }
};

}  // namespace OrvikGames::Tamsic
