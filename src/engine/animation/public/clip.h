#pragma once

#include <string>
#include <vector>

#include "engine/geometry/curve.h"
#include "engine/scene/data_asset.h"

namespace OrvikGames::Tamsic {

// Values over time, and events on the way:
//
//   <Clip loop="true">
//     <track object="glow" field="Image.colour" keys="0: #FFFFFF00; 1: #FFFFFF smooth; 2: #FFFFFF00 smooth"/>
//     <event time="1" call="TriggerAudioEvent" argument="ui_glow"/>
//   </Clip>
struct Clip final : DataAsset<Clip> {
  struct Track {
    // Below the animated object; without a name it is that one.
    std::string object;
    // See Adjustable.
    std::string field;
    Keys keys;

    static void Describe(Fields<Track>& fields);
  };
  // Calls the operation of the nearest component that has it, on the object or above. That is named as in a track.
  struct Cue {
    float time = 0;
    std::string object, call, argument;

    static void Describe(Fields<Cue>& fields);
  };

  // In seconds; at least until the last key or event.
  float length = 0;
  bool loop = false;
  float speed = 1;
  std::vector<Track> tracks;
  std::vector<Cue> events;

  // Whether it has no length to speak of.
  bool IsPose() const { return length < 1e-3f; }

  static void Describe(Fields<Clip>& fields);
  // Code that makes a clip calls this last.
  void Complete();
};

}  // namespace OrvikGames::Tamsic
