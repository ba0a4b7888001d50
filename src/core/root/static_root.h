// The one top node that stays from scene to scene: all panels hang below it, and the game's two sound
// sources sit on it.
#pragma once

#include "core/game.h"
#include "engine/sound/sound.h"
#include "engine/tree/node.h"
#include "engine/tween/tween.h"

namespace engine {
class Sprite;
}

namespace game {

class StaticRoot {
 public:
  static StaticRoot* Instance();  // made on first use

  Node* root() const { return root_.Get(); }
  Node* gameUIRoot() const { return gameUIRoot_.Get(); }

  AudioSource* GlobleAudioSource();            // effects
  AudioSource* GlobleAudioSourceBackground();  // music
  void RemoveGlobleAudioSourceComponent();     // of the music; the next request makes a new one
  // Silences the music at once while a voice message plays, and brings it back slowly. May be called in
  // every frame.
  void IM_SourceBackgroundControl(bool isOpen);
  Ref<Sprite> CaptureByCamera();

 private:
  Ptr<Node> root_, gameUIRoot_;
  Ptr<AudioSource> effects_, music_;
  TweenHandle fadeIn_;
};

}  // namespace game
