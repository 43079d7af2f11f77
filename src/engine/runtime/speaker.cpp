/*
 * Opens the default audio device as one channel of floats and lets SDL's audio thread pull samples
 * from the mixer, which counts as connected only once the device is open.
 */
#include "speaker.h"

#include <SDL.h>

#include "engine/audio/audio_mixer.h"
#include "engine/audio/sound.h"

namespace OrvikGames::Tamsic {

Speaker::Speaker(AudioMixer& mixer) : has_audio_(SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
  SDL_AudioSpec wanted = {};
  wanted.freq = Sound::sample_rate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 1;
  wanted.samples = 512;
  wanted.userdata = &mixer;
  wanted.callback = [](void* source, Uint8* bytes, int length) {
    static_cast<AudioMixer*>(source)->Render({reinterpret_cast<float*>(bytes), length / sizeof(float)});
  };
  if (has_audio_) device_ = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!device_) {
    Log::InfoFormat("There is no sound: {0}", SDL_GetError());
    return;
  }
  connection_ = mixer.ConnectDevice();
  // SDL opens a device paused, so nothing is heard before this.
  SetPaused(false);
}

Speaker::~Speaker() {
  // Closing ends the callbacks, which hold a bare pointer to the mixer.
  if (device_) SDL_CloseAudioDevice(device_);
  if (has_audio_) SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Speaker::SetPaused(bool paused) {
  if (device_) SDL_PauseAudioDevice(device_, paused);
}

}  // namespace OrvikGames::Tamsic
