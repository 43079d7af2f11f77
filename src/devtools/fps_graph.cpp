/*
 * Measures frames and draws their history. EndPhase runs at the end of each listed phase and keeps
 * the slowest one in running_. OnUpdate adds the frame's length, moves running_ into the ring
 * samples_ and starts an empty one, then renews the texts and the graph from that ring.
 */
#include "fps_graph.h"

#include <algorithm>
#include <cstdio>
#include <string>

#include "engine/scene/links.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/quad_graphic.h"
#include "engine/ui/text.h"

namespace OrvikGames::Tamsic {
namespace {

// In tenths of a millisecond, and the colours between them.
constexpr int ms_barriers[] = {100, 160, 330, 500};
// Band i reaches from barrier i to barrier i + 1, so there must be one colour fewer than barriers.
constexpr Colour ms_colours[] = {{0, 1, 0, 1}, {1, 235 / 255.f, 4 / 255.f, 1}, {1, 0, 0, 1}};

// Whatever happens before the first of these is waiting for the screen.
constexpr std::pair<FramePhase, const char*> phases[] = {
    {FramePhase::Events, "events"},       {FramePhase::Queue, "queue and timers"},
    {FramePhase::Update, "updates"},      {FramePhase::Routines, "routines"},
    {FramePhase::Animation, "animation"}, {FramePhase::LateUpdate, "late updates"},
    {FramePhase::PoolReturns, "pools"},   {FramePhase::Layout, "layout"},
    {FramePhase::Draw, "drawing"},        {FramePhase::EndOfFrame, "end of frame"},
    {FramePhase::Release, "release"}};

std::string WithDecimals(double value, int count) {
  std::array<char, 32> text;
  std::snprintf(text.data(), text.size(), "%.*f", count, value);
  return text.data();
}

// The rest is cut off, not rounded: 16.68 ms is 166.8 tenths and becomes 166.
int Tenths(Duration span) {
  return static_cast<int>(Seconds(span) * 10'000);
}

}  // namespace

void FPSGraph::Describe(Fields<FPSGraph>& fields) {
  fields("graph", &FPSGraph::graph_)("fpsText", &FPSGraph::fps_text_)("longestText", &FPSGraph::longest_text_);
}

void FPSGraph::OnEnable() {
  for (const auto& [phase, name] : phases) {
    loop_->On(phase, [this, phase = phase] { EndPhase(phase); }).AddTo(EnablePeriod());
  }
}

// The phase gets all the time since the previous phase ended. The beginning moves on even for
// Events, which cannot be the slowest, as otherwise its wait would be charged to the next phase.
void FPSGraph::EndPhase(FramePhase phase) {
  const Duration now = loop_->Clock().Source().Elapsed();
  const int length = Tenths(now - std::exchange(phase_begin_, now));
  if (phase != FramePhase::Events && length > running_.slowest) {
    running_.slowest = length;
    running_.slowest_phase = phase;
  }
}

void FPSGraph::OnUpdate() {
  running_.length = Tenths(loop_->Clock().FrameTime(ClockKind::Real));
  // The exchange also resets the slowest phase, so each sample holds the phases that ended between
  // two updates.
  samples_[write_index_] = std::exchange(running_, {});
  write_index_ = (write_index_ + 1) % samples_.size();
  Write();
  Draw();
}

void FPSGraph::Write() {
  // After OnUpdate the write index points at the oldest sample, and the newest lies just before
  // it. Adding the size first keeps the unsigned index from going below zero: 0 leads to 119.
  const Sample& newest = samples_[(write_index_ + samples_.size() - 1) % samples_.size()];
  // Tenths of a millisecond go 10,000 to the second, so a length of 167 gives 59.88 fps.
  fps_text_->SetText(WithDecimals(10'000.0 / newest.length, 2) + " fps");
  const Sample& longest = *std::ranges::max_element(samples_, {}, &Sample::length);
  // This finds an entry each time: EndPhase is only registered for phases of the table, and the
  // default, Events, is in it too.
  const auto* const phase =
      std::ranges::find(phases, longest.slowest_phase, &std::pair<FramePhase, const char*>::first);
  longest_text_->SetText(Format("{0} ms, {1}: {2}", WithDecimals(longest.length / 10.0, 1), phase->second,
                                WithDecimals(longest.slowest / 10.0, 1)));
}

void FPSGraph::Draw() {
  const Rect& room = graph_->Object().GetRect();
  const int least = ms_barriers[0], most = ms_barriers[3];
  // Heights run from 10 ms at the bottom to 50 ms at the top, and lengths outside stay at the
  // edge. A length of 300 gives (300 - 100) / 400, half the height.
  const auto at = [&](float share, int length) {
    const float height = static_cast<float>(std::clamp(length, least, most) - least);
    return room.At({share, height / static_cast<float>(most - least)});
  };
  graph_->Clear();
  for (std::size_t band = 0; band < std::size(ms_colours); ++band) {
    const int from = ms_barriers[band], to = ms_barriers[band + 1];
    graph_->Add({at(0, from), at(0, to), at(1, to), at(1, from)}, ms_colours[band]);
  }
  const std::size_t last = samples_.size() - 1;
  const auto share = [&](std::size_t i) { return static_cast<float>(i) / static_cast<float>(last); };
  // From the oldest sample on the left to the newest on the right, each pair of neighbours makes
  // one quad, so 120 samples make 119.
  for (std::size_t i = 0; i < last; ++i) {
    const int left = samples_[(write_index_ + i) % samples_.size()].length;
    const int right = samples_[(write_index_ + i + 1) % samples_.size()].length;
    graph_->Add({at(share(i), least), at(share(i), left), at(share(i + 1), right), at(share(i + 1), least)}, {});
  }
}

}  // namespace OrvikGames::Tamsic
