#include "platform/engine/audio/sound.h"

#include <cmath>
#include <cstdlib>
#include <numbers>
#include <span>

#include <SDL_mixer.h>

#include "support/engine/engine_test.h"
#include "support/hex.h"

namespace tarvex::engine {
namespace {

using Sounds = test::EngineTest;

/// Half a second of silence: 4,000 samples of 8 bits at 8 kHz.
std::string HalfASecond() {
    const Bytes head = test::FromHex(
        "52 49 46 46 C4 0F 00 00 57 41 56 45 66 6D 74 20 10 00 00 00 01 00 01 00 40 1F 00 00 40 1F 00 00 01 00 08 00 "
        "64 61 74 61 A0 0F 00 00");
    return std::string(AsText(head)) + std::string(4000, '\x80');
}

TEST_F(Sounds, PlayForTheirLengthEvenWithoutADevice) {
    setenv("SDL_AUDIODRIVER", "none-such", true);
    const auto bundle = test::BundleOf({{"gong.wav", HalfASecond()}, {"noise.ogg", "rubbish"}});
    EXPECT_THAT([&] { bundle->Load("noise"); }, testing::ThrowsMessage<IOException>(testing::HasSubstr("noise.ogg")));

    SoundSource& source = Entity::Create("speaker").Add<SoundSource>();
    source.SetClip(bundle->Load<SoundClip>("gong"));
    EXPECT_NEAR(source.Clip()->Length(), 0.5f, 0.01f);
    Time::SetScale(5);
    source.Play();
    RunSeconds(0.3f);
    source.Pause();
    RunSeconds(1);
    source.Play();
    RunSeconds(0.1f);
    EXPECT_TRUE(source.IsPlaying());
    RunSeconds(0.2f);
    EXPECT_FALSE(source.IsPlaying());

    source.Loop = true;
    source.Play();
    RunSeconds(2);
    EXPECT_TRUE(source.IsPlaying());
}

TEST_F(Sounds, TakeNoMoreRoomThanTheyHold) {
    std::string file = HalfASecond();
    file.replace(40, 4, "\xFF\xFF\xFF\x7F");
    EXPECT_NEAR(SoundClip(AsBytes(file)).Length(), 0.5f, 0.01f);
    file.replace(24, 4, std::string("\1\0\0\0", 4));
    EXPECT_THROW(SoundClip{AsBytes(file)}, FormatException) << "1 Hz";
    EXPECT_THROW(SoundClip{AsBytes("MThd")}, FormatException) << "a format that no content has";
}

/// An MP3 frame is 24 ms long, and so holds whole waves of a tone of 1,000 Hz. Any number of them makes a steady one.
std::string ToneOf48Kilohertz() {
    constexpr int kFrameSize = 96, kFrames = 20;
    std::string frame(
        AsText(test::FromHex("FF FB 14 C4 00 03 C2 28 1D 0E 00 52 E2 00 45 03 A1 C0 0A 5C 40 84 56 83 03 28 F0 8F 81 "
                             "20 C3 42 7F 7F AB FF FF "
                             "FA E1 15 A0 C0 CA 3C 23 E0 48 30 D0 9F DF EA FF FF FE B4 C4 14 D4 53 32 E3 13 03")));
    frame.resize(kFrameSize);
    std::string file;
    for (int i = 0; i < kFrames; ++i) file += frame;
    return file;
}

TEST_F(Sounds, OfAnotherRateDoNotTick) {
    SoundSource& source = Entity::Create("speaker").Add<SoundSource>();
    source.SetClip(test::BundleOf({{"tone.mp3", ToneOf48Kilohertz()}})->Load<SoundClip>("tone"));
    source.Play();
    const Mix_Chunk* chunk = Mix_GetChunk(0);
    const std::span samples(reinterpret_cast<const int16_t*>(chunk->abuf), chunk->alen / sizeof(int16_t));

    // In a pure tone, each sample follows from the two before.
    const double factor = 2 * std::cos(2 * std::numbers::pi * 1000 / 44100);
    constexpr size_t kChannels = 2, kFadeIn = 4000;
    double strongestTick = 0;
    for (size_t i = kFadeIn; i < samples.size() - kFadeIn; i += kChannels) {
        const double expected = factor * samples[i - kChannels] - samples[i - 2 * kChannels];
        strongestTick = std::max(strongestTick, std::abs(samples[i] - expected));
    }
    EXPECT_LT(strongestTick, 10);
}

}  // namespace
}  // namespace tarvex::engine
