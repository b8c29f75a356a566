#include "engine/sound/Speaker.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace kelpo {

namespace {

constexpr int Frequency = 44100;
constexpr int BytesPerSecond = Frequency * 2 * 2;  // stereo, 16 bits

// Opens no device where there is none, as ALSA would print a page of errors. Some drivers can't tell how many
// there are and return -1.
bool Open() {
  return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && SDL_GetNumAudioDevices(0) != 0 &&
         Mix_OpenAudioDevice(Frequency, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0;
}

}  // namespace

Sample::~Sample() {
  Mix_FreeChunk(_chunk);
  Mix_FreeMusic(_music);
}

float Sample::Duration() const {
  return _music != nullptr ? static_cast<float>(Mix_MusicDuration(_music))
                           : static_cast<float>(_chunk->alen) / BytesPerSecond;
}

Speaker::Speaker() {
  if (!Open()) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    if (!Open())
      throw std::runtime_error(
          fmt::format("No audio device can be opened, not even a silent one: {}.", SDL_GetError()));
  }
  Mix_AllocateChannels(ChannelCount);
}

Speaker::~Speaker() {
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

std::shared_ptr<const Sample> Speaker::Decode(std::span<const std::byte> file, const std::string& name) {
  SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  Mix_Chunk* chunk = stream != nullptr ? Mix_LoadWAV_RW(stream, 1) : nullptr;
  if (chunk == nullptr)
    throw std::runtime_error(fmt::format("The sound \"{}\" can't be read: {}.", name, SDL_GetError()));
  return std::make_shared<const Sample>(chunk);
}

std::shared_ptr<const Sample> Speaker::OpenMusic(std::vector<std::byte> file, const std::string& name) {
  SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  Mix_Music* music = stream != nullptr ? Mix_LoadMUS_RW(stream, 1) : nullptr;
  if (music == nullptr)
    throw std::runtime_error(fmt::format("The music \"{}\" can't be read: {}.", name, SDL_GetError()));
  return std::make_shared<const Sample>(music, std::move(file));
}

int Speaker::Play(const Sample& sample, bool isLooping) {
  if (sample._music != nullptr) {
    if (_isTaken[MusicChannel] || Mix_PlayMusic(sample._music, isLooping ? -1 : 1) < 0) return NoChannel;
    _isTaken[MusicChannel] = true;
    return MusicChannel;
  }
  const auto free = std::find(_isTaken.begin(), _isTaken.begin() + ChannelCount, false);
  if (free == _isTaken.begin() + ChannelCount) return NoChannel;
  const auto channel = static_cast<int>(free - _isTaken.begin());
  if (Mix_PlayChannel(channel, sample._chunk, isLooping ? -1 : 0) < 0) return NoChannel;
  *free = true;
  return channel;
}

void Speaker::SetVolume(int channel, float left, float right) {
  if (channel == NoChannel) return;
  if (channel == MusicChannel) {  // has no stereo position, so both volumes are equal
    Mix_VolumeMusic(static_cast<int>(std::lround(std::clamp(left, 0.0f, 1.0f) * MIX_MAX_VOLUME)));
    return;
  }
  const auto byte = [](float volume) {
    return static_cast<Uint8>(std::lround(std::clamp(volume, 0.0f, 1.0f) * 255));
  };
  Mix_SetPanning(channel, byte(left), byte(right));
}

void Speaker::FadeOut(int channel, float seconds) {
  const int milliseconds = static_cast<int>(seconds * 1000);
  if (channel == MusicChannel) {
    Mix_FadeOutMusic(milliseconds);
  } else if (channel != NoChannel) {
    Mix_FadeOutChannel(channel, milliseconds);
  }
}

void Speaker::Free(int channel) {
  if (channel == NoChannel) return;
  channel == MusicChannel ? Mix_HaltMusic() : Mix_HaltChannel(channel);
  _isTaken[static_cast<std::size_t>(channel)] = false;
}

}  // namespace kelpo
