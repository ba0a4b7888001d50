// Pictures and texts that fly over a panel and end themselves. Each panel that plays them has a
// UIEffectManager, whose root holds them.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/geometry.h"
#include "engine/tree/node.h"

namespace game {

class UIEffectManager : public Component {
  TYPE(UIEffectManager, Component)
  FIELD(root, Ptr<Node>);
  void Add(Component* uiEffect);
};

class UIEffect : public Component {
  TYPE(UIEffect, Component)
  using Callback = std::function<void()>;

 protected:
  // A copy of the seed with the effect on it, where the seed stands.
  template <class T>
  static T* CopyWith(UIEffectManager* manager, Node* seed) {
    T* effect = CopyOf(seed)->template Add<T>();
    manager->Add(effect);
    return effect;
  }
  static Node* CopyOf(Node* seed);
  void FlyTo(Vec2 target, float seconds, Callback onFinished);
};

// From a random point of one rectangle to one of another.
class UIEffect_Feed : public UIEffect {
  TYPE(UIEffect_Feed, UIEffect)
  static UIEffect_Feed* Create(UIEffectManager* manager, Node* image, Rect start, Rect target,
                               Callback onFinished);
};

class UIEffect_Gem : public UIEffect {
  TYPE(UIEffect_Gem, UIEffect)
  static UIEffect_Gem* Create(UIEffectManager* manager, Node* seed, Vec2 pos, Callback onFinished);
};

// Rises and fades.
class UIEffect_Text : public UIEffect {
  TYPE(UIEffect_Text, UIEffect)
  static UIEffect_Text* Create(UIEffectManager* manager, Node* seed, const String& content, Vec2 pos,
                               Callback onFinished);
};

// Sets off in a random direction and curves towards its target, by frames rather than by time.
class UIEffect_GemCrystal : public UIEffect {
  TYPE(UIEffect_GemCrystal, UIEffect)
  static UIEffect_GemCrystal* Create(UIEffectManager* manager, Node* image, Vec2 startPos, Vec2 endPos,
                                     Callback onFinished);
  void Setting(Vec2 endPos, Callback onFinished);
  void Frame() override;

 private:
  Callback onFinished;
  Vec2 endPos;
  float curAngle = 0, curSpeed = 0, curAngleSpeed = 0;
};

// One for each pet: a second call sends the one under way to the new place.
class UIEffect_Pet : public UIEffect_GemCrystal {
  TYPE(UIEffect_Pet, UIEffect_GemCrystal)
  static UIEffect_Pet* Create(UIEffectManager* manager, Object* pet, Node* image, Vec2 endPos);

 private:
  Ref<Object> pet;
};

}  // namespace game
