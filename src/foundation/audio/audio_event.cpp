/*
 * Turns the names of audio events into hashes, finds events by them, and ties the fields of the
 * records to their keys in the data. Complete() stores the hash of each id, and
 * GetAudioEventForId() compares nothing but those hashes, so it has to run before the first
 * lookup.
 */
#include "audio_event.h"

#include <algorithm>
#include <cstdint>

#include "engine/scene/links.h"
#include "engine/text/utf8.h"
#include "foundation/audio/i_audio_service.h"

namespace OrvikGames::Tamsic {
namespace {

std::u16string ToUtf16(std::string_view utf8) {
  std::u16string units;
  for (const char32_t letter : LettersOf(utf8)) {
    // A letter beyond 0xFFFF becomes two units: 0x1F600 gives 0xD7C0 + 0x7D = 0xD83D, then 0xDC00
    // + 0x200 = 0xDE00.
    if (letter > 0xFFFF) units += static_cast<char16_t>(0xD7C0 + (letter >> 10));
    units += static_cast<char16_t>(letter > 0xFFFF ? 0xDC00 + (letter & 0x3FF) : letter);
  }
  return units;
}

}  // namespace

int HashAudioEventId(std::string_view name) {
  const std::u16string units = ToUtf16(name);
  std::uint32_t halves[] = {5381, 5381};
  // Units at even places go into the first half, those at odd places into the second. The loop
  // ends at the first zero unit, at the latest the terminator that units[size()] yields.
  for (std::size_t i = 0; units[i] != 0; ++i) halves[i % 2] = halves[i % 2] * 33 ^ units[i];
  return static_cast<int>(halves[0] + halves[1] * 1566083941);
}

void Describe(EnumNames<AudioEventActionType>& names) {
  using enum AudioEventActionType;
  names(PlaySfx, "PlaySfx")(PlayAmbience, "PlayAmbience")(PlayMusic, "PlayMusic")(StopSfx, "StopSfx");
}

void AudioEventAction::Describe(Fields<AudioEventAction>& fields) {
  fields("type", &AudioEventAction::action_type)("clips", &AudioEventAction::audio_clips);
  fields("volume", &AudioEventAction::volume)("looping", &AudioEventAction::looping);
  fields("delay", &AudioEventAction::delay)("modulatePitch", &AudioEventAction::modulate_pitch);
}

void AudioEvent::Describe(Fields<AudioEvent>& fields) {
  fields("id", &AudioEvent::id)("action", &AudioEvent::actions);
}

void AudioEventMapping::Describe(Fields<AudioEventMapping>& fields) {
  fields("event", &AudioEventMapping::id_to_audio_event);
}

void AudioEventMapping::Complete() {
  for (AudioEvent& event : id_to_audio_event) event.id_hash = HashAudioEventId(event.id);
}

const AudioEvent* AudioEventMapping::GetAudioEventForId(int id) const {
  // Of two events with the same hash, the later one is never found. The result points into the
  // vector and lasts only as long as that stays unchanged.
  const auto found = std::ranges::find(id_to_audio_event, id, &AudioEvent::id_hash);
  return found == id_to_audio_event.end() ? nullptr : &*found;
}

}  // namespace OrvikGames::Tamsic
