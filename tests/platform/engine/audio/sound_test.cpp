#include "platform/engine/audio/sound.h"

#include <cstdlib>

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

}  // namespace
}  // namespace tarvex::engine
