// A step of a turn by its number. Turns go by functions; this is for whoever knows the numbers.
#pragma once

#include "core/game.h"
#include "engine/object/object.h"

namespace game {

class SubScreen_TreasureMap;

// Carries a step's number and nothing more; what can be told apart is settled by the list below.
class SubScreen_TreasureMap_CallBack : public Object {
 public:
  // A value not set by hand is one above the row before, so a new row in the middle renumbers what
  // follows, up to the next value that is set.
  enum {
    SubScreen_TreasureMap_CallBack_掷色子结束 = 1,
    SubScreen_TreasureMap_CallBack_走步结束,
    SubScreen_TreasureMap_CallBack_选路移镜后走路,
    SubScreen_TreasureMap_CallBack_遥控色子选择结束,
    SubScreen_TreasureMap_CallBack_爆炸结束,
    SubScreen_TreasureMap_CallBack_小战斗前戏结束,
    SubScreen_TreasureMap_CallBack_回血前戏结束,
    SubScreen_TreasureMap_CallBack_回血大星归位结束,
    // Set by hand, as 9 is not used: counting on from 8 would give 9 here and move the next row
    // too.
    SubScreen_TreasureMap_CallBack_BUFF前戏结束 = 10,
    SubScreen_TreasureMap_CallBack_BUFF归位结束,
    // 12 is left out in the same way; from here on the numbers run without a gap, 13 to 48.
    SubScreen_TreasureMap_CallBack_魔物前戏结束 = 13,
    SubScreen_TreasureMap_CallBack_BOSS前戏结束,
    SubScreen_TreasureMap_CallBack_小怪战斗结束,
    SubScreen_TreasureMap_CallBack_魔物战斗结束,
    SubScreen_TreasureMap_CallBack_BOSS战斗结束,
    // The chests take 18 to 34 in one run.
    SubScreen_TreasureMap_CallBack_宝箱小钱箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱中钱箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱大钱箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱小魔晶前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱大魔晶前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱体力宝箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱材料箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱矿石箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱精炼石宝箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱药材箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱灵识箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱药剂卷轴前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱钻石箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱粮食箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱声望宝箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱精灵球箱前戏结束,
    SubScreen_TreasureMap_CallBack_宝箱终极宝箱前戏结束,
    SubScreen_TreasureMap_CallBack_带指令退出关卡,
    SubScreen_TreasureMap_CallBack_走步时镜头跟随,
    SubScreen_TreasureMap_CallBack_使用生命全满药水,
    SubScreen_TreasureMap_CallBack_购买并使用生命全满药水,
    SubScreen_TreasureMap_CallBack_使用全体复活,
    SubScreen_TreasureMap_CallBack_购买并使用全体复活,
    SubScreen_TreasureMap_CallBack_buffitem_clicked,
    SubScreen_TreasureMap_CallBack_掷色子前镜头跟限,
    SubScreen_TreasureMap_CallBack_选路后移动镜头至主角,
    SubScreen_TreasureMap_CallBack_传送后镜头移至主角,
    SubScreen_TreasureMap_CallBack_传送并移镜后执行所在格事务,
    SubScreen_TreasureMap_CallBack_显示失败框,
    SubScreen_TreasureMap_CallBack_确定一往直前,
    SubScreen_TreasureMap_CallBack_直接退出关卡
  };
  // 0 is none of the listed steps, so it shows that no number was given.
  int type = 0;

  static Ref<SubScreen_TreasureMap_CallBack> Construct(int type);
  static SubScreen_TreasureMap* GetSubscreen();  // none while no board is open
  // Does nothing, whatever the number; calling it does not move a turn on.
  void CallBack(Object*) {}
};

}  // namespace game
