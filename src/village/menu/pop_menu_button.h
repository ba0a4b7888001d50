// One command of a building's menu.
#pragma once

#include <functional>

#include "core/game.h"
#include "engine/draw/sprite.h"

namespace game {

// A button's node is named after its member; the guide finds it by that.
#define POP_MENU_BUTTON_NAMES \
  NAME(bsqu宝石奇遇)          \
  NAME(bj编辑)                \
  NAME(bj镖局)                \
  NAME(bz播种)                \
  NAME(bzsy播种所有)          \
  NAME(ksbz快束播种)          \
  NAME(bz布阵)                \
  NAME(cc铲除)                \
  NAME(ccqtjz铲除其他建筑)    \
  NAME(cxsz巢穴设置)          \
  NAME(cxsq巢穴收钱)          \
  NAME(ccd传承殿)             \
  NAME(fzzx繁殖中心)          \
  NAME(fb副本)                \
  NAME(jjt进阶塔)             \
  NAME(jsxj加速修建)          \
  NAME(jszz加速种植)          \
  NAME(lrw猎人屋)             \
  NAME(llt历练塔)             \
  NAME(mxd冥想殿)             \
  NAME(mfxy魔法学院)          \
  NAME(mlkj魔力空间)          \
  NAME(qzg全职馆)             \
  NAME(qdsj确定升级)          \
  NAME(qdxj确定新建)          \
  NAME(qdyd确定移动)          \
  NAME(qxsj取消升级)          \
  NAME(qxxj取消新建)          \
  NAME(qxyd取消移动)          \
  NAME(sjd赏金殿)             \
  NAME(sj升级)                \
  NAME(ssd首饰殿)             \
  NAME(tjp铁匠铺)             \
  NAME(ps跑商)                \
  NAME(cbt藏宝图)             \
  NAME(wk挖矿)                \
  NAME(sjdt世界地图)          \
  NAME(ssd兽神殿)             \
  NAME(smsd神秘商店)          \
  NAME(ladder天梯)            \
  NAME(xzzh选择整行)          \
  NAME(zhxz整行旋转)          \
  NAME(hb伙伴)                \
  NAME(bb宝宝)                \
  NAME(jys交易所)             \
  NAME(xssxt驯兽师学堂)       \
  NAME(msg建筑信息)           \
  NAME(hczx合成中心)

// Turns the list above into enumerators: `NAME(hb伙伴)` becomes `hb伙伴,`. NAME is undefined right
// after, so another expansion of the same list can give it a different meaning. The values follow
// the list's order from zero, so a member put in the middle shifts those after it.
#define NAME(member) member,
enum class PopMenuButtonName { POP_MENU_BUTTON_NAMES };
#undef NAME
const char* TextOf(PopMenuButtonName name);

// A subclass supplies the caption and what a press does; the picture has a default that can be
// overridden.
class PopMenuButton : public Object {
 public:
  // Keeps the pointer to `icon`, not its characters, so the text must outlive the button, as a
  // string literal does.
  PopMenuButton(PopMenuButtonName name, const char* icon) : name(name), icon_(icon) {}
  virtual Ref<Sprite> GetSprite() const;  // "UI/MainUI/" and its icon's code
  virtual String getButtonText() const = 0;
  virtual void Callback_ButtonCliced() = 0;
  // Fixed for the button's life, since PopMenu's calls pick a button by it.
  const PopMenuButtonName name;

 private:
  const char* icon_;
};

}  // namespace game
