/*
 * Turns recipes in JSON into Ogg Vorbis sounds. FindSounds lists one Source for each recipe, whose
 * callback runs BuildSound. That reads and checks the recipe, turns its text into notes, and lets
 * Play add a Tone for each note to a common Track. Echo, measuring of loudness and encoding follow
 * in this order, since the gain depends on the finished mix. Faults are gathered before any sample
 * is computed, and a recipe with faults gives an empty result.
 */
#include <algorithm>
#include <cmath>
#include <cstring>
#include <numeric>
#include <optional>
#include <utility>

#include <sndfile.h>

#include "engine/base/Text.h"
#include "engine/base/fields/Fields.h"
#include "engine/platform/Files.h"
#include "tools/content/Source.h"

// Plays recipes into sound files. content/sounds/README.md tells how to write one.
namespace {

// Samples a second. The two filters work per sample, so another rate would also move the pitches
// they let through.
constexpr int Rate = 44100;
constexpr float VibratoSpeed = 6;  // swings a second
constexpr double EchoDelay = 0.28;
constexpr float MostEcho = 0.9f;  // a stronger one would hardly end
constexpr double Quality = 0.3;
constexpr float MusicLevel = 0.065f;  // of a sound whose Loudness is 0
constexpr double HeardAtOnce = 0.4;   // seconds
// Seconds. BuildSound's fault speaks of ten minutes, so the two have to change together.
constexpr double LongestSound = 600;
// The share by which the low pass in LoudnessOf follows each sample: 0.055 * 44100 / (2 * pi) is
// about 390 Hz.
constexpr float BassOfAPhone = 0.055f;  // what lies below 400 Hz and is hardly played

ENUM(eWave, int32_t, Sine = 0, Triangle, Square, Saw, Noise, Bell, Pluck)

struct Voice {
    std::string Notes;
    std::vector<std::string> Parts;
    // How often Notes and Parts are played as a whole, one round after the other. Zero or less
    // plays nothing.
    int32_t Times = 1;
    eWave Wave = eWave::Triangle;
    // Pan runs from -1, left only, to 1, right only.
    float Volume = 0.5f, Pan = 0;
    // Attack, Decay and Release are seconds; Sustain is the share of the full level that Decay
    // falls to.
    float Attack = 0.005f, Decay = 0.15f, Sustain = 0.5f, Release = 0.1f;
    // Slide is the half tones covered by the end of the note, Vibrato the half tones of swing to
    // either side. Soft goes from 0, unfiltered, to 1, the dullest.
    float Slide = 0, Vibrato = 0, Soft = 0;
    FIELDS(Notes, Parts, Times, Wave, Volume, Pan, Attack, Decay, Sustain, Release, Slide, Vibrato, Soft)
};

struct SoundRecipe {
    // Tempo is beats a minute, Echo the share of strength that each repetition keeps, and Loudness
    // decibels above or below the common level.
    float Tempo = 120, Echo = 0, Loudness = 0;
    bool Loop = false;
    std::vector<Voice> Voices;
    FIELDS(Tempo, Echo, Loudness, Loop, Voices)
};

struct Note {
    double Begin = 0, Length = 0;  // beats
    float Pitch = 0;               // half tones, 69 is the A of 440 Hz
};

// "C4", "F#3", "Bb5".
std::optional<float> PitchOf(std::string_view name) {
    // A letter's place is its distance from C in half tones, with spaces for the black keys: D is
    // at 2, F at 5, A at 9.
    constexpr std::string_view letters = "C D EF G A B";
    // A space would be found in the letters as well, so it is ruled out first.
    const size_t letter = name.empty() || name[0] == ' ' ? letters.npos : letters.find(name[0]);
    if (letter == letters.npos) return std::nullopt;
    name.remove_prefix(1);
    int pitch = int(letter);
    if (name.starts_with('#')) {
        pitch++;
        name.remove_prefix(1);
    }
    if (name.starts_with('b')) {
        pitch--;
        name.remove_prefix(1);
    }
    if (name.size() != 1 || name[0] < '0' || name[0] > '9') return std::nullopt;
    // A4 gives 9 + 12 * 5 = 69 and Bb5 gives 10 + 12 * 6 = 82.
    return float(pitch + 12 * (name[0] - '0' + 1));
}

// Gives the length in beats.
double ReadNotes(const Voice& voice, std::vector<Note>& notes, FieldReader& reader) {
    // A length holds until another is written: in "C4:0.5 E4 G4:1" the notes begin at 0, 0.5 and
    // 1, and the result is 2 beats.
    double now = 0, length = 1, lengthBefore = 1;
    std::string_view barBefore;
    std::string whole = voice.Notes;
    for (const std::string& part : voice.Parts) whole += "|" + part;
    const std::vector<std::string_view> bars = SplitText(whole, "|");
    for (size_t i = 0; i < bars.size() * size_t(std::max(voice.Times, 0)); i++) {
        std::string_view bar = bars[i % bars.size()];
        // A % plays the bar before it again, starting with the length that held when that bar
        // began. In "C4 D4:0.5|%" the second C4 thus lasts a whole beat again, not half of one.
        // With no bar before it, % is read as a note and reported.
        if (bar == "%" && !barBefore.empty()) {
            bar = barBefore;
            length = lengthBefore;
        }
        barBefore = bar;
        lengthBefore = length;
        for (const std::string_view word : SplitText(bar, " ")) {
            if (word.empty()) continue;
            const size_t colon = word.find(':');
            // Text that is no number gives 0 here and is reported below.
            if (colon != word.npos) length = std::atof(std::string(word.substr(colon + 1)).c_str());
            if (length <= 0) {
                reader.Fault("'" + std::string(word) + "' has no length; write beats, as in C4:0.5");
                return now;
            }
            // Names joined by + form a chord: they begin together, and time moves on once for all
            // of them. A rest moves time alone.
            if (word.substr(0, colon) != "-")
                for (const std::string_view name : SplitText(word.substr(0, colon), "+")) {
                    const auto pitch = PitchOf(name);
                    if (!pitch) {
                        reader.Fault("'" + std::string(name) + "' is no note; write C4, F#3, Bb5 or - for a rest");
                        return now;
                    }
                    notes.push_back({now, length, *pitch});
                }
            now += length;
        }
    }
    return now;
}

// The sound of a single note before its envelope. Phase, string and filter carry over from call to
// call, so Next must be called once for each sample, in order.
class Tone {
public:
    Tone(const Voice& voice, float pitch)
        : _voice(voice),
          _pitch(pitch),
          _string(size_t(Rate / Frequency(0)) + 1) {
        // The seed starts at the same number for each Tone, so a recipe gives the same samples at
        // every build.
        for (float& place : _string) place = Random();
        // Without its mean the string swings around zero and doesn't push the curve to one side.
        const float middle = std::accumulate(_string.begin(), _string.end(), 0.f) / float(_string.size());
        for (float& place : _string) place -= middle;
    }

    // The height of the curve; the time runs from the beginning of the note, the share from 0 to 1 over its
    // length.
    float Next(double time, double share) {
        const double swing = _voice.Vibrato * std::sin(2 * M_PI * VibratoSpeed * time);
        const double more = _voice.Slide * share + swing;
        // The phase is summed up from sample to sample, so a changing pitch bends the curve
        // without a jump.
        _phase += Frequency(more) / Rate;
        const double turn = _phase - std::floor(_phase);
        const float height = Curve(turn, time);
        float sharpness = 1 - _voice.Soft * 0.98f;
        // Noise has no pitch to bend, so Slide and Vibrato move its filter instead: 12 half tones
        // down halve the sharpness. Above 1 the filter would overshoot.
        if (_voice.Wave == eWave::Noise) sharpness = std::min(1.f, sharpness * float(std::exp2(more / 12)));
        _smooth += (height - _smooth) * sharpness;
        return _smooth;
    }

private:
    double Frequency(double more) const { return 440 * std::pow(2, (_pitch + more - 69) / 12); }
    float Random() {
        // The overflow of the unsigned seed is part of the generator. Its upper 24 bits become a
        // number from -1 to just below 1.
        _seed = _seed * 1664525 + 1013904223;
        return float(_seed >> 8) / float(1 << 23) - 1;
    }
    float Curve(double turn, double time) {
        switch (_voice.Wave) {
        case eWave::Sine: return float(std::sin(2 * M_PI * turn));
        case eWave::Triangle: return float(4 * std::abs(turn - 0.5) - 1);
        case eWave::Square: return turn < 0.5 ? 0.7f : -0.7f;
        case eWave::Saw: return float(1.4 * turn - 0.7);
        case eWave::Noise: return Random();
        case eWave::Bell: {  // one sine bends another, less and less; at three times its pitch it adds octaves
            const double bend = 1.2 * std::exp(-6 * time) * std::sin(2 * M_PI * 3 * _phase);
            return float(std::sin(2 * M_PI * _phase + bend));
        }
        // The string has a whole number of places, but the phase sets the speed through it, which
        // keeps the pitch exact. At 440 Hz there are 101 places, and a turn takes 100.5 steps.
        case eWave::Pluck: return StringAt(_phase * (double(_string.size()) - 0.5));
        }
        return 0;
    }

    // A round of noise that grows softer with each turn. As each place is mixed with the next one, a turn is half
    // a step shorter than the round.
    float StringAt(double step) {
        // Catches up with the step asked for, which must not go back. For 2.25 three places are
        // read, _step becomes 3, and the result lies three quarters of the way from _last to
        // _before.
        for (; _step < step; _step++) {
            float& place = _string[_at];
            _at = (_at + 1) % _string.size();
            _before = std::exchange(_last, place);
            place = 0.498f * (place + _string[_at]);
        }
        return std::lerp(_last, _before, float(_step - step));
    }

    const Voice& _voice;
    // Has to stay above _string, whose size is computed from it while the members are initialised
    // in this order.
    float _pitch;
    std::vector<float> _string;
    size_t _at = 0;
    double _step = 0;
    float _last = 0, _before = 0;
    double _phase = 0;
    float _smooth = 0;
    uint32_t _seed = 1;
};

// Both sides have the same length at all times.
struct Track {
    std::vector<float> Left, Right;

    // Beyond the end of a loop it goes on at its beginning.
    void Add(size_t at, float left, float right, bool loop) {
        if (at >= Left.size() && !loop) {
            Left.resize(at + 1);
            Right.resize(at + 1);
        }
        // A loop must already have its length here, as it doesn't grow. In one of 44100 samples,
        // place 44200 becomes 100.
        at %= Left.size();
        Left[at] += left;
        Right[at] += right;
    }
};

void Play(const Voice& voice, const Note& note, double beat, bool loop, Track& track) {
    Tone tone(voice, note.Pitch);
    const double length = note.Length * beat;
    const size_t begin = size_t(note.Begin * beat * Rate);
    float level = 0, atEnd = 0;
    // The release sounds after the note's length and so overlaps what follows.
    for (size_t i = 0; i < size_t((length + voice.Release) * Rate); i++) {
        const double time = double(i) / Rate;
        if (time < length) {
            // After one Decay about 5 percent of the way down to Sustain is left. An Attack of 0
            // skips the rise below, so nothing is divided by it.
            const double falling = (time - voice.Attack) / std::max(voice.Decay, 0.001f);
            level = time < voice.Attack ? float(time / voice.Attack)
                                        : voice.Sustain + (1 - voice.Sustain) * float(std::exp(-3 * falling));
            atEnd = level;
        } else {
            // Fades from the level that was reached, so a note that ends within its attack doesn't
            // jump.
            level = atEnd * float(1 - (time - length) / voice.Release);
        }
        const float height = tone.Next(time, std::min(1.0, time / length)) * level * voice.Volume;
        // In the middle both sides get the full height; Pan only takes from the far side. With 0.5
        // the left gets half and the right all of it.
        track.Add(begin + i, height * std::min(1.f, 1 - voice.Pan), height * std::min(1.f, 1 + voice.Pan), loop);
    }
}

// Each repetition is softer and comes from the other side.
void AddEcho(Track& track, float strength, bool loop) {
    Track last = track;
    // A strength of 0.5 gives five repetitions, the last at about 0.031. From 1 upwards this would
    // not end, which is why BuildSound limits Echo first.
    for (float share = strength; share > 0.03f; share *= strength) {
        Track next{std::vector<float>(track.Left.size()), std::vector<float>(track.Left.size())};
        // Made from the last repetition and not from the growing mix, which would add earlier ones
        // again.
        for (size_t i = 0; i < last.Left.size(); i++)
            next.Add(i + size_t(EchoDelay * Rate), last.Right[i] * strength, last.Left[i] * strength, loop);
        for (size_t i = 0; i < next.Left.size(); i++) track.Add(i, next.Left[i], next.Right[i], loop);
        last = std::move(next);
    }
}

// The loudest moment as long as this many samples, without the bass.
float LoudnessOf(const Track& track, size_t moment) {
    std::vector<double> power(track.Left.size());
    for (const auto* side : {&track.Left, &track.Right}) {
        float bass = 0;
        for (size_t i = 0; i < power.size(); i++) {
            bass += ((*side)[i] - bass) * BassOfAPhone;
            power[i] += std::pow((*side)[i] - bass, 2) / 2;
        }
    }
    double sum = 0, most = 0;
    for (size_t i = 0; i < power.size(); i++) {
        // A sliding sum: the newest sample enters and the one a moment ago leaves. A sound shorter
        // than the moment is still divided by all of it, so it counts as softer and gets more
        // gain.
        sum += power[i] - (i < moment ? 0 : power[i - moment]);
        most = std::max(most, sum);
    }
    return float(std::sqrt(most / double(moment)));
}

// The encoder numbers each stream at random. As the same recipe has to give the same file, or players would
// download every sound anew after each release, all get the number 0. Each page has a checksum over itself.
void DropNumbers(std::string& ogg) {
    constexpr size_t NumberAt = 14, ChecksumAt = 22, SegmentsAt = 26, Head = 27;
    for (size_t page = 0, end = 0; page + Head <= ogg.size(); page = end) {
        const size_t segments = uint8_t(ogg[page + SegmentsAt]);
        // A page is its head, a table with one byte for each segment, and the segments. With sizes
        // 255 and 10 it is 27 + 2 + 265 = 294 bytes long.
        end = page + Head + segments;
        for (size_t i = 0; i < segments; i++) end += uint8_t(ogg[page + Head + i]);
        std::memset(&ogg[page + NumberAt], 0, 4);
        // The checksum is computed with its own field at zero, and after the stream's number has
        // changed.
        std::memset(&ogg[page + ChecksumAt], 0, 4);
        uint32_t sum = 0;
        for (size_t at = page; at < end; at++) {
            sum ^= uint32_t(uint8_t(ogg[at])) << 24;
            for (int bit = 0; bit < 8; bit++) sum = sum << 1 ^ (sum >> 31 ? 0x04C11DB7 : 0);
        }
        // Stored with the lowest byte first.
        for (size_t i = 0; i < 4; i++) ogg[page + ChecksumAt + i] = char(sum >> 8 * i);
    }
}

// Ogg Vorbis. Always two channels: the device plays a single one softer.
std::string Encode(const Track& track, float gain) {
    std::string bytes;
    struct Output {
        std::string& Bytes;
        sf_count_t At = 0;
    } output{bytes};
    SF_VIRTUAL_IO io{};
    io.get_filelen = [](void* to) { return sf_count_t(static_cast<Output*>(to)->Bytes.size()); };
    io.tell = [](void* to) { return static_cast<Output*>(to)->At; };
    io.seek = [](sf_count_t offset, int from, void* to) {
        auto& out = *static_cast<Output*>(to);
        return out.At = offset + (from == SEEK_CUR ? out.At : from == SEEK_END ? sf_count_t(out.Bytes.size()) : 0);
    };
    io.write = [](const void* data, sf_count_t count, void* to) {
        auto& out = *static_cast<Output*>(to);
        // The encoder may seek back and overwrite, so the size only grows and is not cut to the
        // place of writing.
        out.Bytes.resize(std::max(out.Bytes.size(), size_t(out.At + count)));
        std::memcpy(out.Bytes.data() + out.At, data, size_t(count));
        out.At += count;
        return count;
    };
    SF_INFO info{.samplerate = Rate, .channels = 2, .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS};
    SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &output);
    if (!file) return {};
    double quality = Quality;
    // Has to be set before the first samples are written.
    sf_command(file, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
    constexpr size_t Part = 4096;  // long buffers overflow the encoder's stack
    std::vector<float> part;
    for (size_t begin = 0; begin < track.Left.size(); begin += Part) {
        part.clear();
        for (size_t i = begin; i < std::min(begin + Part, track.Left.size()); i++) {
            part.push_back(std::tanh(gain * track.Left[i]));  // loud places round off instead of cracking
            part.push_back(std::tanh(gain * track.Right[i]));
        }
        sf_write_float(file, part.data(), sf_count_t(part.size()));
    }
    // Closing writes what the encoder still holds, so the pages are complete only after this.
    sf_close(file);
    DropNumbers(bytes);
    return bytes;
}

std::string BuildSound(const std::filesystem::path& file, Faults& faults) {
    std::string fault;
    const auto json = Json::Parse(ReadFile(file).value_or(""), &fault);
    if (!json) {
        faults.push_back(file.string() + ": " + fault);
        return {};
    }
    SoundRecipe recipe;
    FieldReader reader(file, FieldReader::Unknown::Fault);
    ReadJson(recipe, *json, reader);

    std::vector<std::vector<Note>> notes(recipe.Voices.size());
    double beats = 0;
    for (size_t i = 0; i < notes.size(); i++) {
        // These tell the reader where a fault belongs, such as Voices, 0, Notes. They need names
        // to live until ReadNotes is done.
        const FieldReader::Step voices(reader, "Voices"), voice(reader, i), field(reader, "Notes");
        beats = std::max(beats, ReadNotes(recipe.Voices[i], notes[i], reader));
    }
    const double beat = 60 / recipe.Tempo, seconds = beats * beat;
    // The negated test also catches what is not a number. A Tempo of 0 makes the seconds infinite
    // and is reported here too.
    if (beats == 0)
        reader.Fault("there is nothing to play");
    else if (!(seconds > 0 && seconds <= LongestSound))
        reader.Fault("it may last for ten minutes at most: look at its Tempo and the lengths of its notes");
    if (recipe.Echo > MostEcho)
        reader.Fault(Format("its Echo may be {0} at most, or it would hardly end", MostEcho));
    faults.insert(faults.end(), reader.Faults().begin(), reader.Faults().end());
    if (!reader.Ok()) return {};

    // Releases and echoes are not counted: a loop wraps them to its beginning, other sounds grow.
    const size_t length = size_t(seconds * Rate);
    Track track{std::vector<float>(length), std::vector<float>(length)};
    for (size_t i = 0; i < notes.size(); i++)
        for (const Note& note : notes[i]) Play(recipe.Voices[i], note, beat, recipe.Loop, track);
    if (recipe.Echo > 0) AddEcho(track, recipe.Echo, recipe.Loop);
    // A loop is measured as a whole, other sounds by their loudest 0.4 seconds.
    const float loudness = LoudnessOf(track, recipe.Loop ? length : size_t(HeardAtOnce * Rate));
    // A Loudness of 6 about doubles the gain. The lower limit keeps silence from dividing by zero.
    return Encode(track, MusicLevel * std::pow(10.f, recipe.Loudness / 20) / std::max(loudness, 1e-6f));
}

}  // namespace

std::vector<Source> FindSounds(const std::filesystem::path& content) {
    std::vector<Source> sources;
    // Nothing is built yet. The callback holds its own copy of the path, as it can run after this
    // list of files is gone.
    for (const auto& file : FilesIn(content / "sounds", ".json"))
        sources.push_back(
            {file.stem(), "sound", file, {file}, "", [file](Faults& faults) { return BuildSound(file, faults); }});
    return sources;
}
