#pragma once

#include "engine/scene/component_type.h"
#include "engine/scene/scene.h"

namespace OrvikGames::Tamsic {

class FrontendController;
class KeyboardInput;
class ScrollSnapper;
class ShopScreenViewModel;

// On a root object of the menu: makes its parts known to its screens and dialogs.
class FrontendInstaller final : public Component, public IInstaller {
 public:
  static void Describe(Fields<FrontendInstaller>& fields);

  void InstallBindings(Bindings& bindings) override;

 private:
  Ref<FrontendController> frontend_controller_;
  Ref<ScrollSnapper> scroll_snapper_;
  Ref<ShopScreenViewModel> shop_screen_;
  Ref<KeyboardInput> clan_chat_keyboard_;
};

}  // namespace OrvikGames::Tamsic
