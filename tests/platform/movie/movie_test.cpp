/*
 * Writes small movies in memory, reads them back frame by frame, and plays them on a quad to see
 * what reaches the screen. The frames have plain colours, so one pixel tells which second of the
 * movie is showing. The player tests share a fixture that samples that pixel once a second and
 * counts how often the end has been told.
 */
#include "platform/engine/assets/resources.h"
#include "platform/engine/render/builtin_shaders.h"
#include "platform/engine/render/material.h"
#include "platform/engine/render/mesh_renderer.h"
#include "platform/engine/scene/entity.h"
#include "platform/engine/time.h"
#include "platform/movie/movie_player.h"
#include "platform/movie/movie_reader.h"
#include "platform/movie/movie_writer.h"
#include "support/drawing/drawing_fixture.h"

namespace tarvex::movie {
namespace {

using namespace test;
using engine::Picture;

constexpr uint32_t kColors[] = {kRed, kGreen, kBlue};
constexpr int kLoss = 8;

/// A second each of red, green and blue below a white band, in a size that is no whole number of blocks.
Bytes ThreeColors() {
    return WriteMovie(3, 1, [](int index) {
        Picture frame(40, 36, kColors[index]);
        // Rows count from the bottom, so the band covers rows 20 to 35 and the colour rows 0 to
        // 19; a frame that came back upside down would swap them.
        frame.Paste(Picture(40, 16, kWhite), {0, 0, 40, 16}, 0, 20);
        return frame;
    });
}

TEST(MovieFile, GivesItsFramesBackUprightInAnyOrder) {
    MovieReader movie(ThreeColors());
    EXPECT_EQ(movie.FrameCount(), 3);
    // The order skips ahead, steps back and repeats a frame, so a reader that could merely run
    // forwards would fail.
    for (const int index : {0, 2, 1, 1, 0}) {
        const Picture frame = movie.Frame(index);
        ASSERT_EQ(std::pair(frame.Width(), frame.Height()), std::pair(40, 36));
        EXPECT_THAT(frame.At(39, 0), IsColor(kColors[index], kLoss));
        EXPECT_THAT(frame.At(0, 35), IsColor(kWhite, kLoss));
    }
    EXPECT_THROW(movie.Frame(3), OutOfRangeException);
}

TEST(MovieFile, IsRefusedWhenBrokenOrTooLarge) {
    const Bytes sound = ThreeColors();
    Bytes damaged = sound;
    // One flipped bit in the middle has to be noticed by the constructor, before a frame is asked
    // for.
    damaged[sound.size() / 2] ^= 1;
    const Bytes wide = WriteMovie(1, 1, [](int) { return Picture(MovieReader::kMaxSide + 1, 1); });
    // The braces in the next line matter: as a statement, MovieReader(file) would declare a
    // variable named file instead of reading the bytes.
    for (const Bytes& file : {Bytes(), Bytes(100, 'x'), Bytes(sound.begin(), sound.begin() + 200), damaged, wide})
        EXPECT_THROW(MovieReader{file}, FormatException);
}

class Player : public DrawingTest {
protected:
    Player() : player(engine::Entity::Create("Screen").Add<MoviePlayer>()) {
        AddPixelCamera();
        engine::Resources::Instance().Provide("colors.ogv", [] { return MakeRef<engine::DataAsset>(ThreeColors()); });
        player.GetEntity().SetPosition({50, 50, 0});
        player.GetEntity().SetLocalScale(engine::Vec3(100));
        auto& screen = player.GetEntity().Add<engine::MeshRenderer>();
        screen.SetShape(engine::Primitive::Quad);
        screen.SetSharedMaterial(MakeRef<engine::Material>(engine::shaders::kUnlit));
        // Each test sets its own loop count and path first and then calls Play itself.
        player.AutoPlay = false;
        player.Path = "colors";
        player.OnEnd.Add([this](MoviePlayer*) { ++ends; });
    }

    /// The colour in the middle of each of the next seconds, by its initial, or "-" once the end has been told.
    std::string Watch(int seconds) {
        std::string seen;
        // Unscaled time is used because a test sets the time scale to 0, which would keep a loop
        // on scaled time from ending.
        const double start = engine::Time::UnscaledNow();
        // Each sample is taken half a second into its second, well away from the change of colour.
        // The call returns there too, so four samples take about 3.5 seconds.
        for (int second = 0; second < seconds; ++second) {
            uint32_t pixel = 0;
            while (engine::Time::UnscaledNow() < start + second + 0.5) pixel = Frame().At(50, 10);
            const auto color =
                std::ranges::find_if(kColors, [&](uint32_t c) { return IsColor(c, kLoss).Matches(pixel); });
            // A colour that matches none of the three leaves the search at the end of the array,
            // which is index 3, the question mark.
            seen += ends > 0 ? '-' : "rgb?"[color - kColors];
        }
        return seen;
    }

    MoviePlayer& player;
    int ends = 0;
};

TEST_F(Player, ShowsTheMovieAsOftenAndAsLongAsAskedAndThenEndsOnce) {
    // A stop time of 0 sets no limit, 2 cuts each of the two loops after green, and 99 lies beyond
    // the three seconds of the movie and changes nothing.
    const struct {
        int loops;
        double stopTime;
        std::string seen;
    } cases[] = {{1, 0, "rgb--"}, {2, 2, "rgrg-"}, {1, 99, "rgb-"}, {MoviePlayer::kForever, 0, "rgbrgbr"}};
    engine::Time::SetScale(0);
    for (const auto& [loops, stopTime, seen] : cases) {
        ends = 0;
        player.LoopCount = loops;
        player.StopTime = stopTime;
        player.Play();
        EXPECT_EQ(Watch(static_cast<int>(seen.size())), seen);
        // The comparison is with 1 or 0, so an end told twice fails as well as one told during the
        // endless loop.
        EXPECT_EQ(ends, seen.back() == '-');
    }
    // Red is showing when the endless movie is stopped, and it must stay without the end being
    // told.
    player.Stop();
    EXPECT_EQ(Watch(4), "rrrr");
}

TEST_F(Player, EndsAMovieThatCannotBeRead) {
    player.Path = "missing";
    player.LoopCount = MoviePlayer::kForever;
    player.Play();
    // Play itself neither throws nor tells the end; that comes with a later frame, and looping
    // forever does not hold it back.
    EXPECT_EQ(ends, 0);
    EXPECT_EQ(Watch(1), "-");
    EXPECT_EQ(ends, 1);
    EXPECT_THAT(log.Text(), testing::HasSubstr("The movie missing cannot be played"));
    log.Clear();
}

}  // namespace
}  // namespace tarvex::movie
