#pragma once

#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IDevice;
class IGameOptionsUiService;
class LocalisedText;

// Says which game this is, and which backend it talks to.
class VersionsViewModel final : public Component {
 public:
  static void Describe(Fields<VersionsViewModel>& fields);

 private:
  void OnStart() override;

  Need<const IDevice> device_{this};
  Need<IGameOptionsUiService> options_{this};
  Ref<LocalisedText> game_version_text_, server_version_text_;
};

}  // namespace OrvikGames::Tamsic
