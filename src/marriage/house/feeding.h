// Looking after the couple's pets: food, care for their moods, and the presents that they leave.
#pragma once

#include <functional>

#include "engine/template/template.h"
#include "engine/widgets/button.h"
#include "marriage/house/couple_pet.h"
#include "ui/panels/full_screen_ui.h"

namespace game {

class CouplePetFeedUI : public FullScreenUI {
  TYPE(CouplePetFeedUI, FullScreenUI)
  FIELD(content, Ptr<Node>);  // hidden until the pets are there
  FIELD(cLv, Ptr<Text>);
  FIELD(cExp, Ptr<Text>);
  FIELD(expMask, Ptr<Node>);
  FIELD(t喂养时间, Ptr<Text>);
  FIELD(t满腹度值, Ptr<Text>);
  FIELD(rt满腹度Mask, Ptr<Node>);
  FIELD(cs喂养, Ptr<ContentSwitcherUI>);  // before the player's meal of the day, and after it
  FIELD(t普通喂养, Ptr<Text>);
  FIELD(cs我已喂养, Ptr<ContentSwitcherUI>);
  FIELD(cs她已喂养, Ptr<ContentSwitcherUI>);
  FIELD(t亲密度增加, Ptr<Text>);
  FIELD(t领取奖励时间, Ptr<Text>);
  FIELD(btn领取奖励, Ptr<Button>);
  FIELD(t宝宝索引, Ptr<Text>);
  FIELD(t宝宝名, Ptr<Text>);
  FIELD(t宝宝等级, Ptr<Text>);
  FIELD(i宝宝经验, Ptr<Image>);
  FIELD(rt宝宝活动区域, Ptr<Node>);
  FIELD(rt选中宝宝, Ptr<Node>);
  FIELD(rt奖励种子1, Ptr<Node>);  // the label of a present, with a "text" and a "switcher"
  FIELD(rt奖励种子2, Ptr<Node>);  // an icon that falls out of it, with a "switcher"
  FIELD(couplePetUISeed, Ptr<Node>);
  FIELD(help, Ref<Template>);

  std::vector<Ptr<CouplePetUI>> petSprts, petSprts2;  // small and large, one of each for a pet
  int cpId = 0;                                       // selected first
  Ref<TD_Couple> data;
  List<Ref<TD_CouplePet>> pets;
  int idx = -1;

  static void Show(int pId);  // 0: the first one
  static int NextReminder(int now, int endOfToday);
  void Refresh();
  void Refresh亲密度();
  void SetPet(int to);
  void CarePet(TD_CouplePetStatusEnum status);
  ACTION(Btn_关闭);
  ACTION(On喂养);
  ACTION(On钻石喂养);
  ACTION(On领奖);
  ACTION(On上一个) { SetPet(idx - 1); }
  ACTION(On下一个) { SetPet(idx + 1); }
  ACTION(On安抚) { CarePet(TD_CouplePetStatusEnum::烦躁); }
  ACTION(On饮料) { CarePet(TD_CouplePetStatusEnum::口渴); }
  ACTION(On医疗) { CarePet(TD_CouplePetStatusEnum::生病); }
  ACTION(On玩具) { CarePet(TD_CouplePetStatusEnum::无聊); }
  ACTION(On帮助);
  void Started() override;
  void Frame() override;

 private:
  void TakePets();
  CouplePetUI* MakePet(Node* parent, const Ref<TD_CouplePet>& pet, bool isSmall);
  void Exchange(int old, int to);
  void ShowPet();
  void ShowMeals();
  void ShowPresent();
  void Feed();
  Routine Do生成奖励特效(Ref<TD_CouplePet> pet, int reward);
};

class CouplePetFeedHelpUI : public Component {
  TYPE(CouplePetFeedHelpUI, Component)
  ACTION(OnClose);
};

// An icon that jumps out, bounces twice and fades.
class Effect_CareReward : public Component {
  TYPE(Effect_CareReward, Component)
  FIELD_SET(minx, 30, float);
  FIELD_SET(maxx, 90, float);
  FIELD_SET(miny, 600, float);
  FIELD_SET(maxy, 750, float);
  FIELD_SET(g, -2000, float);
  FIELD(cg, Ptr<CanvasGroup>);
  FIELD(land, Ptr<Node>);
  Vec2 v;
  int jumpTimes = 0;  // -1 once it fades
  void Started() override;
  void Frame() override;
};

}  // namespace game
