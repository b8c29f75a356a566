#include <SDL.h>
#include <SDL_mixer.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/sound/SoundEngine.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "machine/Zip.h"
#include "machine/fixtures/BytesOf.h"

namespace kelpo {
namespace {

// A square wave: a second at 8000 samples a second.
std::vector<std::byte> MakeWave(std::uint32_t rate) {
  const auto number = [](std::uint32_t value, int size) {
    std::string bytes;
    for (int i = 0; i < size; ++i) bytes += static_cast<char>(value >> (8 * i));
    return bytes;
  };
  std::string wave(8000, 'a');
  for (std::size_t i = 0; i < wave.size(); i += 40) wave.replace(i, 20, 20, 'x');
  return BytesOf("RIFF" + number(36 + 8000, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
                 number(rate, 4) + number(rate, 4) + number(1, 2) + number(8, 2) + "data" + number(8000, 4) +
                 wave);
}

std::vector<std::byte> MakeBank(std::string_view events) {
  return MakeZip({{"bank.json", BytesOf(events)},
                  {"a.wav", MakeWave(8000)},
                  {"short.wav", MakeWave(16000)},
                  {"long.wav", MakeWave(8000)}},
                 ZipPacking::Compressed);
}

constexpr const char* Events = R"({
  "event:/Click": {"id": "{5d0e0a9f-6c1b-4a53-9a57-0c4c2c0a8b11}", "bus": "bus:/UI", "parts": [{"file": "a.wav"}]},
  "event:/Step": {"space": [1, 5], "parts": [{"file": "a.wav"}]},
  "event:/Song": {"isMusic": true, "fadeOut": 0.5, "parts": [{"file": "long.wav", "loop": true}]},
  "event:/Rain": {"atOnce": 100, "parts": [{"file": "a.wav"}]},
  "event:/Cry": {"parts": [{"file": ["a.wav", "short.wav"]}]},
  "event:/Wind": {"bus": "bus:/SFX", "space": [1, 5], "fadeOut": 0.5, "parts": [{"file": "a.wav", "loop": true}]},
  "event:/Engine": {"parameter": "Speed", "parts": [{}, {"from": 1, "file": "a.wav", "loop": true}]},
  "event:/Gun": {"parameter": "State", "waitsForCue": true,
                 "parts": [{}, {"from": 2, "file": "a.wav"}, {"from": 4, "file": "a.wav", "loop": true}]}
})";

class SoundTest : public testing::Test {
 protected:
  SoundTest() {
    Load("base", MakeBank(Events));
    EXPECT_EQ(Sounds.StateOf("base"), SoundEngine::BankState::Loaded) << Sounds.ErrorOf("base");
  }

  void Load(const std::string& name, std::vector<std::byte> file) {
    Sounds.LoadBank(name, std::move(file));
    while (Sounds.StateOf(name) == SoundEngine::BankState::Loading) Stage.RunFrame(1ms);
  }
  std::shared_ptr<Sound> Create(const char* event) { return Sounds.Create(Sounds.FindEvent(event)); }

  class Stage Stage;
  SoundEngine& Sounds = Stage.The<SoundEngine>();
};

TEST_F(SoundTest, PlaysOnceInStageTime) {
  const auto click = Create("5d0e0a9f6c1b4a539a570c4c2c0a8b11");
  EXPECT_EQ(click->State(), PlaybackState::Stopped);
  EXPECT_TRUE(click->Start());
  Stage.RunFrame(16ms);
  Stage.RunFrame(900ms);
  EXPECT_EQ(click->State(), PlaybackState::Playing);
  Stage.RunFrame(200ms);
  EXPECT_EQ(click->State(), PlaybackState::Stopped);
  EXPECT_FALSE(click->Stop(true));
}

TEST_F(SoundTest, FadesOutWhenStopped) {
  const auto wind = Create("event:/Wind");
  wind->Start();
  Stage.RunFrame(10s);
  Stage.RunFrame(10s);
  EXPECT_EQ(wind->State(), PlaybackState::Playing);
  wind->Stop(false);
  Stage.RunFrame(400ms);
  EXPECT_EQ(wind->State(), PlaybackState::Stopping);
  Stage.RunFrame(200ms);
  EXPECT_EQ(wind->State(), PlaybackState::Stopped);
}

TEST_F(SoundTest, IsNeverHeardWhenStoppedInTheFrameOfItsStart) {
  const auto wind = Create("event:/Wind");
  wind->Start();
  wind->Stop(false);
  Stage.RunFrame(16ms);
  EXPECT_EQ(Mix_Playing(-1), 0);
}

TEST_F(SoundTest, WaitsForItsCueAndLoopsUntilItsParameterChanges) {
  const auto gun = Create("event:/Gun");
  gun->Start();
  gun->SetParameter("State", 2);
  gun->TriggerCue();
  Stage.RunFrame(10s);
  EXPECT_EQ(gun->State(), PlaybackState::Sustaining);

  gun->SetParameter("State", 4);
  gun->TriggerCue();
  Stage.RunFrame(10s);
  EXPECT_EQ(gun->State(), PlaybackState::Playing);
  gun->SetParameter("State", 1);
  EXPECT_EQ(gun->State(), PlaybackState::Sustaining);
}

TEST_F(SoundTest, PlaysOneMusicAfterTheOther) {
  for (int i = 0; i < 2; ++i) {
    const auto song = Create("event:/Song");
    song->Start();
    Stage.RunFrame(10s);
    EXPECT_TRUE(Mix_PlayingMusic());
    song->Stop(false);
    Stage.RunFrame(100ms);
    EXPECT_EQ(Mix_FadingMusic(), MIX_FADING_OUT);
    Stage.RunFrame(1s);
    EXPECT_FALSE(Mix_PlayingMusic());
  }
}

TEST_F(SoundTest, AlternatesItsTakes) {
  const auto one = Create("event:/Cry"), other = Create("event:/Cry");
  one->Start(), other->Start();
  Stage.RunFrame(10ms);
  Stage.RunFrame(700ms);
  EXPECT_NE(one->State(), other->State());
}

TEST_F(SoundTest, KeepsPlayingThroughSilentParts) {
  const auto engine = Create("event:/Engine");
  engine->Start();
  for (const float speed : {0.0f, 2.0f, 0.5f}) {
    engine->SetParameter("Speed", speed);
    Stage.RunFrame(10s);
    EXPECT_EQ(engine->State(), PlaybackState::Playing) << speed;
  }
}

TEST_F(SoundTest, StopsSoundsByBusAndByBank) {
  const auto wind = Create("event:/Wind");
  const auto click = Create("event:/Click");
  wind->Start();
  click->Start();
  EXPECT_TRUE(Sounds.StopBus("bus:/SFX"));
  EXPECT_FALSE(Sounds.StopBus("bus:/Music"));
  EXPECT_EQ(wind->State(), PlaybackState::Stopped);
  EXPECT_EQ(click->State(), PlaybackState::Playing);

  const auto song = Create("event:/Song");
  song->Start();
  Stage.RunFrame(10ms);
  Sounds.UnloadBank("base");
  EXPECT_EQ(song->State(), PlaybackState::Stopping);  // fades out
  EXPECT_EQ(click->State(), PlaybackState::Stopped);
  EXPECT_FALSE(click->Start());
  EXPECT_EQ(Sounds.FindEvent("event:/Click"), nullptr);
  EXPECT_EQ(Sounds.StateOf("base"), SoundEngine::BankState::Absent);
}

TEST_F(SoundTest, LimitsSimultaneousSounds) {
  Sounds.SetListener(&Stage.Add("Ear"));
  for (int i = 0; i < 30; ++i) {
    Create("event:/Click")->Start();
    const auto step = Create("event:/Step");
    step->PlaceAt({2 + 0.1f * float(i / 2), 0});
    step->Start();
  }
  Stage.RunFrame(10ms);
  EXPECT_EQ(Mix_Playing(-1), 1 + 3);
  for (int i = 0; i < 5; ++i) {
    Create("event:/Click")->Start();
    Stage.RunFrame(10ms);
  }
  EXPECT_EQ(Mix_Playing(-1), 3 + 3);

  // A sound that is near is louder, so it is heard in addition.
  const auto near = Create("event:/Step");
  near->PlaceAt({0, 0});
  near->Start();
  Stage.RunFrame(10ms);
  EXPECT_EQ(Mix_Playing(-1), 3 + 4);
}

TEST_F(SoundTest, HandlesMoreSoundsThanChannels) {
  std::vector<std::shared_ptr<Sound>> many;
  for (int i = 0; i < 100; ++i) many.push_back(Create("event:/Rain"));
  for (const auto& sound : many) {
    sound->Start();
    Stage.RunFrame(1ms);
  }
  EXPECT_EQ(many.back()->State(), PlaybackState::Playing);
  Stage.RunFrame(1s);
  EXPECT_EQ(many.front()->State(), PlaybackState::Stopped);
}

TEST_F(SoundTest, DependsOnTheListenersPosition) {
  EXPECT_EQ(Sounds.ListenerCount(), 1);
  SceneObject& ear = Stage.Add("Ear");
  Sounds.SetListener(&ear);
  EXPECT_EQ(Sounds.ListenerCount(), 2);

  const auto wind = Create("event:/Wind");
  wind->Follow(&Stage.Add("Tree"));
  wind->Start();
  Stage.RunFrame(10ms);
  ear.DestroyNow();
  Stage.RunFrame(10ms);
  EXPECT_EQ(Sounds.ListenerCount(), 1);
}

TEST_F(SoundTest, ReportsWhyABankIsBroken) {
  const struct {
    std::vector<std::byte> File;
    const char* Error;
  } cases[] = {
      {BytesOf("no zip"), "bad"},
      {MakeBank(R"({"event:/A": {"parts": [{"file": "b.wav"}]}})"), "b.wav"},
      {MakeBank(R"({"event:/B": {"parts": [{"file": "bank.json"}]}})"), "event:/B"},
      {MakeBank(R"({"event:/C": {}})"), "event:/C"},
      {MakeBank(R"({"event:/D": {"space": [5, 5], "parts": [{"file": "a.wav"}]}})"), "the far distance"},
  };
  for (const auto& [file, expected] : cases) {
    Load("bad", file);
    EXPECT_EQ(Sounds.StateOf("bad"), SoundEngine::BankState::Failed);
    EXPECT_THAT(Sounds.ErrorOf("bad"), testing::HasSubstr(expected));
    Sounds.UnloadBank("bad");
  }
}

TEST(Speaker, ContinuesLoopsWhenItsDeviceIsReplaced) {
  Speaker speaker;
  const auto wave = Speaker::Decode(MakeWave(8000), "wave");
  const auto song = Speaker::OpenMusic(MakeWave(8000), "song");
  speaker.Play(*wave, false);
  const int loop = speaker.Play(*wave, true);
  speaker.Play(*song, true);

  Mix_HaltChannel(-1);
  Mix_HaltMusic();
  SDL_Event lost{.adevice{.type = SDL_AUDIODEVICEREMOVED, .which = 2}};
  SDL_PushEvent(&lost);
  speaker.ReplaceLostDevice(std::chrono::steady_clock::now() + 4s);
  EXPECT_TRUE(Mix_Playing(loop));
  EXPECT_EQ(Mix_Playing(-1), 1);
  EXPECT_TRUE(Mix_PlayingMusic());
}

}  // namespace
}  // namespace kelpo
