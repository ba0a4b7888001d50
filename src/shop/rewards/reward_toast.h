// A burst of icons that fly to where the main screen counts what was won.
//
//   InfoBox_Reward::Show(InfoBox::Icon::金钱, [] { /* they are on their way */ });
#pragma once

#include <functional>

#include "ui/boxes/info_box.h"
#include "ui/effects/fly_effects.h"

namespace game {

class InfoBox_Reward : public Component {
  TYPE(InfoBox_Reward, Component)
  static constexpr const char* UIPATH = "UI/InfoBox/InfoBox_Reward";
  FIELD(精灵球飞向点, Ptr<Node>);
  FIELD(金钱飞向点, Ptr<Node>);
  FIELD(食物飞向点, Ptr<Node>);
  FIELD(钻石飞向点, Ptr<Node>);
  FIELD(体力飞向点, Ptr<Node>);
  FIELD(经验飞向点, Ptr<Node>);  // and of all that have no place of their own
  FIELD(声望飞向点, Ptr<Node>);
  FIELD(魔晶飞向点, Ptr<Node>);
  FIELD(宠物飞向点, Ptr<Node>);
  FIELD(icons, Ptr<ImageGroupUI>);
  FIELD(uiEffectManager, Ptr<UIEffectManager>);
  int 飞行数量 = 0;  // still in the air

  static InfoBox_Reward* Show(InfoBox::Icon icon, std::function<void()> onBegin);
  void SetData(InfoBox::Icon icon, const std::function<void()>& onBegin);
  static Routine Add特效(Ptr<InfoBox_Reward> self, Vec2 start, Vec2 end);
  void Add特效单个飞行(Node* icon, Vec2 end);
  void OnFinished();

 private:
  Node* TargetOf(InfoBox::Icon icon) const;
};

}  // namespace game
