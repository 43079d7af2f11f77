/*
 * Registers what the user interface consists of. InstallUi first runs the installers of the single
 * areas, then adds the error window's components, the error service, its table and the three error
 * handlers.
 */
#include "ui/install.h"

#include "engine/scene/installation.h"
#include "ui/controls/install.h"
#include "ui/dialogs/install.h"
#include "ui/errors/error_code_mapping.h"
#include "ui/keyboard/install.h"
#include "ui/layouts/install.h"
#include "ui/lists/install.h"
#include "ui/popups/install.h"
#include "ui/tooltips/install.h"

#include "errors/error_handlers.h"
#include "errors/error_service.h"
#include "errors/error_view_model.h"

namespace OrvikGames::Tamsic {

void InstallUi(Installation& game) {
  InstallControls(game);
  InstallDialogs(game);
  InstallKeyboard(game);
  InstallLayouts(game);
  InstallLists(game);
  InstallPopups(game);
  InstallTooltips(game);
  game.Components<ErrorViewModel, GameRestartButtonHandler, GameUpdateButtonHandler>();
  game.Single<ErrorService>().As<IErrorService>();
  game.Single(FromFile<ErrorCodeMapping>("tables/errorCodes"));
  // The three handlers share one interface and differ by this id. ErrorService resolves by the
  // handler type in the table's row, so a new type needs a line here; ErrorViewModel asks for the
  // Generic one.
  game.Single<GenericErrorHandler>().As<IErrorHandler>().WithId(ErrorHandlerType::Generic);
  game.Single<DialogErrorHandler>().As<IErrorHandler>().WithId(ErrorHandlerType::Dialog);
  game.Single<DummyErrorHandler>().As<IErrorHandler>().WithId(ErrorHandlerType::None);
}

}  // namespace OrvikGames::Tamsic
