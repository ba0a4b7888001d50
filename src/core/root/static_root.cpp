/*
 * Finds or builds the node that outlives scene changes and hands out two sound sources on it, each
 * added on first request. Instance comes first: it sets root_, to which the sources are added, and
 * starts afresh when root_ is empty.
 */
#include "core/root/static_root.h"

#include "engine/draw/sprite.h"
#include "engine/draw/window.h"
#include "engine/log.h"
#include "engine/template/template.h"
#include "engine/tree/stage.h"

namespace game {

StaticRoot* StaticRoot::Instance() {
  static StaticRoot instance;
  if (instance.root_) return &instance;
  Node* node = Stage::Find("StaticRoot");
  if (!node) {
    Ref<Template> seed = Load<Template>("Root/StaticRoot.prefab");
    node = seed ? seed->Copy(nullptr) : nullptr;
    if (!node) {  // panels need a place, whatever is missing
      node = Node::Make("StaticRoot");
      Node* ui = Node::Make("GameUI", node);
      for (Node* full : {node, ui}) full->SetAnchors({0, 0}, {1, 1});
    }
    node->SetName("StaticRoot");
    Stage::Place(node);
  }
  Stage::Keep(node);
  // Drops the sources and the fade that belonged to an earlier root.
  instance = StaticRoot();
  instance.root_ = node;
  instance.gameUIRoot_ = node->FindDeep("GameUI");
  return &instance;
}

AudioSource* StaticRoot::GlobleAudioSource() {
  if (!effects_) effects_ = root_->Add<AudioSource>();
  return effects_.Get();
}

AudioSource* StaticRoot::GlobleAudioSourceBackground() {
  if (!music_) {
    music_ = root_->Add<AudioSource>();
    music_->loop = true;
  }
  return music_.Get();
}

void StaticRoot::RemoveGlobleAudioSourceComponent() {
  if (music_) music_->Destroy();
  music_ = nullptr;
}

void StaticRoot::IM_SourceBackgroundControl(bool isOpen) {
  AudioSource* music = GlobleAudioSourceBackground();
  // At 0.4 with isOpen true, neither this nor a branch below applies, so a running fade is left to
  // finish.
  if (music->volume == (isOpen ? 1.f : 0.f)) return;
  if (!isOpen) {
    // A fade still running would raise the volume again after it is set to 0.
    Tween::Stop(fadeIn_);
    fadeIn_ = {};
    music->volume = 0;
  } else if (music->volume == 0) {
    Ptr<AudioSource> source = music;
    fadeIn_ = Tween(music, 0.5f)
                  .Value([source] { return source->volume; }, [source](float v) { source->volume = v; }, 1)
                  .Start();
  }
}

Ref<Sprite> StaticRoot::CaptureByCamera() {
  return Window::DrawToSprite();
}

}  // namespace game
