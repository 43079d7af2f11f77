#pragma once

#include "engine/container/need.h"
#include "engine/reactive/subject.h"
#include "foundation/config/i_config_service.h"
#include "frontend/contracts/i_customisation_service.h"

namespace OrvikGames::Tamsic {

class GameStateRepository;
class IDialogService;
class IErrorService;
class ITamsicApi;

// The id of the item that is worn; empty for none.
std::string WornOf(const PlayerCustomisations& customisations, CustomisationType type);

class CustomisationService final : public ICustomisationService, public IDisposable, public HasNeeds {
 public:
  Observable<Unit> ShowEditCustomisationScreen() override;
  Observable<Unit> RefreshCustomisations() override;
  Observable<std::string> GetDescription(const CustomisationItemId& item) override;
  Observable<std::map<CustomisationType, int>> NewCustomisationsCount() const override { return new_customisations_; }
  Observable<Shared<NamePlateModel>> CreateNameplateModel() const override;

  // What the player wears: as the backend knows it, or as he is trying it on.
  Observable<PlayerCustomisations> CurrentCustomisations() const { return current_customisations_; }
  // Tries on an item.
  void PreviewCustomisation(const std::string& id, CustomisationType type);
  // Keeps what the player wears. If the backend refuses, he is told, and wears again what he had.
  void SelectCustomisations();
  Property<CustomisationType>& CurrentEditTab() { return current_edit_tab_; }
  // The player has looked at these new items.
  void MarkAsSeen(const std::vector<CustomisationItemId>& items);

  void Dispose() override { subscriptions_.Dispose(); }

 private:
  struct Descriptions;

  void OnInitialise() override;
  // Back to what the backend knows, unless the player has other plans.
  void FollowProfile();

  Need<GameStateRepository> repository_{this};
  Need<ITamsicApi> api_{this};
  Need<IConfigService> config_{this};
  Need<IDialogService> dialogs_{this};
  Need<IErrorService> errors_{this};

  BehaviourSubject<Shared<const Descriptions>> descriptions_;
  Property<std::map<CustomisationType, int>> new_customisations_;
  Property<PlayerCustomisations> current_customisations_;
  PlayerCustomisations profile_customisations_;
  // No profile replaces what the player tries on, nor his choice while the backend has yet to answer.
  bool is_trying_on_ = false, is_sending_ = false;
  Property<CustomisationType> current_edit_tab_{CustomisationType::Avatar};  // the next opening begins there
  SubscriptionSlot selection_;
  Subscriptions subscriptions_;  // last member: ends first
};

}  // namespace OrvikGames::Tamsic
