// What the island answers with: icons that burst out of a building with a number that rises, and a building
// that fades away.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"
#include "engine/tree/node.h"

namespace engine {
class Text;
}

namespace game {

class ImageGroupUI;

class Effect_Bengbeng : public Component {
  TYPE(Effect_Bengbeng, Component)
  enum Kind {
    Beng_ID_钱,
    Beng_ID_货,
    Beng_ID_经验,
    Beng_ID_钱钱,
    Beng_ID_荣誉,
    Beng_ID_魔晶,
    Beng_ID_体力,
    Beng_ID_钻石
  };
  FIELD(imgGroup, Ptr<ImageGroupUI>);
  // One icon for each digit of the gain, and its sound.
  static void MakeBengbeng(Kind type, Node* building, int value);

 private:
  void Burst(int direct, float delay);
};

class Effect_FlyNum : public Component {
  TYPE(Effect_FlyNum, Component)
  FIELD(icon, Ptr<ImageGroupUI>);
  FIELD(textValue, Ptr<Text>);
  static void Show(Vec2 pos, int type, int value);
};

// Fades what it is put on, and removes it.
class Effect_BuildingGoDie : public Component {
  TYPE(Effect_BuildingGoDie, Component)
  void Started() override;
};

}  // namespace game
