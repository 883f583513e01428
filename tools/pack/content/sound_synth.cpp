/*
 * Turns a text score into a 16-bit mono WAV file. SynthesizeWav feeds the lines in order to a
 * Performance, whose tempo, voice, volume and current time carry over from line to line, so their
 * order matters. Notes are added to one shared buffer, and each voice line goes back to time zero,
 * which is how voices sound together. EncodeWav then writes the buffer out.
 */
#include "sound_synth.h"

#include <numbers>

#include "core/io/byte_order.h"
#include "core/io/memory_stream.h"
#include "core/text/number_text.h"
#include "core/text/strings.h"
#include "core/util/error.h"
#include "core/util/random.h"

namespace tarvex::pack {
namespace {

/// The mixer's own, so that the client need not convert a sound as it loads it.
constexpr uint32_t kSampleRate = 44100;
constexpr double kLongestSound = 600;
constexpr double kHighestPitch = 11025;
/// Hiss changes only this often, or it would be too sharp.
constexpr size_t kSamplesPerHiss = 2;
/// Every note fades out over this many seconds, so that it does not end in a click.
constexpr double kRelease = 0.01;

struct Instrument {
    std::string_view name;
    /// The strength of the fundamental and its overtones.
    std::array<double, 4> harmonics;
    /// Hiss, which is the duller the lower the pitch.
    double noise;
    /// Seconds until it is at full strength.
    double attack;
    /// How far it dies away during a note, as an exponent.
    double decay;
};

// In each row the harmonics and the noise add up to 1, as in 0.8 + 0.12 + 0.05 + 0.03 for the
// flute, so a single note stays within -1..1. The attack is a divisor and must not be zero.
constexpr Instrument kInstruments[] = {
    {"sine", {1, 0, 0, 0}, 0, 0.005, 0},
    {"flute", {0.8, 0.12, 0.05, 0}, 0.03, 0.06, 0.5},
    {"pluck", {0.55, 0.25, 0.13, 0.07}, 0, 0.003, 4},
    {"horn", {0.4, 0.3, 0.2, 0.1}, 0, 0.03, 0.7},
    {"noise", {0, 0, 0, 0}, 1, 0.002, 5},
};

double NumberIn(std::string_view text, double least, double most) {
    const auto value = Parse<double>(text);
    // Negated so that NaN, which fails both comparisons, is refused too.
    if (!(value >= least && value <= most))
        throw FormatException(fmt::format("{} is not in {}..{}", text, least, most));
    return value;
}

double Hertz(std::string_view pitch) {
    // A letter's place in this string is its number of semitones above C: 0 for C, 4 for E, 5 for
    // F, 9 for A.
    constexpr std::string_view kOctave = "C D EF G A B";
    constexpr int kSemitonesBelowA4 = 57;
    const size_t letter = pitch.empty() ? kOctave.npos : kOctave.find(pitch.front());
    if (letter == kOctave.npos) return NumberIn(pitch, 1, kHighestPitch);

    const int accidental = pitch.substr(1).starts_with('#') ? 1 : pitch.substr(1).starts_with('b') ? -1 : 0;
    const double octave = NumberIn(pitch.substr(accidental ? 2 : 1), 0, 8);
    // A4 gives 48 + 9 - 57 = 0 and so 440 Hz; C4 gives -9 and about 261.6 Hz.
    return 440 * std::exp2((12 * octave + static_cast<int>(letter) + accidental - kSemitonesBelowA4) / 12);
}

/// Mixes the lines of a score into samples.
class Performance {
public:
    void ReadLine(std::string_view line) {
        std::vector<std::string> words = SplitAny(line, " \t", EmptyPieces::Drop);
        // Drops a comment, from the first word that begins with "#"; the sharp in "C#4" is not at
        // the front and stays.
        words.erase(std::ranges::find_if(words, [](const std::string& word) { return word[0] == '#'; }), words.end());
        if (words.size() == 2 && words[0] == "tempo") {
            // A tempo of 120 gives 0.5 seconds a beat. A new voice does not reset it.
            beatSeconds_ = 60 / NumberIn(words[1], 1, 6000);
        } else if (words.size() == 3 && words[0] == "voice") {
            StartVoice(words[1], NumberIn(words[2], 0, 1));
        } else {
            for (const std::string& note : words) PlayNote(note);
        }
    }

    const std::vector<double>& Samples() const { return samples_; }

private:
    void StartVoice(std::string_view name, double volume) {
        instrument_ = std::ranges::find(kInstruments, name, &Instrument::name);
        if (instrument_ == std::end(kInstruments)) throw FormatException(fmt::format("There is no voice {}", name));
        volume_ = volume;
        now_ = 0;
    }

    void PlayNote(std::string_view note) {
        if (!instrument_) throw FormatException(fmt::format("{} comes before the first voice", note));
        const size_t colon = note.find(':');
        const double beats = colon == note.npos ? 1 : NumberIn(note.substr(colon + 1), 0, kLongestSound);
        // Both ends are rounded from the running time, not from the note's length, so rounding
        // errors do not add up and the next note starts exactly where this one ends.
        const auto first = static_cast<size_t>(std::lround(now_ * kSampleRate));
        now_ += beats * beatSeconds_;
        if (now_ > kLongestSound) throw FormatException("The sound is too long");
        const auto end = static_cast<size_t>(std::lround(now_ * kSampleRate));
        samples_.resize(std::max(samples_.size(), end));

        const std::vector<std::string> pitches = Split(note.substr(0, colon), '>');
        // A rest has already moved the time and lengthened the buffer.
        if (pitches.front() == "-") return;
        Sound(std::span(samples_).subspan(first, end - first), Hertz(pitches.front()), Hertz(pitches.back()));
    }

    void Sound(std::span<double> out, double fromHertz, double toHertz) {
        // Zero for a note of 0 beats, but then the loop, which divides by it, does not run.
        const double length = static_cast<double>(out.size()) / kSampleRate;
        double turns = 0;
        double hiss = 0;
        for (size_t i = 0; i < out.size(); ++i) {
            const double time = static_cast<double>(i) / kSampleRate;
            const double hertz = std::lerp(fromHertz, toHertz, time / length);
            if (i % kSamplesPerHiss == 0) {
                // Moves only part of the way to the new random value: 0.2 of it at 441 Hz, all of
                // it at 11025 Hz.
                hiss = std::lerp(hiss, 2 * chance_.NextDouble() - 1, std::sqrt(hertz / kHighestPitch));
            }
            // The decay is measured against the note's length, so a pluck falls to about e^-4, or
            // 2 percent, whether it is short or long.
            const double envelope = std::min({1.0, time / instrument_->attack, (length - time) / kRelease}) *
                                    std::exp(-instrument_->decay * time / length);
            out[i] += volume_ * envelope * (Tone(turns) + instrument_->noise * hiss);
            // Adding up turns keeps the wave unbroken while the pitch glides.
            turns += hertz / kSampleRate;
        }
    }

    double Tone(double turns) const {
        double sum = 0;
        double angle = 0;
        for (const double strength : instrument_->harmonics) {
            angle += 2 * std::numbers::pi * turns;
            sum += strength * std::sin(angle);
        }
        return sum;
    }

    std::vector<double> samples_;
    const Instrument* instrument_ = nullptr;
    double volume_ = 1;
    double beatSeconds_ = 1;
    double now_ = 0;
    // The fixed seed gives the same score the same hiss in every build.
    Random chance_{1};
};

Bytes EncodeWav(const std::vector<double>& samples) {
    constexpr uint32_t kFormatSize = 16, kHeaderAfterSize = 36;
    constexpr uint16_t kPcm = 1, kChannels = 1, kSampleBytes = 2;
    const auto dataSize = static_cast<uint32_t>(samples.size() * kSampleBytes);

    MemoryStream wav;
    wav.Write(AsBytes("RIFF"));
    // One second of sound has 88200 data bytes, so this is 88236: the file without its first 8
    // bytes.
    LittleEdian::PutU32(wav, kHeaderAfterSize + dataSize);
    wav.Write(AsBytes("WAVEfmt "));
    LittleEdian::PutU32(wav, kFormatSize);
    LittleEdian::PutU16(wav, kPcm);
    LittleEdian::PutU16(wav, kChannels);
    LittleEdian::PutU32(wav, kSampleRate);
    LittleEdian::PutU32(wav, kSampleRate * kSampleBytes);
    LittleEdian::PutU16(wav, kSampleBytes);
    LittleEdian::PutU16(wav, 8 * kSampleBytes);
    wav.Write(AsBytes("data"));
    LittleEdian::PutU32(wav, dataSize);
    for (const double sample : samples) {
        // Several voices can add up beyond 1; clamping cuts the peaks, where the conversion would
        // otherwise overflow.
        LittleEdian::PutS16(wav, static_cast<int16_t>(std::clamp(sample, -1.0, 1.0) * INT16_MAX));
    }
    return wav.ToArray();
}

}  // namespace

Bytes SynthesizeWav(std::string_view score) {
    Performance performance;
    for (const std::string& line : SplitLines(score)) performance.ReadLine(line);
    if (performance.Samples().empty()) throw FormatException("The score has no notes");
    return EncodeWav(performance.Samples());
}

}  // namespace tarvex::pack
