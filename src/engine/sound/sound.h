// Sounds: clips loaded by path, and sources that play them. Silent where there is no device.
#pragma once

#include <vector>

#include "engine/resource/resource.h"
#include "engine/tree/node.h"

namespace engine {

class AudioClip : public Resource {
  TYPE(AudioClip, Resource)
  float Duration() const;
  std::vector<int16_t> samples;  // two channels at the mixer's rate
};

class AudioSource : public Component {
  TYPE(AudioSource, Component)
  FIELD(clip, Ref<AudioClip>);
  FIELD_SET(volume, 1, float);
  FIELD(mute, bool);
  FIELD(loop, bool);
  FIELD(playOnEnable, bool);

  void Play();  // the clip, from its start
  void Stop();
  bool IsPlaying() const;
  // Beside whatever plays, to its end, even when this source is gone by then.
  void PlayOnce(const Ref<AudioClip>& sound, float loudness = 1);

  void Enabled() override;
  void Frame() override;
  void Disabled() override;

 private:
  int voice_ = 0;
};

}  // namespace engine
