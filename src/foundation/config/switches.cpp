/*
 * Turns one configuration path into a stream of booleans that repeats no value.
 */
#include "foundation/config/switches.h"

#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"

namespace OrvikGames::Tamsic {
namespace {

constexpr ConfigType flag = {value_type_of<bool>, []() -> Shared<void> { return std::make_shared<bool>(); },
                             /*is_compared_by_value=*/false};

}  // namespace

Observable<bool> IsSwitchedOn(IConfigService& config, std::string_view path) {
  const auto is_set = [](const Boxed& value) { return value && *static_cast<const bool*>(value.get()); };
  // Distinct comes after Map, so a flag that goes from missing to an explicit false is not
  // announced again.
  return config.GetConfig(path, flag) | Map(is_set) | Distinct();
}

}  // namespace OrvikGames::Tamsic
