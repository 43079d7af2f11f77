/*
 * Turns each request for a dialog into an object that holds its parameters and its result, and
 * keeps it in a list. The test looks a dialog up there and closes it with the answer that the
 * player would give, which reaches the caller through Result. Hiding all dialogs closes those in
 * the list and empties it.
 */
#pragma once

#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/reactive/reactive.h"
#include "ui/dialogs/i_dialog_service.h"

namespace OrvikGames::Tamsic {

// Takes every request for a dialog, and shows none.
struct FakeDialogs : IDialogService {
  struct Dialog final : IDialog {
    explicit Dialog(ShowDialogParameters parameters) : parameters(std::move(parameters)) {}

    const ShowDialogParameters& ShowParameters() const override { return parameters; }
    Observable<DialogResult> Result() const override { return result; }
    // Gives the result but leaves the dialog in the list of requests, so its scene name is still
    // reported afterwards.
    void Close(DialogResult value, bool) override { result.Yield(value); }

    const ShowDialogParameters parameters;
    LastValueSubject<DialogResult> result;
  };

  Observable<bool> DialogVisible() const override { return is_visible; }
  Observable<std::string> VisibleDialog() const override { return visible; }
  bool HasAvailableProcessors() const override { return has_processors; }
  void Init(const DialogInitialisationOptions&) override {}
  Shared<IDialog> ShowDialog(ShowDialogParameters parameters) override {
    // Plays a service that turns down a repeated dialog: the caller gets null and nothing is
    // recorded.
    if (is_duplicate) return nullptr;
    return requests.emplace_back(std::make_shared<Dialog>(std::move(parameters)));
  }
  Subscription RegisterProcessor(IDialogProcessor&) override { return {}; }
  void HideAllFloatingDialogs(DialogResult result, bool) override { HideAllDialogs(result, false); }
  void HideAllDialogs(DialogResult result, bool) override {
    // The list is emptied before the first dialog closes. A watcher of a result may open another
    // dialog at that moment; it then lands in the new list, neither disturbing the loop nor being
    // closed by it.
    for (const Shared<Dialog>& dialog : std::exchange(requests, {})) dialog->Close(result, false);
  }
  std::vector<std::string> GetDialogStackSceneNames() const override {
    std::vector<std::string> names;
    for (const Shared<Dialog>& dialog : requests) names.push_back(dialog->parameters.content_scene_name);
    return names;
  }
  void ShowFriendlyPvPInputBlocker() override { is_blocked = true; }
  void HideFriendlyPvPInputBlocker() override { is_blocked = false; }

  std::vector<Shared<Dialog>> requests;
  bool has_processors = true, is_duplicate = false, is_blocked = false;
  // Set by the test alone: showing or closing a dialog does not change it.
  BehaviourSubject<bool> is_visible{false};
  BehaviourSubject<std::string> visible{""};
};

}  // namespace OrvikGames::Tamsic
