// A bar that fills up with the experience that a pet has gained, level after level.
#pragma once

#include "core/game.h"
#include "engine/tree/component.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace game {

struct PetExpEffectData {
  int pLevel = 1;
  int pLevelExp = 0;  // within that level
};

class PetExpEffect : public Component {
  TYPE(PetExpEffect, Component)
  FIELD(经验值, Ptr<Text>);
  FIELD(经验条, Ptr<Image>);
  FIELD(等级, Ptr<Text>);
  FIELD(等级前缀, String);
  FIELD(挡板, Ptr<Node>);  // only while the bar moves
  float durationTime = 3;  // of a whole level

  void SetData(const PetExpEffectData& from, const PetExpEffectData& to, float secondsForALevel);
  ACTION(Btn_快速结束);
  ACTION(Test) { SetData({18, 100}, {19, 2000}, 3); }
  void Refresh(float rate);
  void LevelAnim();
  void RefreshEnd();
  bool IsRunning() const { return init; }
  void Frame() override;

 private:
  PetExpEffectData oldData, newData;
  bool init = false;
  int curPLevel = 0;
  float curTime = 0;  // into that level
};

}  // namespace game
