#pragma once

#include <initializer_list>
#include <string>
#include <string_view>

#include "engine/animation/animation.h"
#include "engine/lifetime/delegate.h"
#include "foundation/views/view_model.h"

// What is announced in the course of a battle, and the banners that do so.

namespace OrvikGames::Tamsic {

class LocalisedText;
class NamePlateViewModel;
struct NamePlateModel;
struct TeamData;

struct BannerModel {
  // It has been read, and the battle can go on.
  Delegate<> on_sequence_finished;
};

struct YourTurnModel final : BannerModel {
  static constexpr char finished[] = "YourTurnFinished";

  YourTurnModel(const TeamData& team, bool is_player);

  Shared<NamePlateModel> name_plate;  // without a name and a title
  bool is_player = false;
};

// He is still thinking.
struct OpponentsTurnModel final : BannerModel {
  static constexpr char finished[] = "OpponentsTurnFinished";
};

struct TeamDeployingModel final : BannerModel {
  static constexpr char finished[] = "AnimationFinished";

  // Of no team: nobody deploys any more.
  explicit TeamDeployingModel(const TeamData* team);

  std::string player_name;
  bool deploying = false;
};

struct TeamSurrenderedModel final : BannerModel {
  static constexpr char finished[] = "SurrenderFlowFinished";

  explicit TeamSurrenderedModel(const TeamData& team);

  std::string player_name;
};

struct MoveTimeoutModel final : BannerModel {
  static constexpr char finished[] = "TimeoutFlowFinished";

  MoveTimeoutModel(const TeamData& team, bool is_player);

  std::string team_name;
  bool is_player = false;
};

// Plays a clip for each model. By calling the operation that the model names, the clip tells that it has been read.
template <class ModelType>
class BannerViewModel : public ViewModelOf<ModelType> {
 public:
  static void Describe(Fields<BannerViewModel>& fields) {
    fields("animationComponent", &BannerViewModel::animation_component_);
  }
  static void Declare(ComponentRules& rules) { rules.Operation(ModelType::finished, &BannerViewModel::Finish); }

  // Whether there is anything left to wait for: never while it is hidden, nor beyond the end of its clip.
  virtual bool IsPlaying() const { return animation_component_->HasClipToFinish(); }

 protected:
  // No name is the default clip. Without an animation, there is nothing to wait for.
  void Play(std::string_view clip = {}) { animation_component_ ? animation_component_->Play(clip) : Finish(); }
  void Finish() {
    if (const Shared<ModelType> model = this->Model()) model->on_sequence_finished();
  }

  void ExpectEnds(IMistakes& mistakes, std::initializer_list<std::string_view> clips) const {
    if (!animation_component_) return;
    for (const std::string_view clip : clips) animation_component_->ExpectEvent(mistakes, clip, ModelType::finished);
  }

 private:
  void Verify(IMistakes& mistakes) const override { ExpectEnds(mistakes, {""}); }

  Ref<Animation> animation_component_;
};

// Whose turn it is.
class YourTurnViewModel final : public BannerViewModel<YourTurnModel> {
 public:
  static void Describe(Fields<YourTurnViewModel>& fields);

 private:
  void OnModelChanged() override;
  void Verify(IMistakes& mistakes) const override { ExpectEnds(mistakes, {"", enemy_clip_}); }

  Ref<NamePlateViewModel> name_plate_;
  Ref<LocalisedText> turn_text_;
  std::string enemy_clip_;  // in place of the default one
};

// Stays until it is dismissed.
class OpponentsTurnViewModel final : public BannerViewModel<OpponentsTurnModel> {
 public:
  static void Describe(Fields<OpponentsTurnViewModel>& fields);

  void Dismiss();
  bool IsPlaying() const override;

 private:
  void OnModelChanged() override;
  void Verify(IMistakes& mistakes) const override { ExpectEnds(mistakes, {anim_out_clip_}); }

  std::string anim_in_clip_, anim_out_clip_;
  bool is_dismissed_ = false;
};

// Comes with one model, stays, and goes with the next.
class TeamDeployingViewModel final : public BannerViewModel<TeamDeployingModel> {
 public:
  static void Describe(Fields<TeamDeployingViewModel>& fields);

 private:
  void OnModelChanged() override;
  void Verify(IMistakes& mistakes) const override { ExpectEnds(mistakes, {show_anim_, hide_anim_}); }

  Ref<LocalisedText> name_text_;
  std::string show_anim_, hide_anim_;
  bool currently_showing_ = false;
};

class TeamSurrenderedViewModel final : public BannerViewModel<TeamSurrenderedModel> {
 public:
  static void Describe(Fields<TeamSurrenderedViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> name_text_;
};

// A team has let its time run out.
class MoveTimeoutViewModel final : public BannerViewModel<MoveTimeoutModel> {
 public:
  static void Describe(Fields<MoveTimeoutViewModel>& fields);

 private:
  void OnModelChanged() override;

  Ref<LocalisedText> timeout_text_;
};

}  // namespace OrvikGames::Tamsic
