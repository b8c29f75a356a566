#pragma once

#include <SDL_mixer.h>

#include <array>
#include <atomic>
#include <chrono>
#include <cstddef>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

union SDL_Event;

namespace kelpo {

// A recorded sound, ready to be played.
class Sample {
 public:
  explicit Sample(Mix_Chunk* chunk) : _chunk(chunk) {}
  Sample(Mix_Music* music, std::vector<std::byte> file) : _music(music), _file(std::move(file)) {}
  Sample(const Sample&) = delete;
  Sample& operator=(const Sample&) = delete;
  ~Sample();

  float Duration() const;  // seconds

 private:
  friend class Speaker;
  Mix_Chunk* _chunk = nullptr;
  Mix_Music* _music = nullptr;
  std::vector<std::byte> _file;  // from which the music is read as it plays
};

// Plays sounds, up to 64 at once. Without an audio device it does the same in silence, until there is one.
// There can only be one Speaker at a time.
class Speaker {
 public:
  static constexpr int NoChannel = -1;

  Speaker();
  Speaker(const Speaker&) = delete;
  Speaker& operator=(const Speaker&) = delete;
  ~Speaker();

  // Reads a WAV or OGG file; the name is for error messages. Thread-safe.
  static std::shared_ptr<const Sample> Decode(std::span<const std::byte> file, const std::string& name);

  // The same for long sounds: they are decoded while they play, and only one of them can play at a time.
  static std::shared_ptr<const Sample> OpenMusic(std::vector<std::byte> file, const std::string& name);

  // Returns the channel that plays it, which is taken until it is freed; NoChannel if all are taken.
  int Play(const Sample& sample, bool isLooping);
  void SetVolume(int channel, float left, float right);  // 0 to 1
  void FadeOut(int channel, float seconds);
  void Free(int channel);  // also stops the sound

  // If the audio device has disappeared, or there was none, looks for another from time to time and continues
  // the looping sounds there. Call it in each frame, but not while another thread reads sounds.
  void ReplaceLostDevice(std::chrono::steady_clock::time_point now);

 private:
  struct Channel {
    const kelpo::Sample* Sample = nullptr;  // null: free
    bool IsLooping = false;
    float Left = 0, Right = 0;
  };

  void Open();
  bool Start(int channel);
  void ApplyVolume(int channel);
  static int NoticeLostDevice(void* speaker, SDL_Event* event);  // may run on any thread

  static constexpr int ChannelCount = 64;
  static constexpr int MusicChannel = ChannelCount;
  static constexpr std::chrono::seconds FirstPause{3};  // a sound server that restarts needs a moment
  std::array<Channel, ChannelCount + 1> _channels{};
  std::atomic<bool> _isSilent = false;
  std::chrono::steady_clock::time_point _silentSince = std::chrono::steady_clock::now();  // or the last try
  std::chrono::seconds _pause = FirstPause;  // until the next try
};

}  // namespace kelpo
