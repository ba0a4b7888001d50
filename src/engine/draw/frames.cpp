/*
 * Play sets time_, counted in pictures, to 0; each Frame moves it on and shows the picture it has
 * reached.
 */
#include "engine/draw/frames.h"

#include <cmath>

#include "engine/draw/image.h"
#include "engine/tree/stage.h"

namespace engine {

REGISTER(FrameAnimation, "FrameAnimation")

void FrameAnimation::Enabled() {
  if (playOnEnable) Play();
}

void FrameAnimation::Play() {
  time_ = 0;
  playing_ = pictures.Count() > 0 && framesPerSecond > 0;
  Show(0);
}

void FrameAnimation::Stop() {
  playing_ = false;
}

void FrameAnimation::Show(int index) {
  if (index >= pictures.Count()) return;
  if (auto* image = Get<Image>()) image->picture = pictures[index];
}

void FrameAnimation::Frame() {
  if (!playing_) return;
  int count = pictures.Count();
  time_ += Clock::Delta() * framesPerSecond;
  bool ended = time_ >= float(count);
  if (ended && !loop) playing_ = false;
  // Keeps the part beyond the end: 4.3 of 4 pictures goes on at 0.3.
  if (ended && loop) time_ = std::fmod(time_, float(count));
  Show(std::min(int(time_), count - 1));
  // Comes last, so that a listener may call Play again.
  if (ended) finished();
}

}  // namespace engine
