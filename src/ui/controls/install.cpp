/*
 * Registers the components of the user interface controls with an installation. The three calls
 * group them loosely into buttons and inputs, displays of time and amounts, and images and layout.
 */
#include "ui/controls/install.h"

#include "engine/scene/installation.h"
#include "ui/controls/button_toggle.h"
#include "ui/controls/clearable_input.h"
#include "ui/controls/configurable_button.h"
#include "ui/controls/countdown_progress_bar.h"
#include "ui/controls/countup_text.h"
#include "ui/controls/faded_image.h"
#include "ui/controls/localised_countdown.h"
#include "ui/controls/localised_timestamp.h"
#include "ui/controls/mapped_sprite_image.h"
#include "ui/controls/progress_bar.h"
#include "ui/controls/safe_area.h"
#include "ui/controls/state_buttons.h"
#include "ui/controls/ui_path_follower.h"

#include "button_audio.h"

namespace OrvikGames::Tamsic {

// A new control needs both its include above and its type in one of these lists, as nothing here
// finds components by itself.
void InstallControls(Installation& game) {
  game.Components<ButtonAudio, ButtonToggle, ClearableInput, ConfigurableButton, DualTransitionButton,
                  MultiImageButton>();
  game.Components<CountdownProgressBar, CountupText, LocalisedCountdown, LocalisedTimestamp, ProgressBar>();
  game.Components<FadedImage, MappedSpriteImage, SafeArea, UIPathFollower>();
}

}  // namespace OrvikGames::Tamsic
