#pragma once

#include "engine/reactive/combining.h"
#include "foundation/types/init_flags.h"

namespace OrvikGames::Tamsic {

class IGameConfig;
class SceneObject;

enum class WhenIncomplete {
  Report,  // as the error "init_not_complete"
  Ignore,
};

// For controls that can be reached before the data that they need: one Unit for each value that comes when all of these
// flags are set.
//
//   buy_button_->Clicked() | OnlyWhenInitComplete(Object(), InitFlags::CardDatabase | InitFlags::Store)
class OnlyWhenInitComplete {
 public:
  // The services are those of the object's scene.
  OnlyWhenInitComplete(const SceneObject& object, InitFlags flags, WhenIncomplete when = WhenIncomplete::Report);

  template <class T>
  Observable<Unit> operator()(const Observable<T>& source) const {
    return source | FlatMap([permit = permit_](const T&) { return permit; });
  }

 private:
  Observable<Unit> permit_;
};

// Holds back a step of the start by the delay that a developer has stored for exactly this stage, as the settings are
// now. It does nothing unless their debug flag is on.
AnyOperator WithDebugInitDelay(const IGameConfig& game_config, InitFlags stage);

}  // namespace OrvikGames::Tamsic
