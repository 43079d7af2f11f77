/*
 * Asks the menu's controller for the location afresh at each call. It does not own the controller,
 * which has to live until Init replaces it or clears it with null.
 */
#pragma once

#include "frontend/navigation/i_frontend_controller.h"
#include "frontend/navigation/i_ui_location_service.h"

namespace OrvikGames::Tamsic {

class UILocationService final : public IUILocationService {
 public:
  void Init(IFrontendController* frontend_controller) override { frontend_controller_ = frontend_controller; }
  std::string GetCurrentUILocation() const override {
    return frontend_controller_ ? frontend_controller_->GetCurrentUILocation() : "";
  }

 private:
  IFrontendController* frontend_controller_ = nullptr;
};

}  // namespace OrvikGames::Tamsic
