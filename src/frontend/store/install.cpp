#include "frontend/store/install.h"

#include "engine/scene/installation.h"

#include "not_enough_currency_view_model.h"

namespace OrvikGames::Tamsic {

void InstallStore(Installation& game) {
  game.Components<NotEnoughCurrencyViewModel>();
}

}  // namespace OrvikGames::Tamsic
