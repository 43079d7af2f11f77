#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/reactive/observable.h"
#include "engine/records/enum_names.h"
#include "engine/scene/ref.h"

namespace OrvikGames::Tamsic {

class IDialogProcessor;
class SceneObject;

// Ok for what the player has confirmed; Abort for every other way out.
enum class DialogResult { Abort, Ok };

void Describe(EnumNames<DialogResult>& names);

// What a dialog shows, and how. Only the content has to be named: it is the file of that name in content/dialogs/.
struct ShowDialogParameters {
  // Called with the object that holds the content.
  using Callback = std::function<void(SceneObject& content)>;

  std::string content_scene_name;
  // Once, before it is first shown.
  Callback configure = {};
  // Each time it comes to the top, just before it is seen: the place to hand it its model, since dialogs share their
  // content with others of the same name. See ShowsModel().
  Callback focus = {};
  // Each time that it is no longer seen.
  Callback hidden = {};
  // Once, after that, when it is closed.
  Callback finished = {};

  // What lies behind it.
  bool show_background_image = false, blur_background = false, fade_background = false;

  // Otherwise a second request for a content that waits, or is open, comes to nothing.
  bool allow_duplicates_in_queue = false, allow_duplicates_in_stack = false;
  // Waits until no dialog is open, but for screens.
  bool requires_clear_stack = false;
  // It is a place where the player stays, like the menu itself, and gets things that are celebrated above it.
  bool is_screen = false;
  // No other dialog opens or closes before this one does.
  bool block_other_dialogs = false;
  // It goes with HideAllFloatingDialogs().
  bool floating_dialog = false;
};

// A dialog that was asked for.
class IDialog {
 public:
  virtual ~IDialog() = default;

  virtual const ShowDialogParameters& ShowParameters() const = 0;
  // Yields once, when it closes, however late somebody subscribes. If it cannot be shown, or its scene goes, that is
  // Abort; but when the whole game ends, nobody hears of it.
  virtual Observable<DialogResult> Result() const = 0;
  // Only the first call counts.
  virtual void Close(DialogResult result, bool skip_animation = false) = 0;
};

struct DialogInitialisationOptions {
  // Not drawn while something opaque lies over them.
  std::vector<Ref<SceneObject>> background_objects;
};

// Shows dialogs, one above the other:
//
//   dialogs_->ShowDialog({.content_scene_name = ContentSceneNames::rate_app, .blur_background = true});
//
// They come up one after the other, in the order in which they were asked for.
class IDialogService {
 public:
  virtual ~IDialogService() = default;

  // Whether there is a dialog on the screen: now, then at each change.
  virtual Observable<bool> DialogVisible() const = 0;
  // The content of the dialog that came to the top last, at first none: now, then at each change.
  virtual Observable<std::string> VisibleDialog() const = 0;
  // Whether the present scene can show dialogs.
  virtual bool HasAvailableProcessors() const = 0;

  // Called by each main scene when it begins, and with nothing when it ends.
  virtual void Init(const DialogInitialisationOptions& options) = 0;
  // Null if there is such a dialog already, unless the parameters allow for that.
  virtual Shared<IDialog> ShowDialog(ShowDialogParameters parameters) = 0;
  // Those that it shows are aborted when the registration ends.
  virtual Subscription RegisterProcessor(IDialogProcessor& processor) = 0;

  // Those above the topmost one that is not floating.
  virtual void HideAllFloatingDialogs(DialogResult result, bool skip_animation = false) = 0;
  virtual void HideAllDialogs(DialogResult result, bool skip_animation = false) = 0;
  // The contents of the open dialogs, the lowest first.
  virtual std::vector<std::string> GetDialogStackSceneNames() const = 0;

  // Keeps the player from everything while a friendly battle is being arranged.
  virtual void ShowFriendlyPvPInputBlocker() = 0;
  virtual void HideFriendlyPvPInputBlocker() = 0;
};

}  // namespace OrvikGames::Tamsic
