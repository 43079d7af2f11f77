#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "api/records/clans.h"
#include "assets/asset_type.h"
#include "engine/lifetime/delegate.h"
#include "engine/reactive/observable.h"
#include "engine/records/ordered_map.h"
#include "foundation/types/price.h"

namespace OrvikGames::Tamsic {

// The fields of the form that the backend can refuse. It knows these numbers.
enum class ClanInputError {
  None = 0,
  Name = 1,
  Description = 2,
  Icon = 4,
  MinRank = 8,
  Type = 16,
  Language = 32,
  Region = 64,
  Dedication = 128
};

// What the player writes and chooses within the form itself. Whatever he has not touched there is as it was given.
struct ClanInfo {
  std::string name, description;
  int min_rank = 0;  // as it is shown; 0 for none
  ClanType type = ClanType::Public;
  std::string language, region;
};

struct ClanSettingsModel {
  bool HasError(ClanInputError field) const { return (error_types & static_cast<int>(field)) != 0; }

  // What the form begins with. Later models have none, so that nothing is lost that the player has written.
  std::optional<ClanInfo> start;
  std::string icon;
  ClanDedication dedication;
  OrderedMap<std::string, std::string> languages;  // what their speakers call them, by their codes
  std::optional<Price> submit_price;               // of a new clan
  int name_length = 0, description_length = 0, max_rank = 0;
  int error_types = 0;
  std::string error_string;  // a key, or the text itself
  bool show_dedication = false;
  std::optional<Instant> dedication_countdown;  // until when it cannot be changed

  // Yields when the clan is as the player wants it.
  std::function<Observable<Unit>(const ClanInfo& info)> on_submit_settings;
  Delegate<> on_change_icon_clicked, on_change_dedication_clicked;
};

struct CreateClanConfirmModel {
  std::string name;
  std::optional<Price> submit_price;
  std::function<Observable<Unit>()> on_confirm_create;
};

// One of several pictures to choose from: an icon, or a dedication with its title.
struct ClanChoiceModel {
  std::string asset_id;
  AssetType asset_type = AssetType::ClanIcon;
  std::string title;
  bool selected = false;
  Delegate<> on_clicked;
};

struct ClanPickerModel {
  std::vector<Shared<ClanChoiceModel>> choices;
  // For a choice that is final for a while. Yields when the player is sure.
  std::function<Observable<Unit>()> on_submit;
};

struct ClanDedicationConfirmModel {
  std::string dedication_title;
  int days_for_reset = 0;
};

struct ClanDedicationInfoDialogModel {
  ClanDedication dedication;
};

}  // namespace OrvikGames::Tamsic
