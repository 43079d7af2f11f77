#include "frontend/store/install.h"

#include "engine/scene/installation.h"

#include "gacha_service.h"
#include "not_enough_currency_view_model.h"

namespace OrvikGames::Tamsic {

void InstallStore(Installation& game) {
  game.Single<GachaService>().As<IGachaService>();
  game.Components<NotEnoughCurrencyViewModel>();
}

}  // namespace OrvikGames::Tamsic
