/*
 * Shows and hides the loading screen and feeds its view. Show and ShowCancel push a snapshot into
 * data_, and CreateModel combines the latest snapshot with the configuration into one model
 * object, which is updated in place. Configure has to come before CreateModel, and before Show if
 * the delay of the cancel button is to follow the options.
 */
#include "loading_screen.h"

#include "engine/random/random.h"
#include "engine/reactive/reactive.h"
#include "foundation/config/i_config_service.h"
#include "foundation/texts/id_to_text_mapping.h"

namespace OrvikGames::Tamsic {
namespace {

struct Configuration {
  using ComparedByValue = void;

  bool ftue = false;

  static void Describe(Fields<Configuration>& fields) { fields("ftue", &Configuration::ftue); }
};

// All tips in a random order, then in another one; never the same twice in a row.
class Tips {
 public:
  Tips(std::vector<std::string> keys, Random& random) : keys_(std::move(keys)), random_(random) {
    random_.Shuffle(keys_);
  }

  // The numbers never go down.
  std::string ForShowing(int showing) {
    if (keys_.empty()) return {};
    // Only a new number moves on, so an update within one showing keeps its tip. With three keys,
    // showings 0, 1 and 2 take places 0, 1 and 2, and showing 3 shuffles and starts at 0.
    if (std::exchange(showing_, showing) != showing && ++place_ == keys_.size()) Reshuffle();
    return keys_[place_];
  }

 private:
  void Reshuffle() {
    const std::string last = keys_.back();
    random_.Shuffle(keys_);
    // The last key was the one shown before the shuffle, so it must not come first now. With a
    // single key the swap changes nothing.
    if (keys_.front() == last) std::swap(keys_.front(), keys_.back());
    place_ = 0;
  }

  std::vector<std::string> keys_;
  Random& random_;
  std::size_t place_ = 0;
  int showing_ = 0;
};

}  // namespace

void LoadingScreen::Configure(const SceneLoadingOptions& options, IConfigService& config) {
  options_ = options;
  config_ = &config;
}

void LoadingScreen::SetObject(SceneObject& object) {
  object_ = object;
  Hide();
}

void LoadingScreen::Show(std::string scene_name, ISceneLoader::CancelAction cancel_action, std::string loading_text,
                         std::string loading_tip) {
  if (!object_) return;
  // Counts up only if the screen was hidden, and so has to be read before is_shown_ is set.
  const int showings = data_.Value().showings + !is_shown_.Value();
  object_->SetActive(true);
  is_shown_.Set(true);
  if (!cancel_action) {
    // A later call with a cancel action then starts a delay of its own.
    cancel_timer_.reset();
  } else if (!cancel_timer_) {
    // Copies the texts, which are moved away below, before the timer fires.
    const auto show_cancel = [=, this] { ShowCancel(loading_text, loading_tip); };
    cancel_timer_ = Timer(std::chrono::seconds(options_.cancel_button_timer)).Subscribe(show_cancel);
  }
  data_.OnNext({.scene_name = std::move(scene_name),
                .cancel_action = std::move(cancel_action),
                .loading_text = std::move(loading_text),
                .loading_tip = std::move(loading_tip),
                .showings = showings});
}

void LoadingScreen::Hide() {
  object_->SetActive(false);
  is_shown_.Set(false);
  // Stops a delay that is still running, and lets the next showing begin a new one.
  cancel_timer_.reset();
}

void LoadingScreen::ShowCancel(const std::string& loading_text, const std::string& loading_tip) {
  // Starts from the latest snapshot, so the scene name, the cancel action and the number of
  // showings stay those of the last Show.
  LoadingModelData data = data_.Value();
  data.loading_text = loading_text;
  data.loading_tip = loading_tip;
  data.show_cancel = true;
  data_.OnNext(std::move(data));
}

Observable<Shared<LoadingScreenModel>> LoadingScreen::CreateModel(Random& random) const {
  if (!config_) throw std::logic_error("The scene loader has not been configured.");
  const auto model = std::make_shared<LoadingScreenModel>();
  const auto tips = std::make_shared<Tips>(options_.loading_tip_string_ids, random);
  const auto update = [model, tips, options = options_](const Configuration& config, const LoadingModelData& data) {
    const auto& headings =
        config.ftue ? options.scene_to_loading_text_ftue_override_mapping : options.scene_to_loading_text_mapping;
    const std::string heading = headings ? headings->GetTextForFactionId(data.scene_name) : std::string();
    // Asked for even if the caller gave a tip, so such a showing uses up a place in the order too.
    const std::string tip = tips->ForShowing(data.showings);
    model->loading_string = data.loading_text.empty() ? heading : data.loading_text;
    model->hint_string = data.loading_tip.empty() ? tip : data.loading_tip;
    model->show_cancel = data.show_cancel;
    model->on_cancel_clicked = Delegate<>(data.cancel_action);
    return model;
  };
  return CombineLatest(config_->GetConfig<Configuration>("/"), data_, update);
}

}  // namespace OrvikGames::Tamsic
