#pragma once

#include <string>

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IDialogService {
 public:
  virtual ~IDialogService() = default;

  // The content of the dialog that came to the top last, at first none: now, then at each change.
  virtual Observable<std::string> VisibleDialog() const = 0;
};

}  // namespace OrvikGames::Tamsic
