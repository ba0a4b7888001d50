/*
 * Joins the recorder, the AMR coder and the mixer for one recording and one playback at a time.
 * The state is static: recordingFile is set from StartRecord to StopRecord, and playing holds the
 * mixer's number until Stop. Nothing is written to the file before StopRecord.
 */
#include "chat/voice/amr_recorder_player.h"

#include "chat/voice/amr.h"
#include "engine/log.h"
#include "engine/object/handler.h"
#include "engine/sound/mixer.h"
#include "engine/sound/recorder.h"
#include "platform/files.h"

namespace game {

static String recordingFile;  // none while nothing is recorded
static int maxSamples = 0;
static int playing = 0;  // the mixer's number

bool AmrRecorderPlayer::IsRecording() {
  return !recordingFile.IsNone();
}

bool AmrRecorderPlayer::StartRecord(const String& filename, int maxTime) {
  if (!Recorder::Start(Amr::kRate)) return false;
  recordingFile = filename;
  // From seconds to samples: 30 give 240000. It doesn't end the recording; StopRecord cuts off
  // what is beyond.
  maxSamples = maxTime * Amr::kRate;
  return true;
}

bool AmrRecorderPlayer::StopRecord() {
  // Taken out first, so IsRecording is false from here on, whatever comes of the file.
  String file = std::exchange(recordingFile, nullptr);
  std::vector<int16_t> heard = Recorder::Stop();
  if (file.IsNone() || heard.empty()) return false;
  if (int(heard.size()) > maxSamples) heard.resize(size_t(maxSamples));
  return Guard("recording", [&] { platform::WriteFile(file.str(), Amr::Encode(heard)); });
}

bool AmrRecorderPlayer::IsPlaying() {
  // The number stays after the sound has ended, so the mixer has to be asked as well.
  return playing != 0 && Mixer::IsPlaying(playing);
}

// Converts to the mixer's sample rate by linear interpolation.
static Ref<AudioClip> ToClip(const std::vector<int16_t>& speech) {
  auto clip = New<AudioClip>();
  size_t count = speech.size() * Mixer::kRate / Amr::kRate;
  clip->samples.reserve(count * 2);
  for (size_t i = 0; i < count; ++i) {
    // Were the mixer's rate 16000, i = 3 would give at = 1 and rest = 8000, halfway between
    // samples 1 and 2.
    size_t place = i * Amr::kRate, at = place / Mixer::kRate;
    // The last sample has no successor and stands in for it.
    int rest = int(place % Mixer::kRate), next = speech[std::min(at + 1, speech.size() - 1)];
    // Widened because a difference of up to 65535 times the rest can outgrow an int.
    auto value = int16_t(speech[at] + (next - speech[at]) * int64_t(rest) / Mixer::kRate);
    clip->samples.insert(clip->samples.end(), 2, value);
  }
  return clip;
}

bool AmrRecorderPlayer::Play(const std::vector<uint8_t>& file) {
  // Also sets playing to 0, so a file that can't be decoded leaves it there and the result is
  // false.
  Stop();
  Guard("voice", [&] { playing = Mixer::Start(ToClip(Amr::Decode(file)), 1, false); });
  return playing != 0;
}

void AmrRecorderPlayer::Stop() {
  Mixer::Stop(std::exchange(playing, 0));
}

}  // namespace game
