/*
 * Registers the tooltip components, one TooltipService that is also reached as ITooltipService,
 * and its TooltipModel, asked for anew under the id "Tooltip".
 */
#include "ui/tooltips/install.h"

#include "engine/scene/installation.h"
#include "ui/tooltips/tooltip_helper.h"

#include "tooltip_view_model.h"

namespace OrvikGames::Tamsic {

void InstallTooltips(Installation& game) {
  game.Components<TooltipController, TooltipHelper, TooltipViewModel>();
  game.Single<TooltipService>().As<TooltipService, ITooltipService>();
  game.PerRequest(&TooltipService::TooltipModel).WithId("Tooltip");
}

}  // namespace OrvikGames::Tamsic
