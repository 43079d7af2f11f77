#pragma once

#include <cstdint>

#include "engine/geometry/colour.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class IBattleService;
class IGameConfig;
class Image;
class Text;

// How long the server takes to answer, with a light. Only for players who have asked for it in their settings.
class ConnectionStatusViewModel final : public Component {
 public:
  static void Describe(Fields<ConnectionStatusViewModel>& fields);

 private:
  void OnStart() override;
  void UpdateUI(std::int64_t ping);

  Need<IBattleService> battles_{this};
  Need<IGameConfig> game_config_{this};
  Ref<Text> ping_text_label_;
  Ref<Image> connection_traffic_light_;
  // In milliseconds. Up to the first it is good, above the second it is bad.
  int good_connection_threshold_ = 50, average_connection_threshold_ = 100;
  Colour good_connection_colour_, average_connection_colour_, bad_connection_colour_;
};

}  // namespace OrvikGames::Tamsic
