/*
 * Connects the three buttons of the rating dialog to an answer, keeps that answer in the game
 * config, reports it and closes the dialog. All three paths meet in Answer; Yes opens the store
 * after it, and Later notes the player's rank before it. The rank comes from the profile
 * subscription made in OnStart.
 */
#include "rate_app_view_model.h"

#include "api/i_tamsic_api.h"
#include "api/records/player_profile.h"
#include "engine/controls/button.h"
#include "engine/reactive/reactive.h"
#include "engine/scene/links.h"
#include "foundation/helpers/i_platform_store_service.h"
#include "foundation/logging/i_game_logger.h"
#include "frontend/navigation/i_ui_location_service.h"
#include "game/settings/i_game_config.h"
#include "game/state/game_state_repository.h"
#include "ui/dialogs/dialog_content_root.h"

namespace OrvikGames::Tamsic {

void RateAppViewModel::Describe(Fields<RateAppViewModel>& fields) {
  using View = RateAppViewModel;
  fields("yesButton", &View::yes_button_)("noButton", &View::no_button_)("asklaterButton", &View::asklater_button_);
}

void RateAppViewModel::OnStart() {
  SubscribeTo(yes_button_, "RateAppViewModel::SubscribeToYesButton - No 'Yes' button assigned!",
              &RateAppViewModel::AnswerYes);
  SubscribeTo(no_button_, "RateAppViewModel::SubscribeToNoButton - No 'No' button assigned!",
              &RateAppViewModel::AnswerNo);
  SubscribeTo(asklater_button_, "RateAppViewModel::SubscribeToAskLaterButton - No 'Ask later' button assigned!",
              &RateAppViewModel::AskLater);
  repository_->PlayerProfile()
      .Subscribe([this](const Shared<const PlayerProfile>& profile) { player_rank_ = profile->rank; })
      .AddTo(Lifetime());
}

void RateAppViewModel::SubscribeTo(const Ref<Button>& button, std::string_view missing,
                                   void (RateAppViewModel::*answer)()) {
  // A button that was not assigned is logged and passed over, so the others still get their
  // subscriptions.
  if (!button) return logger_->Error(missing);
  const auto answer_once = [this, answer] {
    // The exchange reads the old flag and sets it in one step. The first press finds false and
    // runs its answer; a second, even on another button, finds true and does nothing until
    // OnEnable clears the flag.
    if (!std::exchange(has_answered_, true)) (this->*answer)();
  };
  button->Clicked().Subscribe(answer_once).AddTo(Lifetime());
}

void RateAppViewModel::AnswerYes() {
  Answer(RateGameAnswer::Yes, "yes");
  logger_->InfoFormat("Opening the Play Store for app rating: {0}", platform_store_->MarketplaceUrl());
  platform_store_->OpenMarketplaceForReview();
}

void RateAppViewModel::AnswerNo() {
  Answer(RateGameAnswer::No, "no");
}

void RateAppViewModel::AskLater() {
  logger_->Info("Rating will be asked later.");
  // The rank last seen in the profile, or 0 if no profile has come yet.
  game_config_->Change().rate_game_asked_at_rank = player_rank_;
  Answer(RateGameAnswer::Later, "ask_later");
}

// The report may fail: it is not for the player.
void RateAppViewModel::Answer(RateGameAnswer answer, const std::string& outcome) {
  PersistentGameConfig& config = game_config_->Change();
  config.rate_game_answered = answer;
  // Raised before the report is made, so that the report counts this showing too: with 2 stored,
  // it sends 3.
  const int count = ++config.rate_game_shown_count;
  const auto report = tamsic_api_->RateGameShown(outcome, count, ui_location_->GetCurrentUILocation());
  (report | Catch([](const std::exception_ptr&) {})).Subscribe().AddTo(Lifetime());
  DialogContentRoot::Close(Object(), DialogResult::Abort);
}

}  // namespace OrvikGames::Tamsic
