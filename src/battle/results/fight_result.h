// What follows a battle. Each kind of battle derives its own screen:
//
//   class LadderFightResultUI : public FightResultUI {
//     TYPE(LadderFightResultUI, FightResultUI)
//     void SetData(const Ref<FightConfig>& config, Step replay, Step close) override {
//       FightResultUI::SetData(config, replay, close);
//       ...
//
// Its template (UI/Fight/…) has two pages below `winLoseRoot`, won and lost, and its buttons call
// OnReplayClick and OnCloseClick; without `replay` only the second is there. The window's template,
// UI/Fight/FightUI, names it.
#pragma once

#include <functional>

#include "battle/fight_config.h"
#include "engine/tree/component.h"

namespace engine {
class Text;
}

namespace game {

class ContentSwitcherUI;
class SoundEffectGroup;
class StarLevel;

class FightResultUI : public Component {
  TYPE(FightResultUI, Component)
  using Step = std::function<void()>;
  FIELD(winLoseRoot, Ptr<ContentSwitcherUI>);
  FIELD(winOrLoseSFX, Ptr<SoundEffectGroup>);  // 0 won, 1 lost
  Step onReplay, onClose;
  Ref<FightConfig> data;

  virtual void SetData(const Ref<FightConfig>& config, Step replay, Step close);
  ACTION(OnReplayClick) { Leave(onReplay); }
  ACTION(OnCloseClick) { Leave(onClose); }

 private:
  void HideReplay();
  void Leave(const Step& then);
  bool isLeaving = false;  // it is left only once, though some results also close by themselves
};

// What a fight has brought or cost, "金币+200"; words of comfort when that is nothing.
String RewardText(const Ref<TD_Reward>& reward);

// After robbing an escort, and after a friendly fight.
class FriendFightResultUI : public FightResultUI {
  TYPE(FriendFightResultUI, FightResultUI)
  FIELD(starsWin, Ptr<StarLevel>);
  FIELD(winDrops, Ptr<Text>);
  FIELD(loseDrops, Ptr<Text>);
  FIELD(obj_黑背景, Ptr<Node>);
  void SetData(const Ref<FightConfig>& config, Step replay, Step close) override;
  static String Gen奖励文字(const String& key, int value);

 private:
  String Outcome() const;
};

}  // namespace game
