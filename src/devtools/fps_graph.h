#pragma once

#include <array>
#include <cstddef>

#include "engine/loop/main_loop.h"
#include "engine/scene/component_type.h"

namespace OrvikGames::Tamsic {

class QuadGraphic;
class Text;

// The lengths of the last frames, before bands of those that are fast, slow and too slow. It also tells of the longest
// one, and where most of its time went.
class FPSGraph final : public Component {
 public:
  static void Describe(Fields<FPSGraph>& fields);

 private:
  // In tenths of a millisecond.
  struct Sample {
    int length = 0;
    FramePhase slowest_phase = FramePhase::Events;
    int slowest = 0;
  };

  void OnEnable() override;
  void OnUpdate() override;
  void EndPhase(FramePhase phase);
  void Draw();
  void Write();

  Need<MainLoop> loop_{this};
  Ref<QuadGraphic> graph_;
  Ref<Text> fps_text_, longest_text_;

  std::array<Sample, 120> samples_ = {};
  std::size_t write_index_ = 0;
  Sample running_;  // so far
  Duration phase_begin_{0};
};

}  // namespace OrvikGames::Tamsic
