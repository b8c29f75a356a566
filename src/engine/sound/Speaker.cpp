#include "engine/sound/Speaker.h"

#include <SDL.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/FreeSdlDataAtThreadEnd.h"

namespace kelpo {

namespace {

constexpr int Frequency = 44100;
constexpr int BytesPerSecond = Frequency * 2 * 2;  // stereo, 16 bits

// Opens no device where there is none, as ALSA would print a page of errors. Some drivers can't tell how many
// there are and return -1.
bool OpenDevice() {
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
  Open();
  SDL_AddEventWatch(NoticeLostDevice, this);
}

Speaker::~Speaker() {
  SDL_DelEventWatch(NoticeLostDevice, this);
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Speaker::Open() {
  _isSilent = !OpenDevice();
  if (_isSilent) {
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    const bool isOpen = OpenDevice();
    SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    if (!isOpen)
      throw std::runtime_error(
          fmt::format("No audio device can be opened, not even a silent one: {}.", SDL_GetError()));
  }
  Mix_AllocateChannels(ChannelCount);
}

int Speaker::NoticeLostDevice(void* speaker, SDL_Event* event) {
  // Other devices are reported with the number 0.
  if (event->type == SDL_AUDIODEVICEREMOVED && event->adevice.iscapture == 0 && event->adevice.which != 0)
    static_cast<Speaker*>(speaker)->_isSilent = true;
  return 0;
}

void Speaker::ReplaceLostDevice(std::chrono::steady_clock::time_point now) {
  if (!_isSilent) _silentSince = now;
  if (now < _silentSince + _pause) return;
  _silentSince = now;
  Mix_CloseAudio();
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
  Open();
  // Each try takes some frames, so they become rarer where there is no device.
  _pause = _isSilent ? 2 * _pause : FirstPause;
  for (int channel = 0; channel <= MusicChannel; ++channel) {
    if (_channels[channel].IsLooping && Start(channel)) ApplyVolume(channel);
  }
}

std::shared_ptr<const Sample> Speaker::Decode(std::span<const std::byte> file, const std::string& name) {
  FreeSdlDataAtThreadEnd();
  SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  Mix_Chunk* chunk = stream != nullptr ? Mix_LoadWAV_RW(stream, 1) : nullptr;
  if (chunk == nullptr)
    throw std::runtime_error(fmt::format("The sound \"{}\" can't be read: {}.", name, SDL_GetError()));
  return std::make_shared<const Sample>(chunk);
}

std::shared_ptr<const Sample> Speaker::OpenMusic(std::vector<std::byte> file, const std::string& name) {
  FreeSdlDataAtThreadEnd();
  SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  Mix_Music* music = stream != nullptr ? Mix_LoadMUS_RW(stream, 1) : nullptr;
  if (music == nullptr)
    throw std::runtime_error(fmt::format("The music \"{}\" can't be read: {}.", name, SDL_GetError()));
  return std::make_shared<const Sample>(music, std::move(file));
}

int Speaker::Play(const Sample& sample, bool isLooping) {
  const auto isFree = [](const Channel& channel) { return channel.Sample == nullptr; };
  const auto first = _channels.begin() + (sample._music != nullptr ? MusicChannel : 0);
  const auto last = sample._music != nullptr ? _channels.end() : _channels.begin() + MusicChannel;
  const auto free = std::find_if(first, last, isFree);
  if (free == last) return NoChannel;
  const auto channel = static_cast<int>(free - _channels.begin());
  *free = {&sample, isLooping};
  if (Start(channel)) return channel;
  *free = {};
  return NoChannel;
}

bool Speaker::Start(int channel) {
  const auto& [sample, isLooping, left, right] = _channels[channel];
  return sample->_music != nullptr ? Mix_PlayMusic(sample->_music, isLooping ? -1 : 1) >= 0
                                   : Mix_PlayChannel(channel, sample->_chunk, isLooping ? -1 : 0) >= 0;
}

void Speaker::SetVolume(int channel, float left, float right) {
  if (channel == NoChannel) return;
  _channels[channel].Left = left;
  _channels[channel].Right = right;
  ApplyVolume(channel);
}

void Speaker::ApplyVolume(int channel) {
  const auto& [sample, isLooping, left, right] = _channels[channel];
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
  _channels[channel] = {};
}

}  // namespace kelpo
