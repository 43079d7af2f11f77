#pragma once

#include <optional>
#include <string>

#include "api/records/clans.h"
#include "engine/lifetime/delegate.h"

namespace OrvikGames::Tamsic {

// The badge of a clan, wherever clans are shown. See content/clans/widget.xml.
struct ClanWidgetModel {
  ClanWidgetModel() = default;
  explicit ClanWidgetModel(const ClanWidget& widget);

  std::string name;                // empty for a clan that is no more
  std::optional<ClanPower> power;  // of the player whom it is about
  int num_members = 0, max_members = 0;
  std::string icon;
  Delegate<> on_widget_clicked;
};

}  // namespace OrvikGames::Tamsic
