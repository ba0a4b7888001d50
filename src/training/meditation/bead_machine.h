// The bead machine: pulling its lever shakes a glass of balls, lets some out, and sends the drawn beads into
// their slots. It knows nothing of the game but that beads of kind 0 are good ideas.
#pragma once

#include <functional>
#include <vector>

#include "engine/tween/curve.h"
#include "training/meditation/balls.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class MeditationAnim : public Component {
  TYPE(MeditationAnim, Component)
  FIELD(trs_冥想珠父节点, Ptr<Node>);  // a heap of balls, to be copied
  FIELD(obj_BallSeed, Ptr<Node>);      // a bead; its picture tells the kind
  FIELD(ballPosList, List<Ptr<Node>>);
  FIELD(ballStartPos, Ptr<Node>);
  FIELD(trs_拉杆旋转体, Ptr<Node>);
  FIELD(switcher_门, Ptr<ContentSwitcherUI>);
  FIELD_SET(force, 50000, float);
  FIELD_SET(间隔时间, 0.2f, float);   // between two balls, and between two beads
  FIELD(moveHCurve, Curve);           // how high a bead flies above the straight way
  bool canClick = true;               // idle
  std::function<void()> onComplete;   // all beads have landed
  std::vector<Ptr<Node>> 可掉落列表;  // balls at the door

  void ResetMachine(bool clearBall);      // otherwise the good ideas stay in their slots
  void ShowBall(const List<int>& beads);  // what the next pull brings
  ACTION(Btn_拉杆);
  ACTION(继续转念) { ResetMachine(false); }
  ACTION(TestFire);
  void Add灵识(Vec2 end, const List<int>& beads);  // the good ideas fly there
  void Frame() override;

 private:
  struct Flight {
    Ptr<Node> bead;
    Vec2 target;
    float time;
  };
  void SetStatic(bool isStatic);
  void Later(float seconds, void (MeditationAnim::*step)());
  void OpenDoor();
  void FlyToPos();
  void LaunchNext();
  void Launch(Node* slot, int kind);
  void DropBalls();
  void FlyBeads();

  Ptr<Node> cloneObj;
  std::vector<Ptr<Ball>> rigList;
  std::vector<int> ballIdx;
  std::vector<Flight> ballDic;
  int num = 0;        // balls that will still drop
  float dbTime = 0;   // until the next one may
  int launched = -1;  // beads that had their turn; -1 while none are due
};

// The zone at the door.
class MeditationAnimTrigger : public Component, public HandlesBalls {
  TYPE(MeditationAnimTrigger, Component)
  FIELD(mainView, Ptr<MeditationAnim>);
  void OnBallEnter(Ball* ball) override;
  void OnBallExit(Ball* ball) override;
};

}  // namespace game
