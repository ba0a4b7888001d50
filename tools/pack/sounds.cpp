// Tables of sounds, played by a few simple instruments:
//   Sounds/coin volume=.6 tempo=120 echo=.3         a sound: WAV, 16 bits, mono, 22 kHz
//     bell B5:.25 E6:1                              its voices: an instrument, then notes with their beats
//     soft volume=.4 E4+G4:1 -:.5 | C4:1 slide=-5   chord, rest; "|" is only for the eye
// With loop=1 the end rings on in the beginning. Without a tempo a beat is a second.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "pack/packer.h"
#include "pack/text.h"

namespace pack {
namespace {

// Play sizes its buffer by this rate, PlayTone steps time by it and ToWav writes it into the
// header, so all three must agree or the pitch shifts.
constexpr int kRate = 22050;

struct Partial {
  // The ratio multiplies the pitch of the note. With a decay, the level follows exp(-t / decay),
  // so about .37 of it is left after that many seconds.
  float ratio, volume, decay;  // decay: seconds to a third, 0 holds
};

struct Instrument {
  std::string_view name;
  std::vector<Partial> partials;
  float attack, release;  // seconds
  float vibrato = 0;
  bool isNoise = false;
};

// The first two partials of pad lie .4 % apart: at 440 Hz that is 1.76 Hz, heard as a slow
// beating. Voices keep pointers into this table.
const Instrument kInstruments[] = {
    {"soft", {{1, 1, 0}, {3, .11f, 0}, {5, .03f, 0}}, .006f, .05f},
    {"drop", {{1, 1, .07f}, {2, .25f, .03f}}, .002f, .03f},
    {"marimba", {{1, 1, .28f}, {3.93f, .28f, .05f}, {9.2f, .07f, .02f}}, .002f, .15f},
    {"bell", {{1, 1, .6f}, {2, .35f, .35f}, {3.01f, .22f, .22f}, {5.4f, .1f, .1f}}, .002f, .5f},
    {"harp", {{1, 1, .55f}, {2, .45f, .35f}, {3, .22f, .22f}, {4, .1f, .15f}, {5, .05f, .1f}}, .003f, .35f},
    {"flute", {{1, 1, 0}, {2, .22f, 0}, {3, .06f, 0}}, .07f, .12f, .004f},
    {"pad", {{1, .6f, 0}, {1.004f, .6f, 0}, {2, .22f, 0}, {2.995f, .07f, 0}}, .5f, .9f},
    {"breath", {{1, 1, 0}}, .02f, .08f, 0, true},
};

struct Note {
  float start = 0, length = 0;  // beats
  std::vector<float> frequencies;
};

struct Voice {
  const Instrument* instrument = nullptr;
  float volume = 1, slide = 0;  // slide: semitones over the length of a note
  std::vector<Note> notes;
  float beats = 0;  // rests included
};

struct Sound {
  std::string key, text;
  int line = 0;
  float tempo = 60, volume = .6f, echo = 0;
  bool isLoop = false;
  std::vector<Voice> voices;
};

// The index of a letter in kLetters is its semitone above C, the blanks being the black keys: A is
// 9, B is 11. A wrong accidental adds 100, so the range check turns it down. C5 gives 440 *
// 2^(-9/12 + 1), about 523 Hz. Cb and B# pass, as tones -1 and 12.
float Frequency(std::string_view name) {
  constexpr std::string_view kLetters = "C D EF G A B";
  size_t step = name.empty() ? std::string_view::npos : kLetters.find(name[0]);
  float tone = float(step);
  if (name.size() == 3) tone += name[1] == '#' ? 1 : name[1] == 'b' ? -1 : 100;
  int octave = name.size() < 2 ? -1 : name.back() - '0';
  if (step == kLetters.npos || name[0] == ' ' || tone > 12 || name.size() > 3 || octave < 0 || octave > 9) {
    throw BadSource{"\"" + std::string(name) + "\" is not a note like C5 or F#4"};
  }
  return 440 * std::exp2((tone - 9) / 12 + float(octave - 4));
}

// The first word must be the instrument, so a returned voice has one and Play may follow the
// pointer unchecked. Options hold for the whole voice, even for notes written before them.
Voice ReadVoice(std::string_view line) {
  Voice voice;
  // An alias: the position of the next note ends up as the total, so a rest at the end still
  // lengthens the sound.
  float& beat = voice.beats;
  for (std::string_view word : Split(line, " ")) {
    if (!voice.instrument) {
      auto found = std::ranges::find(kInstruments, word, &Instrument::name);
      if (found == std::end(kInstruments)) throw BadSource{"no instrument \"" + std::string(word) + "\""};
      voice.instrument = found;
    } else if (auto option = AsOption(word)) {
      if (option->name == "volume")
        voice.volume = float(ToNumber(option->value));
      else if (option->name == "slide")
        voice.slide = float(ToNumber(option->value));
      else
        throw BadSource{"unknown option \"" + std::string(option->name) + "\""};
    } else if (word != "|") {
      size_t colon = word.find(':');
      if (colon == word.npos) throw BadSource{"\"" + std::string(word) + "\": a note needs its beats, C5:1"};
      Note note{beat, float(ToNumber(word.substr(colon + 1))), {}};
      // PlayTone divides by the length of the note, so zero must not get through.
      if (note.length <= 0 || note.length > 64)
        throw BadSource{"a note lasts more than 0 and at most 64 beats"};
      // A rest stores no note and only moves the position on. The names of a chord share one note,
      // and so one start and length.
      if (word.substr(0, colon) != "-") {
        for (std::string_view name : Split(word.substr(0, colon), "+"))
          note.frequencies.push_back(Frequency(name));
        voice.notes.push_back(note);
      }
      beat += note.length;
    }
  }
  return voice;
}

Sound ReadHead(std::string_view line, int number) {
  Sound sound{.text = std::string(line), .line = number};
  for (std::string_view word : Split(line, " ")) {
    auto option = AsOption(word);
    // The first word without "=" becomes the key, wherever it stands among the options; a second
    // one is an error.
    if (!option && sound.key.empty())
      sound.key = LowerCase(word) + ".wav";
    else if (!option)
      throw BadSource{"unexpected \"" + std::string(word) + "\""};
    else if (option->name == "tempo")
      sound.tempo = float(std::clamp(ToNumber(option->value), 10., 1000.));
    else if (option->name == "volume")
      sound.volume = float(std::clamp(ToNumber(option->value), 0., 1.));
    else if (option->name == "echo")
      sound.echo = float(std::clamp(ToNumber(option->value), 0., .8));
    else if (option->name == "loop")
      sound.isLoop = option->value != "0";
    else
      throw BadSource{"unknown option \"" + std::string(option->name) + "\""};
  }
  return sound;
}

// Adds one tone; what runs over the end of a loop goes on at its beginning.
void PlayTone(std::vector<float>& samples, const Voice& voice, float frequency, float start, float seconds) {
  const Instrument& instrument = *voice.instrument;
  constexpr float kTurn = 2 * std::numbers::pi_v<float>;
  size_t first = size_t(start * kRate), count = size_t((seconds + instrument.release) * kRate);
  double phase = 0;
  float low = 0;
  // The fixed seed gives a noise note the same samples in every build.
  uint32_t noise = 12345;
  for (size_t i = 0; i < count; ++i) {
    float t = float(i) / kRate;
    // The slide is spread evenly in semitones and stays at its end during the release: with
    // slide=-5, C4 goes from 262 to 196 Hz.
    float pitch = frequency * std::exp2(voice.slide / 12 * std::min(1.f, t / seconds));
    pitch *= 1 + instrument.vibrato * std::sin(kTurn * 5 * t);
    // Phase is summed up in turns, not computed as pitch * t, because the pitch changes under
    // slide and vibrato and the wave would jump.
    phase += pitch / kRate;
    float tone = 0;
    if (instrument.isNoise) {
      noise = noise * 1664525 + 1013904223;
      // The top 24 bits become -1 to 1, then pass a one-pole low-pass whose cutoff follows the
      // pitch: higher notes hiss brighter. From about 3500 Hz the factor is capped at 1 and the
      // noise passes unfiltered.
      low += (float(noise >> 8) / float(1 << 23) - 1 - low) * std::min(1.f, kTurn * pitch / kRate);
      tone = low;
    } else {
      for (const Partial& partial : instrument.partials) {
        // Partials above 9922 Hz are left out; beyond half the rate, 11025 Hz, they would fold
        // back as false low tones.
        if (pitch * partial.ratio > kRate * .45f) continue;
        float level = partial.decay ? std::exp(-t / partial.decay) : 1;
        tone += partial.volume * level * float(std::sin(kTurn * std::fmod(phase * partial.ratio, 1.0)));
      }
    }
    float envelope = std::min(1.f, t / instrument.attack);
    if (t > seconds) envelope *= 1 - (t - seconds) / instrument.release;
    // Squaring softens the straight ramps: halfway through the release a tone is at a quarter of
    // its level.
    samples[(first + i) % samples.size()] += tone * envelope * envelope * voice.volume;
  }
}

std::vector<float> Play(const Sound& sound) {
  float beat = 60 / sound.tempo, end = 0, tail = 0;
  for (const Voice& voice : sound.voices) {
    end = std::max(end, voice.beats * beat);
    tail = std::max(tail, voice.instrument->release);
  }
  constexpr float kEchoDelay = .19f;
  constexpr int kEchoes = 4;
  // A loop lasts exactly as long as its longest voice. Other sounds get room for the longest
  // release and the last echo: 2.5 beats at tempo 120 with bell and echo take 1.25 + .5 + .76 =
  // 2.51 seconds.
  if (!sound.isLoop) end += tail + (sound.echo > 0 ? kEchoDelay * kEchoes : 0);
  // At least one sample, since positions are taken modulo the size.
  std::vector<float> dry(std::max(1L, std::lround(end * kRate)));
  for (const Voice& voice : sound.voices) {
    for (const Note& note : voice.notes) {
      for (float frequency : note.frequencies) {
        PlayTone(dry, voice, frequency, note.start * beat, note.length * beat);
      }
    }
  }
  std::vector<float> samples = dry;
  float level = sound.echo;
  for (int echo = 1; sound.echo > 0 && echo <= kEchoes; ++echo, level *= sound.echo) {
    size_t delay = size_t(kEchoDelay * float(echo) * kRate);
    // Each echo reads the dry sound, not the growing mix, so echoes don't echo again. With echo=.3
    // the levels are .3, .09, .027 and .0081.
    for (size_t i = 0; i < dry.size(); ++i) samples[(i + delay) % samples.size()] += level * dry[i];
  }
  return samples;
}

// Scales the loudest sample to volume * 32767, about 19660 at .6, so the volumes of voices only
// set their balance. The floor of the peak keeps silence from dividing by zero.
std::string ToWav(const std::vector<float>& samples, float volume) {
  float peak = 1e-6f;
  for (float sample : samples) peak = std::max(peak, std::abs(sample));
  std::string wav;
  // Writes the lowest byte first, as WAV demands, whatever the byte order of the machine.
  auto add = [&](uint32_t value, int bytes) {
    for (int i = 0; i < bytes; ++i) wav += char(value >> (8 * i));
  };
  uint32_t size = uint32_t(samples.size() * 2);
  wav += "RIFF", add(36 + size, 4), wav += "WAVEfmt ";
  add(16, 4), add(1, 2), add(1, 2), add(kRate, 4), add(kRate * 2, 4), add(2, 2), add(16, 2);
  wav += "data", add(size, 4);
  for (float sample : samples) add(uint16_t(int16_t(std::lround(sample / peak * volume * 32767))), 2);
  return wav;
}

}  // namespace

void PlanSounds(const Source& source, Plan& plan) {
  std::vector<Sound> sounds;
  ForEachLine(source.bytes, [&](int number, std::string_view line) {
    try {
      if (line[0] != ' ') {
        sounds.push_back(ReadHead(line, number));
      } else if (sounds.empty()) {
        throw BadSource{"a voice needs its sound above it"};
      } else {
        sounds.back().voices.push_back(ReadVoice(line));
        // The hash is taken from this text, so it must cover the voices as well as the head.
        sounds.back().text += line;
      }
    } catch (const BadSource& bad) {
      plan.Error(Place(source, number), bad.text);
    }
  });
  // Planned only now, when each sound has its voices. The lambda holds a copy, because the vector
  // ends with this function.
  for (Sound& sound : sounds) {
    plan.Add({sound.key, Place(source, sound.line), Hash(sound.text),
              [sound] { return Made{ToWav(Play(sound), sound.volume), {}}; }});
  }
}

}  // namespace pack
