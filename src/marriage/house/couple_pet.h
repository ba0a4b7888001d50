// A pet that a couple raises together, as it wanders about an area: it walks somewhere, rests, walks on, and
// goes to its tent to sleep. A bubble tells what it needs.
#pragma once

#include "battle/figures/qv_sprite.h"
#include "core/state_machine.h"
#include "data/player/couple.h"
#include "engine/draw/groups.h"
#include "ui/pets/pet_figure.h"
#include "ui/widgets/small_widgets.h"

namespace game {

class CouplePet : public Component {
  TYPE(CouplePet, Component)
  enum class State { 展示, 随机位置, 走, 睡觉, 停顿 };
  FIELD(show帐篷, bool);
  FIELD(cs醒睡, Ptr<ContentSwitcherUI>);  // awake, asleep
  FIELD(petRoot, Ptr<Node>);              // turns to where it goes
  FIELD(go气泡, Ptr<Node>);
  FIELD(cs大状态, Ptr<ContentSwitcherUI>);  // hungry, in a mood, with a present
  FIELD(ig情绪, Ptr<ImageGroupUI>);
  FIELD(cs收获, Ptr<ContentSwitcherUI>);  // what its kind gives
  FIELD(rt活动区域, Ptr<Node>);
  Ref<TD_CouplePet> data;
  Ptr<QVSprite> petSprt;
  State initState = State::展示;
  SimpleStateMachine<State> sm;
  TweenHandle moveTween, showHideTween;
  Ptr<CanvasGroup> cg;

  void Started() override;
  void Frame() override;

  // Effects of the large pet in the feeding screen; 1 is the right side, -1 the left one.
  void InitForTween(bool fix);
  void Show();
  void ShowFrom(int direction);
  void HideTo(int direction);

  static int KindOf(int pId);  // 0 for the first of the table

 protected:
  virtual void InitPet();
  virtual void SetAnima(const String& name);
  // In world coordinates here.
  virtual Vec2 GetRandomPos() const;
  virtual Vec2 Place() const { return Owner().WorldPosition(); }
  virtual void PutAt(Vec2 place) { Owner().SetWorldPosition(place); }
  virtual void MoveTo(Tween& tween, Vec2 place) { tween.WorldPosition(place); }

 private:
  void UpdateStatus();
  bool IsAsleep() const { return data->status == TD_CouplePetStatusEnum::睡觉; }
  void 随机位置_Enter();
  void 走_Enter();
  void 走_Update();
  void 停顿_Enter();
  void 睡觉_Enter();
  void 睡觉_Update();
  void 睡觉_Exit();
};

// Drawn as a part of a panel.
class CouplePetUI : public CouplePet {
  TYPE(CouplePetUI, CouplePet)
  FIELD(sprtUI, Ptr<SpriteShowerUI>);

 protected:
  void InitPet() override;
  void SetAnima(const String& name) override;
};

// On the island, which moves below the finger: places are the area's, and lower ones are nearer.
class CouplePet2 : public CouplePet {
  TYPE(CouplePet2, CouplePet)
  void LateFrame() override;

 protected:
  Vec2 GetRandomPos() const override;
  Vec2 Place() const override { return Owner().Position(); }
  void PutAt(Vec2 place) override { Owner().SetPosition(place); }
  void MoveTo(Tween& tween, Vec2 place) override { tween.Position(place); }
};

}  // namespace game
