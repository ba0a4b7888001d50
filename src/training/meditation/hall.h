// The meditation hall: six beads are drawn, some may be turned, and equal ones bring a reward.
#pragma once

#include "data/player/breed.h"
#include "data/player/pet.h"
#include "engine/draw/text.h"
#include "engine/widgets/button.h"
#include "training/meditation/bead_machine.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class Meditation : public FullScreenUI {
  TYPE(Meditation, FullScreenUI)
  FIELD(meditationAnim, Ptr<MeditationAnim>);
  FIELD(textEx_灵识, Ptr<Text>);
  FIELD(textEx_Info, Ptr<Text>);  // how often the player may still meditate and turn beads
  FIELD(button_冥想, Ptr<Node>);
  FIELD(结果面板, Ptr<Node>);
  FIELD(image_转念珠小, List<Ptr<Image>>);
  FIELD(sprite_转念珠图标, List<Ref<Sprite>>);  // by kind
  FIELD(textEx_结果奖励, Ptr<Text>);
  FIELD(textEx_结果名称, Ptr<Text>);
  FIELD(button_转念按钮, Ptr<Button>);
  FIELD(textEx_转念文本1, Ptr<Node>);  // on the button while turning is free
  FIELD(textEx_转念文本2, Ptr<Node>);  // and beside its price
  FIELD(textEx_转念花费, Ptr<Text>);
  FIELD(trs_FlyCenter, Ptr<Node>);
  Ref<TD_Pet> pet;  // that the player came from; none from elsewhere

  static void ShowAsync(const Ref<TD_Pet>& pet);
  void 刷新转念珠动画();
  void Refresh();
  ACTION(Btn_关闭);
  ACTION(Btn_怪兽空间);
  ACTION(Btn_冥想_Clicked);
  ACTION(Btn_转念_Clicked);
  ACTION(Btn_拉杆转念);  // the lever
  ACTION(Btn_确定_Clicked);
  void Started() override;
  void Enabled() override { Refresh(); }

 private:
  void RefreshTurning(const TD_Meditation& record);
  void ShowResult();
  void HideResult();
};

}  // namespace game
