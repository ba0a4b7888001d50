// Shows a list of pictures one after the other on the node's Image.
#pragma once

#include "engine/draw/sprite.h"
#include "engine/object/handler.h"
#include "engine/tree/node.h"

namespace engine {

class FrameAnimation : public Component {
  TYPE(FrameAnimation, Component)
  FIELD(pictures, List<Ref<Sprite>>);
  FIELD_SET(framesPerSecond, 10, float);
  FIELD_SET(loop, true, bool);
  FIELD_SET(playOnEnable, true, bool);

  void Play();  // from the first picture
  void Stop();
  bool IsPlaying() const { return playing_; }
  Event<> finished;  // at the end of each loop

  void Enabled() override;
  void Frame() override;

 private:
  void Show(int index);
  float time_ = 0;
  bool playing_ = false;
};

}  // namespace engine
