#pragma once

#include <string>
#include <utility>

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IClipboard;
class IDialogService;

// For a button that copies what the player may want to keep or to send, and says that it has; a view names it as its
// Ref<CopyButton>.
class CopyButton final : public Component {
 public:
  using AddedByReferences = void;

  static void Declare(ComponentRules& rules);

  void SetText(std::string text) { text_ = std::move(text); }

 private:
  void OnStart() override;

  Need<IClipboard> clipboard_{this};
  Need<IDialogService> dialogs_{this};
  std::string text_;
};

}  // namespace OrvikGames::Tamsic
