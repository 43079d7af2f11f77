/*
 * Installs the store as its two halves, the packs first and then the shop.
 */
#include "frontend/store/install.h"

#include "frontend/store/packs/install.h"
#include "frontend/store/shop/install.h"

namespace OrvikGames::Tamsic {

void InstallStore(Installation& game) {
  InstallPacks(game);
  InstallShop(game);
}

}  // namespace OrvikGames::Tamsic
