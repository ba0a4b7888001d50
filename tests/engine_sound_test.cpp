/*
 * Tests the mixer and its sources with no sound device open, so samples move only when Mix asks
 * for them. Tone makes clips of one constant level, which turns mixing into plain sums. Changes to
 * a source that is already playing are passed on by Stage::RunFrame before the next Mix, and
 * RunFrame also lets time pass.
 */
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/resource/resource.h"
#include "engine/sound/mixer.h"
#include "engine/tree/stage.h"
#include "kit/watch.h"
#include "places.h"

using namespace engine;

namespace {

// Without a device, so that the test alone asks the mixer for samples.
class SoundTest : public testing::Test {
 protected:
  SoundTest() {
    // Closed before the driver is changed, so that no device opened earlier stays in use.
    Mixer::Close();
    setenv("SDL_AUDIODRIVER", "no such driver", 1);
  }
  ~SoundTest() override {
    Stage::Clear();
    Mixer::Close();
    setenv("SDL_AUDIODRIVER", "dummy", 1);
  }
  static Ref<AudioClip> Tone(int16_t level, int count) {
    auto clip = New<AudioClip>();
    clip->samples.assign(size_t(count), level);
    return clip;
  }
  static std::vector<int16_t> Mix(size_t count) {
    std::vector<int16_t> out(count, 0);
    Mixer::Mix(out.data(), int(count));
    return out;
  }
  // Runs before the body of the constructor, so the source already exists when the mixer is
  // closed.
  AudioSource* source = [] {
    Node* node = Node::Make("source");
    Stage::Place(node);
    return node->Add<AudioSource>();
  }();
};

TEST_F(SoundTest, SourcesAddUpWithoutOverflow) {
  source->clip = Tone(20000, 4);
  source->volume = 0.5f;
  source->Play();
  EXPECT_EQ(Mix(2), (std::vector<int16_t>{10000, 10000}));
  source->volume = 1;
  source->PlayOnce(Tone(30000, 4));
  Stage::RunFrame(0);
  // 20000 + 30000 would overflow 16 bits and is held at 32767. The first clip has two samples
  // left, so the last two are 30000 alone.
  EXPECT_EQ(Mix(4), (std::vector<int16_t>{32767, 32767, 30000, 30000}));
  EXPECT_EQ(Mix(2), (std::vector<int16_t>{0, 0}));
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, ManyOfOneSoundAtOnceAreHeardAsOne) {
  Ref<AudioClip> coin = Tone(1000, Mixer::kRate), other = Tone(50, Mixer::kRate);
  auto play = [&] {
    for (int i = 0; i < 20; ++i) source->PlayOnce(coin);
  };
  // Started at volume 0, it must not count as the coin already heard, or the audible ones would be
  // swallowed.
  Mixer::Start(coin, 0, false);  // nobody hears this one
  play();
  source->PlayOnce(other);
  Stage::RunFrame(0.03f);
  play();
  // Forty coins, 0.03 seconds apart, give 1000 once, and the other sound adds 50.
  EXPECT_EQ(Mix(2), (std::vector<int16_t>{1050, 1050}));
  Stage::RunFrame(0.03f);
  source->clip = coin;
  source->Play();  // a moment later it is heard again
  play();
  // After 0.06 seconds a second coin is heard: 2 * 1000 + 50.
  EXPECT_EQ(Mix(2), (std::vector<int16_t>{2050, 2050}));
  source->Stop();
  EXPECT_EQ(Mix(2), (std::vector<int16_t>{2050, 2050})) << "the others go on";
}

TEST_F(SoundTest, LoopGoesOnUntilSwitchedOffAndMuteIsSilent) {
  source->clip = Tone(100, 3);
  source->loop = true;
  source->Play();
  EXPECT_EQ(Mix(8).back(), 100);
  source->mute = true;
  Stage::RunFrame(0);
  EXPECT_EQ(Mix(2).back(), 0);
  EXPECT_TRUE(source->IsPlaying());
  source->Owner().SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTest, ASoundThatLiesAboutItsSizeIsNone) {
  kit::ExpectErrors();
  // Static because the resource source outlives the test and cannot hold a local. Clearing it at
  // the end makes the source decline again.
  static std::string wav;
  AddResourceSource([](std::string_view key, std::string& bytes) {
    if (!key.starts_with("test/spoiled") || wav.empty()) return false;
    bytes = wav;
    return true;
  });
  // Each load uses a new key, so an earlier result cannot answer for it.
  auto load = [number = 0]() mutable { return Load<AudioClip>(Concat("test/spoiled", number++)); };
  std::string sound;
  ASSERT_TRUE(FolderSource(BUILD_DIR "/content")("sounds/click.wav", sound));
  wav = sound;
  EXPECT_TRUE(load());
  wav[43] = char(0xbf);  // 3 GB of samples
  EXPECT_FALSE(load());
  wav = sound;
  // Bytes 24 to 27 of the header hold the rate, lowest byte first: 22050 is 0x5622, and 0x22 is
  // 34.
  wav[25] = 0;  // 34 samples a second
  EXPECT_FALSE(load());
  wav = sound.substr(0, sound.size() / 2);
  EXPECT_FALSE(load());
  wav.clear();
}

TEST_F(SoundTest, SilentSoundsEndInTime) {
  source->clip = Tone(100, Mixer::kRate * 2);  // one second
  source->Play();
  Stage::RunFrame(0.3f);
  EXPECT_TRUE(source->IsPlaying());
  // Nobody calls Mix here, so only the frames' time can end the clip: 4 * 0.3 = 1.2 seconds.
  for (int i = 0; i < 3; ++i) Stage::RunFrame(0.3f);
  EXPECT_FALSE(source->IsPlaying());
}

}  // namespace
