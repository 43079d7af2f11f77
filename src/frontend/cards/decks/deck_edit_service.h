/*
 * Opens the summary and the editor as dialogs and keeps the shared deck service pointed at the
 * deck they are about. Both go through Open, which calls Prepare before the content is bound, so
 * the deck service knows the deck by the time its models are created. Once the editor's dialog
 * gives its result, LeaveEditor ends the editing and saves, unless a deployment is under way.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "frontend/cards/decks/i_deck_edit_service.h"

namespace OrvikGames::Tamsic {

class DeckActions;
class DeckStates;
class DeckSummaryModels;
class EditDeckModels;
class IDeckScreen;
class IDeckService;
class IDialog;
class IDialogService;
class Lifecycle;
class SceneObject;

// Opens the deck dialogs.
class DeckEditService final : public IDeckEditService, public IDisposable, public HasNeeds {
 public:
  void SetFilter(DeckFilter filter_type) override { filter_.OnNext(filter_type); }
  void ShowDeckSummary(const DeckPurpose& purpose) override;
  void ShowEditDeckScreen(const DeckPurpose& purpose) override;

  void Dispose() override;

 private:
  using Show = std::function<void(SceneObject& content, Subscriptions& dialog)>;

  void OnInitialise() override;
  // Does nothing while no deck is current. The handle is held until the save ends, fails or
  // reaches its time limit.
  void SaveChanges(const Shared<void>& unfinished = nullptr);
  Shared<IDialog> Open(const char* content, const DeckPurpose& purpose, const Show& show);
  void Prepare(const DeckPurpose& purpose);
  void FollowTabs(const IDeckScreen& screen, const std::string& deck_id, Subscriptions& dialog);
  void ShowEditor(const DeckPurpose& purpose, SceneObject& content, Subscriptions& dialog);
  void LeaveEditor(const std::string& deck_id);

  Need<IDeckService> decks_{this};
  Need<IDialogService> dialogs_{this};
  Need<DeckActions> actions_{this};
  Need<DeckStates> states_{this};
  Need<DeckSummaryModels> summaries_{this};
  Need<EditDeckModels> editors_{this};
  Need<Lifecycle> lifecycle_{this};

  // Set back to FactionOnly whenever the editor opens, so a choice does not carry over to the next
  // visit.
  BehaviourSubject<DeckFilter> filter_{DeckFilter::FactionOnly};
  SubscriptionSlot editor_, tab_update_, last_save_;
  Subscriptions subscriptions_;
};

}  // namespace OrvikGames::Tamsic
