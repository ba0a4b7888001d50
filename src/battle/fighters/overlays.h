// What a fighter shows around its figure: numbers that rise, icons of its states, its name and bars.
#pragma once

#include <vector>

#include "battle/figures/qv_sprite.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

class FightScreenMonster;
class FightTo;
class FightUI;

// Life won or lost. It rises, fades and is gone.
class FightJumpNumber : public Component {
  TYPE(FightJumpNumber, Component)
  FIELD(subFont, Ptr<Text>);  // how losses look
  FIELD(addFont, Ptr<Text>);  // and gains
  Ptr<Text> text;             // the one in use
  static FightJumpNumber* CreateAndJump(FightUI& fightUI, int value, Spot pos);
  void SetNum(int value);
  void Jump();
};

class FightMonsterTitle : public Component {
  TYPE(FightMonsterTitle, Component)
  FIELD(mName, Ptr<Text>);
  FIELD(hp, Ptr<Image>);
  FIELD(mp, Ptr<Image>);  // momentum
};

// An icon on a fighter.
struct FightProcessState {
  enum Buff {
    buff_yun,
    buff_shui,
    buff_du,
    buff_mabi,
    buff_pgpf,
    buff_huifu,
    buff_kongzhi,
    buff_huDun,
    buff_Link,
    buff_JF,
    buff_FengYin,
    buff_ShiFuHuDun,
    buff_Dong,
    buff_JiaGong,
    buff_jiaFang,
    buff_jiaGF,
    buff_jiangGong,
    buff_jiangFang,
    buff_jiangGF,
    buff_shiMing,
    buff_shiHua,
    buff_zhuoShang,
    buff_liuXue
  };
  int type;
  Ptr<QVSprite> sprite;
};

// The icons of a fighter's states, and the display of poison and recovery as they take effect.
class FightMonsterDeBuffer {
 public:
  explicit FightMonsterDeBuffer(FightScreenMonster& monster) : monster(monster) {}
  std::vector<FightProcessState> buffs;
  FightScreenMonster& monster;
  int timer = 0;

  bool Init(const FightTo& to);
  bool Logic(const FightTo& to);  // false when the display is over
  void CreatDebuff(const FightTo& to);
  void CheckAndClearDebuff(const FightTo& to);
  void AddBuffByType(int type);  // takes the place of the same one
  FightProcessState* GetStateByType(int type);
  void ClearBuffByType(int type);
  void ClearAll();
  void SetColor(Colour colour);
  void AdjustPos(float x);  // onto the figure; an x of 0 or more replaces the figure's
  void Render() {}

 private:
  QVSprite* CreateSprite(const String& path);
};

}  // namespace game
