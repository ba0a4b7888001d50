// The main screen's list of what can be done right now. Each kind has a line in a table: when it shows, and
// what it opens. The list changes only when one of them does.
#pragma once

#include "ui/effects/animations.h"
#include "ui/lists/list_view.h"
#include "ui/widgets/small_widgets.h"

namespace game {

// The numbers choose the icons.
enum class AssistantType {
  竞技场 = 7,
  奇术 = 17,
  成就 = 19,
  伙伴 = 33,
  师徒 = 34,
  公会 = 35,
  武道大会 = 42,
  每日翻牌 = 44,
  每日宝藏 = 46,
  体力奖励 = 47,
  小助手雷达 = 50,
  跑商 = 52,
  押镖 = 56,
  押镖到达 = 57,
  拜神 = 59,
  历练塔 = 60,
  魔力空间 = 61,
  冥想 = 63,
  孵化 = 64,
  挖矿 = 68,
  返利 = 70,
  冲级 = 71,
  宝石商人 = 72,
  奖励 = 73,
  月卡 = 77,
  登录奖励 = 78,
  签到 = 79,
  有人送花 = 80,
  被求婚 = 82,
  新人王 = 83,
  婚礼列表 = 84,
  驯兽师技能 = 87,
  劫镖 = 89,
  喂养宝宝 = 90,
  交易所 = 91,
  公会寄养 = 92,
  vip权益 = 93,
  橙怪进化 = 94
};

class MenuView_Helper : public ListViewItemDataDirtyable {
  TYPE(MenuView_Helper, ListViewItemDataDirtyable)
  AssistantType type = AssistantType::竞技场;
};

class AssistantListItem : public ListRow<MenuView_Helper> {
  TYPE(AssistantListItem, ListViewItem)
  FIELD(图标, Ptr<Image>);
  FIELD(名称, Ptr<Text>);
  FIELD(uiFadeLeft, Ptr<UIFadeLeft>);
  FIELD(fadeLeftTrs, Ptr<Node>);  // towards these two the row's ends grow faint
  FIELD(fadeRightTrs, Ptr<Node>);
  void Refresh() override;
  void LateFrame() override;
  ACTION(Clicked);
};

struct Shortcuts {
  static void Refresh(ListView* list);
};

}  // namespace game
