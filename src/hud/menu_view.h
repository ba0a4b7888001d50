// The main screen above the island: who the player is, what the player has, the ways to everything, and the
// game's own clock: stamina that grows, levels won, tasks to check. It works once in nine frames.
#pragma once

#include "engine/widgets/scroll_view.h"
#include "ui/boxes/tooltip.h"
#include "ui/lists/list_view.h"
#include "ui/players/role_head.h"
#include "village/hud.h"

namespace game {

class ShortcutRow;

class MenuView : public VillageHud {
  TYPE(MenuView, VillageHud)
  FIELD(头像, Ptr<RoleHeadUI>);
  FIELD(等级, Ptr<Text>);
  FIELD(经验, Ptr<Image>);
  FIELD(经验值, Ptr<Text>);
  FIELD(昵称, Ptr<Text>);
  FIELD(金币, Ptr<Text>);
  FIELD(食物, Ptr<Text>);
  FIELD(钻石, Ptr<Text>);
  FIELD(体力, Ptr<Text>);
  FIELD(体力倒计时, Ptr<Text>);
  FIELD(小助手列表, Ptr<ListView>);
  FIELD(左缘, Ptr<Node>);  // towards these its rows grow faint
  FIELD(右缘, Ptr<Node>);
  FIELD(任务光圈特效, Ptr<Node>);
  FIELD(npc列表, Ptr<ListView>);
  FIELD(活动列表, Ptr<ListView>);
  FIELD(滚动消息, Ptr<Text>);
  FIELD(newCountOf任务, Ptr<Text>);
  FIELD(newIconOf消息, Ptr<Node>);
  FIELD(村庄专用, Ptr<Node>);
  FIELD(修建提示数量, Ptr<Text>);
  FIELD(小助手光圈提示, Ptr<Node>);
  FIELD(obj_每日目标, Ptr<Node>);
  FIELD(obj_公会按钮, Ptr<Node>);
  FIELD(obj_玩家加成_祝福, Ptr<Node>);
  FIELD(obj_玩家加成_糖果掉落, Ptr<Node>);
  FIELD(obj_玩家加成_双倍经验, Ptr<Node>);
  FIELD(自定义按钮右, Ptr<Node>);
  FIELD(自定义按钮左, Ptr<Node>);

  static inline int oldPlayerLevel = 0;  // acknowledged last

  // Below a parent, or as a panel; none when the parent has one already.
  static MenuView* Show(Node* trsParent, bool 去村庄);

  void UpdatePlayerLevelUp();
  void UpdateShopTips() override;
  void Refresh节日纪念品发送();
  void 自定义按钮隐藏() override { SlideBars(true); }
  void 自定义按钮显示() override { SlideBars(false); }

  // Buttons. Those with a rectangle show a tooltip beside it.
  void Button_一键收获_Clicked() override;
  ACTION(一键收获) { Button_一键收获_Clicked(); }
  ACTION(Button_提示_Clicked, Node* tipsPos);
  ACTION(Button_金币_Clicked, Node* rect);
  ACTION(Button_食物_Clicked, Node* rect);
  ACTION(Button_钻石_Clicked, Node* rect);
  ACTION(Button_体力_Clicked, Node* rect);
  ACTION(Button_祝福_Clicked, Node* rect);
  ACTION(Button_糖果_Clicked, Node* rect);
  ACTION(Button_副本经验翻倍_Clicked, Node* rect);
  ACTION(Button_名片_Clicked);
  ACTION(自定义按钮_公会);
  ACTION(自定义按钮_副本);
  ACTION(打开, const String& screen);           // any other screen, by its name
  ACTION(打开商店, int shopType);               // the shop at one of its pages
  void ShowBuildingListForm(int buildingType);  // the shop's buildings
  ACTION(自定义按钮_建筑) { ShowBuildingListForm(-1); }
  ACTION(打开建筑清单);  // all that can be put on the island, obstacles too

  static void GrowStamina();  // by the clock; for every screen on which the player waits for it

  void Created() override;
  void Started() override;
  void Frame() override;
  void LateFrame() override;

 private:
  void WriteTexts();
  void ShowNews();
  void Refresh自定义按钮();
  void Refresh每日目标();
  void 修正小助手框体坐标();
  void SlideBars(bool away);
  void Tip(Node* rect, const String& text, Tooltip::PosStyle side, float width);
  int updateTick = 0;  // frames until the next pass
  Ptr<Tooltip> lastToolTips;
  Vec2 v3初始右, v3初始左;
};

}  // namespace game
