#pragma once

#include "engine/reactive/observable.h"

namespace OrvikGames::Tamsic {

class IDialogService;
class IFrontendController;
class IScrollSnapper;

// Whether nothing lies on the menu and nothing in it moves, so that it may turn to something by itself: now, then at
// each change.
Observable<bool> IsMenuAtRest(const IDialogService& dialogs, const IFrontendController& menu,
                              const IScrollSnapper& snapper);

}  // namespace OrvikGames::Tamsic
